#include "walk/Walk.hpp"

#include <set>

#include "common/utils/Random.hpp"
#include "runtime/amf/Envelope.hpp"
#include "runtime/display/Button.hpp"
#include "runtime/display/TextInput.hpp"
#include "walk/Elsewhere.hpp"

using namespace rt;

namespace {

// Players tap these quickly on purpose, so each tap counts.
const std::set<std::string> QUICK{"more coins", "next", "previous"};

const std::vector<Ms> SEVERAL{0_ms, 100_ms, 450_ms, 800_ms, 1100_ms};

std::string textIn(const Node& node) {
    if (auto* text = dynamic_cast<const Text*>(&node)) return text->text();
    if (auto* container = dynamic_cast<const Container*>(&node))
        for (const auto& child : container->children())
            if (std::string text = child->visible() ? textIn(*child) : ""; !text.empty()) return text;
    return {};
}

std::string typeOf(const Node& node) {
    return readableName(typeid(node).name());
}

void describe(const Node& node, std::string& story) {
    if (!node.visible() || node.alpha() == 0) return;
    const Rect place = node.boundsIn(stage().root());
    story += typeOf(node) + " " + node.name;
    if (auto* text = dynamic_cast<const Text*>(&node)) story += " \"" + text->text() + "\"";
    for (double side : {place.x, place.y, place.width, place.height})
        story += " " + std::to_string(std::lround(side));
    story += "\n";
    if (auto* container = dynamic_cast<const Container*>(&node))
        for (const auto& child : container->children()) describe(*child, story);
}

// The lines that only one of two stories has.
std::string difference(const std::string& once, const std::string& often) {
    constexpr std::size_t MOST = 10;
    auto linesOf = [](const std::string& text) {
        std::istringstream stream(text);
        std::multiset<std::string> lines;
        for (std::string line; std::getline(stream, line);) lines.insert(line);
        return lines;
    };
    const auto one = linesOf(once), other = linesOf(often);
    std::string text;
    for (const auto& [when, lines, without] :
         {std::tuple{"    after one tap: ", &one, &other}, {"    after several: ", &other, &one}}) {
        std::vector<std::string> own;
        std::ranges::set_difference(*lines, *without, std::back_inserter(own));
        for (std::size_t i = 0; i < std::min(own.size(), MOST); ++i) text += when + own[i] + "\n";
    }
    return text;
}

}  // namespace

void Walk::visit(const std::vector<Place>& places) {
    kelo::random();  // from now on all copies of the world draw the same numbers
    const std::vector<Button> here = newButtons();
    _known.insert(_known.end(), here.begin(), here.end());
    for (const Place& place : places) {
        const std::string found = elsewhere([&] {
            if (!place.open) return tryEach(here);
            const auto* result = testing::UnitTest::GetInstance()->current_test_info()->result();
            const int failures = result->total_part_count();
            place.open();
            world.run(3_s);
            save(std::string("walk-") + place.name);
            const std::vector<Button> there = newButtons();
            const bool isReached = result->total_part_count() == failures && !there.empty();
            return isReached ? tryEach(there) : "  it isn't reached";
        });
        if (!found.empty()) ADD_FAILURE() << place.name << ":\n" << found;
    }
}

// Beside a panel or a toast one can tap what was there before. One of these buttons stands for all.
std::vector<Walk::Button> Walk::newButtons() {
    std::vector<Button> all = buttons();
    const auto known = std::ranges::stable_partition(all, [this](const Button& button) {
        return std::ranges::find(_known, button.node, &Button::node) == _known.end();
    });
    if (known.begin() == all.begin()) return {};
    if (!known.empty()) all.erase(known.begin() + 1, all.end());
    return all;
}

std::string Walk::tryEach(const std::vector<Button>& buttons) {
    std::string found;
    for (const Button& button : buttons) {
        const std::string once = outcome(button, SEVERAL, true),
                          change = difference(once, outcome(button, SEVERAL));
        if (change.empty() == QUICK.contains(button.name())) found += "  " + button.name() + "\n" + change;
    }
    return found;
}

std::string Walk::Button::name() const {
    if (!node->name.empty()) return node->name;
    const std::string text = textIn(*node);
    return text.empty() ? typeOf(*node) : text;
}

Node* Walk::listenerAt(Point at) {
    Node* node = screen.stage->top().hit(at);
    if (!node) node = screen.root().hit(at);
    while (node && node->sigTouch.empty()) node = node->parent();
    return node;
}

Point Walk::slipFrom(Point at) {
    const double way = 5 / 25.4 * app->device.dotsPerInch;  // 5 mm
    for (Point slip : {Point{way, 0}, {-way, 0}, {0, way}, {0, -way}})
        if (listenerAt(at + slip) == listenerAt(at)) return slip;
    return {};
}

// Asks at many points of the screen who would hear a tap there.
std::vector<Walk::Button> Walk::buttons() {
    constexpr double STEP = 20;
    std::vector<Button> found;
    auto distance = [](const Node& node, Point at) {
        const Point middle = kit::middleOf(node);
        return std::hypot(middle.x - at.x, middle.y - at.y);
    };
    const Size size = screen.stage->size();
    for (double y = STEP / 2; y < size.height; y += STEP)
        for (double x = STEP / 2; x < size.width; x += STEP) {
            const Point at{x, y};
            Node* node = listenerAt(at);
            auto* button = dynamic_cast<rt::Button*>(node);
            if (!node || (button && !button->enabled()) || dynamic_cast<TextInput*>(node)) continue;
            auto known = std::ranges::find(found, Ref<Node>(node), &Button::node);
            if (known == found.end())
                found.push_back({Ref<Node>(node), at});
            else if (distance(*node, at) < distance(*node, known->at))
                known->at = at;
        }
    for (Button& button : found) button.slip = slipFrom(button.at);
    return found;
}

std::string Walk::outcome(const Button& button, const std::vector<Ms>& taps, bool onlyFirst) {
    return elsewhere([&] {
        std::string story;
        listen(story);
        screen.root().setAlpha(0);  // saves the time for drawing
        world.loop.setFrameRate(30);
        const Ms begin = world.loop.runMs();
        for (std::size_t i = 0; i < taps.size(); ++i) {
            world.run(begin + taps[i] - world.loop.runMs());
            for (auto phase : {Pointer::Phase::down, Pointer::Phase::up}) {
                if (i == 0 || !onlyFirst)
                    screen.window->sigPointer.dispatch(
                        {0, phase, i % 2 ? button.at + button.slip : button.at});
                world.run(17_ms);
            }
        }
        world.loop.setFrameRate(1_s / FRAME);
        world.run(2.5_s);
        screen.root().setAlpha(1);
        describe(screen.root(), story);
        return story;
    });
}

// What the servers and the device are asked.
void Walk::listen(std::string& story) {
    world.server.on("", [&, this](auto& request) {
        story += "asked " + request.address.substr(0, request.address.find('?'));
        if (!kit::callId(request).empty()) story += " " + amf::readMessage(request.body).target;
        story += "\n";
        return kit::answerBy(*rules, request);
    });
    for (const Ref<NativeHalf>& half :
         {Ref<NativeHalf>(world.native.tools), Ref<NativeHalf>(world.native.store),
          Ref<NativeHalf>(world.native.social), world.native.advertisers})
        half->sigCalled.add(half.get(), [&](const std::string& function, const Value& arguments) {
            if (function == "log" || function == "back.button") return;
            story += "device: " + function + (function == "toast" ? " " + arguments[0].text() : "") + "\n";
        });
    world.loop.sigUncaught.add(app.get(), [&] { story += "an error\n"; });
    app->sigExiting.add(app.get(), [&] { story += "the end\n"; });
}

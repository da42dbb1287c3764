#include "slots/Table.hpp"

#include "runtime/file/Archive.hpp"
#include "runtime/value/Number.hpp"
#include "slots/engine/SlotContext.hpp"
#include "slots/engine/wins/WinningSymbolsLayer.hpp"

extern "C" void slotRoot(rt::Ref<rt::ModuleRoot>& root);

using namespace kelo::server;

Table::Table(kelo::DeviceLayout layout, bool isWeb)
    : layout(layout),
      screen(world, layout == kelo::DeviceLayout::PHONE ? rt::Size{1136, 640}
                    : isWeb                             ? rt::Size{1024, 885}
                                                        : rt::Size{1024, 768}) {
    constexpr double FRAMES_PER_SECOND = 10;  // few, because drawing takes most of the time
    world.loop.setFrameRate(FRAMES_PER_SECOND);
    const std::string name(kelo::valueOf(layout));
    auto assets = rt::make<rt::Assets>();
    assets->enqueue(
        std::make_shared<rt::Archive>(kit::package().parent() / "slots" / "canyonrush" / (name + ".zip")));
    bool isLoaded = false;
    assets->load(_ear.get(), [&](double part) { isLoaded = part == 1; });
    while (!isLoaded) world.run(20_ms);

    auto launch = rt::make<kelo::SlotLaunch>();
    launch->layout = isWeb ? slots::SlotConfigConstants::WEB : name;
    launch->vendor = "brisarivire";
    const double header = kelo::headerHeight(layout);
    const auto [width, height] = screen.stage->size();
    launch->viewBounds = launch->scaledViewBounds = {0, 0, width, height - header};

    rt::Ref<rt::ModuleRoot> root;
    slotRoot(root);
    _game = root.as<kelo::ISlotGame>();
    rt::Ref<rt::Node> view = _game->createSlotView(launch, assets);
    view->setY(header);
    screen.root().add(*view);
    _bridge->sender.add(_ear.get(), [this](const rt::Value& request) { serve(request); });
    for (auto [signal, name] : {std::pair{&_bridge->updateBalance, "updateBalance"},
                                {&_bridge->countUpWinnings, "countUpWinnings"},
                                {&_bridge->spinComplete, "spinComplete"}})
        signal->add(_ear.get(), [this, name = std::string(name)] { heard.push_back(name); });
    _game->setCommsBridge(_bridge);
    world.run(500_ms);
}

Table::~Table() {
    _game->destroy();
}

void Table::serve(const rt::Value& request) {
    heard.push_back(request["event"].toText());
    const bool isSpin = request["event"] != rt::Value("Handshake");
    if (isUnreliable && isSpin && draw(30) == 0) {
        world.loop.after(_ear.get(), draw(4000) * 1_ms, [this] { _bridge->resetGame.dispatch(); });
        return;
    }
    const rt::Ms late = isUnreliable ? draw(draw(10) ? 300 : 5000) * 1_ms : 0_ms;
    world.loop.after(_ear.get(), latency + late, [this, request] {
        std::string answer;
        if (!answers.empty())
            answer = answers.front(), answers.pop_front();
        else
            answer = request["event"] == rt::Value("Handshake") ? CANYON_RUSH.handshakeDocument(stake, round)
                                                                : play(request);
        tell(answer);
    });
}

std::uint64_t Table::draw(std::uint64_t below) {
    _seed = _seed * 6364136223846793005u + 1442695040888963407u;
    return (_seed >> 33) % below;
}

std::string Table::play(const rt::Value& request) {
    auto random = [this](std::uint64_t below) { return draw(below); };
    const bool isFree = request["event"] == rt::Value("FreeSpin");
    EXPECT_EQ(isFree, round.remaining > 0) << "the game mixes up free spins and paid ones";
    const auto screen = wanted.empty() ? CANYON_RUSH.draw(random) : *CANYON_RUSH.screenOf(wanted.front());
    if (!wanted.empty()) wanted.pop_front();
    if (!isFree) stake = rt::toNumber(request["coinSize"].toText()), paid += stake;
    const auto spin = CANYON_RUSH.play(screen, {stake, round, random});
    ++spins;
    won += spin.gross();
    round = round.after(spin);
    return spinDocument(spin, stake, round);
}

void Table::spin(Screen rows) {
    expectNoHoles();
    if (!rows.empty()) wanted.push_back(std::move(rows));
    screen.tap("reels");
}

void Table::untilRest(rt::Ms atMost) {
    const std::size_t before = std::size_t(std::count(heard.begin(), heard.end(), "spinComplete"));
    constexpr rt::Ms STEP = 20_ms;
    for (rt::Ms past{}; past < atMost; past += STEP) {
        world.run(STEP);
        if (std::size_t(std::count(heard.begin(), heard.end(), "spinComplete")) > before)
            return expectNoHoles();
    }
    ADD_FAILURE() << "the spin doesn't end";
}

// Checks that each cell shows its symbol, or a clip in its place.
void Table::expectNoHoles() {
    std::vector<rt::Point> clips;
    for (const auto& layer : part<slots::WinningSymbolsLayer>().children())
        if (auto* all = dynamic_cast<rt::Container*>(layer.get()))
            for (const auto& node : all->children())
                if (node->visible() && dynamic_cast<rt::Clip*>(node.get())) clips.push_back(node->position());
    for (const auto& reel : part<slots::SymbolsLayer>().symbolGrid())
        for (const auto& cell : reel)
            EXPECT_TRUE((cell->visible() && cell->texture()) ||
                        std::find(clips.begin(), clips.end(), cell->middle()) != clips.end())
                << "a hole at " << cell->middle().x << ", " << cell->middle().y;
}

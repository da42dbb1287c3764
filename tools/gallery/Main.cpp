/*
 * Runs the gallery, either in a window or as a series of pictures saved to a folder. main() reads
 * the options and creates a Show, which sets up the app's surroundings and, once the core pictures
 * have loaded, puts a Book of pages on the stage. In a window, open() then lets the loop run. For
 * pictures, a Photographer owns the Show, moves its clock by hand, and finds, taps and drags nodes
 * like a user before saving what the stage shows.
 */
#include <iostream>

#include "common/utils/Numbers.hpp"
#include "common/utils/Text.hpp"
#include "desktop/DesktopApp.hpp"
#include "features/Register.hpp"
#include "gallery/Gallery.hpp"
#include "gallery/Game.hpp"
#include "gallery/Machines.hpp"
#include "gallery/PopUps.hpp"
#include "gallery/Toolkit.hpp"
#include "kit/Search.hpp"
#include "kit/Skin.hpp"
#include "model/app/DeviceProxy.hpp"
#include "model/machines/LoadManager.hpp"
#include "model/player/VipProxy.hpp"
#include "runtime/display/Fonts.hpp"
#include "runtime/display/Picture.hpp"
#include "runtime/display/Stage.hpp"
#include "runtime/sound/Sound.hpp"
#include "shell/overlay/OverlayProxy.hpp"
#include "shell/Register.hpp"
#include "shell/screen/CommonControls.hpp"
#include "shell/widgets/Pictures.hpp"

using namespace rt;

namespace {

// The keys are the options without their dashes, and also begin the names of the saved pictures.
const std::map<std::string_view, const DeviceProfile&> DEVICES{{"phone", DeviceProfile::PHONE},
                                                               {"long-phone", DeviceProfile::LONG_PHONE},
                                                               {"tablet", DeviceProfile::TABLET}};

constexpr const char* HELP =
    R"(gallery [--long-phone | --tablet] [--game MACHINE] [--shots FOLDER [--only LABEL]]
    opens the gallery of all widgets, tiles and pop-ups. Its page "GAME" shows the package of a machine.
--shots FOLDER  runs without a display and saves pictures in the folder: of everything, or
--only LABEL    just of the page with that label, such as MACHINES, or of the pop-ups whose buttons contain it
)";

// Shows one page at a time, and tabs to change it.
class Book : public Container {
public:
    Book(Core& core, Ref<kelo::CompatibleAssetsManager> assets, Size size, std::string machine)
        : _core(core), _assets(std::move(assets)), _size(size), _machine(std::move(machine)) {}

    void init() override {
        kelo::ButtonSkins skins = kelo::SkinMap::getButtonSkin("BtnTiny1");
        for (auto* ids : {&skins.leftSkinIDs, &skins.centreSkinIDs}) (*ids)[3] = (*ids)[2];
        // A copy, so the smaller size stays with these tabs.
        rt::TextStyle font = *kelo::CommonButtons().coinsTiny.font;
        font.size = 15;
        _tabs = add(make<kelo::CompatibleToggleTabBarViewComponent>());
        _tabs->setPaddingX(8);
        kelo::CompatibleToggleTabBarViewComponent::Tabs tabs;
        // These labels are also keys: turn() picks the page by the text of the button, and the
        // Photographer taps the tabs by it. A change has to be made in all three places.
        for (const char* name : {"TOOLKIT", "MACHINES", "POP-UPS", "GAME", "ENGINE"})
            tabs.push_back(
                kelo::CompatibleDisplayFactory(*_assets).getScalableButton({skins, font, 96}, name));
        _tabs->setTabButtons(tabs);
        // Aligned to the right edge, which needs the width and so has to wait until the tabs are
        // set.
        _tabs->setPosition({_size.width - _tabs->width() - gallery::Page::GAP, gallery::Page::GAP});
        _tabs->sigFocusButtonChanged.add(this, &Book::turn);
        // The signal reports changes, so the first page is opened by hand.
        turn();
    }

private:
    void onClose() override {
        if (_page) _page->close();
        Container::onClose();
    }
    // Pages are not kept: the old one is closed and a new one made, so each visit starts from the
    // beginning.
    void turn() {
        if (_page) _page->close();
        const std::string tab = _tabs->focusButton()->text();
        if (tab == "TOOLKIT") _page = make<gallery::Toolkit>(_assets, _size);
        if (tab == "MACHINES") _page = make<gallery::Machines>(*_assets, _size);
        if (tab == "POP-UPS") _page = make<gallery::PopUps>(_core, *_assets, _size);
        if (tab == "GAME")
            _page = make<gallery::Game>(_machine, kelo::valueOf(*kelo::currentLayout()), _size);
        if (tab == "ENGINE") {
            _page = make<gallery::Gallery>(_assets->assetPack);
            // This page has a fixed size and is fitted as a whole: in an area of 1024 by 768, the
            // ratios are 0.90 and 1.2, and the smaller one wins.
            _page->setScale(std::min(_size.width / gallery::Gallery::SIZE.width,
                                     _size.height / gallery::Gallery::SIZE.height));
        }
        // At the bottom, so that the tabs stay above the page.
        addAt(*_page, 0);
    }

    Core& _core;
    const Ref<kelo::CompatibleAssetsManager> _assets;
    const Size _size;
    const std::string _machine;
    Ref<kelo::CompatibleToggleTabBarViewComponent> _tabs;
    Ref<Node> _page;
};

struct Show {  // the members' order matters: they are destroyed from last to first
    Show(const DeviceProfile& device, const std::string& machine, bool offscreen)
        : loop(offscreen ? Loop::Clock::byHand : Loop::Clock::real),
          mixer(offscreen ? Mixer::Output::none : Mixer::Output::device),
          window(make<DesktopWindow>(DesktopWindow::Look{"Gallery", device.size, offscreen})),
          stage(make<Stage>(*window)),
          app(make<DesktopApp>(device, window)) {
        // The Core gets its proxies before the Book exists, because pages are given the Core and
        // may ask for them as soon as they are made.
        const kelo::DeviceLayout layout = kelo::getDeviceLayout();
        kit::wearSkin(layout);
        placeDesign();
        kit::readTexts();
        kelo::registerOverlay(core);
        kelo::registerGrowl(core);
        kelo::registerSettings(core);
        kelo::registerSocial(core);
        core.add(make<kelo::VipProxy>());
        core.add(make<kelo::CacheableLoadManagerProxy>());
        core.add(make<kelo::Pictures>());
        kelo::NUMBER_FORMATTER_INSTANCE = kelo::NumberFormatterBuilder().useEnglishDefaults().build();
        fonts.load(kit::package() / "fonts");
        const Path pictures = kit::package() / "skin" / kelo::valueOf(layout) / "x1.0";
        assets->enqueue(pictures / "core");
        // Loading goes on after this constructor has returned, so the stage is empty at first.
        // Nothing may look for a tab until the loop has run for a while.
        assets->load(stage.get(), [this, pictures, machine](double progress) {
            if (progress < 1) return;
            auto manager = make<kelo::CompatibleAssetsManager>(assets, true);
            // The whole screen in the units of the scene. On a wide screen the scene starts
            // further right, so area.x is negative and takes the book back to the screen's edge.
            const Rect area = kelo::GpuUtils::getStageBounds(*scene);
            auto book = scene->add(make<Book>(core, manager, Size{area.width, area.height}, machine));
            book->setX(area.x);
            gallery::addQueues(core, manager, pictures, *scene);
        });
        stage->start();
    }
    ~Show() {
        // From here on, the member core refers to something that is no longer registered and must
        // not be used. The stage is closed before the assets, since its nodes show their textures.
        Core::remove("gallery");
        stage->close();
        assets->close();
    }

    // As the app does it: the design is as large as possible, and in the middle of wide screens.
    void placeDesign() {
        const Size screen = stage->size(),
                   design = kelo::phoneOrTablet(DeviceProfile::PHONE, DeviceProfile::TABLET).size;
        // The smaller ratio keeps the whole design visible. For a screen of 1200 by 600 and a
        // design of 900 by 600, the scale is 1 and x is 150. Only the width is centred; spare
        // height stays at the bottom.
        const double scale = std::min(screen.width / design.width, screen.height / design.height);
        fonts.setScale(scale);
        scene->setScale(scale);
        scene->setX((screen.width - scale * design.width) / 2);
    }

    // Members are built in this order, whatever the constructor's list suggests: the scene needs
    // the stage, and the app comes last. The loop and the mixer come first and so outlast the
    // others.
    Loop loop;
    Mixer mixer;
    Folders folders = Folders::ofUser(kit::package(), "gallery");
    Fonts fonts;
    Ref<DesktopWindow> window;
    Ref<Stage> stage;
    Ref<Container> scene = stage->root().add(make<Container>());
    Ref<Assets> assets = make<Assets>();
    Core& core = Core::get("gallery");
    Ref<DesktopApp> app;
};

// Time passes only while the loop is told to run, so each step below has to allow the time that
// loading, animations and pop-ups need.
class Photographer {
public:
    // The device's name is moved away last, as _device is the last member; _show has used it by
    // then. Moving _device to the front would leave an empty name for the lookup.
    Photographer(std::string device, const std::string& machine, std::string folder)
        : _show(DEVICES.at(device), machine, true), _folder(std::move(folder)), _device(std::move(device)) {}

    // An empty label means all pages. A label that equals a tab means that page; another one is
    // taken as part of the names of pop-ups, so "PURCHASE" finds no tab and leads to the loop in
    // takePopUps().
    void takePictures(const std::string& only) {
        static constexpr struct {
            const char* tab;
            void (Photographer::*take)();
        } PAGES[] = {{"TOOLKIT", &Photographer::takeToolkit},
                     {"MACHINES", &Photographer::takeMachines},
                     {"POP-UPS", &Photographer::takeAllPopUps},
                     {"GAME", &Photographer::takeGame},
                     {"ENGINE", &Photographer::takeEngine}};
        // Time for the core pictures to load; until then there are no tabs to tap.
        _show.loop.run(2.2_s);
        bool isPage = false;
        for (auto [tab, take] : PAGES) {
            if (!only.empty() && only != tab) continue;
            isPage = true;
            tap(tab);
            (this->*take)();
        }
        if (isPage) return;
        tap("POP-UPS");
        takePopUps(only);
    }

private:
    void takeToolkit() {
        save("toolkit");
        for (const char* button :
             {"COINS", "ICONS", "SPARKLE", "COUNT", "DISABLE IT", "box", "switch", "knob", "TWO"})
            tap(button);
        // Down and up are sent apart here, so that a picture can show the button while it is held.
        press(Pointer::Phase::down, middleOf("PLAY NOW"));
        save("toolkit-touched");
        press(Pointer::Phase::up, middleOf("PLAY NOW"));
        _show.loop.run(1.2_s);
        save("toolkit-later");
    }

    void takeMachines() {
        _show.loop.run(2.5_s);
        save("machines");
        // The first page is saved above; three drags lead to pages 2 to 4. Each goes from 90 to 10
        // percent of the width.
        for (int page = 2; page < 5; ++page) {
            const auto [width, height] = stage().size();
            drag({0.9 * width, height / 2}, -0.8 * width);
            _show.loop.run(2_s);
            save("machines-" + std::to_string(page));
        }
    }

    void takeAllPopUps() { takePopUps(""); }

    void takeGame() {
        // The page loads its package only after the tab has been tapped.
        _show.loop.run(4_s);
        save("game");
    }

    void takeEngine() {
        _show.loop.run(2.2_s);
        save("engine");
        drag(middleOf("tiles"), -160);
        _show.loop.run(1_s);
        save("engine-scrolled");
    }

    // A further picture of a pop-up, after a tap or just after some time.
    struct Next {
        std::string_view popUp;
        const char* tap;
        Ms time;
        const char* picture;
    };
    // Rows for the same pop-up are taken in order, and each continues from the state that the
    // previous one left. For PURCHASE, which has already been open for 1 s, the first four
    // pictures come after about 1.9, 4.5, 6.1 and 8.6 s. A row without a tap only waits.
    static constexpr Next NEXT[] = {
        {"SAVE PROGRESS", "Why should I log in?", 1_s, "pop-up save progress why"},
        {"SIGN-IN", "send", 1.5_s, "account-signin-busy"},
        {"SIGN-IN", nullptr, 1.5_s, "pop-up wrong password"},
        {"TIERS", "FAQ", 500_ms, "vip-faq"},
        {"BENEFITS", "BENEFITS", 500_ms, "vip-benefits"},
        {"PLUS BENEFITS", "BENEFITS", 500_ms, "pop-up plus benefits"},
        {"PLUS BENEFITS", "help 3", 500_ms, "plus-benefits"},
        {"STORE IN PLUS MODE", "help", 500_ms, "store-plus"},
        {"PURCHASE", nullptr, 900_ms, "purchase-1-chips"},
        {"PURCHASE", nullptr, 2.6_s, "purchase-2-points"},
        {"PURCHASE", nullptr, 1.6_s, "purchase-3-days"},
        {"PURCHASE", nullptr, 2.5_s, "purchase-4-collect"},
        {"PURCHASE", "collect", 12_s, "pop-up purchase welcome"},
        {"PURCHASE", "collect", 12_s, "pop-up purchase benefits"},
        {"THREE", "OK", 1_s, "pop-up two"},
    };

    void takePopUps(const std::string& only) {
        save("pop-ups");
        for (const auto& [button, picture] : gallery::PopUps::sights()) {
            // An empty label is found in every name, which is how takeAllPopUps() gets them all.
            if (button.find(only) == std::string::npos) continue;
            tap(button);
            _show.loop.run(1_s);
            save(picture);
            for (const Next& next : NEXT) {
                if (next.popUp != button) continue;
                if (next.tap) tap(next.tap);
                _show.loop.run(next.time);
                save(next.picture);
            }
            _show.core.proxy<kelo::OverlayProxy>().closeAll();
            // A panel, which closeAll() leaves open.
            if (kit::find(_show.stage->root(), "close")) tap("close");
            _show.loop.run(5_s);  // until a toast has gone
        }
    }

    Point middleOf(std::string_view what) {
        Node* node = kit::find(_show.stage->root(), what);
        // fail() must not return, as the node is used right after it.
        if (!node) fail(0, "not in the gallery: " + std::string(what));
        return kit::middleOf(*node);
    }
    void press(Pointer::Phase phase, Point at) {
        _show.window->sigPointer.dispatch({0, phase, at});
        // Runs one frame's time, so the stage deals with this event before the next one arrives.
        _show.loop.run(16_ms);
    }
    void tap(std::string_view what) {
        // Waits until the stage accepts touches again. calmFrom() is a time on the loop's clock;
        // if it has passed, the difference is not positive and there is no wait.
        const Ms wait = stage().touches().calmFrom() - _show.loop.runMs();
        if (wait > 0_ms) _show.loop.run(wait);
        press(Pointer::Phase::down, middleOf(what));
        // The node is looked up again, because it may have moved or changed its size when pressed.
        press(Pointer::Phase::up, middleOf(what));
    }
    void drag(Point from, double way) {
        constexpr int STEPS = 20;
        press(Pointer::Phase::down, from);
        // A drag of -160 takes 20 steps of 8 to the left, one frame each, so it looks like a
        // finger and not like a jump.
        for (int i = 1; i <= STEPS; ++i) press(Pointer::Phase::moved, {from.x + way * i / STEPS, from.y});
        press(Pointer::Phase::up, {from.x + way, from.y});
    }
    // For example, "OLD APP" is saved as "phone-old-app.png".
    void save(std::string name) {
        name = kelo::StringTools::replace(kelo::StringTools::toLowerCase(name), " ", "-");
        Path folder(std::filesystem::absolute(_folder).lexically_normal().string());
        Path file = folder / (_device + "-" + name + ".png");
        // The run ends with the first picture that cannot be saved.
        if (auto failure = file::write(file, encodePicture(stage().picture()))) throw *failure;
        std::cout << file.text() << "\n";
    }

    Show _show;
    const std::string _folder, _device;
};

void open(const std::string& device, const std::string& machine) {
    Show show(DEVICES.at(device), machine, false);
    show.window->open();
    // Without a time, the loop runs until it is ended; the Show has to live for that long and is
    // taken down afterwards.
    show.loop.run();
}

}  // namespace

int main(int count, char** arguments) {
    std::string device = "phone", machine = "canyonrush", shots, only;
    const std::map<std::string_view, std::string*> values{
        {"--game", &machine}, {"--shots", &shots}, {"--only", &only}};
    for (int i = 1; i < count; ++i) {
        const std::string_view argument = arguments[i];
        const auto value = values.find(argument);
        // The dashes are checked first, so there are always two characters to cut off.
        if (argument.starts_with("--") && DEVICES.contains(argument.substr(2)))
            device = argument.substr(2);
        else if (value != values.end() && i + 1 < count)
            *value->second = arguments[++i];
        else
            return std::fputs(HELP, stderr), 2;
    }
    try {
        // The folder decides between the two ways to run; --only has no effect without it.
        if (shots.empty()) {
            open(device, machine);
        } else {
            std::filesystem::create_directories(shots);
            Photographer(device, machine, shots).takePictures(only);
        }
    } catch (const std::exception& error) {
        std::cerr << "gallery: " << error.what() << "\n";
        return 1;
    }
}

#pragma once
#include "common/utils/Numbers.hpp"
#include "common/utils/Text.hpp"
#include "kit/Screen.hpp"
#include "kit/Skin.hpp"
#include "runtime/display/Fonts.hpp"
#include "runtime/file/Archive.hpp"
#include "server/Rules.hpp"
#include "slots/engine/Commands.hpp"
#include "slots/engine/Notes.hpp"
#include "slots/engine/skin/Component.hpp"
#include "slots/engine/SlotDataProxy.hpp"
#include "slots/engine/SlotStatesProxy.hpp"

namespace slots {

using kelo::server::Round;

// For tests of single components, with the package of Canyon Rush, on a phone and a tablet. A test provides the
// server's answers, and sees the game's requests.
class GameTest : public testing::TestWithParam<kelo::DeviceLayout> {
protected:
    explicit GameTest(std::unique_ptr<const ResponseReader> reader = std::make_unique<ResponseReader>())
        : service(rt::make<SlotRequestService>("canyonrush", std::move(reader))) {
        kelo::NUMBER_FORMATTER_INSTANCE = kelo::NumberFormatterBuilder().useEnglishDefaults().build();
        const std::string layout(kelo::valueOf(GetParam()));
        auto launch = rt::make<kelo::SlotLaunch>();
        launch->layout = layout;
        context = rt::make<SlotContext>(*launch);
        context->symbolIDs = kelo::StringTools::split("N T A J K Q P1 P2 P3 P4 S W", ' ');
        context->visibleSymbolsPerReel = int(rules.rows);

        auto files = rt::make<rt::Assets>();
        files->enqueue(std::make_shared<rt::Archive>(kit::package().parent() / "slots" / "canyonrush" /
                                                     (layout + ".zip")));
        bool isLoaded = false;
        files->load(files.get(), [&](double part) { isLoaded = part == 1; });
        while (!isLoaded) world.run(20_ms);
        package = rt::make<IOSAssetsPack>(files);
        package->registerFonts();
        fonts.load(kit::package() / "fonts");  // the app's fonts
        parts = rt::make<ViewComponentFactory>(displayObjectFactoryOf(GameRenderingType::GFX_RENDERING),
                                               package, *context);

        bindCommands(core);
        core.provide(service);
        core.add(rt::make<SlotContextProxy>(context));
        core.add(rt::make<SlotDataProxy>());
        core.add(rt::make<SlotStatesProxy>());
        bridge->sender.add(bridge.get(), [this](const rt::Value& request) { requests.push_back(request); });
    }
    ~GameTest() override {
        rt::Core::remove("SlotFacade");
        package->close();
    }

    // Shows the component at its place in the game.
    void show(rt::Node& part, double y = 0) {
        auto game = screen.root().add(rt::make<rt::Container>());
        game->setY(size.height - context->gameBounds.height);
        game->add(part);
        part.setY(y);
    }
    void begin(int freeSpins = 0) {
        service->setCommsBridge(bridge);
        service->setApplicationInitialized();
        answer(rules.handshakeDocument(20000, {.remaining = freeSpins}));
    }
    void answer(const std::string& document) { bridge->responder.dispatch(rt::make<rt::Xml>(document)); }
    void answerSpin(const std::vector<std::string>& rows, const Round& round = {}) {
        const auto lowest = [](std::uint64_t) { return std::uint64_t(0); };
        const auto spin = rules.play(*rules.screenOf(rows), {20000, round, lowest});
        answer(spinDocument(spin, 20000, round));
    }
    std::string events() {  // the events of all requests since the last call
        std::string names;
        for (const rt::Value& request : std::exchange(requests, {})) names += request["event"].text() + " ";
        return names;
    }
    bool isEnabled(const char* button) {
        const auto found = dynamic_cast<rt::Button*>(screen.find(button));
        return found && found->enabled();
    }
    void save(const std::string& name) { screen.save(name + "-" + std::string(kelo::valueOf(GetParam()))); }

    const kelo::server::Rules& rules = kelo::server::CANYON_RUSH;
    const bool isPhone = GetParam() == kelo::DeviceLayout::PHONE;
    const rt::Size size = isPhone ? rt::Size{1136, 640} : rt::Size{1024, 768};
    kit::World world;
    rt::Fonts fonts;
    kit::Screen screen{world, size};
    rt::Core& core = rt::Core::get("SlotFacade");
    Ref<SlotContext> context;
    Ref<IOSAssetsPack> package;
    Ref<ViewComponentFactory> parts;
    Ref<SlotRequestService> service;
    Ref<kelo::ICommsBridge> bridge = rt::make<kelo::ICommsBridge>();
    std::vector<rt::Value> requests;
};

}  // namespace slots

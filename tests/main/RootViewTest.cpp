#include "common/notes/ApplicationNotes.hpp"
#include "kit/ViewTest.hpp"
#include "main/GpuApplicationView.hpp"
#include "main/Register.hpp"
#include "model/app/DeviceProxy.hpp"
#include "shell/Register.hpp"
#include "shell/screen/AssetsManagerProxy.hpp"
#include "shell/screen/GpuProxy.hpp"
#include "shell/skin/Splash.hpp"

using namespace kelo;
using rt::make;

namespace {

std::string s_shown;  // the screens that were built

struct PlainScreen final : AbstractGameScreen {
    using AbstractGameScreen::AbstractGameScreen;
    void initScreen(DeviceLayout) override {
        auto button = add(make<rt::Image>(rt::Size{double(applicationWidth), double(applicationHeight)}));
        onTap(*button, this, [] { s_shown += "tapped "; });
    }
};

class PlainScreens final : public IGameScreenFactory {
    rt::Ref<AbstractGameScreenMediator> create(GameState state, CompatibleAssetsManager& assets) override {
        s_shown += std::string(valueOf(state)) + " ";
        return make<AbstractGameScreenMediator>(std::string(valueOf(state)), make<PlainScreen>(assets));
    }
};

struct RootViewTest : kit::ViewTest {
    RootViewTest() {
        s_shown.clear();
        kit::install();
        for (auto makeKnown : {registerScreen, registerMain})
            makeKnown(rt::Core::get("other"));  // only to make the skins of the views known
        registerSplashTextures(*assets->assetPack, GetParam());
        core.add(make<DeviceProxy>());
        core.add(make<GpuProxy>());
        core.proxy<GpuProxy>().initialiseAssetManager(assets->assetPack, {});
        core.add(make<MobileAssetsManagerProxy>(assets, rt::Path()));
        core.add(make<ViewStateProxy>());
        core.proxy<ViewStateProxy>().setGameScreenFactory(std::make_unique<PlainScreens>());
        core.add(make<GpuApplicationViewMediator>(root));
    }
    void show(GameState state) { core.proxy<ViewStateProxy>().setGameState(state); }
    std::string take() {
        world.run(50_ms);
        return std::exchange(s_shown, {});
    }

    rt::Ref<GpuApplicationView> root = screen.root().add(make<GpuApplicationView>(Placement{size}));
};

}  // namespace

TEST_P(RootViewTest, CoversTheFirstLoadUntilThereIsAScreen) {
    core.send(NotesGpu::ASSET_MANAGER_PROGRESS, 0.4);
    world.run(50_ms);
    save("splash");
    auto count = [&] { return root->children().size(); };
    const std::size_t withSplash = count();
    show(GameState::LOGIN);
    world.run(300_ms);
    EXPECT_EQ(count(), withSplash - 2) << "the logo and the bar are gone";
    show(GameState::LOBBY);
    EXPECT_EQ(root->content().children().size(), 1u) << "one screen at a time";
    world.run(300_ms);
    EXPECT_EQ(count(), withSplash - 2);
}

TEST_P(RootViewTest, BuildsTheLastScreenAskedForWhenTheSceneRunsAgain) {
    screen.stage->stop();
    show(GameState::LOGIN);
    show(GameState::LOBBY);
    EXPECT_EQ(take(), "");
    screen.stage->start();
    core.send(NotesGpu::START_GPU);
    core.send(NotesGpu::START_GPU);
    EXPECT_EQ(take(), "GameState_Lobby ");
}

TEST_P(RootViewTest, TakesNoTouchWhileTheAppComesBack) {
    show(GameState::LOBBY);
    take();
    const rt::Point middle{size.width / 2, size.height / 2};
    for (int i = 0; i < 2; ++i) core.send(NotesApplication::DISABLE_APPLICATION_INTERACTION);
    screen.tap(middle);
    EXPECT_EQ(take(), "");
    for (int i = 0; i < 2; ++i) core.send(NotesApplication::ENABLE_APPLICATION_INTERACTION);
    screen.tap(middle);
    EXPECT_EQ(take(), "tapped ");
}

INSTANTIATE_TEST_SUITE_P(Layouts, RootViewTest, kit::LAYOUTS, kit::nameOfLayout);

#include "shell/screen/Loading.hpp"

#include "kit/ViewTest.hpp"
#include "shell/skin/Splash.hpp"

using namespace kelo;
using rt::make;

struct LoadingTest : kit::ViewTest {
    LoadingTest() {
        kit::install();
        registerSplashTextures(*assets->assetPack, GetParam());
        screen.stage->setClearColour(ColorId::DARK_BLUE);
    }
};

TEST(Loading, FillsTheBarUpToTheRatio) {
    kit::World world;
    kit::Screen screen(world, {400, 100});
    auto box = [](double width, std::uint32_t colour) {
        return rt::Texture::ofColour(colour, 1, {width, 20});
    };
    auto bar = screen.root().add(rt::make<BaseProgressBar>(
        200, std::vector{box(10, 0), box(5, 0), box(10, 0xFF0000), box(5, 0xFF0000)}));
    auto filled = [&] {
        world.run(20_ms);
        int width = 0;
        while (width < 200 && screen.colourAt({width + 0.5, 10.}) == 0xFF0000) ++width;
        return width;
    };
    EXPECT_EQ(filled(), 0);
    for (auto [ratio, width] : {std::pair{0.25, 50}, {-0.5, 0}, {1.7, 200}}) {
        bar->setRatio(ratio);
        EXPECT_EQ(filled(), width);
    }
}

TEST_P(LoadingTest, CoversAScreenAndTellsHowFarItIs) {
    auto cover = screen.root().add(make<LoadingScreenView>(*assets->assetPack, size.width, size.height));
    cover->setLoadProgress(30);
    auto spinner = screen.root().add(make<GenericPreloader>(*assets->assetPack));
    spinner->play();
    world.run(500_ms);
    save("loading");
    auto& logo = dynamic_cast<rt::Container&>(*cover->children()[0]);
    EXPECT_EQ(logo.children()[0]->y() + logo.children()[0]->height(),
              GetParam() == DeviceLayout::PHONE ? 320 : 374);
}

INSTANTIATE_TEST_SUITE_P(Layouts, LoadingTest, kit::LAYOUTS, kit::nameOfLayout);

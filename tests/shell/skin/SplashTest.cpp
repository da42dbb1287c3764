#include "shell/skin/Splash.hpp"

#include "kit/Screen.hpp"
#include "kit/Skin.hpp"
#include "runtime/display/Image.hpp"
#include "texture_ids.hpp"

using namespace rt;

namespace kelo {

TEST(Splash, ShowsTheLogoAndBringsTheFirstTextures) {
    kit::World world;
    kit::install();
    const std::pair<DeviceLayout, Size> CASES[] = {{DeviceLayout::PHONE, {1136, 640}},
                                                   {DeviceLayout::TABLET, {1024, 768}}};
    for (auto& [layout, size] : CASES) {
        kit::Screen screen(world, size);
        screen.stage->setClearColour(ColorId::BRISA_RED);
        Ref<Node> splash = screen.stage->top().add(getSplashBackground(layout, size));
        Rect logo = splash->bounds();
        EXPECT_EQ(logo.x, std::floor((size.width - logo.width) / 2));
        EXPECT_EQ(logo.y + std::floor(logo.height / 2), size.height / 2 - 65);
        world.run(100_ms);
        screen.save("splash-" + std::string(valueOf(layout)));
        EXPECT_EQ(screen.colourAt({5, 5}), ColorId::BRISA_RED);

        auto core = make<Assets>();
        registerSplashTextures(*core, layout);
        EXPECT_EQ(core->names(Assets::Kind::texture).size(), 11);
        EXPECT_FALSE(core->texture(TextureId::LOADING_SPLASH));
    }
}

}  // namespace kelo

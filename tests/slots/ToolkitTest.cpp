#include "kit/Screen.hpp"
#include "kit/Skin.hpp"
#include "runtime/display/Fonts.hpp"
#include "runtime/display/Ktx.hpp"
#include "slots/engine/skin/Component.hpp"
#include "slots/toolkit/DisplayObjectFactory.hpp"
#include "slots/toolkit/Pointer.hpp"

using namespace slots;

namespace {

rt::Texture colour(std::uint32_t rgb) {
    return rt::Texture::ofColour(rgb, 1, {10, 10});
}

class SlotToolkit : public testing::Test {
protected:
    SlotToolkit() { fonts.load(kit::package() / "fonts"); }

    kit::World world;
    rt::Fonts fonts;
    kit::Screen screen{world};
};

}  // namespace

TEST_F(SlotToolkit, GamesLookAlikeWithAndWithoutGpu) {
    for (auto type : {GameRenderingType::GFX_RENDERING, GameRenderingType::CPU_RENDERING}) {
        auto factory = displayObjectFactoryOf(type);
        EXPECT_EQ(factory->getRenderType(), type);

        auto canvas = screen.root().add(factory->getInstanceOfCanvas({40, 10}, false));
        auto red = factory->getInstanceOfImage(colour(0xFF0000)),
             green = factory->getInstanceOfImage(colour(0x00FF00));
        canvas->drawBundled([=] {
            canvas->drawTarget(*red);
            canvas->drawTarget(*green, rt::Matrix{.tx = 10});
            canvas->drawTarget(*green, rt::Matrix{.tx = 5}, true);
        });
        auto field = screen.root().add(
            factory->getInstanceOfTextField({100, 40}, {.size = 30}, "A text that is far too long", true));
        field->setY(100);
        auto clip =
            screen.root().add(factory->getInstanceOfMovieClip({colour(0xFF0000), colour(0x0000FF)}, 10));
        clip->setX(100);
        world.run(500_ms);
        EXPECT_EQ(screen.colourAt({2, 5}), 0xFF0000u);
        EXPECT_EQ(screen.colourAt({9, 5}), 0u);
        EXPECT_EQ(screen.colourAt({17, 5}), 0x00FF00u);
        EXPECT_EQ(screen.colourAt({105, 5}), 0xFF0000u);
        EXPECT_LE(field->textBounds().width, 100);
        clip->play();
        world.run(150_ms);
        EXPECT_EQ(screen.colourAt({105, 5}), 0x0000FFu);
        canvas->drawTile(*green, 4, 1);
        world.run(50_ms);
        EXPECT_EQ(screen.colourAt({2, 5}), 0x00FF00u);
        EXPECT_EQ(screen.colourAt({38, 5}), 0x00FF00u);

        const ButtonSkin plain{colour(0xFF0000)}, pressed{plain[0], {}, colour(0x0000FF)};
        auto plainButton = factory->getInstanceOfButton(plain);
        if (type == GameRenderingType::GFX_RENDERING)
            EXPECT_NO_THROW(plainButton->setSelected(true));
        else
            EXPECT_THROW(plainButton->setSelected(true), rt::Error) << "it would look the same";
        auto button = screen.root().add(factory->getInstanceOfButton(pressed, true));
        button->setY(200);
        for (const bool isSelected : {true, false}) {
            screen.tap({5, 205});
            EXPECT_EQ(button->isSelected(), isSelected);
        }
        try {
            factory->getInstanceOfMask(rt::make<rt::Image>(rt::Size{0, 20}));
            ADD_FAILURE() << "a mask without width";
        } catch (const rt::Error& error) {
            EXPECT_STREQ(error.what(), "Mask must have dimensions. Current dimensions are 0x20.");
        }
        const rt::Texture compressed(rt::make<rt::CompressedPicture>(4, 4));
        if (type == GameRenderingType::GFX_RENDERING)
            EXPECT_EQ(factory->getInstanceOfImage(compressed)->width(), 4);
        else
            EXPECT_THROW(factory->getInstanceOfImage(compressed), rt::Error);
        screen.root().removeAll();
    }
}

TEST_F(SlotToolkit, ClipsMayBeSlowOrStandStill) {
    auto factory = displayObjectFactoryOf(GameRenderingType::GFX_RENDERING);
    for (const double rate : {0., -5., 0.5}) {
        auto clip = factory->getInstanceOfMovieClip({colour(0xFF0000), colour(0x0000FF)}, rate);
        screen.root().add(clip)->play();
        world.run(2.1_s);
        EXPECT_EQ(clip->frame(), rate > 0 ? 1u : 0u) << rate;
    }
}

TEST_F(SlotToolkit, APointerTellsOfDraggingUnlessItIsOff) {
    auto image = screen.root().add(rt::make<rt::Image>(rt::Size{100, 100}));
    auto pointer = rt::make<Pointer>(*image);
    std::string heard;
    pointer->sigPressed.add(pointer.get(), [&] { heard += "pressed "; });
    pointer->sigDragged.add(pointer.get(), [&] {
        if (!heard.ends_with("dragged ")) heard += "dragged ";
    });
    pointer->sigReleasedAnywhere.add(pointer.get(), [&] { heard += "released "; });
    for (const bool isOn : {true, false, true}) {
        pointer->setEnabled(isOn);
        screen.drag({10, 10}, {90, 90}, 200_ms);
        EXPECT_EQ(std::exchange(heard, ""), isOn ? "pressed dragged released " : "");
    }
    screen.drag({300, 300}, {50, 50}, 200_ms);
    EXPECT_EQ(heard, "released ");
}

TEST_F(SlotToolkit, EachSumIsAsLargeAsItFits) {
    auto text = screen.root().add(rt::make<rt::Text>(rt::Size{0, 180}));
    auto sizeOf = [&](double sum) {
        countUp(*text, goldenLetters(100), sum, 300, 1_s,
                [](double coins) { return std::to_string(int(coins)); });
        return text->style().size;
    };
    EXPECT_LT(sizeOf(12'345'678), 100);
    EXPECT_EQ(sizeOf(5), 100);
}

TEST_F(SlotToolkit, APictureIsPutTogetherFromItsTiles) {
    const TileTextureData data{"sign", {30, 20}, {10, 10}, {{4, "red"}, {0, "red"}, {0, "blue"}}};
    screen.root().add(rt::make<rt::Image>(composeTiles(
        data, [](const std::string& tile) { return colour(tile == "red" ? 0xFF0000 : 0x0000FF); })));
    world.run(50_ms);
    EXPECT_EQ(screen.colourAt({15, 15}), 0xFF0000u);
    EXPECT_EQ(screen.colourAt({5, 5}), 0x0000FFu);
    EXPECT_EQ(screen.colourAt({25, 5}), 0u);
    const rt::Texture both = combineTextures(colour(0xFF0000), colour(0x0000FF), {}, {15, 5});
    EXPECT_EQ(both.size(), (rt::Size{25, 15}));
    screen.root().add(rt::make<rt::Image>(both))->setY(100);
    world.run(50_ms);
    EXPECT_EQ(screen.colourAt({5, 105}), 0xFF0000u);
    EXPECT_EQ(screen.colourAt({20, 110}), 0x0000FFu);
}

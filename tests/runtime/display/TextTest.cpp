#include "runtime/display/Text.hpp"

#include <gtest/gtest.h>

#include "desktop/DesktopWindow.hpp"
#include "kit/World.hpp"
#include "runtime/display/Image.hpp"
#include "runtime/display/Renderer.hpp"
#include "runtime/display/Stage.hpp"
#include "runtime/file/File.hpp"

using namespace rt;

namespace {

// A font whose letters are half as wide as its size, and whose lines are as high as its size.
struct PlainFont : Font {
    PlainFont() { _up = 0.75, _down = 0.25; }
    bool has(char32_t) override { return true; }
    double advance(char32_t, bool) override { return 0.5; }
    double kerning(char32_t, char32_t) override { return 0; }
    Glyph glyph(char32_t, const GlyphLook&, TexturePages&) override { return {}; }
};

struct TextTest : testing::Test {
    TextTest() { fonts.add("Plain", make<PlainFont>()); }
    Ref<Text> text(Size box, std::string_view text) {
        return make<Text>(box, TextStyle{"Plain", 20, 0, Align::left, VerticalAlign::top}, text);
    }

    kit::World world;
    Fonts fonts;
};

// One word on a small stage.
struct TextPictureTest : testing::Test {
    TextPictureTest() {
        fonts.add("Lato", Font::ofOutlines(*file::read(Path(LATO_FOLDER "/Lato-Regular.ttf"))));
        stage->start();
        stage->root().add(*text);
    }
    ~TextPictureTest() override { stage->close(); }

    Bytes picture() {
        stage->picture();  // only the second picture shows the text at rest
        return stage->picture().bytes;
    }
    Bytes pictureAt(Point place) {
        text->setPosition(place);
        return picture();
    }

    kit::World world;
    Fonts fonts;
    Ref<DesktopWindow> window =
        make<DesktopWindow>(DesktopWindow::Look{.size = {100, 40}, .offscreen = true});
    Ref<Stage> stage = make<Stage>(*window);
    Ref<Text> text = make<Text>(Size{80, 30}, TextStyle{"Lato", 20, 0xFFFFFF}, "Words");
};

}  // namespace

TEST_F(TextTest, MeasuresItsLinesWhateverEndsThem) {
    for (const char* lines : {"one\ntwo", "one\rtwo", "one\r\ntwo"})
        EXPECT_EQ(text({100, 100}, lines)->textBounds(), (Rect{0, 0, 30, 40}));
    EXPECT_EQ(text({100, 100}, "")->textBounds().width, 0);
}

TEST_F(TextTest, TakesItsBoxFromTheText) {
    struct Case {
        AutoSize sides;
        Size box;
    } cases[] = {
        {AutoSize::none, {45, 5}},
        {AutoSize::horizontal, {70, 5}},
        {AutoSize::vertical, {45, 40}},
        {AutoSize::both, {70, 20}},
    };
    for (auto [sides, box] : cases) {
        Ref<Text> text = this->text({45, 5}, "one two");
        text->setAutoSize(sides);
        EXPECT_EQ(text->localBounds(), (Rect{0, 0, box.width, box.height}));
    }
}

TEST_F(TextTest, SizesChangeTheBoxAndNotTheScale) {
    Ref<Text> text = this->text({100, 20}, "one two");
    text->setScale(2);
    text->setWidth(90);
    text->setHeight(80);
    EXPECT_EQ(text->scaleX(), 2);
    EXPECT_EQ(text->width(), 90);
    EXPECT_EQ(text->height(), 80);
    EXPECT_EQ(text->textBounds(), (Rect{0, 0, 30, 40}));  // broken into two lines
}

TEST_F(TextPictureTest, LettersKeepToWholePixels) {
    Bytes whole = pictureAt({5, 5});
    EXPECT_NE(whole, Bytes(whole.size()));
    EXPECT_EQ(pictureAt({5.3, 4.8}), whole);
    EXPECT_NE(pictureAt({6, 5}), whole);
}

TEST_F(TextPictureTest, ScaledTextAtRestIsAsSharpAsLargeText) {
    Bytes large = picture();
    text->setStyle({"Lato", 10, 0xFFFFFF});
    text->setScale(2);
    text->setWidth(80);
    text->setHeight(30);
    EXPECT_EQ(picture(), large);
}

TEST_F(TextPictureTest, SurvivesTheLossOfTheContext) {
    Bytes before = picture();
    stage->loseContext();
    EXPECT_EQ(picture(), before);
}

TEST_F(TextPictureTest, ManySizesDoNotFillTheMemory) {
    const Bytes before = picture();
    const int generation = stage->renderer().pages().generation();
    const TextStyle usual = text->style();
    TextStyle large = usual;
    for (int i = 0; i < 150; ++i) {
        large.size = 400 + i;
        text->setStyle(large);
        stage->picture();
    }
    EXPECT_NE(stage->renderer().pages().generation(), generation);
    text->setStyle(usual);
    EXPECT_EQ(picture(), before);
}

TEST_F(TextPictureTest, BoxesAndLabelsAreOneDraw) {
    text->setBorder(true);
    for (int i = 0; i < 3; ++i) {
        stage->root().add(make<Image>(Size{10, 10}));
        stage->root().add(make<Text>(Size{50, 20}, TextStyle{"Lato", 10 + i * 5.}, "Label"));
    }
    picture();
    EXPECT_EQ(stage->renderer().draws(), 1);
}

TEST_F(TextPictureTest, ShinesInCapitalsWithinAnOutline) {
    constexpr std::uint32_t RED = 0xFF0000, GREEN = 0x00FF00, BLUE = 0x0000FF;
    text->setStyle({.family = "Lato",
                    .size = 30,
                    .capitals = true,
                    .outline = RED,
                    .metal = TextMetal{GREEN, GREEN, BLUE, BLUE}});
    text->setText("i");  // a capital I: a stem without a dot
    const Bytes pixels = picture();
    std::string downwards;
    for (std::size_t y = 0; y < 40; ++y) {
        const std::uint8_t* pixel = &pixels[(y * 100 + 40) * 4];
        for (int part = 0; part < 3; ++part)
            if (pixel[part] > 200 && (downwards.empty() || downwards.back() != "rgb"[part]))
                downwards += "rgb"[part];
    }
    EXPECT_EQ(downwards, "rgbr");
}

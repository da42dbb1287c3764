/*
 * Checks what the renderer really puts on the stage, pixel by pixel. Pictures are written as rows
 * of letters, and the drawn stage is read back into the same letters, so that expected results can
 * be compared as text. The stage is only 8 x 4 pixels, which keeps each result readable and makes
 * an error of a single pixel visible. Covered are placing, tiling, tints, clips, masks, effects,
 * render textures, batching and the loss of the graphics context.
 */
#include "kit/Screen.hpp"
#include "runtime/display/Effect.hpp"
#include "runtime/display/Image.hpp"
#include "runtime/display/Mask.hpp"
#include "runtime/display/RenderTexture.hpp"

using namespace rt;

namespace {

struct Paint {
    char letter;
    std::uint32_t rgb;
};
constexpr Paint PAINTS[] = {
    {'.', 0x000000}, {'r', 0xFF0000}, {'g', 0x00FF00}, {'b', 0x0000FF}, {'w', 0xFFFFFF}};

// Makes a picture from rows of letters, one letter for each pixel. A blank is transparent.
Texture picture(std::vector<std::string> rows) {
    // The rows are captured by value because the function outlives this call: it has to supply the
    // pixels again when the context was lost.
    return Texture::ofPixels([rows] {
        Pixels pixels{int(rows[0].size()), int(rows.size())};
        for (const std::string& row : rows)
            for (char letter : row) {
                auto paint = std::find_if(std::begin(PAINTS), std::end(PAINTS),
                                          [&](const Paint& paint) { return paint.letter == letter; });
                // Adds full opacity in the lowest byte: r becomes 0xFF0000FF. The bytes then go
                // out from the highest to the lowest, as red, green, blue, alpha.
                std::uint32_t colour = paint != std::end(PAINTS) ? paint->rgb << 8 | 0xFF : 0;
                for (int shift : {24, 16, 8, 0}) pixels.bytes.push_back(std::uint8_t(colour >> shift));
            }
        return pixels;
    });
}

struct DrawingTest : testing::Test {
    template <class T>
    Ref<T> show(Ref<T> node, Point position = {}) {
        node->setPosition(position);
        return screen.root().add(node);
    }

    // The whole stage in the same letters. Question marks stand for other colours.
    std::string shown() {
        Pixels pixels = screen.stage->picture();
        std::string text;
        for (std::size_t i = 0; i < pixels.bytes.size(); i += 4) {
            // A line break comes before each row, also the first. That matches the raw strings,
            // which start on a new line, and is why the first row is found with substr(1, 8).
            if (i % (std::size_t(pixels.width) * 4) == 0) text += '\n';
            std::uint32_t rgb = pixels.bytes[i] << 16 | pixels.bytes[i + 1] << 8 | pixels.bytes[i + 2];
            auto paint = std::find_if(std::begin(PAINTS), std::end(PAINTS),
                                      [&](const Paint& paint) { return paint.rgb == rgb; });
            text += paint != std::end(PAINTS) ? paint->letter : '?';
        }
        return text;
    }

    kit::World world;
    kit::Screen screen{world, {8, 4}};
    Texture flag = picture({"rgb", "bwr"});
};

}  // namespace

TEST_F(DrawingTest, PicturesLieTexelOnPixel) {
    auto image = show(make<Image>(flag), {2, 1});
    EXPECT_EQ(shown(), R"(
........
..rgb...
..bwr...
........)");
    // Mirroring turns the picture to the left of its origin, so x = 8 makes it cover 5 to 8.
    image->setScaleX(-1);
    image->setX(8);
    EXPECT_EQ(shown(), R"(
........
.....bgr
.....rwb
........)");
    image->setScale(1);
    // A quarter turn clockwise about the origin at 8, 1: the first row, rgb, now runs down the
    // rightmost column.
    image->setRotation(M_PI / 2);
    EXPECT_EQ(shown(), R"(
........
......br
......wg
......rb)");
}

TEST_F(DrawingTest, RegionsKeepTheirTrimmedSize) {
    // Takes the texels g and b, and places them 2 to the right and 1 down in an area of 6 x 3.
    // With the image at x = 1 they appear at x = 3, y = 1.
    Texture trimmed = flag.region({1, 0, 2, 1}, {-2, -1, 6, 3});
    auto image = show(make<Image>(trimmed), {1, 0});
    EXPECT_EQ(image->localBounds(), (Rect{0, 0, 6, 3}));
    EXPECT_EQ(shown(), R"(
........
...gb...
........
........)");
    // The inner region counts from the outer one, not from the whole picture. Texel 1, 1 is the w.
    image->setTexture(flag.region({0, 0, 2, 2}).region({1, 1, 1, 1}));
    EXPECT_EQ(image->width(), 1);
    EXPECT_EQ(shown().substr(1, 8), ".w......");
}

TEST_F(DrawingTest, PicturesAreTiledWholeOrRepeatedAndCut) {
    auto image = show(make<Image>(flag));
    image->setTiles(2, 2);
    EXPECT_EQ(image->localBounds(), (Rect{0, 0, 6, 4}));
    EXPECT_EQ(shown(), R"(
rgbrgb..
bwrbwr..
rgbrgb..
bwrbwr..)");

    Texture repeating = Texture::ofPixels(
        [] {
            // Two texels, one above the other, low byte first: 0xF800 is red and 0x001F is blue.
            return Pixels{1, 2, PixelFormat::rgb565, {0, 0xF8, 0x1F, 0}};
        },
        {.repeats = true});
    auto background = show(make<Image>(repeating));
    // Repeats the picture 5 times across and 1.5 times down, which is 3 rows of texels: red, blue,
    // red. The scales stretch the 1 x 2 picture to 5 x 3 pixels, so that each texel fills just
    // one.
    background->setCoordinates({0, 0, 5, 1.5});
    background->setScaleX(5);
    background->setScaleY(1.5);
    EXPECT_EQ(shown(), R"(
rrrrrb..
bbbbbr..
rrrrrb..
bwrbwr..)");
}

TEST_F(DrawingTest, BoxesAreTintedByCorner) {
    auto box = show(make<Image>(Size{8, 4}, 0x00FF00));
    box->setTexture(picture({"w"}));
    box->setScaleX(8);
    box->setScaleY(4);
    EXPECT_EQ(screen.colourAt({4, 2}), 0x00FF00u) << "the picture takes the tint";

    auto gradient = show(make<Image>(Size{8, 4}, 0xFF0000));
    gradient->setCorner(Corner::bottomLeft, 0x0000FF);
    gradient->setCorner(Corner::bottomRight, 0x0000FF);
    // Colours are taken at the middle of a pixel. Row 0 of 4 lies at 1/8 of the height, so red is
    // 255 * 7/8 = 0xDF and blue is 255 / 8 = 0x20.
    EXPECT_EQ(screen.colourAt({1, 0}), 0xDF0020u);
    EXPECT_EQ(screen.colourAt({6, 3}), 0x2000DFu);
    gradient->setColour(0xFFFFFF);
    gradient->setAlpha(0.5);
    EXPECT_EQ(screen.colourAt({3, 3}), 0x80FF80u) << "one setter for all corners";
}

TEST_F(DrawingTest, ClipsCutAndIntersect) {
    auto outer = show(make<Container>(), {1, 1}), inner = outer->add(make<Container>());
    inner->add(make<Image>(Size{8, 4}));
    outer->setClip(Rect{0, 0, 4, 2});
    // On the stage the outer clip covers x 1 to 5 and y 1 to 3, the inner one x 3 to 12 and y 0 to
    // 2. What is left is x 3 to 5 in row 1.
    inner->setClip(Rect{2, -1, 9, 2});
    EXPECT_EQ(shown(), R"(
........
...ww...
........
........)");
    inner->setClip(Rect{0, 0, -1, 4});
    EXPECT_EQ(shown().find('w'), std::string::npos) << "a negative size shows nothing";
}

TEST_F(DrawingTest, MasksShowWhereTheyAreOpaqueOrClear) {
    auto group = show(make<Container>(), {1, 0});
    group->add(make<Image>(Size{3, 4}, 0xFF0000));
    group->add(make<Image>(Size{4, 4}, 0xFF0000))->setX(2);  // overlaps: both are cut alike
    auto shape = make<Image>(picture({"ww w", "w  w"}));
    shape->setPosition({1, 1});
    group->setMask(make<Mask>(shape));
    const std::string cut = shown();
    EXPECT_EQ(cut, R"(
........
..rr.r..
..r..r..
........)");
    // The reversed mask shows the clear texels of the shape, but nothing beyond the shape's own
    // rectangle: row 0 stays empty.
    group->setMask(make<Mask>(shape, Mask::Shows::transparent));
    EXPECT_EQ(shown(), R"(
........
....r...
...rr...
........)");

    group->setMask(make<Mask>(shape));
    // Group and shape share one turn, so the column at x = 4 repeats the shape's first row, "ww
    // w", from top to bottom. If the mask turned twice or not at all, the pattern would break.
    group->setRotation(M_PI / 2);
    group->setPosition({6, -1});
    EXPECT_EQ(shown(), R"(
...rr...
....r...
........
...rr...)")
        << "mask and content turn once";

    // A shape without width cannot mask anything. The earlier mask is gone as well.
    group->setMask(make<Mask>(make<Image>(Size{0, 4})));
    EXPECT_FALSE(group->mask()) << "refused";
}

TEST_F(DrawingTest, EffectsChangeANodeAndWhatItHolds) {
    auto group = show(make<Container>());
    auto image = group->add(make<Image>(Size{2, 2}, 0xFF0000));
    group->setEffect(make<ColourEffect>(greyscale()));
    // Red weighs about 0.31 in the grey: 255 * 0.31 = 0x4F.
    EXPECT_EQ(screen.colourAt({1, 1}), 0x4F4F4Fu);

    ColourMatrix swap{};  // swaps red and blue
    // The last entry keeps alpha as it is. With the colours swapped first, the grey is made from
    // blue, which weighs less: 0x15. In the other order the swap would not show, as all channels
    // of a grey are equal.
    swap[0][2] = swap[1][1] = swap[2][0] = swap[3][3] = 1;
    image->setEffect(make<ColourEffect>(swap));
    EXPECT_EQ(screen.colourAt({1, 1}), 0x151515u) << "the inner one first";

    // Replaces the greyscale, so the swapped blue is seen again, with its shadow one pixel to the
    // right and down behind it.
    group->setEffect(make<ShadowEffect>(Point{1, 1}, 0x00FF00, 1));
    EXPECT_EQ(shown(), R"(
bb......
bbg.....
.gg.....
........)");

    image->setEffect(nullptr);
    image->setPosition({4, 0});
    group->setEffect(make<BlurEffect>(2, 0));
    // The box covers x = 4 to 6. The pixel at x = 3 is lit by the blur alone.
    std::uint32_t middle = screen.colourAt({4, 0}), edge = screen.colourAt({3, 1});
    EXPECT_GT(middle, edge);
    EXPECT_GT(edge, 0u);
    EXPECT_EQ(screen.colourAt({4, 2}), 0u) << "along one axis only";
}

TEST_F(DrawingTest, RenderTexturesKeepWhatIsDrawnIntoThem) {
    auto canvas = make<RenderTexture>(Size{6, 3});
    show(make<Image>(canvas->texture()), {1, 0});
    auto box = make<Image>(Size{6, 3});
    canvas->draw(*box);
    canvas->draw(flag, {1, 1});
    box->setWidth(1);
    // Erasing takes away what the box covers: first the left column, then, moved by 5, the right
    // one. That is why the stage shows white from x = 2 to 5 only.
    canvas->draw(*box, {.blend = Blend::erase});
    canvas->draw(*box, {.blend = Blend::erase, .matrix = Matrix{.tx = 5}});
    const std::string drawn = R"(
..wwww..
..rgbw..
..bwrw..
........)";
    EXPECT_EQ(shown(), drawn);
    EXPECT_EQ(box->blend(), Blend::normal) << "for one drawing only";

    auto pass = [&] {
        canvas->draw(flag, {0, 0});
        // The texture is released before the pass ends, and the pass ends by an exception. What
        // was drawn by then must still arrive, green pixel included.
        Texture brief = picture({"g"});
        canvas->draw(brief, {5, 0});
        brief.release();
        throw std::runtime_error("half-way");
    };
    EXPECT_THROW(canvas->pass(pass), std::runtime_error);
    EXPECT_EQ(shown(), R"(
.rgbwwg.
.bwrbw..
..bwrw..
........)")
        << "what was released later is drawn, and the pass is closed";
    canvas->clear();
    EXPECT_EQ(shown().find_first_not_of(".\n"), std::string::npos);
}

TEST_F(DrawingTest, AReleasedPictureDrawsNothing) {
    auto image = show(make<Image>(flag)), part = show(make<Image>(flag.region({0, 0, 1, 1})), {4, 0});
    Texture region = flag.region({0, 0, 2, 2});
    region.release();
    EXPECT_EQ(shown().substr(1, 8), "rgb.r...") << "of a region, only that is dropped";
    // Releasing the whole picture also blanks the image that shows a region of it, while the
    // layout keeps its size.
    flag.release();
    EXPECT_EQ(shown().find_first_not_of(".\n"), std::string::npos);
    EXPECT_EQ(image->width(), 3);
}

TEST_F(DrawingTest, ConsecutiveQuadsOfOneTextureAreOneDraw) {
    for (int i = 0; i < 5000; ++i) show(make<Image>(Size{1, 1}), {double(i % 8), 0});
    auto hidden = show(make<Image>(flag));
    hidden->setVisible(false);
    // Lies below the stage, which is 4 high. If this flag or the hidden one were drawn, the change
    // of texture would split the run of equal quads and add draws.
    show(make<Image>(flag), {0, 20});
    show(make<Image>(Size{1, 1}), {0, 1});
    screen.stage->picture();
    EXPECT_EQ(screen.stage->renderer().draws(), 2) << "one for each upload";
}

TEST_F(DrawingTest, TheGpuMayLoseEverything) {
    struct Ear : Object {
        int restored = 0;
    };
    show(make<Image>(flag));
    show(make<Image>(Size{2, 2}), {0, 2});
    auto canvas = make<RenderTexture>(Size{3, 2});
    // The drawing is handed over as a function, so that the canvas can be filled again after the
    // loss.
    canvas->compose([&] { canvas->draw(flag, {0, 0}); });
    show(make<Image>(canvas->texture()), {4, 2});
    const std::string before = shown();
    int loads = 0;
    show(make<Image>(Texture::ofPixels([&]() -> Pixels {
        // Succeeds the first time and fails from then on. The picture is transparent, so its loss
        // does not alter the stage.
        if (loads++) fail(error::BAD_PICTURE, "the file has gone");
        return {1, 1, PixelFormat::rgba8888, Bytes(4)};
    })));

    auto ear = make<Ear>();
    screen.stage->sigRestored.add(ear.get(), [&] { ++ear->restored; });
    screen.window->sigContextLost.dispatch();
    EXPECT_EQ(shown(), before);
    // Draws once more to show that the failed load is not tried again with each frame.
    shown();
    EXPECT_EQ(loads, 2) << "one that cannot be restored stays empty";
    EXPECT_EQ(ear->restored, 1);
}

/*
 * Checks when a stage hands out frames, when it draws, and that drawing only parts gives the same
 * picture as drawing everything. Most tests build a small scene on the root, let the world run or
 * call frame directly, and then look at pixels or at a counter. A Counting node tells how often
 * the stage has drawn. The last tests cover the statistics text and the allocations of a frame in
 * a scene that has settled.
 */
#include "runtime/display/Stage.hpp"

#include <GLES3/gl3.h>

#include <random>

#include "kit/Allocations.hpp"
#include "kit/Screen.hpp"
#include "runtime/display/Effect.hpp"
#include "runtime/display/Image.hpp"
#include "runtime/display/Mask.hpp"
#include "runtime/display/RenderTexture.hpp"
#include "runtime/display/Statistics.hpp"
#include "runtime/display/Tween.hpp"
#include "runtime/file/File.hpp"

using namespace rt;

namespace {

struct StageTest : testing::Test {
    struct Ear : Object {};

    kit::World world;
    kit::Screen screen{world, {64, 64}};
    Ref<Ear> ear = make<Ear>();
};

// Paints nothing and counts the calls of draw. The counter belongs to the test, which sets it back
// to zero between steps.
struct Counting : Node {
    explicit Counting(int& draws) : draws(draws) {}
    void draw(Renderer&, const Matrix&, double) override { ++draws; }
    int& draws;
};

}  // namespace

TEST_F(StageTest, SceneTimeStandsStillWhileStopped) {
    Ms time{}, longest{};
    // Sums up the scene time and keeps the longest single step, which would reveal a jump after a
    // pause.
    screen.stage->sigFrame.add(ear.get(), [&](Ms elapsed) {
        time += elapsed;
        longest = std::max(longest, elapsed);
    });
    auto box = screen.root().add(make<Image>(Size{64, 64}, 0xFF0000));
    auto panel = screen.stage->top().add(make<Image>(Size{10, 10}, 0x00FF00));
    world.run(1_s);
    EXPECT_NEAR(time / 1_s, 1, 0.02);
    screen.stage->stop();
    // The root is no longer drawn while stopped, so its red is gone.
    EXPECT_EQ(screen.colourAt({30, 30}), 0u);
    EXPECT_EQ(screen.colourAt({5, 5}), 0x00FF00u) << "what lies on top is drawn all the same";
    world.run(10_s);
    // Neither the ten seconds that run nor the hundred spent asleep may reach the scene. The sum
    // has to be 2 s, and no step may be as long as 20 ms.
    world.loop.sleep(100_s);
    screen.stage->start();
    world.run(1_s);
    EXPECT_NEAR(time / 1_s, 2, 0.04);
    EXPECT_LT(longest, 20_ms);
}

TEST_F(StageTest, KeepsItsPictureUntilTheFirstFrameAfterAStop) {
    screen.root().add(make<Image>(Size{64, 64}, 0xFF0000));
    world.run(50_ms);
    screen.stage->stop();
    screen.stage->start();
    std::uint8_t shown[4];
    // Reads the pixels directly. Nothing has run since the stop, so they must be those of the last
    // frame.
    glReadPixels(30, 30, 1, 1, GL_RGBA, GL_UNSIGNED_BYTE, shown);
    EXPECT_EQ(shown[0], 0xFF);
}

TEST_F(StageTest, AFaultyListenerStopsNeitherOthersNorTheDrawing) {
    int frames = 0, draws = 0;
    screen.root().add(make<Counting>(draws));
    // Registered first, so the second listener is reached only if the failure is caught for each
    // listener on its own.
    screen.stage->sigFrame.add(ear.get(), [] { fail(0, "faulty"); });
    screen.stage->sigFrame.add(ear.get(), [&] { ++frames; });
    // Announces the error, which is expected here.
    world.expectError("faulty");
    screen.stage->frame(10_ms);
    EXPECT_EQ(frames, 1);
    EXPECT_EQ(draws, 1);
}

TEST_F(StageTest, DrawsOnlyWhatHasChanged) {
    Fonts fonts;
    fonts.add("Verdana", Font::ofOutlines(*file::read(Path(LATO_FOLDER "/Lato-Regular.ttf"))));
    int draws = 0;
    screen.root().add(make<Counting>(draws));
    auto box = screen.root().add(make<Image>(Size{9, 9}, 0xFF0000));
    auto text = screen.root().add(make<Text>(Size{50, 20}, TextStyle{}, "Coins"));
    auto group = screen.root().add(make<Container>());
    auto shape = make<Image>(Size{5, 5});
    group->add(make<Image>(Size{9, 9}));
    auto canvas = make<RenderTexture>(Size{6, 3});
    // The order matters. The shape can only affect the picture once it is the mask of the group,
    // and the group loses its child last. The text is changed after it has been hidden, so changes
    // to hidden nodes are expected to draw too. The canvas is not in the scene at all, but new
    // pixels still count.
    const std::pair<const char*, std::function<void()>> changes[] = {
        {"position", [&] { box->setX(3); }},
        {"width", [&] { box->setWidth(4); }},
        {"opacity", [&] { box->setAlpha(0.5); }},
        {"colour", [&] { box->setColour(0x00FF00); }},
        {"visibility", [&] { text->setVisible(false); }},
        {"text", [&] { text->setText("Spins"); }},
        {"style", [&] { text->setStyle({.size = 9}); }},
        {"clip",
         [&] {
             group->setClip(Rect{0, 0, 5, 5});
         }},
        {"mask", [&] { group->setMask(make<Mask>(shape)); }},
        {"shape of a mask", [&] { shape->setX(2); }},
        {"effect", [&] { group->setEffect(make<ColourEffect>(greyscale())); }},
        {"order", [&] { screen.root().add(*box); }},
        {"pixels", [&] { canvas->draw(*box); }},
        {"a child less", [&] { group->removeAll(); }},
        {"colour behind all", [&] { screen.stage->setClearColour(0x0000FF); }},
        {"what the system lost", [&] { screen.window->sigExposed.dispatch(); }},
        {"delayed", [&] { world.loop.after(ear.get(), 100_ms, [&] { box->setX(8); }); }},
    };
    // Lets the drawing caused by building the scene come to an end.
    world.run(1_s);
    for (auto& [what, change] : changes) {
        draws = 0;
        // A quiet second before each change shows that the previous one has not left the stage
        // drawing on and on.
        world.run(1_s);
        EXPECT_EQ(draws, 0) << "before " << what;
        change();
        // Long enough for the delayed change, which comes after 100 ms.
        world.run(200_ms);
        EXPECT_GE(draws, 1) << what;
        EXPECT_LE(draws, 3) << what;
    }
    // 500 ms at 60 frames per second are 30 draws. The second half of the run must add next to
    // nothing.
    draws = 0;
    tween(*box, 500_ms).to(Prop::x, 30);
    world.run(1_s);
    EXPECT_NEAR(draws, 30, 2) << "what moves is drawn in each frame";
}

// Only the parts that have changed are drawn, and the window keeps the rest. The result must look like a complete
// frame.
TEST(StageParts, LookLikeTheWholeScreen) {
    kit::World world;
    kit::Screen screen{world, {320, 200}};
    Fonts fonts;
    fonts.add("Verdana", Font::ofOutlines(*file::read(Path(LATO_FOLDER "/Lato-Regular.ttf"))));
    // The fixed seed makes a failing round come back in the next run.
    std::minstd_rand random(7);
    auto below = [&](int limit) { return int(random() % unsigned(limit)); };

    auto backdrop = screen.root().add(make<Image>(Size{320, 200}, 0x203040));
    backdrop->setCorner(Corner::topLeft, 0xFF8000);
    // The half point puts the edges between two pixels.
    screen.root().add(make<Image>(Texture::ofColour(0x405060, 1, {200, 150})))->setPosition({60.5, 20});
    std::vector<Ref<Node>> nodes;
    for (int i = 0; i < 12; ++i) {
        nodes.push_back(make<Image>(Size{30, 20}, 0x3F << 2 * i));
        nodes.push_back(
            make<Text>(Size{60, 20}, TextStyle{.colour = 0xFFFFFF}, "Coins " + std::to_string(i)));
        auto group = make<Container>();
        group->add(make<Image>(Size{40, 40}, 0xFF << i));
        group->add(make<Text>(Size{40, 40}, TextStyle{.size = 20}, "Win"));
        // The groups take turns with a mask, a blur and a clip, since each of them changes which
        // area a node covers.
        if (i % 3 == 0) group->setMask(make<Mask>(make<Image>(Texture::ofColour(0, 0.5, {30, 30}))));
        if (i % 3 == 1) group->setEffect(make<BlurEffect>(3, 1));
        if (i % 3 == 2) group->setClip(Rect{5, 5, 25, 25});
        nodes.push_back(group);
    }
    for (auto& node : nodes) screen.root().add(*node);

    // Copies the whole framebuffer, one pixel for each point of the screen.
    auto buffer = [&] {
        Bytes pixels(320 * 200 * 4);
        glReadPixels(0, 0, 320, 200, GL_RGBA, GL_UNSIGNED_BYTE, pixels.data());
        return pixels;
    };
    // Each frame changes one node at random. Six frames pass between comparisons, so errors in
    // what the window keeps can pile up.
    for (int round = 0; round < 30; ++round) {
        for (int frame = 0; frame < 6; ++frame) {
            Node& node = *nodes[std::size_t(below(int(nodes.size())))];
            auto* group = dynamic_cast<Container*>(&node);
            switch (below(6)) {
                // For a group, only its child moves, so the change comes from inside the mask,
                // blur or clip.
                case 4: group ? group->childAt(0).setX(below(9)) : node.setX(below(300)); break;
                case 0: node.setAlpha(below(10) / 10.); break;
                case 1: node.setRotation(below(6)); break;
                case 2: node.setVisible(!node.visible()); break;
                // Adding a node again raises it above the others.
                case 3: screen.root().add(node); break;
                // Nodes may stick out at the right and at the bottom. The braces evaluate from
                // left to right, so the random numbers are drawn in the same order with each
                // compiler.
                default: node.setPosition({below(300) + 0.3, double(below(180))});
            }
            screen.stage->frame(1_s / 60);
        }
        // Must be read before picture draws the complete frame over it.
        const Bytes shown = buffer();
        screen.stage->picture();
        ASSERT_EQ(shown, buffer()) << "round " << round;
    }
}

TEST_F(StageTest, StatisticsTellTheFrameTimeAndDraws) {
    Fonts fonts;
    auto statistics = screen.stage->top().add(make<Statistics>());
    screen.root().add(make<Image>(Size{9, 9}));
    world.run(2_s);
    // 16.7 ms is one frame at 60 per second.
    EXPECT_EQ(statistics->text(), "16.7 ms, 1 draws");
}

TEST_F(StageTest, ASteadyFrameAllocatesNothing) {
    Fonts fonts;
    fonts.add("Verdana", Font::ofOutlines(*file::read(Path(LATO_FOLDER "/Lato-Regular.ttf"))));
    Texture picture = Texture::ofColour(0xFFFFFF, 0.5, {4, 4});
    std::vector<Node*> nodes;
    for (int i = 0; i < 50; ++i) {
        nodes.push_back(screen.root().add(make<Image>(picture)).get());
        nodes.push_back(screen.root().add(make<Text>(Size{50, 20}, TextStyle{}, "Coins")).get());
        nodes.push_back(screen.root().add(make<Clip>(std::vector<Texture>{picture, picture}, 60)).get());
    }
    auto counter = screen.root().add(make<Text>(Size{50, 20}));
    auto masked = screen.root().add(make<Container>());
    masked->add(make<Image>(picture));
    masked->setMask(make<Mask>(make<Image>(Size{10, 10})));
    masked->setClip(Rect{0, 0, 5, 5});
    masked->setEffect(make<BlurEffect>(2, 2));
    // Moves all listed nodes and changes the number, so the frame has real work to do. The number
    // keeps four digits.
    auto frame = [&](int number) {
        for (Node* node : nodes) node->setPosition({double(number), double(number)});
        counter->setText(std::to_string(1000 + number % 10));
        screen.stage->frame(1_s / 60);
    };
    // The positions 0 to 19 and the numbers 1000 to 1009 all occur here, so the frames measured
    // below bring nothing new that would have to be prepared.
    for (int i = 0; i < 40; ++i) frame(i % 20);  // at first, the driver may compile shaders
    const std::size_t before = kit::allocations();
    // A counter that does not work would stay at zero and let the comparison below pass.
    ASSERT_GT(before, 0u);
    for (int i = 0; i < 20; ++i) frame(i);
    EXPECT_EQ(kit::allocations(), before);
}

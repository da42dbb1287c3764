/*
 * Checks how a button turns pointer events into clicks and which look it draws meanwhile. The
 * tests put buttons on a stage, send pointer phases through the window, let the world run and
 * compare the colour of a pixel. Faces are flat colours, so that pixel tells which one is drawn.
 * Clicks are counted by a handler that the fixture attaches to the buttons it adds.
 */
#include "runtime/display/Button.hpp"

#include "kit/Screen.hpp"
#include "runtime/display/Fonts.hpp"
#include "runtime/display/Image.hpp"

using namespace rt;

namespace {

constexpr std::uint32_t RED = 0xFF0000, GREEN = 0x00FF00, BLUE = 0x0000FF, WHITE = 0xFFFFFF;
using Phase = Pointer::Phase;

struct ButtonTest : testing::Test {
    // Faces go by position: normal, hovered, pressed, disabled, selected. An empty texture means
    // there is no such face, and the button has to make do with another look.
    Ref<Button> add(const Button::Pictures& faces, Point at = {}) {
        auto button = screen.root().add(make<Button>(faces));
        button->setPosition(at);
        button->sigClick.add(button.get(), [this] { ++clicks; });
        return button;
    }
    static Texture face(std::uint32_t colour) { return Texture::ofColour(colour, 1, {100, 50}); }
    // Lets 20 ms pass after the event so that the change is drawn before the pixel is read. The
    // pixel at 5, 5 lies on a button only if that stands at or near the origin.
    std::uint32_t after(Phase phase, Point at) {  // the colour of the face
        screen.window->sigPointer.dispatch({0, phase, at});
        world.run(20_ms);
        return screen.colourAt({5, 5});
    }

    // The order matters: the screen is built from the world, so the world has to be constructed
    // first and destroyed last.
    kit::World world;
    Fonts fonts;
    kit::Screen screen{world, {400, 300}};
    int clicks = 0;
};

}  // namespace

TEST_F(ButtonTest, ClicksOnlyWhenReleasedWhereItWasPressed) {
    auto button = add({face(RED), face(GREEN), face(BLUE)});
    button->sigClick.add(button.get(), [&] {
        // Draws from within the click handler, which proves that the normal face is back before
        // the click is told.
        world.run(20_ms);
        EXPECT_EQ(screen.colourAt({5, 5}), RED);  // it looks normal again
    });
    EXPECT_EQ(after(Phase::hover, {50, 25}), GREEN);
    EXPECT_EQ(after(Phase::down, {50, 25}), BLUE);
    EXPECT_EQ(after(Phase::up, {50, 25}), RED);
    EXPECT_EQ(clicks, 1);

    after(Phase::down, {50, 25});
    // Leaving the button gives up the press for good. Coming back before the release does not
    // revive it, so the count stays at 1.
    after(Phase::moved, {300, 200});
    after(Phase::moved, {50, 25});
    EXPECT_EQ(after(Phase::up, {50, 25}), RED);
    EXPECT_EQ(clicks, 1);

    after(Phase::down, {50, 25});
    screen.stage->touches().cancelAll();
    EXPECT_EQ(after(Phase::up, {50, 25}), RED);
    EXPECT_EQ(clicks, 1);

    button->setScale(2);  // it may have grown since it was built
    // At scale 2 the face covers 200 x 100, so x = 190 hits it, though it lies beyond the original
    // width of 100.
    screen.tap({190, 20});
    EXPECT_EQ(clicks, 2);
}

TEST_F(ButtonTest, HoveringIsNotPressing) {
    add({face(RED), {}, face(BLUE)});
    EXPECT_EQ(after(Phase::hover, {50, 25}), RED);
    EXPECT_EQ(after(Phase::down, {50, 25}), BLUE);
}

TEST_F(ButtonTest, WithoutAPressedFaceItSinksAndGetsDarker) {
    auto button = add({face(RED)}, {0, 10});
    // The face starts at y = 10 and sinks by 4 to y = 14, which bares the pixel at y = 12. A shade
    // of 0.2 leaves 0.8 of the red: 255 * 0.8 = 204 = 0xCC.
    button->feedback = {.scaleWhenDown = 1, .moveWhenDown = 4, .shadeWhenDown = 0.2};
    after(Phase::down, {50, 25});
    EXPECT_EQ(screen.colourAt({50, 12}), 0u);
    EXPECT_EQ(screen.colourAt({50, 40}), 0xCC0000u);
    after(Phase::up, {50, 25});
    EXPECT_EQ(screen.colourAt({50, 12}), RED);
}

TEST_F(ButtonTest, ASelectedOneShowsItsPressAndStaysSelected) {
    auto button = add({face(RED), face(WHITE), face(BLUE), {}, face(GREEN)});
    button->setSelected(true);
    EXPECT_EQ(after(Phase::hover, {50, 25}), GREEN);
    EXPECT_EQ(after(Phase::down, {50, 25}), BLUE);
    EXPECT_EQ(after(Phase::up, {50, 25}), GREEN);
    EXPECT_EQ(clicks, 1);
}

TEST_F(ButtonTest, LooksDisabledAlsoWhileSelected) {
    // With a disabled face, that one wins over the selected face. Without one, the selected green
    // is drawn at half brightness: 0xFF becomes 0x80.
    for (const auto& [disabled, colour] : {std::pair{face(BLUE), BLUE}, {{}, 0x008000u}}) {
        auto button = add({face(RED), {}, {}, disabled, face(GREEN)});
        button->setSelected(true);
        button->setEnabled(false);
        EXPECT_EQ(after(Phase::hover, {50, 25}), colour);
        button->setEnabled(true);
        EXPECT_EQ(after(Phase::hover, {50, 25}), GREEN);
        button->close();
    }
}

TEST_F(ButtonTest, HearsNothingWhileDisabled) {
    auto button = add({face(RED), {}, face(BLUE)});
    after(Phase::down, {50, 25});
    // Disabling drops a press that is under way. A press that begins while disabled does not count
    // either, even if the button is enabled again before the release.
    button->setEnabled(false);
    after(Phase::up, {50, 25});
    screen.tap({50, 25});
    after(Phase::down, {50, 25});
    button->setEnabled(true);
    EXPECT_EQ(after(Phase::up, {50, 25}), RED);
    EXPECT_EQ(clicks, 0);
    screen.tap({50, 25});
    EXPECT_EQ(clicks, 1);
}

TEST_F(ButtonTest, IsTouchedAroundItsEdgesButNotOnItsNeighbour) {
    auto upper = add({face(RED)}, {50, 50}), lower = add({face(BLUE)}, {50, 110});
    // The touch size only enlarges. The width of 80 is less than the face's 100 and changes
    // nothing; the height of 90 adds 20 above and below the 50, so the upper button reaches from y
    // = 30 to 120 and the lower one from 90 to 180.
    for (Button* button : {upper.get(), lower.get()}) button->setTouchSize({80, 90});
    const Button* touched = nullptr;
    for (Button* button : {upper.get(), lower.get()})
        button->sigClick.add(button, [&, button] { touched = button; });
    struct Case {
        Point at;
        const Button* expected;
    };
    // The point 60, 98 lies in both enlarged areas, but on the face of the upper button, and the
    // face takes precedence.
    for (const auto& [at, expected] : {Case{{60, 32}, upper.get()},
                                       {{60, 28}, nullptr},
                                       {{47, 60}, nullptr},
                                       {{60, 98}, upper.get()},
                                       {{60, 178}, lower.get()}}) {
        touched = nullptr;
        screen.tap(at);
        EXPECT_EQ(touched, expected) << at.x << ", " << at.y;
    }
}

TEST_F(ButtonTest, ChangesItsFaces) {
    auto button = add({face(RED), {}, face(BLUE)});
    button->setText("GO");
    after(Phase::down, {50, 25});
    // Changing the faces in the middle of a press must not end it: the new pressed face shows at
    // once, and the release still clicks.
    button->setFaces({face(WHITE), {}, face(GREEN)});
    EXPECT_EQ(after(Phase::moved, {50, 26}), GREEN);
    EXPECT_EQ(after(Phase::up, {50, 25}), WHITE);
    EXPECT_EQ(clicks, 1);
}

TEST_F(ButtonTest, MakesRoomForAnIcon) {
    auto button = add({face(RED)});
    button->setText("GO");
    auto icon = [] { return make<Image>(Size{10, 10}); };
    // The icon is 10 wide and stands 20 from the left edge, so it covers x = 20 to 30 and the
    // label's area begins at 30. On the right it covers 70 to 80, and the label ends at 70.
    button->setIcon(icon(), Align::left, 20);
    world.run(20_ms);
    EXPECT_EQ(screen.colourAt({25, 25}), WHITE);
    EXPECT_EQ(button->label().x(), 30);
    button->setIcon(icon(), Align::right, 20);
    EXPECT_EQ(button->label().bounds().right(), 70);
    EXPECT_THROW(button->setIcon(icon()), Error);
}

TEST_F(ButtonTest, CutsDecorationsToTheShapeOfItsFace) {
    // Only the left half of this 100 x 100 face has pixels. The sheen spans the full width, but
    // must not show at x = 75, where the face is empty.
    auto button = add({Texture::ofColour(RED, 1, {50, 100}).region({0, 0, 50, 100}, {0, 0, 100, 100})});
    auto sheen = make<Container>();
    sheen->add(make<Image>(Size{100, 20}, GREEN));
    button->addToFace(*sheen);
    world.run(20_ms);
    EXPECT_EQ(screen.colourAt({25, 10}), GREEN);
    EXPECT_EQ(screen.colourAt({75, 10}), 0u);
    EXPECT_EQ(screen.colourAt({25, 50}), RED);
}

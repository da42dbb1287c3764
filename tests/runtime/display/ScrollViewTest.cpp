/*
 * Drives a scroll view with simulated touches and checks its position, its state and the order of
 * its signals. The fixture puts the view on an offscreen stage; finger reports one touch and runs
 * one frame, and drag and flick are built from it. Listeners append words to heard, so a single
 * string shows what happened in which order. Glide, the motion after release, is tested first and
 * without a view.
 */
#include "runtime/display/ScrollView.hpp"

#include "desktop/DesktopWindow.hpp"
#include "kit/World.hpp"
#include "runtime/display/Stage.hpp"

using namespace rt;
using Phase = Touch::Phase;

namespace {

struct Listener : Object {};

struct Box : Node {
    explicit Box(Size size) : size(size) {}
    Rect localBounds() const override { return {0, 0, size.width, size.height}; }
    Size size;
};

// A view of 200 points over ten boxes of 100. Each frame takes 10 ms.
struct ScrollViewTest : testing::Test {
    ScrollViewTest() {
        world.loop.setFrameRate(100);
        for (int i = 0; i < 10; ++i) view->content().add(make<Box>(Size{50, 90}));
        // Ten boxes of 90 and nine gaps of 10 make 990. With 200 of them visible, the last
        // position is 790.
        view->lineUp(10);
        stage->root().add(*view);
        stage->start();
        world.run(10_ms);
        view->sigPressed.add(ear.get(), [this] { heard += "pressed "; });
        view->sigStarted.add(ear.get(), [this] { heard += "started "; });
        view->sigFinished.add(ear.get(), [this] { heard += "finished "; });
    }
    // An x of 25 lies within the boxes, which are 50 wide, so the content is hit as well. The
    // frame that follows gives each report its own time, from which a speed can result.
    void finger(Phase phase, double y) {
        stage->touches().report(1, phase, {25, y});
        world.run(10_ms);
    }
    // Moves the finger at this speed, in points per second, for a tenth of a second.
    void drag(double from, double speed) {
        finger(Phase::began, from);
        for (int i = 1; i <= 10; ++i) finger(Phase::moved, from + speed * i / 100);
    }
    // Lifts the finger where the drag left it, without a pause, so that the speed is still there
    // on release.
    void flick(double from, double speed) {
        drag(from, speed);
        finger(Phase::ended, from + speed / 10);
    }

    kit::World world;
    Ref<DesktopWindow> window =
        make<DesktopWindow>(DesktopWindow::Look{.size = {300, 300}, .offscreen = true});
    Ref<Stage> stage = make<Stage>(*window);
    Ref<ScrollView> view = make<ScrollView>(Size{100, 200}, Axis::y);
    Ref<Listener> ear = make<Listener>();
    std::string heard;
};

}  // namespace

TEST(Glide, SlowsDownAndReturnsFromBehindTheEnds) {
    // With 5 % lost each 1/60 s, a speed of 600 would carry 195 points in all. After 50 ms, 1 -
    // 0.95^3 of that is done, 27.8 points. The glide rests once it is slower than about 20, so it
    // ends after 188.5, and a start at 19 does not move at all.
    const struct {
        const char* name;
        double position, speed;
        bool isElastic;
        double after50ms, after250ms, atRest;
    } CASES[] = {
        {"slows by 5 % each 1/60 s", 100, 600, true, 127.8, 204.6, 288.5},
        {"too slow", 100, 19, true, 100, 100, 100},
        {"stops at a hard end", 990, 600, false, 1000, 1000, 1000},
        {"passes an elastic end at half speed", 1000, 600, true, 1008.2, 1000, 1000},
        {"is let go behind the end", 1040, 0, true, 1035.8, 1000, 1000},
        {"is thrown back from behind the start", -10, 600, true, 17.8, 94.6, 178.5},
    };
    for (auto& test : CASES) {
        SCOPED_TRACE(test.name);
        Glide glide(test.position, test.speed, 1000);
        auto after = [&](int steps) {
            // The steps add up over the calls: 5, then 20 more for 250 ms, then as many as it
            // takes to rest.
            for (int i = 0; i < steps && !glide.isResting(); ++i) glide.step(10_ms, 1000, test.isElastic);
            return glide.position();
        };
        EXPECT_NEAR(after(5), test.after50ms, 0.5);
        EXPECT_NEAR(after(20), test.after250ms, 0.5);
        EXPECT_NEAR(after(1000), test.atRest, 0.5);
    }
}

TEST_F(ScrollViewTest, APressBecomesADragWhenTheFingerMoreThanTrembles) {
    finger(Phase::began, 100);
    // 19 points are still a press. At 75 the finger has moved 25, of which 20 are swallowed, so
    // the content moves by 5.
    finger(Phase::moved, 81);
    EXPECT_FALSE(view->isScrolling());
    finger(Phase::moved, 75);
    EXPECT_TRUE(view->isScrolling());
    EXPECT_EQ(view->scrollPosition(), 5) << "it does not jump by the first twenty points";
    // Counted from 80, the finger is now 25 points behind the start, and half of that is shown.
    finger(Phase::moved, 105);
    EXPECT_EQ(view->scrollPosition(), -12.5) << "half the way behind an elastic end";
    // Holding still lets the speed die away, so the release only springs back.
    world.run(200_ms);
    finger(Phase::ended, 105);
    EXPECT_TRUE(view->isScrolling());
    world.run(250_ms);
    EXPECT_EQ(view->scrollPosition(), 0);
    EXPECT_FALSE(view->isScrolling());
    EXPECT_EQ(heard, "pressed started finished ");
}

TEST_F(ScrollViewTest, ADragCancelsTheTouchOfTheContent) {
    Node& box = view->content().childAt(0);
    auto pointer = make<PointerTracker>(box);
    pointer->sigReleased.add(ear.get(), [&] { heard += "tap "; });
    // The view already counts as scrolling when the content loses its touch. That is how a
    // listener can tell a cancelled touch from one that ended outside.
    pointer->sigReleasedOutside.add(ear.get(),
                                    [&] { heard += view->isScrolling() ? "cancelled " : "outside "; });
    flick(50, 90);
    EXPECT_EQ(heard, "pressed tap ") << "nine points";
    heard.clear();
    drag(80, -500);
    EXPECT_EQ(heard, "pressed cancelled started ");
    // The release brings neither a tap, since the touch was taken away, nor "finished", since the
    // content still glides.
    finger(Phase::ended, 80);
    EXPECT_EQ(heard, "pressed cancelled started ");
}

TEST_F(ScrollViewTest, APressOnGlidingContentOnlyStopsItUnlessItCreeps) {
    auto pointer = make<PointerTracker>(view->content());
    pointer->sigReleased.add(ear.get(), [&] { heard += "tap "; });
    flick(150, -1000);
    double position = view->scrollPosition();
    world.run(50_ms);
    EXPECT_GT(view->scrollPosition(), position + 20);
    heard.clear();
    // The press stops the glide at once, but the scroll goes on until the finger is lifted. The
    // content hears no tap.
    finger(Phase::began, 100);
    position = view->scrollPosition();
    world.run(100_ms);
    EXPECT_EQ(view->scrollPosition(), position);
    EXPECT_TRUE(view->isScrolling());
    finger(Phase::ended, 100);
    EXPECT_FALSE(view->isScrolling());
    EXPECT_EQ(heard, "pressed finished ");

    flick(150, -1000);
    // 500 ms are 30 steps of 1/60 s, after which 0.95^30, about a fifth of the speed, is left. Now
    // the press ends the scroll first and then counts as an ordinary one.
    world.run(500_ms);
    EXPECT_TRUE(view->isScrolling());
    heard.clear();
    finger(Phase::began, 100);
    finger(Phase::ended, 100);
    EXPECT_EQ(heard, "finished pressed tap ");
}

TEST_F(ScrollViewTest, ScrollsByCode) {
    view->scrollTo(5000);
    EXPECT_EQ(view->scrollPosition(), 790) << "held at the end";
    EXPECT_EQ(view->content().y(), -790);
    // The target is held at 0 as well. Only this timed scroll sends signals; the immediate one
    // above is silent.
    view->scrollTo(-5, 100_ms);
    EXPECT_TRUE(view->isScrolling());
    world.run(100_ms);
    EXPECT_EQ(view->scrollPosition(), 0);
    EXPECT_EQ(heard, "started finished ");

    view->scrollTo(790);
    view->content().removeAll();
    // After the content has changed, measuring again pulls the position back into the new range.
    view->measure();
    EXPECT_EQ(view->scrollPosition(), 0);
}

TEST_F(ScrollViewTest, LeavingTheStageEndsADrag) {
    drag(150, -1000);
    // No end of the touch is ever reported here, so leaving has to finish the scroll by itself.
    view->leave();
    EXPECT_FALSE(view->isScrolling());
    EXPECT_EQ(heard, "pressed started finished ");
}

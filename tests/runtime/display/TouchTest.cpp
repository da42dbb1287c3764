#include "runtime/display/Touch.hpp"

#include "kit/Screen.hpp"
#include "runtime/display/Image.hpp"

using namespace rt;
using Phase = Pointer::Phase;

namespace {

// Two boxes side by side. `heard` records what they receive.
struct TouchTest : testing::Test {
    struct Ear : Object {};

    Ref<Image> box(double x, const std::string& name) {
        auto image = screen.root().add(make<Image>(Size{100, 100}));
        image->setX(x);
        image->name = name;
        return image;
    }
    void point(int finger, Phase phase, Point at) { screen.window->sigPointer.dispatch({finger, phase, at}); }
    std::string run() {
        world.run(17_ms);
        return std::exchange(heard, "");
    }

    kit::World world;
    kit::Screen screen{world, {400, 300}};
    std::string heard;
    Ref<Ear> ear = make<Ear>();
    Ref<Image> left = box(0, "left"), right = box(200, "right");
};

}  // namespace

TEST_F(TouchTest, APointerTracksTapsSlidesAndCancels) {
    auto tracker = make<PointerTracker>(*left);
    auto note = [&](auto& signal, const char* name) {
        signal.add(ear.get(), [this, name] { heard += name; });
    };
    note(tracker->sigOver, "over ");
    note(tracker->sigPressed, "down ");
    note(tracker->sigReleased, "tap ");
    note(tracker->sigReleasedOutside, "outside ");
    note(tracker->sigOut, "out ");

    point(1, Phase::down, {50, 50});
    point(1, Phase::up, {50, 50});
    EXPECT_EQ(run(), "over down tap ") << "both within one frame";
    world.run(1_s);

    point(1, Phase::down, {50, 50});
    point(1, Phase::moved, {150, 50});
    run();
    point(1, Phase::moved, {50, 50});
    point(1, Phase::up, {50, 50});
    EXPECT_EQ(run(), "outside ") << "sliding back does not make it a tap";
    world.run(1_s);

    left->setScale(0.5);
    point(1, Phase::down, {45, 45});
    run();
    left->setScale(0.4);
    point(1, Phase::up, {45, 45});
    EXPECT_EQ(run(), "tap ") << "a button that shrinks under the finger keeps its area";
    world.run(1_s);

    point(1, Phase::down, {30, 30});
    run();
    screen.stage->stop();
    EXPECT_EQ(std::exchange(heard, ""), "outside ") << "a stopped scene cancels";
    screen.stage->start();

    point(0, Phase::hover, {20, 20});
    point(0, Phase::hover, {250, 50});
    EXPECT_EQ(run(), "") << "moves within a frame are merged";
    point(0, Phase::hover, {20, 20});
    run();
    point(0, Phase::hover, {250, 50});
    EXPECT_EQ(run(), "out ");
}

TEST_F(TouchTest, APressThatNobodyEndedIsForgotten) {
    auto tracker = make<PointerTracker>(*left);
    tracker->sigPressed.add(ear.get(), [this] { heard += "down "; });
    tracker->sigReleased.add(ear.get(), [this] { heard += "tap "; });
    point(1, Phase::down, {50, 50});
    run();
    Ref<Node> held = screen.root().remove(*left);  // as if its pop-up was closed with the finger on it
    point(1, Phase::up, {50, 50});
    run();

    screen.root().add(*held);
    left->setX(100);
    point(1, Phase::down, {150, 50});
    point(1, Phase::up, {150, 50});
    EXPECT_EQ(run(), "down tap ");
}

TEST_F(TouchTest, EventsClimbFromTheTargetAndMayBeStopped) {
    auto parent = screen.root().add(make<Container>());
    parent->add(*left);
    left->sigTouch.add(ear.get(), [&](TouchEvent& event) {
        heard += "child ";
        if (event.on(*left, Touch::Phase::ended)) event.stop();
    });
    parent->sigTouch.add(ear.get(), [&] { heard += "parent "; });
    screen.root().sigTouch.add(ear.get(), [&] { heard += "root "; });
    point(1, Phase::down, {50, 50});
    EXPECT_EQ(run(), "child parent root ");
    point(1, Phase::up, {50, 50});
    EXPECT_EQ(run(), "child ");
}

TEST_F(TouchTest, SecondFingersAndTransparentBlockers) {
    right->sigTouch.add(ear.get(), [&](TouchEvent& event) {
        heard +=
            std::to_string(event.touches.size()) + (event.on(*left, Touch::Phase::stationary) ? "s" : "-");
    });
    point(1, Phase::down, {50, 50});
    point(2, Phase::down, {250, 50});
    EXPECT_EQ(run(), "2s");
    point(2, Phase::up, {250, 50});
    run();

    auto blocker = screen.root().add(make<Image>(Size{400, 300}));
    blocker->setAlpha(0);
    point(3, Phase::down, {250, 50});
    EXPECT_EQ(run(), "") << "opacity never lets a touch through";
    point(3, Phase::up, {250, 50});
    blocker->setTouchable(false);
    point(3, Phase::down, {250, 50});
    EXPECT_EQ(run(), "2s");
}

TEST_F(TouchTest, ANodeMayEndItselfInItsOwnTapAndAFaultEndsOnlyItsEvent) {
    left->sigTouch.add(ear.get(), [&] { left->close(); });
    right->sigTouch.add(ear.get(), [] { fail(1, "broken listener"); });
    right->sigTouch.add(ear.get(), [&] { heard += "never"; });
    screen.root().sigTouch.add(ear.get(), [&] { heard += "root "; });
    world.expectError("broken listener");
    point(1, Phase::down, {50, 50});
    point(2, Phase::down, {250, 50});
    point(1, Phase::up, {50, 50});
    EXPECT_EQ(run(), "root root ") << "a finger whose target is gone goes on with the root";
}

// ---- Double taps

namespace {

struct DoubleTap : TouchTest {
    DoubleTap() {
        for (Node* node : {static_cast<Node*>(left.get()), static_cast<Node*>(right.get())}) listen(*node);
    }
    void listen(Node& node) {
        trackers.push_back(make<PointerTracker>(node));
        trackers.back()->sigReleased.add(ear.get(), [this, name = node.name] { heard += name + " "; });
    }
    void tap(Point at = {50, 50}) {
        point(1, Phase::down, at);
        point(1, Phase::up, at);
        world.run(17_ms);
    }
    std::string tapAgain(Ms after, Point at = {50, 50}) {
        tap();
        heard.clear();
        world.run(after);
        tap(at);
        return std::exchange(heard, "");
    }

    std::vector<Ref<PointerTracker>> trackers;
};

}  // namespace

TEST_F(DoubleTap, CountsAsOneTapUnlessTheNodeTakesEach) {
    EXPECT_EQ(tapAgain(300_ms), "");
    world.run(1_s);
    EXPECT_EQ(tapAgain(800_ms), "left ") << "a tap of its own";
    world.run(1_s);
    EXPECT_EQ(tapAgain(100_ms, {250, 50}), "right ") << "another place";
    world.run(1_s);
    left->takeEachTap();
    EXPECT_EQ(tapAgain(100_ms), "left ");
}

TEST_F(DoubleTap, DoesNotReachWhatHasComeMeanwhile) {
    tap();
    auto cover = screen.root().add(make<Image>(Size{400, 300}));
    cover->name = "cover";
    listen(*cover);
    heard.clear();
    for (int i = 0; i < 2; ++i) {
        world.run(300_ms);
        tap();
    }
    EXPECT_EQ(heard, "") << "both are meant for the box";
    world.run(300_ms);
    tap();
    EXPECT_EQ(heard, "cover ") << "also when the player taps on and on";
}

// The parts of a list move, and so do those of a toggle: the list still hears the second touch, but the new part doesn't.
TEST_F(DoubleTap, StillReachesWhatHoldsBoth) {
    auto list = screen.root().add(make<Container>());
    list->name = "list";
    listen(*list);
    list->takeEachTap();
    list->add(*left);
    list->add(*right);
    tap();
    EXPECT_EQ(std::exchange(heard, ""), "left list ");
    left->setX(200);
    right->setX(0);
    tap();
    EXPECT_EQ(heard, "list ");
}

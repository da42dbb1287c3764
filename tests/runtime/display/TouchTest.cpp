#include "runtime/display/Touch.hpp"

#include "kit/Screen.hpp"
#include "runtime/display/Image.hpp"
#include "runtime/display/ScrollView.hpp"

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

    for (const auto& [end, isInList, outcome] :
         {std::tuple{90, false, "over down tap "}, {60, true, "down tap "}, {90, true, "down outside "}}) {
        if (isInList) screen.root().takeEarlyTouches();
        point(1, Phase::down, {10, 50});
        point(1, Phase::moved, {double(end), 50});
        world.run(2_s);
        point(1, Phase::up, {double(end), 50});
        EXPECT_EQ(run(), outcome)
            << "a finger trembles by a few millimetres, and who swipes a list taps nothing";
        world.run(2_s);
    }

    left->setScale(0.5);
    point(1, Phase::down, {45, 45});
    run();
    left->setScale(0.4);
    point(1, Phase::up, {45, 45});
    EXPECT_EQ(run(), "tap ") << "a button that shrinks under the finger keeps its area";
    world.run(2_s);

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

// ---- What a tap can mean

namespace {

struct QuickTaps : TouchTest {
    QuickTaps() {
        for (Node* node : {static_cast<Node*>(left.get()), static_cast<Node*>(right.get())}) listen(*node);
    }
    void listen(Node& node) {
        trackers.push_back(make<PointerTracker>(node));
        trackers.back()->sigReleased.add(ear.get(), [this, name = node.name] { heard += name + " "; });
    }
    Ref<Image> cover(double width) {
        auto cover = screen.root().add(make<Image>(Size{width, 100}));
        cover->name = "cover";
        listen(*cover);
        return cover;
    }
    std::string tap(Ms after, Point at = {50, 50}) {
        heard.clear();
        world.run(after);
        screen.tapAgain(at);
        return heard;
    }

    std::vector<Ref<PointerTracker>> trackers;
};

}  // namespace

TEST_F(QuickTaps, CountAsOneUnlessTheNodeTakesEach) {
    EXPECT_EQ(tap(0_s), "left ");
    for (int i = 0; i < 2; ++i) EXPECT_EQ(tap(300_ms), "");
    EXPECT_EQ(tap(500_ms), "left ") << "a tap of its own";
    EXPECT_EQ(tap(100_ms, {250, 50}), "right ") << "another place";
    left->takeEachTap();
    EXPECT_EQ(tap(1_s), "left ");
    EXPECT_EQ(tap(100_ms), "left ");
}

// A finger slips from one part of a row to another, or to the next row.
TEST_F(QuickTaps, CountOnceForWhatHoldsSeveralParts) {
    auto row = screen.root().add(make<Container>());
    row->name = "row";
    listen(*row);
    row->add(*left);
    right->setX(110);
    auto end = row->add(make<Image>(Size{10, 100}));
    end->setX(100);
    EXPECT_EQ(tap(0_s, {80, 50}), "left row ");
    EXPECT_EQ(tap(300_ms, {105, 50}), "");
    EXPECT_EQ(tap(300_ms, {115, 50}), "right ");
}

TEST_F(QuickTaps, ReachNothingThatTheFirstHasBrought) {
    for (const Ms pressed : {0_s, 3_s}) {
        world.run(2_s);
        point(1, Phase::down, {50, 50});
        world.run(pressed);
        point(1, Phase::up, {50, 50});
        run();
        auto news = cover(100);
        for (int i = 0; i < 3; ++i) EXPECT_EQ(tap(450_ms, {45, 60}), "");
        EXPECT_EQ(tap(450_ms), "cover ") << "the player goes on";
        news->close();
        EXPECT_EQ(tap(300_ms), "") << "nor what it has uncovered";
    }
}

TEST_F(QuickTaps, ReachNothingThatNobodyCanHaveSeen) {
    auto list = screen.root().add(make<ScrollView>(Size{100, 100}, Axis::y));
    list->content().add(*left);
    left->setHeight(300);
    list->measure();
    screen.stage->touches().awaitGlance();
    for (Point place : {Point{50, 50}, {250, 50}}) EXPECT_EQ(tap(0_s, place), "");
    screen.drag({50, 90}, {50, 40}, 100_ms);
    EXPECT_GT(list->scrollPosition(), 0) << "nobody swipes by mistake";
    EXPECT_EQ(tap(500_ms, {250, 50}), "right ");
}

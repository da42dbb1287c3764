#include "runtime/display/Timeline.hpp"

#include "kit/World.hpp"

using namespace rt;

namespace {

struct Listener : Object {};

struct TimelineTest : testing::Test {
    TimelineTest() {
        world.loop.setFrameRate(100);
        timeline->sigDone.add(ear.get(), [this] { heard += "done "; });
    }
    Tween& move(double to, Ms length) { return tween(*node, length).to(Prop::x, to).ease(ease::linear); }
    std::vector<double> xAfter(int steps, Ms step) {
        std::vector<double> values;
        for (int i = 0; i < steps; ++i) {
            world.run(step);
            values.push_back(std::round(node->x()));
        }
        return values;
    }
    auto hear(std::string word) {
        return [this, word] { heard += word + " "; };
    }
    using Values = std::vector<double>;

    kit::World world;
    Ref<Node> node = make<Node>();
    Ref<Listener> ear = make<Listener>();
    Ref<Timeline> timeline = make<Timeline>(*ear);
    std::string heard;
};

}  // namespace

TEST_F(TimelineTest, PlaysEachPartAtItsTime) {
    timeline->append(move(100, 100_ms));
    timeline->append(move(0, 100_ms).delay(50_ms), 50_ms);
    timeline->insert(150_ms, ear.get(), hear("at 150"));
    timeline->append(ear.get(), hear("last"));
    EXPECT_EQ(timeline->length(), 300_ms);
    EXPECT_EQ(xAfter(1, 1_s), (Values{0})) << "resting, and its parts with it";

    timeline->play();
    EXPECT_EQ(xAfter(3, 50_ms), (Values{50, 100, 100}));
    EXPECT_EQ(heard, "at 150 ");
    timeline->pause();
    EXPECT_EQ(xAfter(1, 1_s), (Values{100}));
    timeline->play();
    EXPECT_EQ(xAfter(3, 50_ms), (Values{100, 50, 0}));
    EXPECT_EQ(heard, "at 150 last done ");
}

TEST_F(TimelineTest, CanBeBroughtToItsEnd) {
    auto inner = make<Timeline>(*ear);
    inner->append(move(100, 100_ms));
    inner->append(move(50, 100_ms));
    timeline->append(*inner);
    timeline->append(ear.get(), hear("last"));
    timeline->play();
    EXPECT_EQ(xAfter(1, 50_ms), (Values{50}));
    timeline->complete();
    EXPECT_EQ(node->x(), 50);
    EXPECT_EQ(heard, "last done ");
    node->setX(7);
    timeline->complete();
    EXPECT_EQ(xAfter(1, 1_s), (Values{7}));
    EXPECT_EQ(heard, "last done ") << "once";
}

TEST_F(TimelineTest, AnotherTimelineFollowsItsTime) {
    auto inner = make<Timeline>(*ear);
    inner->append(move(100, 100_ms));
    inner->sigDone.add(ear.get(), hear("inner"));
    inner->play();  // by itself, until it is inserted
    timeline->insert(100_ms, *inner);
    timeline->play();
    EXPECT_EQ(xAfter(4, 50_ms), (Values{0, 0, 50, 100}));
    EXPECT_EQ(heard, "inner done ");
}

TEST_F(TimelineTest, WithoutAnythingToPlayItReportsAtOnce) {
    timeline->play();
    EXPECT_EQ(heard, "done ");

    timeline->append(move(100, 100_ms));
    timeline->play();
    world.run(50_ms);
    timeline->clear();
    EXPECT_EQ(xAfter(1, 1_s), (Values{50})) << "what it held stops where it stands";
    EXPECT_EQ(heard, "done ");
    timeline->play();
    EXPECT_EQ(heard, "done done ");
}

TEST_F(TimelineTest, GoesOnWhenATargetEndsOrACallFails) {
    world.expectError("no sound");
    auto star = make<Node>();
    timeline->append(tween(*star, 100_ms).to(Prop::x, 1));
    timeline->append(ear.get(), [] { fail(0, "no sound"); });
    timeline->append(move(100, 100_ms));
    timeline->play();
    world.run(50_ms);
    star = nullptr;
    EXPECT_EQ(xAfter(3, 50_ms), (Values{0, 50, 100}));
    world.run(50_ms);
    EXPECT_EQ(heard, "done ");
}

TEST_F(TimelineTest, PlaysToItsEndWithoutBeingHeld) {
    timeline->append(move(100, 100_ms));
    timeline->play();
    timeline = nullptr;
    world.run(100_ms);
    EXPECT_EQ(heard, "done ");
}

TEST_F(TimelineTest, ACallMayClearIt) {
    timeline->insert(10_ms, ear.get(), [this] { timeline->clear(); });
    timeline->insert(10_ms, ear.get(), hear("never"));
    timeline->play();
    world.run(100_ms);
    EXPECT_EQ(heard, "");
}

#include "runtime/display/Tween.hpp"

#include "kit/World.hpp"

using namespace rt;

namespace {

struct Listener : Object {};

// There is a frame every 10 ms, so that all times in a test are those of a frame.
struct TweenTest : testing::Test {
    TweenTest() { world.loop.setFrameRate(100); }

    // The results of `read` after each step.
    template <class F>
    std::vector<double> after(int steps, Ms step, F read) {
        std::vector<double> values;
        for (int i = 0; i < steps; ++i) {
            world.run(step);
            values.push_back(std::round(read() * 1000) / 1000);
        }
        return values;
    }
    std::vector<double> xAfter(int steps, Ms step) {
        return after(steps, step, [&] { return node->x(); });
    }
    void note(Tween& tween, std::string name) {
        tween.sigStart.add(ear.get(), [this, name] { heard += name + "<"; });
        tween.sigDone.add(ear.get(), [this, name] { heard += name + ">"; });
    }
    using Values = std::vector<double>;

    kit::World world;
    Ref<Node> node = make<Node>();
    Ref<Listener> ear = make<Listener>();
    std::string heard;
};

}  // namespace

TEST_F(TweenTest, Runs) {
    const struct {
        const char* name;
        void (*set)(Tween&);
        Values expected;  // after 100, 200, ... 800 ms, for a tween from 0 to 100 in 200 ms
        std::string heard;
    } CASES[] = {
        {"once", [](Tween&) {}, {50, 100, 100, 100, 100, 100, 100, 100}, "<>"},
        {"delay", [](Tween& t) { t.delay(300_ms); }, {0, 0, 0, 50, 100, 100, 100, 100}, "<>"},
        {"repeat", [](Tween& t) { t.repeat(1); }, {50, 0, 50, 100, 100, 100, 100, 100}, "<>"},
        {"back and forth", [](Tween& t) { t.repeat(2).yoyo(); }, {50, 100, 50, 0, 50, 100, 100, 100}, "<>"},
        {"ends where it began", [](Tween& t) { t.repeat(1).yoyo(); }, {50, 100, 50, 0, 0, 0, 0, 0}, "<>"},
        {"pauses", [](Tween& t) { t.repeat(1, 50_ms); }, {50, 100, 25, 75, 100, 100, 100, 100}, "<>"},
        {"endless", [](Tween& t) { t.repeat(-1).yoyo(); }, {50, 100, 50, 0, 50, 100, 50, 0}, "<"},
        {"no time", [](Tween& t) { t.duration(0_ms); }, {100, 100, 100, 100, 100, 100, 100, 100}, "<>"},
    };
    for (auto& test : CASES) {
        SCOPED_TRACE(test.name);
        node->setX(0);
        heard.clear();
        Tween& run = tween(*node, 200_ms).to(Prop::x, 100).ease(ease::linear);
        note(run, "");
        test.set(run);
        EXPECT_EQ(xAfter(8, 100_ms), test.expected);
        EXPECT_EQ(heard, test.heard);
        Tween::endAll(*node);
    }
}

TEST_F(TweenTest, ReadsItsStartWhenTheDelayIsOver) {
    tween(*node, 100_ms).delay(100_ms).to(Prop::x, 100).ease(ease::linear);
    node->setX(20);
    EXPECT_EQ(xAfter(3, 50_ms), (Values{20, 20, 60}));
}

TEST_F(TweenTest, FromShowsItsStartAtOnce) {
    node->setX(10);
    tween(*node, 100_ms).from(Prop::x, 50).delay(50_ms).ease(ease::linear);
    EXPECT_EQ(node->x(), 50);
    EXPECT_EQ(xAfter(3, 50_ms), (Values{50, 30, 10}));
}

TEST_F(TweenTest, ScaleKeepsMirroredNodesMirrored) {
    node->setScaleX(-1);
    tween(*node, 100_ms).to(Prop::scale, 0).ease(ease::linear);
    world.run(50_ms);
    EXPECT_EQ(node->scaleX(), -0.5);
    EXPECT_EQ(node->scaleY(), 0.5);
}

TEST_F(TweenTest, ATweenThatBeginsTakesItsPropertiesFromTheOthers) {
    note(tween(*node, 200_ms).to(Prop::x, 100).to(Prop::y, 100).ease(ease::linear), "both");
    note(tween(*node, 200_ms).to(Prop::y, 0).delay(100_ms).ease(ease::linear), "y");
    note(tween(*node, 100_ms).to(Prop::x, 0).delay(500_ms), "later");
    EXPECT_EQ(after(4, 50_ms, [&] { return node->y(); }), (Values{25, 50, 37.5, 25}));
    EXPECT_EQ(node->x(), 100);
    EXPECT_EQ(heard, "both<y<both>");
}

TEST_F(TweenTest, ATweenWithoutPropertiesLeftEndsSilently) {
    double shown = 0;
    auto count = [&](double from, double to) -> Tween& {
        return tween(*ear, 200_ms).value("count", from, to, ear.get(), [&](double value) { shown = value; });
    };
    note(count(0, 100).ease(ease::linear), "first");
    world.run(100_ms);
    note(count(shown, 250).ease(ease::linear), "second");
    EXPECT_EQ(after(3, 100_ms, [&] { return shown; }), (Values{150, 250, 250}));
    EXPECT_EQ(heard, "first<second<second>");
}

TEST_F(TweenTest, TweensInARowDoNotDisturbEachOther) {
    note(tween(*node, 100_ms).to(Prop::x, 170), "a");
    note(tween(*node, 200_ms).to(Prop::x, 30).delay(100_ms), "b");
    note(tween(*node, 10_ms).to(Prop::x, 100).delay(300_ms), "c");
    world.run(400_ms);
    EXPECT_EQ(node->x(), 100);
    EXPECT_EQ(heard, "a<a>b<b>c<c>");
}

TEST_F(TweenTest, PausesGoesOnAndRestarts) {
    auto kept = make<Tween>(*node, 100_ms);
    kept->to(Prop::x, 100).ease(ease::linear).delay(50_ms);
    note(*kept, "");
    EXPECT_EQ(xAfter(1, 100_ms), (Values{0})) << "made resting";

    kept->play();
    EXPECT_EQ(xAfter(2, 50_ms), (Values{0, 50}));
    EXPECT_NEAR(kept->progress(), 0.5, 1e-6);
    kept->pause();
    EXPECT_EQ(xAfter(1, 1_s), (Values{50}));
    kept->play();
    EXPECT_EQ(xAfter(2, 50_ms), (Values{100, 100}));
    EXPECT_EQ(kept->totalProgress(), 1);
    EXPECT_EQ(heard, "<>");

    kept->restart();
    EXPECT_EQ(xAfter(1, 50_ms), (Values{50}));
    kept->restart(true);
    EXPECT_EQ(xAfter(2, 50_ms), (Values{0, 50})) << "with its delay, from the start of the first run";
    node->setX(80);
    kept->forgetStart();
    kept->restart();
    EXPECT_EQ(xAfter(2, 50_ms), (Values{90, 100}));
    EXPECT_EQ(heard, "<><<<>");
}

TEST_F(TweenTest, EndsSilentlyWithItsTarget) {
    auto kept = make<Tween>(*node, 100_ms);
    kept->to(Prop::x, 100).play();
    note(*kept, "kept");
    note(tween(*node, 100_ms).to(Prop::y, 100), "free");
    world.run(50_ms);
    heard.clear();
    node = nullptr;
    world.run(100_ms);
    kept->restart();
    kept->to(Prop::x, 5).from(Prop::x, 3);
    world.run(100_ms);
    EXPECT_EQ(heard, "");
}

TEST_F(TweenTest, ListenersMayEndWhatCallsThem) {
    auto other = make<Node>();
    tween(*other, 100_ms).to(Prop::x, 1).value("end", 0, 1, ear.get(), [&](double) { other->close(); });
    tween(*node, 100_ms).to(Prop::x, 1).sigDone.add(ear.get(), [&] { node->close(); });
    Ref<Tween> again(&tween(*ear, 100_ms));
    again->sigDone.add(ear.get(), [&] {
        heard += "again ";
        if (heard.size() < 12) again->restart();
    });
    world.run(1_s);
    EXPECT_TRUE(other->closed());
    EXPECT_TRUE(node->closed());
    EXPECT_EQ(heard, "again again ");
}

TEST_F(TweenTest, AnErrorEndsItOnce) {
    world.expectError("cannot show it");
    tween(*node, 100_ms).repeat(-1).value("bad", 0, 1, ear.get(), [](double) { fail(0, "cannot show it"); });
    world.run(1_s);
}

TEST_F(TweenTest, TimeBeforeItBeganDoesNotCount) {
    world.loop.sleep(1_s);  // as after a slow callback: the next frame includes this time
    tween(*node, 100_ms).to(Prop::x, 100).ease(ease::linear);
    world.run(50_ms);
    EXPECT_NEAR(node->x(), 50, 10);
}

TEST_F(TweenTest, FadesShowAndHide) {
    node->setVisible(false);
    node->setAlpha(0);
    fade(*node, 1, 100_ms).delay(100_ms);
    world.run(50_ms);
    EXPECT_FALSE(node->visible());
    world.run(100_ms);
    EXPECT_TRUE(node->visible());
    fade(*node, 0, 100_ms);
    world.run(50_ms);
    EXPECT_TRUE(node->visible());
    world.run(100_ms);
    EXPECT_FALSE(node->visible());
}

TEST_F(TweenTest, FliesThroughAPoint) {
    tween(*node, 100_ms).through({30, 40}, {100, 0}).ease(ease::linear);
    world.run(50_ms);
    EXPECT_EQ(node->position(), (Point{30, 40}));
    EXPECT_EQ(node->rotation(), 0) << "parallel to the line from start to end";
    world.run(50_ms);
    EXPECT_EQ(node->position(), (Point{100, 0}));
}

/*
 * Checks how a clip steps through its frames in time. The tests feed elapsed time straight into
 * the stage's frame signal, so no real frame rate is involved. What the clip signals gathers in
 * one string, in the order it was heard.
 */
#include "kit/Screen.hpp"
#include "runtime/display/Image.hpp"

using namespace rt;

namespace {

struct ClipTest : testing::Test {
    struct Ear : Object {};

    Ref<Clip> clip(std::size_t frames, double perSecond = 10) {
        // The textures are empty, since only the frame numbers matter. At 10 frames a second each
        // lasts 100 ms.
        auto clip = screen.root().add(make<Clip>(std::vector<Texture>(frames), perSecond));
        clip->sigFinished.add(ear.get(), [this] { heard += '!'; });
        clip->sigKeyFrame.add(ear.get(), [this](std::size_t frame) { heard += std::to_string(frame); });
        return clip;
    }
    void step(Ms elapsed) { screen.stage->sigFrame.dispatch(elapsed); }

    kit::World world;
    kit::Screen screen{world, {8, 8}};
    Ref<Ear> ear = make<Ear>();
    std::string heard;
};

}  // namespace

TEST_F(ClipTest, EndsDependOnLoopYoyoAndDirection) {
    struct Case {
        bool loop, yoyo, reversed;
        std::string frames;  // shown after each step; an exclamation mark: finished
    };
    // The first digit is the frame before any step, and nine steps follow. A yoyo shows the end
    // frame twice: 3, then the mark, then 3 again on the way back. Without a loop the clip stays
    // on its end frame.
    const Case CASES[] = {
        {true, false, false, "0123!0123!01"}, {true, false, true, "3210!3210!32"},
        {true, true, false, "0123!3210!01"},  {true, true, true, "3210!0123!32"},
        {false, false, false, "0123!333333"}, {false, false, true, "3210!000000"},
    };
    for (const Case& expected : CASES) {
        auto moving = clip(4);
        // A clip plays as soon as it is on the stage, so it is stopped while its settings change.
        moving->stop();
        moving->setLoop(expected.loop);
        moving->setYoyo(expected.yoyo);
        moving->setReversed(expected.reversed);
        moving->play();
        std::string frames = std::to_string(moving->frame());
        for (int i = 0; i < 9; ++i) {
            step(100_ms);
            // Emptying the string at each step puts a mark just before the frame that the step led
            // to.
            frames += std::exchange(heard, "") + std::to_string(moving->frame());
        }
        EXPECT_EQ(frames, expected.frames);
        EXPECT_EQ(moving->playing(), expected.loop);
        // Otherwise this clip would go on hearing the steps meant for the next case.
        moving->leave();
    }
}

TEST_F(ClipTest, AStallDropsStepsAndCarriesTheRest) {
    auto moving = clip(24);
    moving->setFrameTime(83_ms);
    moving->setFrame(5);
    // 10 s hold 120 frames of 83 ms, with 40 ms left over. The clip does not replay them: it goes
    // to frame 0 and finishes once. The 40 ms are kept, so 42 more make 82, still too few, and
    // another 2 make 84.
    step(10_s);
    EXPECT_EQ(moving->frame(), 0u);
    EXPECT_EQ(heard, "!");
    step(42_ms);
    EXPECT_EQ(moving->frame(), 0u);
    step(2_ms);
    EXPECT_EQ(moving->frame(), 1u) << "40 ms had passed already";
}

TEST_F(ClipTest, OneFrameMayLastLonger) {
    auto moving = clip(3);
    moving->setFrameTime(1, 1.4_s);
    // Frame 0 takes 100 ms and the other 100 count towards frame 1. After 1.2 s that has had 1.3
    // of its 1.4 s, and the last step completes it.
    step(200_ms);
    EXPECT_EQ(moving->frame(), 1u);
    step(1.2_s);
    EXPECT_EQ(moving->frame(), 1u);
    step(100_ms);
    EXPECT_EQ(moving->frame(), 2u);
}

TEST_F(ClipTest, KeyFramesReportWhenTheyAreLandedOn) {
    auto moving = clip(6);
    moving->setKeyFrames({1, 3});
    step(100_ms);
    // Goes from frame 1 to 4 in one step, so frame 3 is passed without being shown.
    step(300_ms);
    step(100_ms);
    EXPECT_EQ(heard, "1") << "3 was skipped";
    moving->setFrame(6);
    EXPECT_EQ(moving->frame(), 5u) << "there is no such frame";
}

TEST_F(ClipTest, MovesOnTheStageOnly) {
    auto moving = clip(6);
    moving->leave();
    EXPECT_TRUE(screen.stage->sigFrame.empty()) << "it costs nothing there";
    // Time that passes off the stage is not made up for: after the return, 100 ms lead to frame 1
    // and no further.
    step(200_ms);
    screen.root().add(moving);
    step(100_ms);
    EXPECT_EQ(moving->frame(), 1u);
    moving->pause();
    EXPECT_TRUE(screen.stage->sigFrame.empty());
    moving->play();
    step(100_ms);
    EXPECT_EQ(moving->frame(), 2u);
}

/*
 * Decodes sounds made in memory and plays them on the mixer of a kit::World, without waiting in
 * real time. world.run moves the clock on, by which channels advance and report their end, while
 * mixer.mix fills a buffer whose samples the tests read. Most tests play the same sound of one
 * second and count its ends.
 */
#include "runtime/sound/Sound.hpp"

#include <SDL_mixer.h>

#include <cmath>
#include <cstring>

#include "assetc/Wave.hpp"
#include "kit/Wave.hpp"
#include "kit/World.hpp"

using namespace rt;
using kit::wave;

namespace {

// Appends four bytes of head and 413 zero bytes per frame, so ten frames make 4170 bytes.
Bytes silentMp3(int frames) {
    Bytes file;
    for (; frames--; file.resize(file.size() + 413)) file.insert(file.end(), {0xFF, 0xFB, 0x90, 0x00});
    return file;
}

struct Listener : Object {};

struct SoundTest : testing::Test {
    kit::World world;
    Mixer& mixer = world.mixer;
    Ref<Listener> listener = make<Listener>();
    Ref<Sound> second = make<Sound>(std::move(*decodeSound(wave(1000))));
    int ends = 0;
};

}  // namespace

TEST_F(SoundTest, DecodesWavesAndMp3AndRefusesBrokenFiles) {
    EXPECT_NEAR(second->length() / 1_ms, 1000, 1);
    EXPECT_NEAR(make<Sound>(std::move(*decodeSound(silentMp3(10))))->length() / 1_ms, 261, 30);

    Bytes cut = wave(100), headless = wave(100);
    cut.resize(cut.size() - 100);
    headless.erase(headless.begin(), headless.begin() + 4);
    for (const Bytes& broken : {cut, headless, Bytes{}, Bytes(1000, 0xFF)}) EXPECT_FALSE(decodeSound(broken));
}

// Loops are shipped in this form. One sample more or less at the end of a round would be heard as a click.
TEST_F(SoundTest, PackedSoundsKeepTheirLengthAndTheirSamples) {
    std::vector<std::int16_t> tone(10'000);
    for (std::size_t i = 0; i < tone.size(); ++i) tone[i] = std::int16_t(8000 * std::sin(0.05 * double(i)));
    const std::string file = assetc::toWave(tone);
    // The tone has 20,000 bytes of samples, and the file must stay below 6,666, a third of that.
    EXPECT_LT(file.size(), tone.size() * 2 / 3);

    const Samples heard = std::move(*decodeSound(Bytes(file.begin(), file.end())));
    ASSERT_EQ(heard->alen, tone.size() * 4) << "on both sides";
    double noise = 0;
    for (std::size_t i = 0; i < tone.size(); ++i) {
        std::int16_t sample;
        // Left and right take two bytes each, so a step of four stays on one side.
        std::memcpy(&sample, heard->abuf + i * 4, 2);
        noise = std::max(noise, std::abs(double(sample) - tone[i]));
    }
    EXPECT_LT(noise, 80);
}

TEST_F(SoundTest, EndsOnceAfterItsLastRepeatByTheClockOfTheLoop) {
    // The first play and two repeats last 600 ms each, 1800 in all. After 700 ms the position is
    // 400 + 700 - 600 = 500. At 1750 ms the sound still plays, and at 1810 it has ended.
    Ref<Channel> channel = second->play(400_ms, 2);
    channel->sigEnd.add(listener.get(), [&] { ++ends; });
    EXPECT_NEAR(channel->position() / 1_ms, 400, 1);
    world.run(700_ms);
    EXPECT_NEAR(channel->position() / 1_ms, 500, 1) << "repeats begin where the first play began";
    world.run(1050_ms);
    EXPECT_EQ(ends, 0);
    world.run(60_ms);
    EXPECT_EQ(ends, 1);
    EXPECT_NEAR(channel->position() / 1_ms, 1000, 1);
    world.run(5_s);
    EXPECT_EQ(ends, 1);
}

TEST_F(SoundTest, StoppedSoundsReportNoEnd) {
    for (int i = 0; i < 2; ++i) second->play()->sigEnd.add(listener.get(), [&] { ++ends; });
    auto stopped = second->play();
    stopped->sigEnd.add(listener.get(), [&] { ++ends; });
    stopped->stop();
    world.run(500_ms);
    mixer.stopAll();
    world.run(2_s);
    EXPECT_EQ(ends, 0);
}

TEST_F(SoundTest, StartsInTheMiddleAndStopsWithoutAClick) {
    // A second has 88,200 values, two for each of 44,100 moments, so a step of two below compares
    // the same side. The sound must rise from almost nothing, and after stop fall in steps of less
    // than a hundredth.
    std::vector<std::int16_t> heard(88200 / 10);  // of a tenth of a second
    auto channel = second->play(100_ms);
    mixer.mix(heard);
    const int full = heard.back();
    EXPECT_GT(full, 1000);
    EXPECT_LT(heard.front(), full / 100);

    channel->stop();
    mixer.mix(heard);
    EXPECT_NEAR(heard.front(), full, full / 100);
    for (std::size_t i = 2; i < heard.size(); i += 2) ASSERT_LT(heard[i - 2] - heard[i], full / 100) << i;
    EXPECT_EQ(heard[88200 * 3 / 100], 0) << "after 30 milliseconds";
}

TEST_F(SoundTest, ThirtyTwoPlayAtOnceAndAnEndMakesRoom) {
    // This one has only 100 ms left, while the other 31 last a full second. After 500 ms exactly
    // one place is free.
    second->play(900_ms);
    for (int i = 1; i < 32; ++i) EXPECT_TRUE(second->play());
    EXPECT_FALSE(second->play());
    world.run(500_ms);
    EXPECT_TRUE(second->play());
    EXPECT_FALSE(second->play());
}

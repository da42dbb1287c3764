/*
 * Turns one line of a sound table into a wave and measures its samples, or compares the fault that
 * the line causes. Every line passes through play, which puts the instruments in front of it,
 * reads the book and renders its first sound.
 */
#include "assetc/Sound.hpp"

#include <cmath>
#include <cstring>

#include "Folder.hpp"

namespace assetc {
namespace {

// These are three lines, so the line under test is the fourth, as the expected faults say. Another
// instrument here would shift that number.
const std::string instruments =
    "instrument\tbell\ttone\tpartials=1,2:.5 decay=.4\n"
    "instrument\tbanjo\tstring\tdecay=.5\n"
    "instrument\twind\tnoise\tfrom=300 to=900 attack=.05\n";

// Skips the 44 bytes of the header, which the wave must at least have, and scales 16-bit samples
// so that 32767 becomes 1.
std::vector<double> samplesOf(const std::string& wave) {
    std::vector<int16_t> words((wave.size() - 44) / 2);
    std::memcpy(words.data(), wave.data() + 44, words.size() * 2);
    std::vector<double> samples;
    for (const int16_t word : words) samples.push_back(word / 32767.0);
    return samples;
}

class SoundTest : public FolderTest {
protected:
    std::vector<double> play(const std::string& line) {
        const SoundBook book = readSounds(write("sounds.tsv", instruments + line));
        return samplesOf(makeWave(book.sounds.at(0), book.instruments));
    }
};

TEST_F(SoundTest, KeepsLengthLevelAndSoftEnds) {
    const auto samples = play("ring\tcore\t0.5\t-6\tbell:A4,C5+E5@0.01/.1*.8 banjo:A3~.2 wind:\n");
    // Half a second at 44100 samples a second.
    EXPECT_EQ(samples.size(), 22050u);
    double loudest = 0;
    for (const double sample : samples) loudest = std::max(loudest, std::abs(sample));
    // A level of -6 dB is a peak of about 0.501.
    EXPECT_NEAR(20 * std::log10(loudest), -6, 0.1);
    EXPECT_LT(std::abs(samples.front()), 0.001);
    EXPECT_LT(std::abs(samples.back()), 0.001);
}

TEST_F(SoundTest, LetsTheEndOfALoopRunIntoItsStart) {
    const auto samples = play("loop\tlobby\t1 loop\t-6\tbell:A3@.9\n");
    EXPECT_LT(std::abs(samples.front() - samples.back()), 0.1);
    double start = 0;
    for (size_t i = 0; i < 2000; ++i) start = std::max(start, std::abs(samples[i]));
    // The note begins near the end of the loop, so the first 2000 samples, about 45 ms, are only
    // this loud if its tail is carried over to the start.
    EXPECT_GT(start, 0.1);
}

TEST_F(SoundTest, NamesFaults) {
    const std::pair<const char*, const char*> cases[] = {
        {"a\tcore\t1\t-3\tharp:A4\n", "sounds.tsv:4: a: there is no instrument 'harp'"},
        {"a\tcore\t1\t-3\tbell:H4\n", "sounds.tsv:4: a: 'H4' is no number"},
        {"instrument\tx\ttone\tloud=1\n", "sounds.tsv:4: instrument: there is no setting 'loud'"},
    };
    for (const auto& [line, fault] : cases) EXPECT_EQ(faultOf([&] { play(line); }), fault);
}

}  // namespace
}  // namespace assetc

// A block begins with two samples. Each of the others is predicted from the two before it, by one of seven rules.
// Four bits tell how far off the prediction is, in steps that grow and shrink with the sound.
#include "Wave.hpp"

#include <algorithm>
#include <array>
#include <cmath>
#include <limits>

namespace assetc {
namespace {

// The head holds the rule in 1 byte and the step and two samples in 2 each. The other 505 bytes
// hold two samples each, so a block has 1012.
constexpr uint32_t rate = 44100, blockBytes = 512, headBytes = 7,
                   blockSamples = 2 + 2 * (blockBytes - headBytes);
// Weights of the last sample and the one before, in 256ths: {512, -256} continues a straight line.
constexpr std::array<std::array<int, 2>, 7> rules{
    {{256, 0}, {512, -256}, {0, 0}, {192, 64}, {240, 0}, {460, -208}, {392, -232}}};
// Indexed by the four bits, where 8 to 15 stand for -8 to -1. In 256ths too: 230 shrinks the step,
// 768 triples it.
constexpr std::array<int, 16> growth{230, 230, 230, 230, 307, 409, 512, 614,
                                     768, 614, 512, 409, 307, 230, 230, 230};
constexpr int leastStep = 16;

// Lowest byte first, as RIFF wants it. Negative values keep their two's complement bits.
void append(std::string& bytes, uint32_t value, int count) {
    for (int i = 0; i < count; ++i) bytes += static_cast<char>(value >> 8 * i);
}

struct Block {
    double fault = std::numeric_limits<double>::max();
    std::string bytes;
};

// Reads blockSamples samples and adds up the squared errors, by which packBest compares the
// results.
Block pack(const int16_t* samples, size_t rule, int step) {
    Block block{0, {static_cast<char>(rule)}};
    append(block.bytes, static_cast<uint32_t>(step), 2);
    append(block.bytes, static_cast<uint32_t>(samples[1]), 2);
    append(block.bytes, static_cast<uint32_t>(samples[0]), 2);
    // From here on these are the decoded values, not the input. A player has only those, so
    // predicting from the input would let errors pile up.
    int last = samples[1], before = samples[0];
    for (size_t i = 2; i < blockSamples; ++i) {
        // With rule 1, last 1000 and before 900, the guess is 1100. A sample of 1150 at step 16 is
        // 3 steps off and decodes to 1148.
        const int guess = (last * rules[rule][0] + before * rules[rule][1]) / 256;
        const long steps = std::clamp(std::lround(static_cast<double>(samples[i] - guess) / step), -8L, 7L);
        before = last;
        last = std::clamp(guess + static_cast<int>(steps) * step, -32768, 32767);
        block.fault += std::pow(samples[i] - last, 2);
        const auto code = static_cast<uint8_t>(steps & 15);
        // The player repeats this sum, so both must round alike. From 16, code 0 gives 14, which
        // is raised to 16 again.
        step = std::max(growth[code] * step / 256, leastStep);
        // The earlier sample of a pair takes the high four bits.
        if (i % 2 == 0)
            block.bytes += static_cast<char>(code << 4);
        else
            block.bytes.back() = static_cast<char>(block.bytes.back() | code);
    }
    return block;
}

// Tries each rule with ten first steps, 16 to 8192, since the best start depends on the sound. On
// a tie the earlier one stays.
std::string packBest(const int16_t* samples) {
    Block best;
    for (size_t rule = 0; rule < rules.size(); ++rule) {
        for (int step = leastStep; step < 10000; step *= 2) {
            Block block = pack(samples, rule, step);
            if (block.fault < best.fault) best = std::move(block);
        }
    }
    return best.bytes;
}

}  // namespace

std::string toWave(const std::vector<int16_t>& samples) {
    std::vector<int16_t> padded = samples;
    // Rounds up to whole blocks, 1013 samples to 2024, by repeating the last sample; there must be
    // at least one.
    padded.resize((samples.size() + blockSamples - 1) / blockSamples * blockSamples, samples.back());
    std::string format, data;
    append(format, 2, 2);  // ADPCM
    append(format, 1, 2);  // one channel
    append(format, rate, 4);
    append(format, rate * blockBytes / blockSamples, 4);
    append(format, blockBytes, 2);
    append(format, 4, 2);  // bits per sample
    // Bytes that follow in this chunk: two counts of 2 bytes and 7 rules of 4, together 32.
    append(format, 4 + 4 * rules.size(), 2);
    append(format, blockSamples, 2);
    append(format, rules.size(), 2);
    for (const auto& rule : rules)
        for (const int part : rule) append(format, static_cast<uint32_t>(part), 2);
    for (size_t i = 0; i < padded.size(); i += blockSamples) data += packBest(&padded[i]);
    std::string length;
    // Without the length, players would also play the padding of the last block.
    append(length, static_cast<uint32_t>(samples.size()), 4);

    std::string chunks = "WAVE";
    // RIFF chunks start at even offsets. These need no filler, as their sizes are 50, 4 and a
    // multiple of 512.
    for (const auto& [name, content] : {std::pair("fmt ", &format), {"fact", &length}, {"data", &data}}) {
        chunks += name;
        append(chunks, static_cast<uint32_t>(content->size()), 4);
        chunks += *content;
    }
    std::string file = "RIFF";
    append(file, static_cast<uint32_t>(chunks.size()), 4);
    return file + chunks;
}

}  // namespace assetc

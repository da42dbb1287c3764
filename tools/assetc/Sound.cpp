// A small synthesiser: tones are sums of partials, strings are a noise burst in a damped delay line, noise is a band
// that moves. Everything is rounded off above a few kilohertz, so that nothing is harsh however often it is heard.
#include "Sound.hpp"

#include <algorithm>
#include <cmath>
#include <functional>
#include <map>
#include <numbers>
#include <numeric>
#include <random>

#include "Table.hpp"

namespace assetc {
namespace {

constexpr double rate = 44100;
constexpr double ceiling = 7500;  // no partial above this many hertz
constexpr double turn = 2 * std::numbers::pi;

using Error = std::invalid_argument;

double toNumber(const std::string& text) {
    size_t end = 0;
    double number = 0;
    try {
        number = std::stod(text, &end);
    } catch (const std::logic_error&) {}
    if (end != text.size() || text.empty()) throw Error("'" + text + "' is no number");
    return number;
}

// "A4" is 440 hertz; "C#5" and plain hertz do as well.
double frequencyOf(const std::string& note) {
    const std::string letters = "C D EF G A B";
    const size_t letter = note.empty() ? std::string::npos : letters.find(note[0]);
    if (letter == std::string::npos || note[0] == ' ') return toNumber(note);
    const bool isSharp = note.size() > 1 && note[1] == '#';
    const double octave = toNumber(note.substr(isSharp ? 2 : 1));
    return 440 * std::exp2(octave - 4 + (static_cast<double>(letter) + isSharp - 9) / 12);
}

Instrument readInstrument(const Row& row) {
    Instrument instrument;
    instrument.name = row.cells[1];
    instrument.kind = row.cells[2];
    const std::map<std::string, double*> settings{
        {"attack", &instrument.attack},   {"decay", &instrument.decay}, {"hold", &instrument.hold},
        {"damping", &instrument.damping}, {"slide", &instrument.slide}, {"tremolo", &instrument.tremolo},
        {"vibrato", &instrument.vibrato}, {"from", &instrument.from},   {"to", &instrument.to},
        {"width", &instrument.width},     {"gain", &instrument.gain}};
    if (instrument.kind != "tone" && instrument.kind != "string" && instrument.kind != "noise")
        throw Error("is of no kind '" + instrument.kind + "'");
    for (const auto& [name, value] : readPairs(row.cells[3])) {
        if (name == "partials") {
            for (const std::string& partial : split(value, ',')) {
                const auto parts = split(partial, ':');
                instrument.partials.emplace_back(toNumber(parts.front()),
                                                 parts.size() > 1 ? toNumber(parts.back()) : 1);
            }
        } else if (const auto setting = settings.find(name); setting != settings.end()) {
            *setting->second = toNumber(value);
        } else {
            throw Error("there is no setting '" + name + "'");
        }
    }
    return instrument;
}

struct Note {
    const Instrument& instrument;
    double frequency, gain, hold;

    double length() const { return instrument.attack + hold + instrument.decay * 1.6; }

    double envelope(double time) const {
        const double rise = std::min(1.0, time / instrument.attack);
        const double fading = std::max(0.0, time - instrument.attack - hold);
        return rise * std::pow(0.1, fading / instrument.decay);
    }
};

using Samples = std::vector<double>;
using Put = std::function<void(size_t, double)>;

void playTone(const Note& note, size_t count, const Put& put) {
    const Instrument& instrument = note.instrument;
    for (const auto& [ratio, gain] : instrument.partials) {
        double phase = 0;
        for (size_t i = 0; i < count; ++i) {
            const double time = static_cast<double>(i) / rate;
            const double bend = instrument.slide * std::min(1.0, time / 0.1) +
                                0.12 * std::sin(turn * instrument.vibrato * time);
            const double frequency = note.frequency * ratio * std::exp2(bend / 12);
            phase += turn * frequency / rate;
            if (frequency > ceiling) continue;
            const double fade = std::pow(
                0.1, instrument.damping * (ratio - 1) * std::max(0.0, time - note.hold) / instrument.decay);
            put(i, std::sin(phase) * gain * fade);
        }
    }
}

void playString(const Note& note, size_t count, std::minstd_rand& random, const Put& put) {
    const double period = rate / note.frequency;
    Samples line(static_cast<size_t>(period) + 1);
    std::uniform_real_distribution<double> noise(-1, 1);
    double last = 0;
    for (double& sample : line) sample = last += 0.45 * (noise(random) - last);
    const double middle = std::accumulate(line.begin(), line.end(), 0.0) / static_cast<double>(line.size());
    for (double& sample : line) sample -= middle;
    const double loss = std::pow(0.1, 1 / (note.instrument.decay * note.frequency));
    const double part = period - std::floor(period);
    for (size_t i = 0; i < count; ++i) {
        const size_t at = i % line.size(), next = (i + 1) % line.size();
        put(i, line[at] * 2);
        // Between two samples lies the true end of the string; their mean also takes the edge off.
        const double blend = 0.5 * (1 - note.instrument.damping) + 0.5 * part * note.instrument.damping;
        line[at] = loss * ((1 - blend) * line[at] + blend * line[next]);
    }
}

void playNoise(const Note& note, size_t count, std::minstd_rand& random, const Put& put) {
    std::uniform_real_distribution<double> noise(-1, 1);
    const Instrument& instrument = note.instrument;
    const double span = note.hold + instrument.attack + instrument.decay;
    double low = 0, band = 0, soft = 0;
    for (size_t i = 0; i < count; ++i) {
        const double way = std::min(1.0, static_cast<double>(i) / rate / span);
        const double centre = instrument.from * std::pow(instrument.to / instrument.from, way);
        const double tuning = 2 * std::sin(turn * std::min(centre, ceiling) / rate / 2);
        const double high = noise(random) - low - instrument.width * band;
        band += tuning * high;
        low += tuning * band;
        soft += std::min(1.0, tuning) * (band - soft);
        put(i, soft * instrument.width * 2);
    }
}

void play(const Note& note, size_t start, bool isLoop, std::minstd_rand& random, Samples& samples) {
    const size_t count = static_cast<size_t>(note.length() * rate);
    const double depth = note.instrument.tremolo > 0 ? 0.35 : 0;
    const Put put = [&](size_t i, double value) {
        const size_t at = start + i;
        if (at >= samples.size() && !isLoop) return;
        const double time = static_cast<double>(i) / rate;
        const double sway = 1 - depth * (0.5 - 0.5 * std::cos(turn * note.instrument.tremolo * time));
        samples[at % samples.size()] += value * note.gain * note.instrument.gain * sway * note.envelope(time);
    };
    if (note.instrument.kind == "tone") playTone(note, count, put);
    if (note.instrument.kind == "string") playString(note, count, random, put);
    if (note.instrument.kind == "noise") playNoise(note, count, random, put);
}

struct Phrase {
    std::string instrument, notes;
    double start = 0, step = 0, gain = 1, hold = 0;
};

// instrument:notes@start/step*gain~hold, everything behind the notes being optional.
Phrase readPhrase(const std::string& text) {
    Phrase phrase;
    std::map<char, double*> settings{
        {'@', &phrase.start}, {'/', &phrase.step}, {'*', &phrase.gain}, {'~', &phrase.hold}};
    const size_t colon = text.find(':');
    phrase.instrument = text.substr(0, colon);
    size_t position = std::min(text.find_first_of("@/*~"), text.size());
    if (colon < position) phrase.notes = text.substr(colon + 1, position - colon - 1);
    while (position < text.size()) {
        const size_t end = std::min(text.find_first_of("@/*~", position + 1), text.size());
        *settings.at(text[position]) = toNumber(text.substr(position + 1, end - position - 1));
        position = end;
    }
    return phrase;
}

void playPhrase(const Phrase& phrase, const Sound& sound, const std::vector<Instrument>& instruments,
                std::minstd_rand& random, Samples& samples) {
    const auto instrument = std::find_if(instruments.begin(), instruments.end(), [&](const Instrument& one) {
        return one.name == phrase.instrument;
    });
    if (instrument == instruments.end()) throw Error("there is no instrument '" + phrase.instrument + "'");
    double time = phrase.start;
    for (const std::string& chord : split(phrase.notes, ',')) {
        for (const std::string& name : split(chord, '+')) {
            if (name == "-") continue;  // a rest
            const Note note{*instrument, name.empty() ? 440 : frequencyOf(name), phrase.gain,
                            std::max(phrase.hold, instrument->hold)};
            play(note, static_cast<size_t>(time * rate), sound.isLoop, random, samples);
        }
        time += phrase.step;
    }
}

// Rounds loud peaks off, so that the body of a sound can be louder, and brings it to its level.
void master(const Sound& sound, Samples& samples) {
    const auto loudest = [&] {
        return std::accumulate(samples.begin(), samples.end(), 1e-9,
                               [](double most, double one) { return std::max(most, std::abs(one)); });
    };
    const double drive = 1.6 / loudest();
    for (double& sample : samples) sample = std::tanh(sample * drive);
    if (!sound.isLoop) {
        // A short way in keeps the attack; the long way out never cuts a note that still rings.
        const size_t in = static_cast<size_t>(0.002 * rate), out = samples.size() / 5;
        for (size_t i = 0; i < in; ++i) samples[i] *= static_cast<double>(i) / static_cast<double>(in);
        for (size_t i = 0; i < out; ++i)
            samples[samples.size() - 1 - i] *= static_cast<double>(i) / static_cast<double>(out);
    }
    const double scale = std::pow(10, sound.level / 20) / loudest();
    for (double& sample : samples) sample *= scale;
}

void append(std::string& bytes, uint32_t value, int count) {
    for (int i = 0; i < count; ++i) bytes += static_cast<char>(value >> 8 * i);
}

std::string toWave(const Samples& samples) {
    const uint32_t size = static_cast<uint32_t>(samples.size() * 2), frequency = static_cast<uint32_t>(rate);
    std::string bytes = "RIFF";
    append(bytes, size + 36, 4);
    bytes += "WAVEfmt ";
    append(bytes, 16, 4);
    append(bytes, 1, 2);  // plain samples
    append(bytes, 1, 2);  // one channel
    append(bytes, frequency, 4);
    append(bytes, frequency * 2, 4);
    append(bytes, 2, 2);
    append(bytes, 16, 2);
    bytes += "data";
    append(bytes, size, 4);
    for (const double sample : samples) append(bytes, static_cast<uint32_t>(std::lround(sample * 32767)), 2);
    return bytes;
}

}  // namespace

SoundBook readSounds(const std::filesystem::path& file) {
    SoundBook book;
    for (const Row& row : readTable(file, 5)) {
        try {
            if (row.cells[0] == "instrument") {
                book.instruments.push_back(readInstrument(row));
                continue;
            }
            const auto length = split(row.cells[2], ' ');
            const double seconds = toNumber(length[0]);
            if (!(seconds >= 0.01 && seconds <= 600)) throw Error("'" + length[0] + "' is no length");
            book.sounds.push_back({row.place, row.cells[0], row.cells[1], length.back() == "loop", seconds,
                                   toNumber(row.cells[3]), row.cells[4]});
        } catch (const std::invalid_argument& error) { throw Fault(row.place, row.cells[0], error.what()); }
    }
    return book;
}

std::string makeWave(const Sound& sound, const std::vector<Instrument>& instruments) {
    Samples samples(static_cast<size_t>(sound.seconds * rate));
    std::minstd_rand random(7);
    try {
        for (const std::string& phrase : split(sound.score, ' ')) {
            if (!phrase.empty()) playPhrase(readPhrase(phrase), sound, instruments, random, samples);
        }
    } catch (const std::invalid_argument& error) { throw Fault(sound.place, sound.id, error.what()); }
    master(sound, samples);
    return toWave(samples);
}

}  // namespace assetc

// A small synthesiser: tones are sums of partials, strings are a noise burst in a damped delay line, noise is a band
// that moves; stacks of them make an instrument, a room around them makes the place. Everything is rounded off above
// a few kilohertz, so that nothing is harsh however often it is heard.
#include "Sound.hpp"

#include <algorithm>
#include <array>
#include <cmath>
#include <map>
#include <numbers>
#include <numeric>
#include <random>

#include "Table.hpp"

namespace assetc {
namespace {

constexpr double rate = 44100;
constexpr double ceiling = 7500;  // no partial above this many hertz
constexpr double pi = std::numbers::pi;

using Error = std::invalid_argument;
using Samples = std::vector<double>;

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
        {"attack", &instrument.attack},   {"decay", &instrument.decay},     {"hold", &instrument.hold},
        {"damping", &instrument.damping}, {"slide", &instrument.slide},     {"glide", &instrument.glide},
        {"tremolo", &instrument.tremolo}, {"vibrato", &instrument.vibrato}, {"from", &instrument.from},
        {"to", &instrument.to},           {"width", &instrument.width},     {"cut", &instrument.cut},
        {"open", &instrument.open},       {"detune", &instrument.detune},   {"room", &instrument.room}};
    const std::string kinds[]{"tone", "string", "noise", "stack"};
    if (std::find(std::begin(kinds), std::end(kinds), instrument.kind) == std::end(kinds))
        throw Error("is of no kind '" + instrument.kind + "'");
    for (const auto& [name, value] : readPairs(row.cells[3])) {
        if (instrument.kind == "stack") {
            instrument.parts.emplace_back(name, toNumber(value));
        } else if (name == "partials") {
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

const Instrument& find(const std::vector<Instrument>& instruments, const std::string& name) {
    const auto found = std::find_if(instruments.begin(), instruments.end(),
                                    [&](const Instrument& one) { return one.name == name; });
    if (found == instruments.end()) throw Error("there is no instrument '" + name + "'");
    return *found;
}

// A band-pass and low-pass filter, whose frequency may change while it runs.
struct Filter {
    double slope = 0, width = 1, first = 0, second = 0;
    double band = 0, low = 0;  // the filtered sample

    void tune(double frequency) { slope = std::tan(pi * std::min(frequency, 0.45 * rate) / rate); }

    void take(double sample) {
        band = (first + slope * (sample - second)) / (1 + slope * (slope + width));
        low = second + slope * band;
        first = 2 * band - first;
        second = 2 * low - second;
    }
};

double sine(double turns) {
    constexpr size_t size = 4096;
    static const auto table = [] {
        std::array<double, size + 1> values;
        for (size_t i = 0; i <= size; ++i) values[i] = std::sin(2 * pi * static_cast<double>(i) / size);
        return values;
    }();
    const double at = (turns - std::floor(turns)) * size;
    const size_t i = static_cast<size_t>(at);
    return table[i] + (at - static_cast<double>(i)) * (table[i + 1] - table[i]);
}

// The loudness as people hear it, by EBU R128.
double loudnessOf(const Samples& samples, bool isLoop) {
    struct Stage {
        double b0, b1, b2, a1, a2, s1 = 0, s2 = 0;
        double operator()(double in) {
            const double out = b0 * in + s1;
            s1 = b1 * in - a1 * out + s2;
            s2 = b2 * in - a2 * out;
            return out;
        }
    };
    Stage head{1.5308412, -2.6509799, 1.1690790, -1.6636551, 0.7125954}, ear{1, -2, 1, -1.9891696, 0.9891990};
    const size_t window = isLoop ? samples.size() : static_cast<size_t>(0.4 * rate);
    Samples power;
    double sum = 0, most = 1e-9;
    for (const double sample : samples) {
        power.push_back(std::pow(ear(head(sample)), 2));
        sum += power.back();
        if (power.size() > window) sum -= power[power.size() - window - 1];
        most = std::max(most, sum);
    }
    return -0.691 + 10 * std::log10(most / static_cast<double>(window));
}

struct Note {
    const Instrument& instrument;
    double frequency, hold;
};

class Player {
public:
    Player(const Sound& sound, const std::vector<Instrument>& instruments)
        : sound(sound), instruments(instruments), dry(static_cast<size_t>(sound.seconds * rate)), room(dry) {}

    void play(const std::string& name, double frequency, double gain, double hold, double time) {
        const Instrument& instrument = find(instruments, name);
        for (const auto& [part, share] : instrument.parts) play(part, frequency, gain * share, hold, time);
        if (instrument.kind == "stack") return;
        const Samples note = ring({instrument, frequency, std::max(hold, instrument.hold)});
        gain *= strengthOf(instrument);
        const auto count = static_cast<ptrdiff_t>(dry.size());
        auto place = static_cast<ptrdiff_t>(time * rate);
        for (const double sample : note) {
            const ptrdiff_t round = sound.isLoop ? (place % count + count) % count : place;
            ++place;
            if (round < 0 || round >= count) continue;  // it began before the sound, or outlasts it
            const auto at = static_cast<size_t>(round);
            dry[at] += sample * gain;
            room[at] += sample * gain * instrument.room;
        }
    }

    double chance() { return std::uniform_real_distribution<double>(-1, 1)(random); }

    // Adds the echo of a room to all notes: two filters blur the sound, then eight delay lines feed each other. A
    // loop first runs through them until its own echo has come round.
    Samples finish() {
        constexpr std::array<size_t, 8> lengths{601, 809, 1031, 1259, 1511, 1777, 2069, 2381};
        constexpr double tail = 1.5;  // seconds until the echo has faded to a thousandth
        std::array<Samples, 8> lines;
        std::array<Samples, 2> blurs{Samples(149), Samples(389)};
        std::array<double, 8> soft{}, losses;
        for (size_t k = 0; k < 8; ++k) {
            lines[k].resize(lengths[k]);
            losses[k] = std::pow(0.001, static_cast<double>(lengths[k]) / tail / rate);
        }
        const size_t count = dry.size();
        const size_t before = sound.isLoop ? count * static_cast<size_t>(1 + 2 * tail / sound.seconds) : 0;
        for (size_t i = 0; i < before + count; ++i) {
            double sum = 0, sent = room[i % count];
            for (Samples& blur : blurs) {
                double& stored = blur[i % blur.size()];
                const double passed = stored - 0.6 * sent;
                stored = sent + 0.6 * passed;
                sent = passed;
            }
            for (size_t k = 0; k < 8; ++k) {
                soft[k] += 0.55 * (lines[k][i % lengths[k]] - soft[k]);
                sum += soft[k];
            }
            for (size_t k = 0; k < 8; ++k)
                lines[k][i % lengths[k]] = (k % 2 ? 1 : -1) * sent + losses[k] * (soft[k] - sum / 4);
            if (i >= before) dry[i - before] += 0.5 * sum;
        }
        return std::move(dry);
    }

private:
    // Makes the notes of all instruments equally loud, so that only the gains in a score balance them.
    double strengthOf(const Instrument& instrument) {
        double& strength = strengths[instrument.name];
        if (strength == 0) {
            const Samples note = ring({instrument, 220, std::max(instrument.hold, instrument.attack)});
            strength = std::pow(10, (-20 - loudnessOf(note, false)) / 20);
        }
        return strength;
    }

    Samples ring(const Note& note) {
        const Instrument& instrument = note.instrument;
        Samples samples(static_cast<size_t>((instrument.attack + note.hold + instrument.decay * 2) * rate));
        const int voices = instrument.detune > 0 ? 3 : 1;
        for (int voice = 0; voice < voices; ++voice) {
            const double frequency =
                note.frequency * std::exp2((voice - voices / 2) * instrument.detune / 1200);
            if (instrument.kind == "tone") addTone(note, frequency, voice ? chance() : 0, samples);
            if (instrument.kind == "string") addString(instrument, frequency, samples);
            if (instrument.kind == "noise") addNoise(note, samples);
        }
        const double loss = std::pow(0.1, 1 / instrument.decay / rate);
        double fade = 1;
        Filter filter;
        for (size_t i = 0; i < samples.size(); ++i) {
            const double time = static_cast<double>(i) / rate;
            const double rise = std::min(1.0, time / instrument.attack);
            if (time > instrument.attack + note.hold) fade *= loss;
            const double end = std::min(1.0, static_cast<double>(samples.size() - i) / 400);
            const double sway = instrument.tremolo > 0 ? 0.82 + 0.18 * sine(instrument.tremolo * time) : 1;
            samples[i] *= rise * fade * sway * end;
            if (instrument.cut == 0) continue;
            if (i % 16 == 0) filter.tune(instrument.cut * std::exp2(instrument.open * rise * fade));
            filter.take(samples[i]);
            samples[i] = filter.low;
        }
        return samples;
    }

    static void addTone(const Note& note, double frequency, double start, Samples& samples) {
        const Instrument& instrument = note.instrument;
        Samples steps(samples.size(), frequency / rate);
        if (instrument.slide != 0 || instrument.vibrato > 0) {
            for (size_t i = 0; i < steps.size(); ++i) {
                const double time = static_cast<double>(i) / rate;
                const double bend = instrument.slide * std::min(1.0, time / instrument.glide) +
                                    0.14 * std::min(1.0, time / 0.4) * sine(instrument.vibrato * time);
                steps[i] *= std::exp2(bend / 12);
            }
        }
        for (const auto& [ratio, gain] : instrument.partials) {
            const double loss = std::pow(0.1, instrument.damping * (ratio - 1) / instrument.decay / rate);
            double phase = start * ratio, fade = gain;
            for (size_t i = 0; i < samples.size(); ++i) {
                phase += steps[i] * ratio;
                if (static_cast<double>(i) > note.hold * rate) fade *= loss;
                if (steps[i] * ratio * rate < ceiling) samples[i] += sine(phase) * fade;
            }
        }
    }

    void addString(const Instrument& instrument, double frequency, Samples& samples) {
        // Averaging neighbours softens the string, but also lengthens it. An all-pass filter corrects its pitch.
        const double blend = instrument.damping / 2, period = rate / frequency - blend;
        const size_t length = static_cast<size_t>(std::max(2.0, period - 0.3));
        const double part = period - static_cast<double>(length), tuning = (1 - part) / (1 + part);
        Samples burst(length), line(length);
        for (double& sample : burst) sample = chance();
        // The string is plucked at a fifth of its length.
        for (size_t i = 0; i < length; ++i) line[i] = burst[i] - burst[(i + length / 5) % length];
        double last = 0, lastMean = 0, lastTuned = 0;
        for (size_t i = 0; i < samples.size(); ++i) {
            double& sample = line[i % length];
            samples[i] += sample;
            const double mean = (1 - blend) * sample + blend * last;
            last = sample;
            sample = tuning * (mean - lastTuned) + lastMean;
            lastMean = mean, lastTuned = sample;
        }
    }

    void addNoise(const Note& note, Samples& samples) {
        const Instrument& instrument = note.instrument;
        const double span = note.hold + instrument.attack + instrument.decay;
        Filter filter{.width = instrument.width};
        double strength = 0;
        for (size_t i = 0; i < samples.size(); ++i) {
            if (i % 32 == 0) {
                const double way = std::min(1.0, static_cast<double>(i) / rate / span);
                const double centre = instrument.from * std::pow(instrument.to / instrument.from, way);
                filter.tune(centre);
                strength = 0.6 * std::sqrt(rate * instrument.width / centre);  // every band is equally strong
            }
            filter.take(chance());
            samples[i] += filter.band * strength;
        }
    }

    const Sound& sound;
    const std::vector<Instrument>& instruments;
    Samples dry, room;
    std::map<std::string, double> strengths;
    std::minstd_rand random{7};
};

void playPhrase(const std::string& text, double beat, Player& player) {
    double start = 0, step = 0, gain = 1, lastGain = -1, hold = 0, loose = 0, times = 1;
    const std::map<char, double*> settings{{'@', &start}, {'/', &step},  {'*', &gain}, {'>', &lastGain},
                                           {'~', &hold},  {'%', &loose}, {'x', &times}};
    const size_t colon = text.find(':');
    if (colon == std::string::npos) throw Error("'" + text + "' has no notes");
    size_t position = std::min(text.find_first_of("@/*>~%x", colon), text.size());
    const auto chords = split(text.substr(colon + 1, position - colon - 1), ',');
    while (position < text.size()) {
        const size_t end = std::min(text.find_first_of("@/*>~%x", position + 1), text.size());
        *settings.at(text[position]) = toNumber(text.substr(position + 1, end - position - 1));
        position = end;
    }
    const double count = static_cast<double>(chords.size()) * times;
    for (double i = 0; i < count; ++i) {
        const double swell = lastGain < 0 || count < 2 ? 0 : (lastGain - gain) * i / (count - 1);
        for (std::string name : split(chords[static_cast<size_t>(i) % chords.size()], '+')) {
            if (name == "-") continue;  // a rest
            const bool isAccent = name.ends_with('!');
            if (isAccent) name.pop_back();
            const double time = std::max(start + i * step + loose * player.chance(), std::min(start, 0.0));
            const double strength =
                (gain + swell) * (isAccent ? 1.6 : 1) * (loose > 0 ? 1 + 0.25 * player.chance() : 1);
            player.play(text.substr(0, colon), name.empty() ? 440 : frequencyOf(name), strength, hold * beat,
                        time * beat);
        }
    }
}

// Brings a sound to its loudness and rounds off peaks that would be too loud.
void master(const Sound& sound, Samples& samples) {
    if (!sound.isLoop) {
        // The fade-in is short, to keep the attack. The fade-out is long, so that it never cuts off a note that still
        // rings.
        const size_t in = static_cast<size_t>(0.001 * rate);
        const size_t out = std::min(samples.size() / 5, static_cast<size_t>(0.3 * rate));
        for (size_t i = 0; i < in; ++i) samples[i] *= static_cast<double>(i) / static_cast<double>(in);
        for (size_t i = 0; i < out; ++i)
            samples[samples.size() - 1 - i] *= static_cast<double>(i) / static_cast<double>(out);
    }
    const auto rounded = [](double sample) {
        constexpr double knee = 0.5, most = 0.84;
        const double over = std::abs(sample) - knee;
        return over < 0 ? sample
                        : std::copysign(knee + (most - knee) * std::tanh(over / (most - knee)), sample);
    };
    double scale = 1;
    Samples result(samples.size());
    for (int round = 0; round < 5; ++round) {
        std::transform(samples.begin(), samples.end(), result.begin(),
                       [&](double sample) { return rounded(sample * scale); });
        scale *= std::pow(10, (sound.level - loudnessOf(result, sound.isLoop)) / 20);
    }
    samples = std::move(result);
}

}  // namespace

SoundBook readSounds(const std::filesystem::path& file) {
    SoundBook book;
    double beat = 1;
    for (const Row& row : readTable(file, {2, 5})) {
        try {
            if (row.cells[0] == "instrument") {
                const Instrument instrument = readInstrument(row);
                for (const auto& part : instrument.parts) find(book.instruments, part.first);
                book.instruments.push_back(instrument);
            } else if (row.cells[0] == "beat") {
                beat = toNumber(row.cells[1]);
            } else if (row.cells[0] == "+") {
                if (book.sounds.empty()) throw Error("there is no sound above");
                book.sounds.back().score += " " + row.cells[1];
            } else {
                const auto length = split(row.cells[2], ' ');
                const double seconds = toNumber(length[0]);
                if (!(seconds >= 0.01 && seconds <= 600)) throw Error("'" + length[0] + "' is no length");
                book.sounds.push_back({row.place, row.cells[0], row.cells[1], length.back() == "loop",
                                       seconds, toNumber(row.cells[3]), beat, row.cells[4]});
            }
        } catch (const Error& error) { throw Fault(row.place, row.cells[0], error.what()); }
    }
    return book;
}

std::vector<int16_t> makeSamples(const Sound& sound, const std::vector<Instrument>& instruments) {
    Player player(sound, instruments);
    try {
        for (const std::string& phrase : split(sound.score, ' ')) {
            if (!phrase.empty()) playPhrase(phrase, sound.beat, player);
        }
    } catch (const Error& error) { throw Fault(sound.place, sound.id, error.what()); }
    Samples samples = player.finish();
    master(sound, samples);
    std::vector<int16_t> words(samples.size());
    std::transform(samples.begin(), samples.end(), words.begin(),
                   [](double sample) { return static_cast<int16_t>(std::lround(sample * 32767)); });
    return words;
}

}  // namespace assetc

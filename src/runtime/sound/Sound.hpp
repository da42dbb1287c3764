#pragma once
#include <cstdint>
#include <memory>
#include <span>
#include <vector>

#include "runtime/loop/Loop.hpp"
#include "runtime/object/Result.hpp"
#include "runtime/value/Bytes.hpp"

// Sounds, decoded as a whole and mixed here. Positions and ends come from the loop's clock, so a sound ends without a
// device, too. No volume jumps, which would be heard as a click: what is stopped fades, and what starts in the middle
// rises.

struct Mix_Chunk;

namespace rt {

class Channel;

struct FreeSamples {
    void operator()(Mix_Chunk* samples) const;
};
using Samples = std::unique_ptr<Mix_Chunk, FreeSamples>;
Result<Samples> decodeSound(
    const Bytes& file);  // WAV, MP3 and what else the device's library reads; for workers too

class Sound : public Object {
public:
    explicit Sound(Samples samples) : _samples(std::move(samples)) {}

    Ms length() const;
    // Repeats begin at `from` again. None when all channels are busy.
    Ref<Channel> play(Ms from = {}, int repeats = 0, double volume = 1);

private:
    friend class Mixer;
    const Samples _samples;
};

// One sound being played. It goes on without a Ref.
class Channel : public Object {
public:
    static constexpr Ms SOFTLY = 25_ms;

    Channel(Ref<Sound> sound, Ms from, int repeats, double volume);
    void init() override;

    const Sound& sound() const { return *_sound; }
    Ms position() const;  // in the sound
    double volume() const { return _volume; }
    void setVolume(double volume);
    void stop(Ms fade = SOFTLY);

    Signal<> sigEnd;  // after the last repeat, never after stop()

protected:
    void onClose() override;

private:
    friend class Mixer;
    const Ref<Sound> _sound;
    const Ms _from, _start;
    const int _repeats;
    double _volume;
    Ms _fade = SOFTLY;
};

class Mixer {
public:
    enum class Output { device, none };
    explicit Mixer(Output output = Output::device);  // falls back to none
    ~Mixer();
    Mixer(const Mixer&) = delete;

    double volume() const { return _volume; }
    void setVolume(double volume);  // of everything; 0 is mute
    void stopAll();

    // What is heard next, left and right in turn. A device asks for it from a thread of its own; without one, whoever
    // wants to listen.
    void mix(std::span<std::int16_t> samples);

private:
    friend class Sound;
    friend class Channel;
    void begin(Channel& channel);
    void fade(const Channel& channel, double volume, Ms time);
    void end(Channel& channel);

    double _volume = 1;
    std::vector<Channel*> _channels;
    struct Playing;  // shared with the device's thread
    const std::unique_ptr<Playing> _playing;
};

Mixer& mixer();

}  // namespace rt

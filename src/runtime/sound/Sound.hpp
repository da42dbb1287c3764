#pragma once
#include <cstdint>
#include <memory>
#include <span>
#include <vector>

#include "runtime/loop/Loop.hpp"
#include "runtime/object/Result.hpp"
#include "runtime/value/Bytes.hpp"

// Sounds are decoded as a whole and mixed by the Mixer. Positions and ends are computed from the loop's clock, so a
// sound also ends when there is no audio device. Volumes never jump, because this would be heard as a click: a sound
// that is stopped fades out, and a sound that starts in the middle fades in.

struct Mix_Chunk;

namespace rt {

class Channel;

struct FreeSamples {
    void operator()(Mix_Chunk* samples) const;
};
using Samples = std::unique_ptr<Mix_Chunk, FreeSamples>;

// Reads WAV, MP3 and whatever else the sound library supports. Worker threads may call it.
Result<Samples> decodeSound(const Bytes& file);

class Sound : public Object {
public:
    explicit Sound(Samples samples) : _samples(std::move(samples)) {}

    Ms length() const;
    // Each repetition starts at `from` again. Null when all channels are busy.
    Ref<Channel> play(Ms from = {}, int repeats = 0, double volume = 1);

private:
    friend class Mixer;
    const Samples _samples;
};

// A sound that is being played. It goes on even if nobody keeps a Ref to it.
class Channel : public Object {
public:
    static constexpr Ms SOFTLY = 25_ms;  // a fade that is just long enough to avoid a click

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
    explicit Mixer(Output output = Output::device);  // falls back to none if the device fails
    ~Mixer();
    Mixer(const Mixer&) = delete;

    double volume() const { return _volume; }
    void setVolume(double volume);  // of everything; 0 is mute
    void stopAll();

    // Fills `samples` with what is to be heard next, left and right in turn. The audio device calls this on its own
    // thread. Without a device, anybody may call it to listen.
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

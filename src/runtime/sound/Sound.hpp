#pragma once
#include <array>

#include "runtime/loop/Loop.hpp"
#include "runtime/object/Result.hpp"
#include "runtime/value/Bytes.hpp"

// Sounds, decoded as a whole and played by the device. Positions and ends come from the loop's clock, so
// nothing crosses threads and a sound ends without a device, too.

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
    friend class Channel;
    const Samples _samples;
};

// One sound being played. It goes on without a Ref.
class Channel : public Object {
public:
    Channel(Ref<Sound> sound, int number, Ms from, int repeats, double volume);
    void init() override;

    Ms position() const;  // in the sound
    double volume() const { return _volume; }
    void setVolume(double volume);
    void stop() { close(); }

    Signal<> sigEnd;  // after the last repeat, never after stop()

protected:
    void onClose() override;

private:
    const Ref<Sound> _sound;
    const int _number;
    const Ms _from, _start;
    const int _repeats;
    double _volume;
    Mix_Chunk* _part = nullptr;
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

private:
    friend class Sound;
    friend class Channel;
    double _volume = 1;
    std::array<Channel*, 32> _channels{};
};

Mixer& mixer();

}  // namespace rt

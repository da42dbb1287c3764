#include "runtime/sound/Sound.hpp"

#include <SDL.h>
#include <SDL_mixer.h>

#include <algorithm>
#include <cmath>
#include <list>
#include <mutex>

#include "runtime/object/Log.hpp"

namespace rt {

namespace {

constexpr int RATE = 44100, CHANNELS = 2, FRAME = CHANNELS * 2;  // bytes, with 16 bits for each channel
constexpr Ms LATENCY = 150_ms;  // the most that a device may lag behind the loop's clock

Mixer* s_mixer = nullptr;

bool openDevice(int bufferFrames) {
    return !Mix_OpenAudioDevice(RATE, AUDIO_S16SYS, CHANNELS, bufferFrames, nullptr, 0);
}

// Converts a sample to 16 bits. Peaks that are too loud are rounded off, because clipped ones would crackle.
std::int16_t fitted(float sample) {
    constexpr float KNEE = 26'000, ROOM = 32'767 - KNEE;
    const float over = std::abs(sample) - KNEE;
    return std::int16_t(over < 0 ? sample : std::copysign(KNEE + ROOM * std::tanh(over / ROOM), sample));
}

struct Fader {
    float now, wanted = now, step = 0;  // step: the largest change from one sample to the next

    void go(double volume, Ms time) {
        wanted = float(std::clamp(volume, 0., 1.));
        step = float(1_s / time / RATE);
    }
    float next() { return now += std::clamp(wanted - now, -step, step); }
};

struct Voice {
    const Channel* channel;  // null: the sound was stopped and is fading out
    Ref<Sound> sound;        // keeps the samples alive
    const std::int16_t *begin, *next, *end;
    int repeats;
    Fader volume;
    Ms silence = Ms::max();  // the time from which nothing of it is heard

    void addTo(std::vector<float>& sum) {
        for (std::size_t i = 0; i < sum.size() && next != end; i += CHANNELS) {
            const float loudness = volume.next();
            for (std::size_t side = 0; side < CHANNELS; ++side) sum[i + side] += loudness * float(*next++);
            if (next == end && repeats-- > 0) next = begin;
        }
    }
};

}  // namespace

struct Mixer::Playing {
    std::mutex mutex;
    std::list<Voice> voices;
    Fader volume{1};
    std::vector<float> sum;

    Voice& of(const Channel& channel) { return *std::ranges::find(voices, &channel, &Voice::channel); }
};

// ---- Sound

// Mix_FreeChunk() would wait for the audio thread, since that might play them. But only the Mixer plays sounds.
void FreeSamples::operator()(Mix_Chunk* samples) const {
    SDL_free(samples->abuf);
    SDL_free(samples);
}

Result<Samples> decodeSound(const Bytes& file) {
    SDL_RWops* source = SDL_RWFromConstMem(file.data(), int(file.size()));
    Samples samples(source ? Mix_LoadWAV_RW(source, 0) : nullptr);
    if (source) SDL_RWclose(source);  // the library wouldn't do this if the file is no sound
    if (!samples) return Error(0, std::string("Not a sound: ") + SDL_GetError());
    if (void* exact = SDL_realloc(samples->abuf, std::max(samples->alen, 1u)))  // frees unused memory
        samples->abuf = static_cast<Uint8*>(exact);
    return Result<Samples>(std::move(samples));
}

Ms Sound::length() const {
    return _samples->alen / FRAME * 1_s / RATE;
}

Ref<Channel> Sound::play(Ms from, int repeats, double volume) {
    constexpr std::size_t MOST = 32;
    if (!s_mixer || s_mixer->_channels.size() == MOST) return nullptr;
    return make<Channel>(Ref<Sound>(this), std::clamp(from, 0_ms, length()), repeats, volume);
}

// ---- Channel

Channel::Channel(Ref<Sound> sound, Ms from, int repeats, double volume)
    : Object(Lives::whileWaiting),
      _sound(std::move(sound)),
      _from(from),
      _start(loop().runMs()),
      _repeats(std::max(repeats, 0)),
      _volume(volume) {}

void Channel::init() {
    s_mixer->begin(*this);
    const Ms duration = (_sound->length() - _from) * (_repeats + 1.);
    loop().after(this, duration, [this] { sigEnd.dispatch(); });
    loop().after(this, duration + LATENCY, &Channel::close);
}

void Channel::stop(Ms fade) {
    _fade = fade;
    close();
}

void Channel::onClose() {
    if (s_mixer) s_mixer->end(*this);
}

Ms Channel::position() const {
    const Ms elapsed = loop().runMs() - _start, round = _sound->length() - _from;
    if (elapsed >= round * (_repeats + 1.)) return _sound->length();
    return _from + std::fmod(elapsed / round, 1) * round;
}

void Channel::setVolume(double volume) {
    _volume = volume;
    if (!closed()) s_mixer->fade(*this, volume, SOFTLY);
}

// ---- Mixer

Mixer& mixer() {
    return *s_mixer;
}

Mixer::Mixer(Output output) : _playing(std::make_unique<Playing>()) {
    // The library would prepare this decoder for the first such sound, but not safely for several workers at once. They
    // may still decode when the Mixer ends, so there is no Mix_Quit().
    Mix_Init(MIX_INIT_MP3);
    SDL_SetHint(SDL_HINT_WAVE_TRUNCATION, "strict");  // a truncated file is an error
    // Compressed sounds are padded at the end, which would leave a gap in loops.
    SDL_SetHint(SDL_HINT_WAVE_FACT_CHUNK, "truncate");
    if (output == Output::device && openDevice(1024)) {
        Mix_HookMusic(
            [](void* mixer, Uint8* stream, int bytes) {
                static_cast<Mixer*>(mixer)->mix(
                    {reinterpret_cast<std::int16_t*>(stream), std::size_t(bytes) / sizeof(std::int16_t)});
            },
            this);
    } else {
        if (output == Output::device)
            log(Level::warning, "Sound", std::string("No device: ") + SDL_GetError());
        SDL_QuitSubSystem(SDL_INIT_AUDIO);  // ends the driver that has failed
        SDL_SetHintWithPriority(SDL_HINT_AUDIODRIVER, "dummy", SDL_HINT_OVERRIDE);
        openDevice(output == Output::none ? 1024 : 8192);  // small: closes quickly; large: saves power
    }
    s_mixer = this;
}

Mixer::~Mixer() {
    stopAll();
    s_mixer = nullptr;
    Mix_CloseAudio();
}

void Mixer::setVolume(double volume) {
    _volume = volume;
    const std::lock_guard lock(_playing->mutex);
    _playing->volume.go(volume, Channel::SOFTLY);
}

void Mixer::stopAll() {
    while (!_channels.empty()) _channels.back()->stop();
}

void Mixer::begin(Channel& channel) {
    _channels.push_back(&channel);
    const Mix_Chunk& all = *channel._sound->_samples;
    const auto* samples = reinterpret_cast<const std::int16_t*>(all.abuf);
    const auto* first = samples + std::size_t(channel._from * RATE / 1_s) * CHANNELS;
    const std::lock_guard lock(_playing->mutex);
    std::erase_if(_playing->voices,
                  [now = loop().runMs()](const Voice& voice) { return voice.silence < now; });
    _playing->voices.push_back({.channel = &channel,
                                .sound = channel._sound,
                                .begin = first,
                                .next = first,
                                .end = samples + all.alen / FRAME * CHANNELS,
                                .repeats = channel._repeats,
                                .volume = {channel._from > 0_ms ? 0 : float(channel._volume)}});
    _playing->voices.back().volume.go(channel._volume, Channel::SOFTLY);
}

void Mixer::fade(const Channel& channel, double volume, Ms time) {
    const std::lock_guard lock(_playing->mutex);
    _playing->of(channel).volume.go(volume, time);
}

void Mixer::end(Channel& channel) {
    std::erase(_channels, &channel);
    fade(channel, 0, channel._fade);
    Voice& voice = _playing->of(channel);
    voice.channel = nullptr;
    voice.silence = loop().runMs() + channel._fade + LATENCY;
}

void Mixer::mix(std::span<std::int16_t> samples) {
    const std::lock_guard lock(_playing->mutex);
    std::vector<float>& sum = _playing->sum;
    sum.assign(samples.size(), 0);
    for (Voice& voice : _playing->voices) voice.addTo(sum);
    for (std::size_t i = 0; i < samples.size(); i += CHANNELS) {
        const float loudness = _playing->volume.next();
        for (std::size_t side = 0; side < CHANNELS; ++side)
            samples[i + side] = fitted(loudness * sum[i + side]);
    }
}

}  // namespace rt

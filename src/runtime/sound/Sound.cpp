#include "runtime/sound/Sound.hpp"

#include <SDL.h>
#include <SDL_mixer.h>

#include <algorithm>
#include <cmath>

#include "runtime/object/Log.hpp"

namespace rt {

namespace {

constexpr int RATE = 44100, CHANNELS = 2, FRAME = CHANNELS * 2;  // 16 bits each
constexpr Ms LATENCY = 150_ms;  // so much later than the clock the device may play the last sample

Mixer* s_mixer = nullptr;

int toSteps(double volume) {
    return int(std::lround(std::clamp(volume, 0., 1.) * MIX_MAX_VOLUME));
}

bool openDevice(int bufferFrames) {
    return !Mix_OpenAudioDevice(RATE, AUDIO_S16SYS, CHANNELS, bufferFrames, nullptr, 0);
}

}  // namespace

// ---- Sound

void FreeSamples::operator()(Mix_Chunk* samples) const {
    Mix_FreeChunk(samples);
}

Result<Samples> decodeSound(const Bytes& file) {
    SDL_RWops* source = SDL_RWFromConstMem(file.data(), int(file.size()));
    Samples samples(source ? Mix_LoadWAV_RW(source, 0) : nullptr);
    if (source) SDL_RWclose(source);  // the library forgets that when it finds no sound
    if (!samples) return Error(0, std::string("Not a sound: ") + SDL_GetError());
    if (void* exact = SDL_realloc(samples->abuf, std::max(samples->alen, 1u)))  // it has twice the room
        samples->abuf = static_cast<Uint8*>(exact);
    return Result<Samples>(std::move(samples));
}

Ms Sound::length() const {
    return _samples->alen / FRAME * 1_s / RATE;
}

Ref<Channel> Sound::play(Ms from, int repeats, double volume) {
    if (!s_mixer) return nullptr;
    auto free = std::find(s_mixer->_channels.begin(), s_mixer->_channels.end(), nullptr);
    if (free == s_mixer->_channels.end()) return nullptr;
    return make<Channel>(Ref<Sound>(this), int(free - s_mixer->_channels.begin()),
                         std::clamp(from, 0_ms, length()), repeats, volume);
}

// ---- Channel

Channel::Channel(Ref<Sound> sound, int number, Ms from, int repeats, double volume)
    : Object(Lives::whileWaiting),
      _sound(std::move(sound)),
      _number(number),
      _from(from),
      _start(loop().runMs()),
      _repeats(std::max(repeats, 0)),
      _volume(volume) {}

void Channel::init() {
    s_mixer->_channels[std::size_t(_number)] = this;
    auto skipped = Uint32(_from * RATE / 1_s) * FRAME;
    _part = Mix_QuickLoad_RAW(_sound->_samples->abuf + skipped, _sound->_samples->alen - skipped);
    setVolume(_volume);
    Mix_PlayChannel(_number, _part, _repeats);

    const Ms duration = (_sound->length() - _from) * (_repeats + 1.);
    loop().after(this, duration, [this] { sigEnd.dispatch(); });
    loop().after(this, duration + LATENCY, &Channel::stop);
}

void Channel::onClose() {
    Mix_FreeChunk(_part);  // silences it
    if (s_mixer) s_mixer->_channels[std::size_t(_number)] = nullptr;
}

Ms Channel::position() const {
    const Ms elapsed = loop().runMs() - _start, round = _sound->length() - _from;
    if (elapsed >= round * (_repeats + 1.)) return _sound->length();
    return _from + std::fmod(elapsed / round, 1) * round;
}

void Channel::setVolume(double volume) {
    _volume = volume;
    if (!closed()) Mix_Volume(_number, toSteps(volume));
}

// ---- Mixer

Mixer& mixer() {
    return *s_mixer;
}

Mixer::Mixer(Output output) {
    SDL_SetHint(SDL_HINT_WAVE_TRUNCATION, "strict");  // a cut file is an error
    SDL_SetHint(SDL_HINT_WAVE_FACT_CHUNK,
                "truncate");  // packed sounds fill up their last block: loops had a hole
    if (output == Output::none || !openDevice(1024)) {
        if (output == Output::device)
            log(Level::warning, "Sound", std::string("No device: ") + SDL_GetError());
        SDL_QuitSubSystem(SDL_INIT_AUDIO);  // the driver that has failed
        SDL_SetHintWithPriority(SDL_HINT_AUDIODRIVER, "dummy", SDL_HINT_OVERRIDE);
        openDevice(output == Output::none ? 1024 : 8192);  // closes soon, or seldom wakes the processor
    }
    Mix_AllocateChannels(int(_channels.size()));
    s_mixer = this;
}

Mixer::~Mixer() {
    stopAll();
    s_mixer = nullptr;
    Mix_CloseAudio();
}

void Mixer::setVolume(double volume) {
    _volume = volume;
    Mix_MasterVolume(toSteps(volume));
}

void Mixer::stopAll() {
    for (Channel* channel : _channels)
        if (channel) channel->stop();
}

}  // namespace rt

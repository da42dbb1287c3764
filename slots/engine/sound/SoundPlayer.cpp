#include "slots/engine/sound/SoundPlayer.hpp"

#include "runtime/display/Tween.hpp"

namespace slots {

static constexpr int WITHOUT_END = 999;  // repetitions

bool SlotSoundPlayer::playSoundByName(const std::string& name, bool loop, double volume, rt::Ms startFrom) {
    const auto sound = _sounds.sounds.find(name);
    if (!_isEnabled || sound == _sounds.sounds.end()) return false;
    _paused.erase(name);
    rt::Ms& start = _starts[name] = startFrom > 0_ms ? startFrom : _start;
    if (sound->second->length() < 2 * start) start = {};
    return follow(name, sound->second->play(start, loop ? WITHOUT_END : 0, volume));
}

bool SlotSoundPlayer::follow(const std::string& name, const Ref<rt::Channel>& channel, bool beginsAnew) {
    if (!channel) return false;
    channel->sigEnd.add(
        this, [this, name, channel = channel.get(), beginsAnew] { ended(name, *channel, beginsAnew); });
    _channels[name] = channel;
    return true;
}

void SlotSoundPlayer::ended(const std::string& name, const rt::Channel& channel, bool beginsAnew) {
    const auto latest = _channels.find(name);
    if (latest == _channels.end() || latest->second != &channel) return;
    _channels.erase(latest);
    if (!beginsAnew || !playSoundByName(name, true, 1, _starts[name])) sigOnMusicComplete.dispatch(name);
}

void SlotSoundPlayer::stopSoundByName(const std::string& name, bool pause) {
    const auto channel = _channels.find(name);
    if (channel == _channels.end()) return;
    if (pause) _paused[name] = channel->second->position();
    channel->second->stop();
    _channels.erase(channel);
    sigOnMusicComplete.dispatch(name);
}

std::string SlotSoundPlayer::playSoundGroupByName(const std::string& group, int index, bool loop,
                                                  double volume) {
    const std::size_t length = getSoundGroupLength(group);
    if (!_isEnabled || length == 0 || index >= int(length)) return {};
    const std::size_t member = index >= 0 ? std::size_t(index) : _turns[group]++ % length;
    const std::string& name = _sounds.groups.at(group)[member];
    return playSoundByName(name, loop, volume) ? name : "";
}

void SlotSoundPlayer::stopSoundGroupByName(const std::string& group) {
    if (getSoundGroupLength(group) == 0) return;
    for (const std::string& name : _sounds.groups.at(group)) stopSoundByName(name);
}

std::size_t SlotSoundPlayer::getSoundGroupLength(const std::string& group) const {
    const auto found = _sounds.groups.find(group);
    return found != _sounds.groups.end() ? found->second.size() : 0;
}

// ---- Music

void SlotSoundPlayer::playBackgroundSoundByName(const std::string& name, bool fadeIn) {
    const bool wasPlaying = isSoundPlaying(name);
    if (!wasPlaying) _paused.contains(name) ? resume(name) : void(playSoundByName(name, true));
    if (!wasPlaying && !fadeIn) return;
    if (!wasPlaying && isSoundPlaying(name)) _channels[name]->setVolume(0);
    fadeSoundVolume(name, 1);
}

// Plays the rest of the paused sound once, and then the whole sound in a loop.
void SlotSoundPlayer::resume(const std::string& name) {
    if (!_isEnabled) return;
    const Ref<rt::Sound>& sound = _sounds.sounds.at(name);
    follow(name, sound->play(std::exchange(_paused[name], {})), true);
    _paused.erase(name);
}

void SlotSoundPlayer::stopBackgroundSoundByName(const std::string& name, bool fadeOut, bool pause) {
    if (!fadeOut) return stopSoundByName(name, pause);
    if (rt::Tween* fading = fade(name, 0, FADE))
        fading->sigDone.add(this, [this, name, pause] { stopSoundByName(name, pause); });
}

void SlotSoundPlayer::fadeSoundVolume(const std::string& name, double volume, rt::Ms duration) {
    fade(name, volume, duration);
}

// A new fade replaces an earlier one of the same sound.
rt::Tween* SlotSoundPlayer::fade(const std::string& name, double volume, rt::Ms duration) {
    const auto found = _channels.find(name);
    if (found == _channels.end()) return nullptr;
    rt::Channel* channel = found->second.get();
    rt::Tween& fading = rt::tween(*channel, duration).ease(rt::ease::cubicOut);
    return &fading.value("volume", channel->volume(), volume, channel, &rt::Channel::setVolume);
}

void SlotSoundPlayer::stopAllSounds() {
    while (!_channels.empty()) stopSoundByName(std::string(_channels.begin()->first));
}

// Disables the player before it stops the sounds, because a listener of `sigOnMusicComplete` may want to play the
// next one.
void SlotSoundPlayer::setEnabled(bool isEnabled) {
    _isEnabled = isEnabled;
    if (!isEnabled) stopAllSounds();
}

void SlotSoundPlayer::onClose() {
    for (const auto& [name, channel] : _channels) channel->stop();
}

}  // namespace slots

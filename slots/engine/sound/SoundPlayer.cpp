#include "slots/engine/sound/SoundPlayer.hpp"

#include "runtime/display/Tween.hpp"

namespace slots {

namespace {
constexpr int WITHOUT_END = 999;  // times
constexpr rt::Ms FADE{2000};
}  // namespace

bool SlotSoundPlayer::playSoundByName(const std::string& name, bool loop) {
    const auto sound = _sounds.sounds.find(name);
    if (!_isEnabled || sound == _sounds.sounds.end()) return false;
    const rt::Ms start = sound->second->length().count < 2 * _start.count ? rt::Ms() : _start;
    const Ref<rt::Channel> channel = sound->second->play(start, loop ? WITHOUT_END : 0);
    if (!channel) return false;
    channel->sigEnd.add(this, [this, name, channel = channel.get()] { ended(name, *channel); });
    _channels[name] = channel;
    return true;
}

void SlotSoundPlayer::ended(const std::string& name, const rt::Channel& channel) {
    const auto latest = _channels.find(name);
    if (latest == _channels.end() || latest->second != &channel) return;
    _channels.erase(latest);
    sigOnMusicComplete.dispatch(name);
}

void SlotSoundPlayer::stopSoundByName(const std::string& name) {
    const auto channel = _channels.find(name);
    if (channel == _channels.end()) return;
    channel->second->stop();
    _channels.erase(channel);
    sigOnMusicComplete.dispatch(name);
}

std::string SlotSoundPlayer::playSoundGroupByName(const std::string& group, int index) {
    const std::size_t length = getSoundGroupLength(group);
    if (!_isEnabled || length == 0 || index >= int(length)) return {};
    const std::size_t member = index >= 0 ? std::size_t(index) : _turns[group]++ % length;
    const std::string& name = _sounds.groups.at(group)[member];
    return playSoundByName(name) ? name : "";
}

void SlotSoundPlayer::stopSoundGroupByName(const std::string& group) {
    if (getSoundGroupLength(group) == 0) return;
    for (const std::string& name : _sounds.groups.at(group)) stopSoundByName(name);
}

std::size_t SlotSoundPlayer::getSoundGroupLength(const std::string& group) const {
    const auto found = _sounds.groups.find(group);
    return found != _sounds.groups.end() ? found->second.size() : 0;
}

void SlotSoundPlayer::playBackgroundSoundByName(const std::string& name) {
    isSoundPlaying(name) ? fade(name, 1, false) : void(playSoundByName(name, true));
}

void SlotSoundPlayer::stopBackgroundSoundByName(const std::string& name, bool fadeOut) {
    fadeOut ? fade(name, 0, true) : stopSoundByName(name);
}

// A new fade of a sound takes its volume from the one before.
void SlotSoundPlayer::fade(const std::string& name, double volume, bool stopsThen) {
    const auto found = _channels.find(name);
    if (found == _channels.end()) return;
    rt::Channel* channel = found->second.get();
    rt::Tween& fading = rt::tween(*channel, FADE).ease(rt::ease::cubicOut);
    fading.value("volume", channel->volume(), volume, channel, &rt::Channel::setVolume);
    if (stopsThen) fading.sigDone.add(this, [this, name] { stopSoundByName(name); });
}

void SlotSoundPlayer::stopAllSounds() {
    while (!_channels.empty()) stopSoundByName(std::string(_channels.begin()->first));
}

// First off, then silent: who hears that a sound has ended may want to play the next one.
void SlotSoundPlayer::setEnabled(bool isEnabled) {
    _isEnabled = isEnabled;
    if (!isEnabled) stopAllSounds();
}

void SlotSoundPlayer::onClose() {
    for (const auto& [name, channel] : _channels) channel->stop();
}

}  // namespace slots

#include "shell/sound/Sounds.hpp"

#include <limits>

#include "common/logger/Log.hpp"
#include "common/notes/LobbyNotes.hpp"
#include "common/notes/PlayerNotes.hpp"
#include "common/notes/SoundTypes.hpp"
#include "model/app/CachedData.hpp"
#include "runtime/app/App.hpp"
#include "services/loads/AppFiles.hpp"
#include "shell/Register.hpp"
#include "shell/screen/GpuProxy.hpp"

namespace kelo {

static constexpr rt::Ms MUSIC_FADE = 300_ms;

// ---- SoundManagerProxy

void SoundManagerProxy::onRegister() {
    rt::mixer().setVolume(mute() ? 0 : 1);
}

void SoundManagerProxy::addSound(SoundModel model) {
    std::string id = model.id;
    _added.insert_or_assign(std::move(id), std::move(model));
}

std::string SoundManagerProxy::sourceOf(std::string_view id) const {
    auto added = _added.find(id);
    return added == _added.end() ? "" : added->second.source;
}

SoundModel SoundManagerProxy::find(std::string_view id) const {
    if (auto added = _added.find(id); added != _added.end()) return added->second;
    SoundModel found{.id = std::string(id), .sound = core().proxy<GpuProxy>().assetManager()->sound(id)};
    if (!found.sound && _lobbySounds) found.sound = _lobbySounds->sound(id);
    if (!found.sound)
        logger<SoundManagerProxy>().info("The sound '" + found.id + "' does not exist in the sound manager.");
    return found;
}

void SoundManagerProxy::playSound(std::string_view id) const {
    if (!rt::app().isActive()) return;
    const SoundModel model = find(id);
    if (model.sound) model.sound->play({}, 0, model.volume);
}

void SoundManagerProxy::playMusic(std::string_view id) {
    if (!rt::app().isActive()) return;
    const SoundModel model = find(id);
    // The operator may have changed the lobby's song.
    if (_music && !_music->closed() && _musicId == id && &_music->sound() == model.sound.get()) return;
    if (!model.sound && id != SoundTypes::LOBBY_AMBIENCE) return playMusic(SoundTypes::LOBBY_AMBIENCE);
    if (!model.sound) return;
    if (_music) _music->stop(MUSIC_FADE);
    _music = model.sound->play({}, std::numeric_limits<int>::max(), model.volume);
    _musicId = id;
}

void SoundManagerProxy::stopAllSounds() {
    if (_music) _music->stop(MUSIC_FADE);
    rt::mixer().stopAll();
}

void SoundManagerProxy::loadLobbySounds() {
    _lobbySounds = rt::make<rt::Assets>();
    _lobbySounds->enqueue(soundsFolder() / "lobby");
    _lobbySounds->load(this, [this](double ratio) {
        if (ratio == 1) send(NotesLobby::LOAD_LOBBY_SOUNDS_COMPLETE);
    });
}

void SoundManagerProxy::disposeLobbySounds() {
    if (_lobbySounds) _lobbySounds->close();
    if (_music) _music->stop(MUSIC_FADE);
    _lobbySounds = nullptr;
    _music = nullptr;
}

bool SoundManagerProxy::mute() const {
    return core().proxy<MobileCachedDataProxy>().mute();
}

void SoundManagerProxy::setMute(bool mute) {
    core().proxy<MobileCachedDataProxy>().setMute(mute);
    rt::mixer().setVolume(mute ? 0 : 1);
}

// ---- Commands

void LoadCoreSoundsCommand::run() {
    const auto& assets = core().proxy<GpuProxy>().assetManager();
    assets->enqueue(soundsFolder() / "core");
    assets->load(assets.get(), [](double) {});
}

void StopAllSoundsCommand::run() {
    core().proxy<SoundManagerProxy>().stopAllSounds();
}

namespace {

class PlaySFXCommand : public rt::Simple<std::string> {
    void run(std::string id) override { core().proxy<SoundManagerProxy>().playSound(id); }
};

class PlayBGMusicCommand : public rt::Simple<std::string> {
    void run(std::string id) override { core().proxy<SoundManagerProxy>().playMusic(id); }
};

class LoadLobbySoundsCommand : public rt::Simple<> {
    void run() override { core().proxy<SoundManagerProxy>().loadLobbySounds(); }
};

class DisposeLobbySoundsCommand : public rt::Simple<> {
    void run() override { core().proxy<SoundManagerProxy>().disposeLobbySounds(); }
};

class ToggleSoundCommand : public rt::Simple<> {
    void run() override {
        auto& sounds = core().proxy<SoundManagerProxy>();
        sounds.setMute(!sounds.mute());
        send(NotesSettings::ON_SOUND_TOGGLED, sounds.mute());
    }
};

}  // namespace

void registerSounds(rt::Core& core) {
    core.bind<PlaySFXCommand>(notifications::NotesSound::PLAY_SFX_SOUND);
    core.bind<PlayBGMusicCommand>(notifications::NotesSound::PLAY_BG_MUSIC_SOUND);
    core.bind<LoadLobbySoundsCommand>(NotesLobby::LOAD_LOBBY_SOUNDS);
    core.bind<DisposeLobbySoundsCommand>(NotesLobby::DISPOSE_LOBBY_SOUNDS);
    core.bind<ToggleSoundCommand>(NotesSettings::TOGGLE_SOUND);
}

}  // namespace kelo

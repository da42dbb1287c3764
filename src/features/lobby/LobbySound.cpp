#include "features/lobby/LobbySound.hpp"

#include "common/logger/Log.hpp"
#include "common/notes/ApplicationNotes.hpp"
#include "common/notes/LobbyNotes.hpp"
#include "common/notes/PlayerNotes.hpp"
#include "common/notes/SoundTypes.hpp"
#include "features/lobby/data/MetaDataProxy.hpp"
#include "services/network/FileLoaders.hpp"
#include "services/network/MobileSessionProxy.hpp"
#include "shell/app/ApplicationStatus.hpp"
#include "shell/sound/Sounds.hpp"

namespace kelo {

using notifications::NotesSound;

// ---- The song

void ProcessMetaDataMusicCommand::run() {
    const LobbyMetaData& lobby = *core().proxy<MetaDataProxy>().metaData();
    if (!lobby.hasFlag(FlagTypes::LOBBY_MUSIC)) return complete();
    _address = core().proxy<MobileSessionProxy>().assetUrlResolver->staticAssetAddress() + "music/" +
               lobby.getFlagValue(FlagTypes::LOBBY_MUSIC).printed();
    if (core().proxy<SoundManagerProxy>().sourceOf(FlagTypes::LOBBY_MUSIC) == _address) return complete();
    auto loader = rt::make<ModuleLoader>();
    loader->sigComplete.once(this, &ProcessMetaDataMusicCommand::decode);
    loader->sigFailed.once(this, &ProcessMetaDataMusicCommand::failed);
    loader->load(_address);
}

void ProcessMetaDataMusicCommand::decode(const rt::Bytes& file) {
    rt::loop().work(
        rt::Worker::heavy, this, [song = rt::Bytes(file)] { return rt::decodeSound(song); },
        &ProcessMetaDataMusicCommand::decoded);
}

void ProcessMetaDataMusicCommand::decoded(rt::Result<rt::Samples>& samples) {
    constexpr double VOLUME = 0.8;
    if (!samples) return failed();
    core().proxy<SoundManagerProxy>().addSound({.id = std::string(FlagTypes::LOBBY_MUSIC),
                                                .sound = rt::make<rt::Sound>(std::move(*samples)),
                                                .volume = VOLUME,
                                                .source = _address});
    send(NotesSound::BG_MUSIC_LOAD_COMPLETE);
    complete();
}

void ProcessMetaDataMusicCommand::failed() {  // the river takes its place
    logger<ProcessMetaDataMusicCommand>().error("Problem loading Lobby Music: " + _address);
    core().proxy<MetaDataProxy>().metaData()->removeFlag(FlagTypes::LOBBY_MUSIC);
    send(NotesSound::BG_MUSIC_LOAD_COMPLETE);
    complete();
}

// ---- Playing it

LobbySoundMediator::LobbySoundMediator() : Mediator(NAME) {
    on(NotesLobby::LOAD_LOBBY_SOUNDS_COMPLETE, &LobbySoundMediator::loaded);
    on(NotesSound::BG_MUSIC_LOAD_COMPLETE, &LobbySoundMediator::loaded);
    on(NotesApplication::APPLICATION_ACTIVATED, &LobbySoundMediator::play);
}

void LobbySoundMediator::play() {
    bool hasSong = core().proxy<MetaDataProxy>().hasFlag(FlagTypes::LOBBY_MUSIC);
    send(NotesSound::PLAY_BG_MUSIC_SOUND,
         std::string(hasSong ? FlagTypes::LOBBY_MUSIC : SoundTypes::LOBBY_AMBIENCE));
}

void LobbySoundMediator::loaded() {
    if (core().proxy<ApplicationStatusProxy>().isActive) play();
}

}  // namespace kelo

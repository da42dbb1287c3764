#include "features/lobby/LobbySound.hpp"

#include "common/logger/Log.hpp"
#include "common/notes/ApplicationNotes.hpp"
#include "common/notes/LobbyNotes.hpp"
#include "common/notes/PlayerNotes.hpp"
#include "common/notes/SoundTypes.hpp"
#include "model/machines/MetaDataProxy.hpp"
#include "runtime/file/File.hpp"
#include "services/loads/AppFiles.hpp"
#include "services/network/FileLoaders.hpp"
#include "services/network/MobileSessionProxy.hpp"
#include "shell/sound/Sounds.hpp"

namespace kelo {

using notifications::NotesSound;

// ---- The song

static rt::Result<rt::Samples> decodeFile(const rt::Path& file) {
    auto song = rt::file::read(file);
    if (!song) return song.error();
    return rt::decodeSound(*song);
}

// Stores the song in place of the one before. If the device has no room for it, it is loaded again at the next start.
static rt::Result<rt::Samples> keep(const rt::Bytes& song, const rt::Path& file) {
    auto samples = rt::decodeSound(song);
    if (samples) {
        rt::file::removeTree(file.parent());
        rt::file::write(file, song);
    }
    return samples;
}

void ProcessMetaDataMusicCommand::run() {
    const LobbyMetaData& lobby = *core().proxy<MetaDataProxy>().metaData();
    if (!lobby.hasFlag(FlagTypes::LOBBY_MUSIC)) return complete();
    const std::string name = lobby.getFlagValue(FlagTypes::LOBBY_MUSIC).printed();
    _address = core().proxy<MobileSessionProxy>().assetUrlResolver->staticAssetAddress() + "music/" + name;
    if (core().proxy<SoundManagerProxy>().sourceOf(FlagTypes::LOBBY_MUSIC) == _address) return complete();
    const auto file = musicFolder().below(name);
    if (!file) return failed("no name for a file");
    _file = *file;
    rt::loop().work(
        rt::Worker::heavy, this, [file = _file] { return decodeFile(file); },
        &ProcessMetaDataMusicCommand::load);
}

void ProcessMetaDataMusicCommand::load(rt::Result<rt::Samples>& kept) {
    if (kept) return decoded(kept);
    _loader = rt::make<ModuleLoader>();
    _loader->sigComplete.once(this, &ProcessMetaDataMusicCommand::decode);
    _loader->sigFailed.once(this, [this](const LoadError& error) { failed(error.text); });
    _loader->load(_address, rt::http::LARGEST_SOUND);
}

void ProcessMetaDataMusicCommand::onClose() {
    if (_loader) _loader->close();
}

void ProcessMetaDataMusicCommand::decode(rt::Bytes& song) {
    rt::loop().work(
        rt::Worker::heavy, this, [song = std::move(song), file = _file] { return keep(song, file); },
        &ProcessMetaDataMusicCommand::decoded);
}

void ProcessMetaDataMusicCommand::decoded(rt::Result<rt::Samples>& samples) {
    constexpr double VOLUME = 0.8;
    if (!samples) return failed(samples.error().what());
    core().proxy<SoundManagerProxy>().addSound({.id = std::string(FlagTypes::LOBBY_MUSIC),
                                                .sound = rt::make<rt::Sound>(std::move(*samples)),
                                                .volume = VOLUME,
                                                .source = _address});
    send(NotesSound::BG_MUSIC_LOAD_COMPLETE);
    complete();
}

void ProcessMetaDataMusicCommand::failed(const std::string& why) {  // the lobby's ambience plays instead
    logger<ProcessMetaDataMusicCommand>().error("Problem loading Lobby Music: " + _address + ": " + why);
    core().proxy<MetaDataProxy>().metaData()->removeFlag(FlagTypes::LOBBY_MUSIC);
    send(NotesSound::BG_MUSIC_LOAD_COMPLETE);
    complete();
}

// ---- Playing it

LobbySoundMediator::LobbySoundMediator() : Mediator(NAME) {
    on(NotesLobby::LOAD_LOBBY_SOUNDS_COMPLETE, &LobbySoundMediator::play);
    on(NotesSound::BG_MUSIC_LOAD_COMPLETE, &LobbySoundMediator::play);
    on(NotesApplication::APPLICATION_ACTIVATED, &LobbySoundMediator::play);
}

void LobbySoundMediator::play() {
    bool hasSong = core().proxy<MetaDataProxy>().hasFlag(FlagTypes::LOBBY_MUSIC);
    send(NotesSound::PLAY_BG_MUSIC_SOUND,
         std::string(hasSong ? FlagTypes::LOBBY_MUSIC : SoundTypes::LOBBY_AMBIENCE));
}

}  // namespace kelo

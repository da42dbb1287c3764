#pragma once
#include "runtime/core/Core.hpp"
#include "runtime/file/Path.hpp"
#include "runtime/sound/Sound.hpp"

// The lobby's music: the song that its metadata name or, without one, an ambient sound of an evening by the river.

namespace kelo {

class ProcessMetaDataMusicCommand : public rt::Async<> {  // loads the song, from the device if it is there
    void run() override;
    void load(rt::Result<rt::Samples>& kept);
    void decode(rt::Bytes& song);
    void decoded(rt::Result<rt::Samples>& samples);
    void failed(const std::string& why);
    void onClose() override;

    std::string _address;
    rt::Path _file;
    rt::Ref<class ModuleLoader> _loader;
};

// Plays the music while the lobby is shown. It starts the music again when missing sounds are loaded, and after each
// return to the app.
class LobbySoundMediator final : public rt::Mediator {
public:
    static constexpr const char* NAME = "LobbySoundMediator";
    LobbySoundMediator();
    void onRegister() override { play(); }

private:
    void play();
};

}  // namespace kelo

#pragma once
#include "runtime/core/Core.hpp"
#include "runtime/file/Path.hpp"
#include "runtime/sound/Sound.hpp"

// What the lobby sounds like: the song that its metadata name, or else an evening by the river.

namespace kelo {

class ProcessMetaDataMusicCommand : public rt::Async<> {  // loads the song, unless the device has kept it
    void run() override;
    void load(rt::Result<rt::Samples>& kept);
    void decode(rt::Bytes& song);
    void decoded(rt::Result<rt::Samples>& samples);
    void failed();

    std::string _address;
    rt::Path _file;
};

// Lives as long as the lobby is shown. Asks again for what wasn't there at first, and after each return to the app.
class LobbySoundMediator final : public rt::Mediator {
public:
    static constexpr const char* NAME = "LobbySoundMediator";
    LobbySoundMediator();
    void onRegister() override { play(); }

private:
    void play();
    void loaded();
};

}  // namespace kelo

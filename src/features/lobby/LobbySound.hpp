#pragma once
#include "runtime/core/Core.hpp"
#include "runtime/sound/Sound.hpp"

// What the lobby sounds like: the song that its metadata name, or else an evening by the river.

namespace kelo {

class ProcessMetaDataMusicCommand : public rt::Async<> {  // loads the song, unless it is the last one
    void run() override;
    void decode(const rt::Bytes& file);
    void decoded(rt::Result<rt::Samples>& samples);
    void failed();

    std::string _address;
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

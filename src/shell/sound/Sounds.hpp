#pragma once
#include <map>

#include "runtime/core/Core.hpp"
#include "runtime/sound/Sound.hpp"

namespace rt {
class Assets;
}

namespace kelo {

struct SoundModel {
    std::string id;
    rt::Ref<rt::Sound> sound;
    double volume = 1;
    std::string source = {};  // the address it was loaded from
};

// Plays what the player hears outside of the slots. Sounds are found by their names: the core sounds are loaded when
// the app starts, the lobby sounds while the lobby is shown, and others may be added. An unloaded sound is silent, and
// nothing begins to play while the app is in the background.
class SoundManagerProxy : public rt::Proxy {
public:
    static constexpr std::string_view NAME = "SoundManager";
    void onRegister() override;

    void addSound(SoundModel model);                  // replaces an earlier one with the same id
    std::string sourceOf(std::string_view id) const;  // empty if no such sound was added
    void playSound(std::string_view id) const;
    // Repeats the music until other music replaces it. Music that plays already goes on without a break. The lobby's
    // ambience stands in for a sound that isn't loaded.
    void playMusic(std::string_view id);
    void stopAllSounds();

    void loadLobbySounds();
    void disposeLobbySounds();  // stops the music, too

    // The player's switch for everything that the app plays, slots included. It is kept on the device.
    bool mute() const;
    void setMute(bool mute);

private:
    SoundModel find(std::string_view id) const;

    std::map<std::string, SoundModel, std::less<>> _added;
    rt::Ref<rt::Assets> _lobbySounds;
    rt::Ref<rt::Channel> _music;
    std::string _musicId;
};

// Starts to load the core sounds but doesn't wait for them: the app is silent until they are loaded.
class LoadCoreSoundsCommand : public rt::Simple<> {
    void run() override;
};

class StopAllSoundsCommand : public rt::Simple<> {
    void run() override;
};

}  // namespace kelo

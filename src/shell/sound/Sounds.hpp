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

// What the player hears outside of the slots. Sounds are known by their names: those of the core come with the app's
// start, those of the lobby while it is shown, and others may be added. What isn't there yet is silent.
class SoundManagerProxy : public rt::Proxy {
public:
    static constexpr std::string_view NAME = "SoundManager";
    void onRegister() override;

    void addSound(SoundModel model);                  // in place of an earlier one of its name
    std::string sourceOf(std::string_view id) const;  // of one that was added
    void playSound(std::string_view id) const;
    // Over and over, in place of other music; what plays already goes on. Until it is there, the river runs.
    void playMusic(std::string_view id);
    void stopAllSounds();

    void loadLobbySounds();
    void disposeLobbySounds();  // with the music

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

// Ends at once: until the sounds have come the app is silent.
class LoadCoreSoundsCommand : public rt::Simple<> {
    void run() override;
};

class StopAllSoundsCommand : public rt::Simple<> {
    void run() override;
};

}  // namespace kelo

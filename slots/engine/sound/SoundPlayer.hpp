#pragma once
#include <map>
#include <string>
#include <vector>

#include "runtime/signal/Signal.hpp"
#include "runtime/sound/Sound.hpp"

namespace rt {
class Tween;
}

namespace slots {

using rt::Ref;

// The sounds of a game by the names under which it plays them.
struct SlotGameSounds {
    std::map<std::string, Ref<rt::Sound>> sounds;
    std::map<std::string, std::vector<std::string>> groups;  // names of sounds that take turns
};

// Plays them. Of each name the latest sound can be stopped and faded; what a game doesn't have is silent.
class SlotSoundPlayer : public rt::Object {
public:
    explicit SlotSoundPlayer(SlotGameSounds sounds) : _sounds(std::move(sounds)) {}

    // False: nothing plays. A start in the second half of a sound is its beginning.
    bool playSoundByName(const std::string& name, bool loop = false, double volume = 1,
                         rt::Ms startFrom = {});
    void stopSoundByName(const std::string& name, bool pause = false);
    bool isSoundPlaying(const std::string& name) const { return _channels.contains(name); }

    // The one at the index, or else the next in turn. Gives its name.
    std::string playSoundGroupByName(const std::string& group, int index = -1, bool loop = false,
                                     double volume = 1);
    void stopSoundGroupByName(const std::string& group);
    std::size_t getSoundGroupLength(const std::string& group) const;

    // Music, in a loop. What was paused goes on from there, and what is being faded out comes back.
    void playBackgroundSoundByName(const std::string& name, bool fadeIn = false);
    void stopBackgroundSoundByName(const std::string& name, bool fadeOut = false, bool pause = false);
    void fadeSoundVolume(const std::string& name, double volume, rt::Ms duration = FADE);

    void stopAllSounds();
    void setEnabled(bool isEnabled);  // a disabled player is silent and starts nothing
    void setGlobalStartPosition(rt::Ms position) { _start = position; }  // where none is given

    rt::Signal<std::string> sigOnMusicComplete;  // the sound has ended or was stopped

protected:
    void onClose() override;

private:
    static constexpr rt::Ms FADE = 2_s;

    bool follow(const std::string& name, const Ref<rt::Channel>& channel, bool beginsAnew = false);
    void ended(const std::string& name, const rt::Channel& channel, bool beginsAnew);
    void resume(const std::string& name);
    rt::Tween* fade(const std::string& name, double volume, rt::Ms duration);

    const SlotGameSounds _sounds;
    std::map<std::string, Ref<rt::Channel>> _channels;
    std::map<std::string, rt::Ms> _starts;      // where they last began
    std::map<std::string, rt::Ms> _paused;      // where they were
    std::map<std::string, std::size_t> _turns;  // of the groups
    rt::Ms _start{};
    bool _isEnabled = true;
};

// As the manifest calls them. Those of SOUND_SPIN_MUSIC and SOUND_WIN are groups.
struct SlotSoundNames {
    static constexpr auto SOUND_MINUS_COINS = "SlotSoundNames::SOUND_MINUS_COINS";
    static constexpr auto SOUND_PLUS_COINS = "SlotSoundNames::SOUND_PLUS_COINS";
    static constexpr auto SOUND_PLUS_LINES = "SlotSoundNames::SOUND_PLUS_LINES";
    static constexpr auto SOUND_MINUS_LINES = SOUND_PLUS_LINES;
    static constexpr auto CHANGE_BET_LINES = "SlotSoundNames::CHANGE_BET_LINES";
    static constexpr auto SOUND_BET_LIMIT = "SlotSoundNames::SOUND_BET_LIMIT";
    static constexpr auto SOUND_BET_MAX = "SlotSoundNames::SOUND_BET_MAX";
    static constexpr auto SOUND_BET_ONE = "SlotSoundNames::SOUND_BET_ONE";
    static constexpr auto SOUND_GAME_START = "SlotSoundNames::SOUND_GAME_START";
    static constexpr auto SOUND_PAYTABLE = "SlotSoundNames::SOUND_PAYTABLE";
    static constexpr auto SOUND_SPIN = "SlotSoundNames::SOUND_SPIN";
    static constexpr auto SOUND_SPIN_MUSIC = "SlotSoundNames::SOUND_SPIN_MUSIC";
    static constexpr auto SOUND_SPINNING = "SlotSoundNames::SOUND_SPINNING_SOUND";
    static constexpr auto SOUND_REELS_SLIDING = "SlotSoundNames::SOUND_REELS_SLIDING";
    static constexpr auto SOUND_ANTICIPATION = "SlotSoundNames::SOUND_ANTICIPATION";
    static constexpr auto SOUND_FINISHING = "SlotSoundNames::SOUND_FINISHING";
    static constexpr auto SOUND_STOP = "SlotSoundNames::SOUND_STOP";
    static constexpr auto SOUND_FINAL_STOP = SOUND_STOP;
    static constexpr auto SOUND_WIN = "SlotSoundNames::SOUND_WIN";
    static constexpr auto SOUND_WIN_FIVE = "SlotSoundNames::SOUND_WIN_FIVE";
    static constexpr auto SOUND_WIN_SCATTER = "SlotSoundNames::SOUND_WIN_SCATTER";
    static constexpr auto SOUND_WIN_BIG = "SlotSoundNames::SOUND_WIN_BIG";
    static constexpr auto SOUND_WIN_BONUS_GAME = "SlotSoundNames::SOUND_WIN_BONUS_GAME";
    static constexpr auto SOUND_BONUS_INTRO = "SlotSoundNames::SOUND_BONUS_INTRO";
    static constexpr auto SOUND_BONUS_LOOP = "SlotSoundNames::SOUND_BONUS_LOOP";
    static constexpr auto SOUND_BONUS_OUTRO = "SlotSoundNames::SOUND_BONUS_OUTRO";
};

}  // namespace slots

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
    // By group: the names of its sounds, which take turns.
    std::map<std::string, std::vector<std::string>> groups;
};

// Plays the sounds of a game by name. If a sound plays several times at once, only the latest can be stopped and
// faded. Names that the game doesn't have are ignored.
class SlotSoundPlayer : public rt::Object {
public:
    explicit SlotSoundPlayer(SlotGameSounds sounds) : _sounds(std::move(sounds)) {}

    // Returns false if nothing plays. A start position in the second half of a sound is ignored: it plays from its
    // beginning.
    bool playSoundByName(const std::string& name, bool loop = false, double volume = 1,
                         rt::Ms startFrom = {});
    void stopSoundByName(const std::string& name, bool pause = false);
    bool isSoundPlaying(const std::string& name) const { return _channels.contains(name); }

    // Plays the sound at this index of the group, or the next in turn if the index is -1. Returns its name, or an
    // empty one if nothing plays.
    std::string playSoundGroupByName(const std::string& group, int index = -1, bool loop = false,
                                     double volume = 1);
    void stopSoundGroupByName(const std::string& group);
    std::size_t getSoundGroupLength(const std::string& group) const;

    // Music, which is played in a loop. Paused music continues where it was paused, and music that is fading out
    // comes back.
    void playBackgroundSoundByName(const std::string& name, bool fadeIn = false);
    void stopBackgroundSoundByName(const std::string& name, bool fadeOut = false, bool pause = false);
    void fadeSoundVolume(const std::string& name, double volume, rt::Ms duration = FADE);

    void stopAllSounds();
    void setEnabled(bool isEnabled);  // a disabled player is silent and starts nothing
    void setGlobalStartPosition(rt::Ms position) { _start = position; }  // used if `startFrom` is not given

    rt::Signal<std::string> sigOnMusicComplete;  // any sound has ended or was stopped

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
    std::map<std::string, rt::Ms> _starts;      // by sound: the position at which it last started
    std::map<std::string, rt::Ms> _paused;      // by sound: the position at which it was paused
    std::map<std::string, std::size_t> _turns;  // by group: how many of its sounds have had their turn
    rt::Ms _start{};
    bool _isEnabled = true;
};

// The names of the sounds in the manifest. SOUND_SPIN_MUSIC and SOUND_WIN are groups.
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

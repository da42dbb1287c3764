#pragma once
#include "slots/engine/SlotDataProxy.hpp"
#include "slots/engine/SlotStatesProxy.hpp"
#include "slots/engine/sound/SoundPlayer.hpp"

namespace slots {

// Decides which sound plays when. A game derives from it to add notes of its own and to replace what is virtual here.
class SlotSoundPlayerMediator : public rt::Mediator {
public:
    static constexpr const char* NAME = "SlotSoundPlayerMediator";

    // With a highest win, in bets, the engine also chooses music, and a sound for each size of a win.
    explicit SlotSoundPlayerMediator(Ref<SlotSoundPlayer> player, double highestWin = 0);
    void onRegister() override;

protected:
    template <class B>
    void plays(const rt::Note<B>& note, const char* sound) {  // in the constructor
        _named[note.name] = sound;
        on(note, &SlotSoundPlayerMediator::playNamed);
    }

    virtual void playSpin();
    virtual void playAnticipation() { player->playSoundByName(SlotSoundNames::SOUND_ANTICIPATION); }
    virtual void playGameStart() { player->playSoundByName(SlotSoundNames::SOUND_GAME_START); }
    virtual void playWin();
    virtual void changeMode();
    virtual void activate();

    const Ref<SlotSoundPlayer> player;
    SlotDataProxy* data = nullptr;  // once it is registered
    SlotStatesProxy* states = nullptr;

private:
    void playNamed(const rt::Notification& notification);
    void playFewerCoins();
    void playMoreCoins();
    void playBetOne();
    void playAtLimit(bool isAtLimit, const char* otherwise);
    void playSpinMusic();
    void playStop();
    void deactivate() { player->setEnabled(false); }
    void followIntro(const std::string& ended);
    int sizeOf(double bets) const;

    const double _highestWin;
    rt::Ms _landed{};  // the last reel that did
    std::map<std::string_view, const char*> _named;
};

}  // namespace slots

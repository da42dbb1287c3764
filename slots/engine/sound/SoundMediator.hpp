#pragma once
#include "slots/engine/SlotDataProxy.hpp"
#include "slots/engine/SlotStatesProxy.hpp"
#include "slots/engine/sound/SoundPlayer.hpp"

namespace slots {

// Decides which sound plays when. A game derives from it to handle more notifications, and overrides functions to
// play other sounds.
class SlotSoundPlayerMediator : public rt::Mediator {
public:
    static constexpr const char* NAME = "SlotSoundPlayerMediator";

    // `highestWin` is the highest win of the game as a multiple of the coin size. If it is given, the engine also
    // plays music, and chooses the sound of a win by its size.
    explicit SlotSoundPlayerMediator(Ref<SlotSoundPlayer> player, double highestWin = 0);
    void onRegister() override;

protected:
    template <class B>
    void plays(const rt::Note<B>& note, const char* sound) {  // call it in the constructor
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
    SlotDataProxy* data = nullptr;  // null until the mediator is registered
    SlotStatesProxy* states = nullptr;

private:
    void playNamed(const rt::Notification& notification);
    void playFewerCoins();
    void playMoreCoins();
    void playBetOne();
    void playAtLimit(bool isAtLimit, const char* otherwise);
    void playSpinMusic();
    void deactivate() { player->setEnabled(false); }
    void followIntro(const std::string& ended);
    int sizeOf(double bets) const;

    const double _highestWin;
    std::map<std::string_view, const char*> _named;
};

}  // namespace slots

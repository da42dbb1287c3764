#include "slots/canyonrush/Sounds.hpp"

#include "runtime/loop/Loop.hpp"
#include "slots/canyonrush/Configuration.hpp"
#include "slots/canyonrush/Results.hpp"
#include "slots/engine/Notes.hpp"

namespace canyonrush {

using namespace slots;

static constexpr auto BONUS_LOOP = "SlotSoundNames::BONUS_LOOP", BONUS_END = "SlotSoundNames::BONUS_END",
                      BONUS_RETRIGGER = "SlotSoundNames::BONUS_RETRIGGER",
                      BONUS_STAMPEDE = "SlotSoundNames::BONUS_STAMPEDE",
                      BONUS_BELL = "SlotSoundNames::BONUS_BELL";

SlotSoundPlayerMediator_canyonrush::SlotSoundPlayerMediator_canyonrush(Ref<SlotSoundPlayer> player)
    : SlotSoundPlayerMediator(std::move(player)) {
    plays(NotesSound_canyonrush::BONUS_BELL, BONUS_BELL);
    plays(NotesComponent_canyonrush::ADD_FREE_SPIN, BONUS_RETRIGGER);
    plays(NotesComponent::PAYTABLE_CLOSED, SlotSoundNames::SOUND_PAYTABLE);
    on(NotesComponent::PAYTABLE_NEXT_CLICKED, &SlotSoundPlayerMediator_canyonrush::turnPage);
    on(NotesComponent::PAYTABLE_PREVIOUS_CLICKED, &SlotSoundPlayerMediator_canyonrush::turnPage);
    on(NotesSound::PLAY_SPIN_ANTICIPATION_SOUND, &SlotSoundPlayerMediator_canyonrush::playStampede);
    on(NotesComponent::REEL_SPIN_HIT_BOTTOM, &SlotSoundPlayerMediator_canyonrush::land);
    on(NotesComponent::FINAL_REEL_SPIN_HIT_BOTTOM, &SlotSoundPlayerMediator_canyonrush::landLast);
}

void SlotSoundPlayerMediator_canyonrush::playSpin() {
    if (!states->isFreeSpins()) {
        player->playSoundGroupByName(SlotSoundNames::SOUND_SPIN_MUSIC);
        player->playSoundByName(SlotSoundNames::SOUND_SPIN);
    }
    for (const std::string& sound :
         {std::string(SlotSoundNames::SOUND_ANTICIPATION), std::string(BONUS_STAMPEDE),
          std::string(SlotSoundNames::SOUND_WIN_BIG), std::exchange(_winSound, "")})
        player->stopSoundByName(sound);
}

// Once: a reset begins anew without it.
void SlotSoundPlayerMediator_canyonrush::playGameStart() {
    if (states->currentState() == SlotGameState::INITIALIZING) SlotSoundPlayerMediator::playGameStart();
}

// Who leafs quickly hears one page in a while.
void SlotSoundPlayerMediator_canyonrush::turnPage() {
    constexpr rt::Ms DEAD_RESPOND_PERIOD = 200_ms;
    const rt::Ms now = rt::loop().runMs();
    if (now - _pageTurned < DEAD_RESPOND_PERIOD) return;
    if (player->playSoundByName("SlotSoundNames::SWIP")) _pageTurned = now;
}

// ---- The reels land; each scatter is heard louder than the one before

void SlotSoundPlayerMediator_canyonrush::land(int reel) {
    const auto& spin = dynamic_cast<const SpinResponse_canyonrush&>(*data->lastSpinResult());
    if (spin.hasScatter(reel))
        player->playSoundByName("SlotSoundNames::SOUND_WIN_SCATTER" + std::to_string(reel + 1));
}

void SlotSoundPlayerMediator_canyonrush::playStampede() {
    if (dynamic_cast<const SpinResponse_canyonrush&>(*data->lastSpinResult()).reelOfSecondScatter() > 0)
        player->playSoundByName(BONUS_STAMPEDE);
}

void SlotSoundPlayerMediator_canyonrush::landLast() {
    const auto& spin = dynamic_cast<const SpinResponse_canyonrush&>(*data->lastSpinResult());
    const int last = int(spin.reels.size()) - 1;
    if (spin.hasScatter(last))
        player->playSoundByName("SlotSoundNames::SOUND_WIN_SCATTER" + std::to_string(last + 1));
    if (spin.isBonusGame) return;
    if (spin.isBigWin)
        player->playSoundByName(SlotSoundNames::SOUND_WIN_BIG);
    else if (spin.grossWin > 0)
        playSizeOfWin(spin.grossWin);
}

void SlotSoundPlayerMediator_canyonrush::playSizeOfWin(double coins) {
    int size = 5;
    while (size > 0 && coins < std::ceil(data->maxCoinSize() / 25 * size * size)) --size;
    _winSound = player->playSoundGroupByName(SlotSoundNames::SOUND_WIN, size);
}

// ---- Free spins

void SlotSoundPlayerMediator_canyonrush::changeMode() {
    player->stopBackgroundSoundByName(SlotSoundNames::SOUND_WIN_BIG, true);
    if (states->isFreeSpins()) return player->playBackgroundSoundByName(BONUS_LOOP);
    if (states->previousMode() != SlotGameMode::FREE_SPINS) return;
    player->playSoundByName(BONUS_END);
    player->stopBackgroundSoundByName(BONUS_LOOP, true);
}

void SlotSoundPlayerMediator_canyonrush::activate() {
    SlotSoundPlayerMediator::activate();
    if (states->isFreeSpins()) player->playBackgroundSoundByName(BONUS_LOOP);
}

}  // namespace canyonrush

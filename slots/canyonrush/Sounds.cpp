#include "slots/canyonrush/Sounds.hpp"

#include "runtime/loop/Loop.hpp"
#include "slots/canyonrush/Configuration.hpp"
#include "slots/engine/Notes.hpp"

namespace canyonrush {

using namespace slots;

static constexpr auto BONUS_LOOP = "SlotSoundNames::BONUS_LOOP", BONUS_END = "SlotSoundNames::BONUS_END",
                      BONUS_RETRIGGER = "SlotSoundNames::BONUS_RETRIGGER",
                      BONUS_STAMPEDE = "SlotSoundNames::BONUS_STAMPEDE",
                      BONUS_BELL = "SlotSoundNames::BONUS_BELL";
// Not played so far.
[[maybe_unused]] static constexpr auto SOUND_WIN_END = "SlotSoundNames::SOUND_WIN_END",
                                       CLICK_BUTTON = "SlotSoundNames::CLICK_BUTTON";
// When new music starts, older music fades out or becomes softer.
static constexpr rt::Ms MAKING_WAY = 300_ms;
static constexpr double BESIDE_MUSIC = 1. / 3;  // the softer volume

SlotSoundPlayerMediator_canyonrush::SlotSoundPlayerMediator_canyonrush(Ref<SlotSoundPlayer> player)
    : SlotSoundPlayerMediator(std::move(player)) {
    plays(NotesSound_canyonrush::BONUS_BELL, BONUS_BELL);
    plays(NotesComponent_canyonrush::ADD_FREE_SPIN, BONUS_RETRIGGER);
    plays(NotesComponent::PAYTABLE_CLOSED, SlotSoundNames::SOUND_PAYTABLE);
    on(NotesComponent::PAYTABLE_NEXT_CLICKED, &SlotSoundPlayerMediator_canyonrush::turnPage);
    on(NotesComponent::PAYTABLE_PREVIOUS_CLICKED, &SlotSoundPlayerMediator_canyonrush::turnPage);
    on(NotesComponent::REEL_SPIN_HIT_BOTTOM, &SlotSoundPlayerMediator_canyonrush::land);
    on(NotesComponent::FINAL_REEL_SPIN_HIT_BOTTOM, &SlotSoundPlayerMediator_canyonrush::landLast);
}

void SlotSoundPlayerMediator_canyonrush::playSpin() {
    for (const std::string& sound :
         {std::string(SlotSoundNames::SOUND_ANTICIPATION), std::string(BONUS_STAMPEDE),
          std::string(SlotSoundNames::SOUND_WIN_BIG), std::exchange(_winSound, ""), std::exchange(_tune, "")})
        player->stopSoundByName(sound);
    if (states->isFreeSpins()) return bringSongBack();
    _tune = player->playSoundGroupByName(SlotSoundNames::SOUND_SPIN_MUSIC);
    player->playSoundByName(SlotSoundNames::SOUND_SPIN);
}

// The start sound plays only once, and not again after a reset.
void SlotSoundPlayerMediator_canyonrush::playGameStart() {
    if (states->currentState() == SlotGameState::INITIALIZING) SlotSoundPlayerMediator::playGameStart();
}

// If the player turns pages quickly, only some of them are heard.
void SlotSoundPlayerMediator_canyonrush::turnPage() {
    constexpr rt::Ms DEAD_RESPOND_PERIOD = 200_ms;
    const rt::Ms now = rt::loop().runMs();
    if (now - _pageTurned < DEAD_RESPOND_PERIOD) return;
    if (player->playSoundByName("SlotSoundNames::SWIP")) _pageTurned = now;
}

// ---- The reels land. A scatter sounds higher from reel to reel

void SlotSoundPlayerMediator_canyonrush::land(int reel) {
    if (spin().hasScatter(reel))
        player->playSoundByName("SlotSoundNames::SOUND_WIN_SCATTER" + std::to_string(reel + 1));
}

// The sound swells until the last reel lands. If there is less time than the sound takes, its beginning is skipped.
void SlotSoundPlayerMediator_canyonrush::playAnticipation() {
    constexpr rt::Ms SWELL = 3_s, FROM_REEL_TO_REEL = 350_ms;
    const int second = spin().reelOfSecondScatter(), behind = int(spin().reels.size()) - 1 - second;
    player->playSoundByName(SlotSoundNames::SOUND_ANTICIPATION, false, 1,
                            SWELL - behind * (FROM_REEL_TO_REEL + spin().suspense()));
    if (second > 0) player->playSoundByName(BONUS_STAMPEDE);
    endTune();
}

void SlotSoundPlayerMediator_canyonrush::landLast() {
    const int last = int(spin().reels.size()) - 1;
    player->fadeSoundVolume(SlotSoundNames::SOUND_ANTICIPATION, 0, 150_ms);
    if (spin().hasScatter(last))
        player->playSoundByName("SlotSoundNames::SOUND_WIN_SCATTER" + std::to_string(last + 1));
    if (spin().grossWin > 0) endTune();
    if (spin().isBonusGame) return;
    if (spin().isBigWin) {
        player->playSoundByName(SlotSoundNames::SOUND_WIN_BIG);
        softenSong();
    } else if (spin().grossWin > 0) {
        playSizeOfWin(spin().grossWin);
    }
}

void SlotSoundPlayerMediator_canyonrush::endTune() {
    player->fadeSoundVolume(_tune, 0, MAKING_WAY);
}

void SlotSoundPlayerMediator_canyonrush::playSizeOfWin(double coins) {
    int size = 5;
    while (size > 0 && coins < std::ceil(data->maxCoinSize() / 25 * size * size)) --size;
    _winSound = player->playSoundGroupByName(SlotSoundNames::SOUND_WIN, size);
}

// All reels are at rest. Plays a soft echo of the win's sound, or a fanfare for scatters that have won free spins.
// The fanfare is softer if free spins are already running.
void SlotSoundPlayerMediator_canyonrush::playWin() {
    if (!spin().isBonusGame) {
        player->playSoundGroupByName(SlotSoundNames::SOUND_WIN, 0, false, BESIDE_MUSIC);
    } else if (!states->isFreeSpins()) {
        player->playSoundByName(SlotSoundNames::SOUND_WIN_BONUS_GAME);
    } else {
        player->playSoundByName(SlotSoundNames::SOUND_WIN_BONUS_GAME, false, BESIDE_MUSIC);
        softenSong();
    }
}

// ---- Free spins

void SlotSoundPlayerMediator_canyonrush::softenSong() {
    player->fadeSoundVolume(BONUS_LOOP, BESIDE_MUSIC, MAKING_WAY);
}

// The next spin brings the song of the free spins back to its full volume. Not when the round is over, because this
// would undo the fade that ends the song.
void SlotSoundPlayerMediator_canyonrush::bringSongBack() {
    if (data->isSpinFree()) player->fadeSoundVolume(BONUS_LOOP, 1, 1_s);
}

void SlotSoundPlayerMediator_canyonrush::changeMode() {
    player->stopBackgroundSoundByName(SlotSoundNames::SOUND_WIN_BIG, true);
    if (states->isFreeSpins()) return player->playBackgroundSoundByName(BONUS_LOOP, true);
    if (states->previousMode() != SlotGameMode::FREE_SPINS) return;
    player->playSoundByName(BONUS_END);
    player->stopBackgroundSoundByName(BONUS_LOOP, true);
}

void SlotSoundPlayerMediator_canyonrush::activate() {
    SlotSoundPlayerMediator::activate();
    if (states->isFreeSpins()) player->playBackgroundSoundByName(BONUS_LOOP);
}

}  // namespace canyonrush

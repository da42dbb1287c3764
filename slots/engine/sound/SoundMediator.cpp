#include "slots/engine/sound/SoundMediator.hpp"

#include "slots/engine/Notes.hpp"

namespace slots {

using Names = SlotSoundNames;

SlotSoundPlayerMediator::SlotSoundPlayerMediator(Ref<SlotSoundPlayer> player, double highestWin)
    : Mediator(NAME), player(std::move(player)), _highestWin(highestWin) {
    using Self = SlotSoundPlayerMediator;
    plays(NotesSound::PLAY_BETLINES_MINUS_SOUND, Names::SOUND_MINUS_LINES);
    plays(NotesSound::PLAY_BETLINES_PLUS_SOUND, Names::SOUND_PLUS_LINES);
    plays(NotesSound::PLAY_BETMAX_SOUND, Names::SOUND_BET_MAX);
    plays(NotesSound::PLAY_OPEN_PAYTABLE_SOUND, Names::SOUND_PAYTABLE);
    plays(NotesSound::PLAY_SPINNING_SOUND, Names::SOUND_SPINNING);
    plays(NotesSound::PLAY_SPIN_FINISHING_SOUND, Names::SOUND_FINISHING);
    plays(NotesSound::PLAY_REEL_HITS_BOTTOM, Names::SOUND_STOP);
    plays(NotesSound::PLAY_FINAL_REEL_HITS_BOTTOM, Names::SOUND_FINAL_STOP);
    on(NotesSound::PLAY_BET_COINS_MINUS_SOUND, &Self::playFewerCoins);
    on(NotesSound::PLAY_BET_COINS_PLUS_SOUND, &Self::playMoreCoins);
    on(NotesSound::PLAY_BETONE_SOUND, &Self::playBetOne);
    on(NotesSound::PLAY_SPIN_SOUND, &Self::playSpin);
    on(NotesSound::PLAY_SPIN_ANTICIPATION_SOUND, &Self::playAnticipation);
    on(NotesSound::PLAY_GAME_START_SOUND, &Self::playGameStart);
    on(NotesSound::PLAY_WIN_SOUND, &Self::playWin);
    on(NotesApplication::SLOT_GAME_MODE_CHANGED, &Self::changeMode);
    on(NotesApplication::APPLICATION_ACTIVATED, &Self::activate);
    on(NotesApplication::APPLICATION_DEACTIVATED, &Self::deactivate);
    if (_highestWin <= 0) return;

    constexpr rt::Ms START = 150_ms;
    this->player->setGlobalStartPosition(START);
    this->player->sigOnMusicComplete.add(this, &Self::followIntro);
    plays(NotesSound::PLAY_REELS_SLIDING_SOUND, Names::SOUND_REELS_SLIDING);
    plays(NotesSound::PLAY_SOUND_BONUS_INTRO, Names::SOUND_BONUS_INTRO);
    plays(NotesSound::PLAY_SOUND_BONUS_LOOP, Names::SOUND_BONUS_LOOP);
    plays(NotesSound::PLAY_SOUND_BONUS_OUTRO, Names::SOUND_BONUS_OUTRO);
    on(NotesSound::PLAY_SPIN_MUSIC, &Self::playSpinMusic);
}

void SlotSoundPlayerMediator::onRegister() {
    data = &core().proxy<SlotDataProxy>();
    states = &core().proxy<SlotStatesProxy>();
}

void SlotSoundPlayerMediator::playNamed(const rt::Notification& notification) {
    player->playSoundByName(_named.at(notification.name));
}

// ---- Bets

void SlotSoundPlayerMediator::playAtLimit(bool isAtLimit, const char* otherwise) {
    if (!isAtLimit || !player->playSoundByName(Names::SOUND_BET_LIMIT)) player->playSoundByName(otherwise);
}

void SlotSoundPlayerMediator::playFewerCoins() {
    const auto& sizes = data->availableCoinsizes();
    playAtLimit(!sizes.empty() && data->coinSize() == sizes.front(), Names::SOUND_MINUS_COINS);
}

void SlotSoundPlayerMediator::playMoreCoins() {
    playAtLimit(data->coinSize() == data->maxCoinSize(), Names::SOUND_PLUS_COINS);
}

void SlotSoundPlayerMediator::playBetOne() {
    playAtLimit(data->betLines() == data->maxBetLines(), Names::SOUND_BET_ONE);
}

// ---- Spins

void SlotSoundPlayerMediator::playSpin() {
    player->playSoundByName(Names::SOUND_SPIN);
    for (const char* sound :
         {Names::SOUND_WIN, Names::SOUND_WIN_BIG, Names::SOUND_WIN_FIVE, Names::SOUND_WIN_SCATTER,
          Names::SOUND_WIN_BONUS_GAME, Names::SOUND_ANTICIPATION, Names::SOUND_SPIN_MUSIC})
        player->stopSoundByName(sound);
    for (const char* group : {Names::SOUND_SPIN_MUSIC, Names::SOUND_WIN}) player->stopSoundGroupByName(group);
}

void SlotSoundPlayerMediator::playSpinMusic() {
    if (!states->isFreeSpins()) player->playSoundGroupByName(Names::SOUND_SPIN_MUSIC);
}

void SlotSoundPlayerMediator::playWin() {
    const SpinResponseVO& spin = *data->lastSpinResult();
    if (spin.isBonusGame)
        player->playSoundByName(Names::SOUND_WIN_BONUS_GAME);
    else if (spin.isWinningSpin())
        player->playSoundGroupByName(Names::SOUND_WIN, sizeOf(spin.grossWin / data->coinSize()));
}

int SlotSoundPlayerMediator::sizeOf(double bets) const {
    if (_highestWin <= 0) return 0;
    int size = int(player->getSoundGroupLength(Names::SOUND_WIN)) - 1;
    while (size > 0 && bets < std::ceil(_highestWin / 16 * size * size)) --size;
    return std::max(size, 0);
}

// ---- Free spins

// The round may be over before its intro is.
void SlotSoundPlayerMediator::followIntro(const std::string& ended) {
    if (ended == Names::SOUND_BONUS_INTRO && states->currentMode() != SlotGameMode::NORMAL_SPINS)
        player->playBackgroundSoundByName(Names::SOUND_BONUS_LOOP);
}

void SlotSoundPlayerMediator::changeMode() {
    if (_highestWin <= 0) return;
    const auto mode = states->currentMode(), previous = states->previousMode();
    if (mode == SlotGameMode::FEATURE_SELECTING) player->playSoundByName(Names::SOUND_BONUS_INTRO);
    if (mode == SlotGameMode::FREE_SPINS && (!previous || previous == SlotGameMode::NORMAL_SPINS) &&
        !player->playSoundByName(Names::SOUND_BONUS_INTRO))
        player->playSoundByName(Names::SOUND_BONUS_LOOP);
    if (mode != SlotGameMode::NORMAL_SPINS) return;
    if (!previous) player->playSoundByName(Names::SOUND_GAME_START);
    if (previous != SlotGameMode::FREE_SPINS) return;
    player->stopBackgroundSoundByName(Names::SOUND_BONUS_LOOP);
    player->playSoundByName(Names::SOUND_BONUS_OUTRO);
}

void SlotSoundPlayerMediator::activate() {
    player->setEnabled(true);
    const bool hasMusic = states->isFreeSpins() || states->currentMode() == SlotGameMode::FEATURE_SELECTING;
    if (_highestWin > 0 && hasMusic) player->playBackgroundSoundByName(Names::SOUND_BONUS_LOOP);
}

}  // namespace slots

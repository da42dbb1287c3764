#include "kit/Wave.hpp"
#include "kit/World.hpp"
#include "slots/engine/Notes.hpp"
#include "slots/engine/sound/SoundMediator.hpp"

using namespace slots;
using Names = SlotSoundNames;

namespace {

// A game on the third of five coin sizes, with five sounds for wins.
class GameSounds : public testing::Test {
protected:
    GameSounds() {
        auto context = rt::make<SlotContext>(*rt::make<kelo::SlotLaunch>());
        context->maxBetLines = 1;
        core.provide(service);
        core.add(rt::make<SlotContextProxy>(context));
        core.add(rt::make<SlotDataProxy>());
        core.add(rt::make<SlotStatesProxy>());
        core.add(rt::make<SlotSoundPlayerMediator>(player, 1000));
        auto handshake = rt::make<HandshakeResponseVO>();
        handshake->coinSizes = {1, {0.5, 1, 2}};
        handshake->betLines = {1, 1};
        service->sigHandShakeResponse.dispatch(handshake);
        player->stopAllSounds();
    }
    ~GameSounds() override { rt::Core::remove("game"); }

    static SlotGameSounds sounds() {
        SlotGameSounds sounds;
        for (const char* name :
             {"win0", "win1", "win2", "win3", "win4", Names::SOUND_WIN, Names::SOUND_SPIN_MUSIC,
              Names::SOUND_BONUS_INTRO, Names::SOUND_BONUS_LOOP, Names::SOUND_BET_LIMIT,
              Names::SOUND_MINUS_COINS, Names::SOUND_PLUS_COINS, Names::SOUND_SPIN, Names::SOUND_STOP})
            sounds.sounds[name] = rt::make<rt::Sound>(std::move(*rt::decodeSound(kit::wave(1000))));
        sounds.groups[Names::SOUND_WIN] = {"win0", "win1", "win2", "win3", "win4"};
        return sounds;
    }
    std::string playing() const {
        std::string names;
        for (const auto& [name, sound] : all.sounds)
            if (player->isSoundPlaying(name)) names += name + " ";
        return names;
    }

    kit::World world;
    rt::Core& core = rt::Core::get("game");
    Ref<SlotRequestService> service =
        rt::make<SlotRequestService>("wins", std::make_unique<ResponseReader>());
    const SlotGameSounds all = sounds();
    Ref<SlotSoundPlayer> player = rt::make<SlotSoundPlayer>(all);
};

}  // namespace

TEST_F(GameSounds, ALargerWinHasAnotherSoundUntilTheNextSpin) {
    for (auto [coins, sound] :
         {std::pair{62, "win0 "}, {63, "win1 "}, {300, "win2 "}, {999, "win3 "}, {5000, "win4 "}}) {
        auto spin = rt::make<SpinResponseVO>();
        spin->grossWin = coins;
        spin->wins = {rt::make<WinVO>()};
        service->sigSpinResponse.dispatch(spin);
        core.send(NotesSound::PLAY_WIN_SOUND);
        EXPECT_EQ(playing(), sound);
        for (const char* single : {Names::SOUND_WIN, Names::SOUND_SPIN_MUSIC})
            player->playSoundByName(single);
        core.send(NotesSound::PLAY_SPIN_SOUND);
        EXPECT_EQ(playing(), std::string(Names::SOUND_SPIN) + " ");
        player->stopAllSounds();
    }
}

TEST_F(GameSounds, TheSmallestBetSoundsLikeAnEnd) {
    core.send(NotesSound::PLAY_BET_COINS_MINUS_SOUND);
    EXPECT_EQ(playing(), std::string(Names::SOUND_MINUS_COINS) + " ");
    player->stopAllSounds();
    core.proxy<SlotDataProxy>().setCoinSize(0.5);
    core.send(NotesSound::PLAY_BET_COINS_MINUS_SOUND);
    EXPECT_EQ(playing(), std::string(Names::SOUND_BET_LIMIT) + " ");
}

TEST_F(GameSounds, FreeSpinsHaveMusicExceptWhileThePlayerIsAway) {
    const std::string loop = std::string(Names::SOUND_BONUS_LOOP) + " ";
    core.proxy<SlotStatesProxy>().setCurrentMode(SlotGameMode::FREE_SPINS);
    EXPECT_EQ(playing(), std::string(Names::SOUND_BONUS_INTRO) + " ");
    core.send(NotesApplication::APPLICATION_DEACTIVATED);
    EXPECT_EQ(playing(), "");
    core.send(NotesApplication::APPLICATION_ACTIVATED);
    EXPECT_EQ(playing(), loop);
    world.run(5_s);
    EXPECT_EQ(playing(), loop);
    core.proxy<SlotStatesProxy>().setCurrentMode(SlotGameMode::NORMAL_SPINS);
    EXPECT_EQ(playing(), "");

    core.proxy<SlotStatesProxy>().setCurrentMode(SlotGameMode::FREE_SPINS);
    core.proxy<SlotStatesProxy>().setCurrentMode(SlotGameMode::NORMAL_SPINS);
    world.run(5_s);
    EXPECT_EQ(playing(), "") << "the round was shorter than its intro";
}

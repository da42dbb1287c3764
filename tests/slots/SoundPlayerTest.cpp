#include "kit/Wave.hpp"
#include "kit/World.hpp"
#include "slots/engine/sound/SoundPlayer.hpp"

using namespace slots;

namespace {

class SlotSounds : public testing::Test {
protected:
    SlotSounds() {
        player->sigOnMusicComplete.add(player.get(), [this](const std::string& name) { ends += name + " "; });
    }
    static SlotGameSounds sounds() {
        SlotGameSounds sounds;
        for (const char* name : {"a", "b", "c", "loop"})
            sounds.sounds[name] = rt::make<rt::Sound>(std::move(*rt::decodeSound(kit::wave(1000))));
        sounds.groups["tunes"] = {"a", "b", "c"};
        return sounds;
    }

    kit::World world;
    Ref<SlotSoundPlayer> player = rt::make<SlotSoundPlayer>(sounds());
    std::string ends;
};

}  // namespace

TEST_F(SlotSounds, AGroupTakesTurnsAndEachEndIsTold) {
    std::string played;
    for (int i = 0; i < 4; ++i) played += player->playSoundGroupByName("tunes");
    EXPECT_EQ(played, "abca");
    EXPECT_EQ(player->playSoundGroupByName("tunes", 2), "c");
    EXPECT_EQ(player->playSoundGroupByName("tunes", 3) + player->playSoundGroupByName("nothing"), "");
    player->stopSoundByName("b");
    EXPECT_EQ(ends, "b ");
    world.run(1.1_s);
    EXPECT_EQ(ends, "b a c ");
    EXPECT_FALSE(player->playSoundByName("nothing"));

    ends.clear();
    player->playSoundByName("a", false, 1, 400_ms);
    player->playSoundByName("b", false, 1, 600_ms);  // too late: starts at the beginning
    world.run(700_ms);
    EXPECT_EQ(ends, "a ");
}

TEST_F(SlotSounds, MusicGoesOnUntilItHasFadedOutUnlessItIsWantedAgain) {
    player->playBackgroundSoundByName("loop");
    world.run(2.5_s);
    player->stopBackgroundSoundByName("loop", true);
    world.run(1_s);
    player->playBackgroundSoundByName("loop");
    world.run(3_s);
    EXPECT_TRUE(player->isSoundPlaying("loop"));
    player->stopBackgroundSoundByName("loop", true);
    player->playSoundByName("a");
    player->stopBackgroundSoundByName("a", true);  // fades out at the same time
    world.run(2.1_s);
    EXPECT_FALSE(player->isSoundPlaying("loop"));
}

TEST_F(SlotSounds, PausedMusicGoesOnWhereItWas) {
    player->playBackgroundSoundByName("loop");
    world.run(700_ms);
    player->stopBackgroundSoundByName("loop", false, true);
    EXPECT_EQ(std::exchange(ends, ""), "loop ");
    player->playBackgroundSoundByName("loop");
    world.run(350_ms);  // past its end, so it has started again
    player->stopBackgroundSoundByName("loop", false, true);
    player->playSoundByName("loop");
    ends.clear();
    world.run(900_ms);
    EXPECT_EQ(ends, "") << "played by itself, it starts at the beginning";
    world.run(150_ms);
    EXPECT_EQ(ends, "loop ");
}

TEST_F(SlotSounds, AGameThatIsNotSeenIsSilentWhateverFollowsASound) {
    player->sigOnMusicComplete.add(player.get(), [this](const std::string& name) {
        if (name == "a") player->playBackgroundSoundByName("loop");
    });
    player->playSoundByName("a");
    player->setEnabled(false);
    EXPECT_FALSE(player->isSoundPlaying("a") || player->isSoundPlaying("loop") ||
                 player->playSoundByName("b"));
    player->setEnabled(true);
    EXPECT_TRUE(player->playSoundByName("b"));
}

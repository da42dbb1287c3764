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
    world.run(rt::Ms{1100});
    EXPECT_EQ(ends, "b a c ");
    EXPECT_FALSE(player->playSoundByName("nothing"));

    ends.clear();
    player->playSoundByName("a", false, 1, rt::Ms{400});
    player->playSoundByName("b", false, 1, rt::Ms{600});  // too little would be left
    world.run(rt::Ms{700});
    EXPECT_EQ(ends, "a ");
}

TEST_F(SlotSounds, MusicGoesOnUntilItHasFadedOutUnlessItIsWantedAgain) {
    player->playBackgroundSoundByName("loop");
    world.run(rt::Ms{2500});
    player->stopBackgroundSoundByName("loop", true);
    world.run(rt::Ms{1000});
    player->playBackgroundSoundByName("loop");
    world.run(rt::Ms{3000});
    EXPECT_TRUE(player->isSoundPlaying("loop"));
    player->stopBackgroundSoundByName("loop", true);
    player->playSoundByName("a");
    player->stopBackgroundSoundByName("a", true);  // fades beside it
    world.run(rt::Ms{2100});
    EXPECT_FALSE(player->isSoundPlaying("loop"));
}

TEST_F(SlotSounds, PausedMusicGoesOnWhereItWas) {
    player->playBackgroundSoundByName("loop");
    world.run(rt::Ms{700});
    player->stopBackgroundSoundByName("loop", false, true);
    EXPECT_EQ(std::exchange(ends, ""), "loop ");
    player->playBackgroundSoundByName("loop");
    world.run(rt::Ms{350});  // past its end, where it begins anew
    player->stopBackgroundSoundByName("loop", false, true);
    player->playSoundByName("loop");
    ends.clear();
    world.run(rt::Ms{900});
    EXPECT_EQ(ends, "") << "played by itself, it starts at the beginning";
    world.run(rt::Ms{150});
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

#include "common/notes/LobbyNotes.hpp"
#include "common/notes/LoginNotes.hpp"
#include "common/notes/PlayerNotes.hpp"
#include "common/notes/SoundTypes.hpp"
#include "kit/WholeApp.hpp"
#include "kit/Witness.hpp"
#include "shell/overlay/OverlayProxy.hpp"
#include "shell/sound/Sounds.hpp"

using namespace kelo;

namespace {

struct LobbySound : kit::WholeApp {
    // The music that goes on when all effects have ended. The song is recognised by its lower volume.
    std::string music() {
        world.run(8_s);
        return playing();
    }
    static std::string playing() {
        std::string playing;
        rt::Object::each([&](rt::Object& object) {
            auto* channel = dynamic_cast<rt::Channel*>(&object);
            if (channel && !channel->closed()) playing += channel->volume() < 1 ? "song " : "river ";
        });
        return playing;
    }
};

}  // namespace

TEST_P(LobbySound, IsOneLoopWhateverHappens) {
    bool isServed = false;
    world.server.on("/music/", [&](auto&) {
        return isServed
                   ? kit::FakeServer::Answer{.body = std::string(rt::asText(*rt::file::read(
                                                 kit::package() / "sound" / "core" / "SFX_Collection.wav")))}
                   : kit::FakeServer::Answer{.status = 404};
    });
    reachLobby();
    EXPECT_EQ(music(), "river ");
    app->deactivate();
    EXPECT_EQ(music(), "");
    app->activate();
    EXPECT_EQ(music(), "river ");

    isServed = true;
    world.server.delay("/music/", 10_s);
    lobby().send(NotesMetaData::LOAD_METADATA_SERVICE);
    EXPECT_EQ(music(), "river ") << "until the song is there";
    EXPECT_EQ(music(), "song ");
    auto loads = [&] {
        return std::count_if(world.server.log.begin(), world.server.log.end(),
                             [](auto& address) { return address.find("/music/") != address.npos; });
    };
    const auto before = loads();
    lobby().send(NotesMetaData::LOAD_METADATA_SERVICE);
    EXPECT_EQ(music(), "song ");
    EXPECT_EQ(loads(), before) << "the same song again";
    lobby().send(NotesGuest::GUEST_LOGOUT);
    EXPECT_EQ(music(), "");

    endApp();
    reachLobby();
    EXPECT_EQ(music(), "song ");
    EXPECT_EQ(loads(), before) << "the device has kept it";
}

TEST_P(LobbySound, DoesNotBeginWhileThePlayerIsElsewhere) {
    reachLogin();
    screen.tap("FACEBOOK");
    world.run(FRAME);
    app->deactivate();
    world.run(500_ms);  // the button's knock ends
    std::string heard;
    for (int i = 0; i < 100; ++i) {
        world.run(100_ms);
        heard += playing();
    }
    EXPECT_TRUE(lobby().proxy<OverlayProxy>().isShowingOverlay());
    EXPECT_EQ(heard, "");
}

TEST_P(LobbySound, ChoicesKnock) {
    auto witness = rt::make<kit::Witness>();
    witness->hear(notifications::NotesSound::PLAY_SFX_SOUND, [](const std::string& sound) { return sound; });
    auto expectKnocks = [&](std::initializer_list<const char*> buttons) {
        for (const char* button : buttons) {
            awaitSight(button);
            witness->take();
            screen.tap(button);
            world.run(1_s);
            EXPECT_NE(witness->take().find(SoundTypes::SELECT), std::string::npos) << button;
        }
    };
    reachLogin();
    lobby().add(witness);
    expectKnocks({"EMAIL", "SIGN UP", "back", "SIGN IN", "back", "back", "guest"});
    awaitScreen(GameState::LOBBY);
    lobby().send(NotesVip::SHOW_VIP_OVERLAY, {});
    expectKnocks({"BENEFITS"});
    screen.tap("close");
    lobby().send(NotesPayment::OPEN_PAYMENT_OFFERS, {});
    expectKnocks({"coins_small"});
}

TEST_P(LobbySound, TheSwitchIsForEverythingAndIsKept) {
    start();
    for (bool isMute : {true, false}) {
        lobby().send(NotesSettings::TOGGLE_SOUND);
        EXPECT_EQ(world.mixer.volume(), isMute ? 0 : 1);
        world.mixer.setVolume(0.5);
        lobby().add(rt::make<SoundManagerProxy>());  // as the next start does
        EXPECT_EQ(world.mixer.volume(), isMute ? 0 : 1);
    }
}

INSTANTIATE_TEST_SUITE_P(Phone, LobbySound, testing::Values(DeviceLayout::PHONE));

#include "common/notes/LobbyNotes.hpp"
#include "common/notes/LoginNotes.hpp"
#include "kit/WholeApp.hpp"
#include "texture_ids.hpp"

using namespace kelo;

namespace {

struct SocialPanelTest : kit::WholeApp {};

}  // namespace

INSTANTIATE_TEST_SUITE_P(Phone, SocialPanelTest, testing::Values(DeviceLayout::PHONE), kit::nameOfLayout);

// This device can't send mail, so the panel would be empty for guests.
TEST_P(SocialPanelTest, IsForFriendsAloneOnTheFirstKindle) {
    world.native.tools->on("misc.build.constants", [](const Value& asked) {
        return Value::map(
            {{"MODEL", "Kindle Fire"}, {"PRODUCT", "blaze"}, {"MANUFACTURER", "Amazon"}})[asked[0].text()];
    });
    auto isOffered = [this] { return bool(screen.find(TextureId::SB_ICON_GIFTING)); };
    reachLobby();
    EXPECT_FALSE(isOffered());
    lobby().send(NotesFacebook::FACEBOOK_LOGOUT, true);
    awaitScreen(GameState::LOGIN);
    screen.tap("FACEBOOK");
    awaitScreen(GameState::LOBBY);
    EXPECT_TRUE(isOffered());
}

TEST_P(SocialPanelTest, StaysOpenAfterADoubleTapAsPopUpsDo) {
    reachLobby();
    lobby().send(NotesMetaData::LOAD_METADATA_SERVICE);  // ends the hint for new players
    world.run(1_s);
    for (const auto& [button, opened] : {std::pair{TextureId::SB_ICON_GIFTING, "INVITE FRIENDS"},
                                         std::pair{"SAVE PROGRESS", "Continue as guest"}}) {
        screen.tap(button);
        screen.tapAgain(kit::middleOf(*screen.find(button)));
        world.run(1_s);
        EXPECT_TRUE(screen.find(opened));
        screen.tap(button);  // "Continue as guest" stands above "SAVE PROGRESS"
        world.run(1_s);
        EXPECT_FALSE(screen.find(opened));
    }
}

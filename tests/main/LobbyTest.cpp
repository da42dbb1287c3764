#include "common/notes/LobbyNotes.hpp"
#include "features/lobby/LobbyItems.hpp"
#include "features/lobby/LobbyPictures.hpp"
#include "kit/WholeApp.hpp"
#include "runtime/file/File.hpp"
#include "shell/overlay/OverlayProxy.hpp"

using namespace kelo;

namespace {

struct LobbyOfTheApp : kit::WholeApp {
    LobbyOfTheApp() { rules = rt::make<server::Operator>(server::Operator::Options{}); }
};

}  // namespace

TEST_P(LobbyOfTheApp, HasItsMachinesAndTheirPictures) {
    reachLobby();
    const auto& icons = lobby().proxy<LobbyIconsProxy>();
    ASSERT_TRUE(icons.getSlotItem("canyonrush")->picture) << "it comes with the app";
    const rt::Texture carried = std::get<rt::Texture>(*icons.getSlotItem("canyonrush")->picture);
    const bool isPhone = GetParam() == DeviceLayout::PHONE;
    EXPECT_TRUE(carried.width() == (isPhone ? 322 : 483) && carried.height() == (isPhone ? 370 : 544));

    const auto& tiles = icons.slotLobbyItems();
    auto fileOf = [](const Ref<SlotLobbyItemModel>& tile) {
        return tile->picture ? std::get_if<rt::Path>(&*tile->picture) : nullptr;
    };
    await("a picture", [&] { return std::any_of(tiles.begin(), tiles.end(), fileOf); });
    for (const auto& tile : tiles) {
        auto* file = fileOf(tile);
        EXPECT_TRUE(!file || rt::file::exists(*file)) << tile->id();
    }
}

TEST_P(LobbyOfTheApp, FetchesADamagedPictureAnew) {
    reachLobby();
    const auto& tiles = lobby().proxy<LobbyIconsProxy>().slotLobbyItems();
    await("the last picture", [&] { return (*(tiles.end() - 1))->picture.has_value(); });
    // It has not been on the screen yet.
    const auto picture = std::get<rt::Path>(*(*(tiles.end() - 1))->picture);
    rt::file::write(picture, rt::asBytes("damaged"));
    lobby().proxy<OverlayProxy>().closeAll();
    world.run(3_s);                                 // the hint comes
    lobby().send(NotesLobby::LOBBY_ICONS_UPDATED);  // and ends
    for (int i = 0; i < 8; ++i) screen.drag({900, 300}, {100, 300}, 100_ms);
    await("its end", [&] { return !rt::file::exists(picture); });
    lobby().send(NotesLobby::REBUILD_LOBBY_ICONS);
    await("a sound one", [&] { return rt::file::exists(picture); });
}

TEST_P(LobbyOfTheApp, KeepsApartThePicturesOfTwoCampaignsThatHaveTheSameName) {
    if (isPhone) return;  // its lobby shows no messages
    reachLobby();
    const auto picture = rt::file::read(server::builtFiles() / "motd" / "vip_half.png");
    ASSERT_TRUE(picture);
    world.server.on("/lobby.png", [&](auto&) {
        return kit::FakeServer::Answer{.body = std::string(rt::asText(*picture))};
    });
    std::set<rt::Path> files;
    for (const std::string campaign : {"gold", "silver"}) {
        const auto message = rt::make<IControlMessage>();
        message->images = rt::Value::map({{"HalfSize", "http://localhost/" + campaign + "/lobby.png"}});
        auto& pictures = lobby().proxy<LobbyPicturesProxy>();
        await(campaign.c_str(), [&] { return pictures.get(*message).has_value(); });
        files.insert(std::get<rt::Path>(*pictures.get(*message)));
    }
    EXPECT_EQ(files.size(), 2u);
}

TEST_P(LobbyOfTheApp, KeepsTheNewerOfTwoLists) {
    reachLobby();
    auto machines = [] { return lobby().proxy<SlotsProxy>().slots().size(); };
    const std::size_t all = machines();
    world.server.on("/metadata/v3/", [this, isFirst = true](auto& request) mutable {
        if (!std::exchange(isFirst, false)) return kit::answerBy(*rules, request);
        return kit::FakeServer::Answer{.body = R"({"skins": [{"skin": "canyonrush"}]})"};
    });
    world.server.delay("/metadata/v3/", 3_s);
    for (rt::Ms time : {1_s, 5_s}) {  // the first answer comes last
        lobby().send(NotesMetaData::LOAD_METADATA_SERVICE);
        world.run(time);
    }
    EXPECT_EQ(machines(), all);
}

TEST_P(LobbyOfTheApp, EndsWhileItScrolls) {
    reachLobby();
    lobby().proxy<OverlayProxy>().closeAll();
    world.run(3_s);                                 // the hint comes
    lobby().send(NotesLobby::LOBBY_ICONS_UPDATED);  // and ends
    for (int i = 0; i < 4; ++i) screen.drag({900, 300}, {100, 300}, 100_ms);
    lobby().send(NotesLobbyView::RESET_LOBBY_VIEW_POSITION);
}

INSTANTIATE_TEST_SUITE_P(Layouts, LobbyOfTheApp, kit::LAYOUTS, kit::nameOfLayout);

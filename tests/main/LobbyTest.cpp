#include "features/lobby/data/LobbyItems.hpp"
#include "kit/WholeApp.hpp"
#include "runtime/file/File.hpp"

using namespace kelo;

namespace {

struct LobbyOfTheApp : kit::WholeApp {
    LobbyOfTheApp() { rules = rt::make<server::Operator>(server::Operator::Options{}); }
};

}  // namespace

TEST_P(LobbyOfTheApp, HasItsMachinesAndTheirPictures) {
    reachLobby();
    const auto& tiles = lobby().proxy<LobbyIconsProxy>().slotLobbyItems();
    EXPECT_FALSE(tiles.empty());
    await("a picture", [&] {
        return std::any_of(tiles.begin(), tiles.end(), [](auto& tile) { return tile->picture.has_value(); });
    });
    for (const auto& tile : tiles)
        EXPECT_TRUE(!tile->picture || rt::file::exists(*tile->picture)) << tile->id();
}

INSTANTIATE_TEST_SUITE_P(Layouts, LobbyOfTheApp, kit::LAYOUTS, kit::nameOfLayout);

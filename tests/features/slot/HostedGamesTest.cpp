#include "server/SampleData.hpp"
#include "SlotInTheApp.hpp"

using namespace kelo;

namespace {

struct HostedGames : SlotInTheApp {
    HostedGames() : SlotInTheApp("", true) {}
};

}  // namespace

// Saves pictures of all machines if the variable SHOTS is set.
TEST_P(HostedGames, Start) {
    reachLobby();
    for (const server::Machine& machine : server::MACHINES) {
        if (machine.level == server::COMING_SOON) continue;
        slot = machine.id;
        screen.root().setVisible(std::getenv("SHOTS"));  // drawing takes most of the time
        lobby().send(NotesSlots::DOWNLOAD_SLOT_AND_REBUILD_ICONS, rt::Ref(&this->machine()));
        await("the package", [this] { return this->machine().isDownloaded(); });
        play();
        save("hosted-" + slot);
        app->back();
    }
}

INSTANTIATE_TEST_SUITE_P(Layouts, HostedGames, kit::LAYOUTS, kit::nameOfLayout);

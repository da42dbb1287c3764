#pragma once
#include "common/notes/LobbyNotes.hpp"
#include "features/lobby/LobbyItems.hpp"
#include "features/slot/ActiveSlotModuleProxy.hpp"
#include "kit/WholeApp.hpp"
#include "model/player/Balance.hpp"
#include "model/player/LevelProgress.hpp"

// For tests that play a slot in the whole app. The rules of the operator's server answer its requests.
struct SlotInTheApp : kit::WholeApp {
    // The server's only static files are the packages of this slot, because loading pictures takes time.
    explicit SlotInTheApp(std::string slot = "pocketsevens", bool isDebug = false,
                          const rt::DeviceProfile& device = usualDevice())
        : WholeApp(device), slot(std::move(slot)) {
        const std::filesystem::path files = (rt::folders().temp / "static").text(),
                                    built = kelo::server::builtFiles().text();
        for (const char* folder : {"slots", "phone", "tablet"}) {
            const auto packages = std::filesystem::path("slots/android") / folder;
            std::filesystem::create_directories(files / packages);
            for (const auto& file : std::filesystem::directory_iterator(built / packages))
                if (file.path().filename().string().find("_" + this->slot) != std::string::npos)
                    std::filesystem::copy(file, files / packages);
        }
        rules = rt::make<kelo::server::Operator>(kelo::server::Operator::Options{
            .files = rt::Path(files.string()), .isDebug = isDebug, .welcomesPlayers = false});
    }

    static kelo::MobileActiveSlotModuleProxy& slots() {
        return kelo::lobby().proxy<kelo::MobileActiveSlotModuleProxy>();
    }
    kelo::IMobileSlotModel& machine() const {
        return *kelo::lobby().proxy<kelo::SlotsProxy>().getSlotById(slot);
    }
    static double coins() { return kelo::lobby().proxy<kelo::BalanceProxy>().balance(); }
    static double xp() { return kelo::lobby().proxy<kelo::LevelProgressProxy>().levelProgress()->currentXp; }
    std::ptrdiff_t gameRequests() const {
        return std::ranges::count_if(
            world.server.log, [](const std::string& address) { return address.ends_with("/Slots/amf"); });
    }
    kelo::SlotsPlayerProfile& player() { return *rules->player().profile; }  // the server's record

    inline static const std::vector<std::string> LOSING{3, "A K Q J 10"};  // rows for the classic game

    void select() {
        kelo::lobby().send(kelo::NotesLobby::SLOT_ICON_SELECTED,
                           kelo::lobby().proxy<kelo::LobbyIconsProxy>().getSlotItem(slot));
    }
    void download() {
        reachLobby();
        kelo::lobby().send(kelo::NotesSlots::DOWNLOAD_SLOT_AND_REBUILD_ICONS, rt::Ref(&machine()));
        await("the package", [this] { return machine().isDownloaded(); });
    }
    void play() {
        select();
        await("the handshake", [] { return slots().performedHandshake(); });
    }

    std::string slot;
};

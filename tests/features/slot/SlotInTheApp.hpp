#pragma once
#include "common/notes/LobbyNotes.hpp"
#include "features/lobby/data/LobbyItems.hpp"
#include "features/profile/Balance.hpp"
#include "features/profile/LevelProgress.hpp"
#include "features/slot/ActiveSlotModuleProxy.hpp"
#include "kit/WholeApp.hpp"

// The sample slot in the whole app, against the server's own rules.
struct SlotInTheApp : kit::WholeApp {
    SlotInTheApp() {  // of the static files only its packages, since pictures take time
        const std::filesystem::path files = (rt::folders().temp / "static").text(),
                                    built = kelo::server::builtFiles().text();
        const std::string layout(valueOf(GetParam()));
        for (const std::string& file : {std::string("slots/slot_sample.1.module"),
                                        layout + "/assets_sample_" + layout + "_etc.1.module"}) {
            const auto package = std::filesystem::path("slots/android") / file;
            std::filesystem::create_directories((files / package).parent_path());
            std::filesystem::copy(built / package, files / package);
        }
        rules = rt::make<kelo::server::Operator>(
            kelo::server::Operator::Options{.files = rt::Path(files.string()), .welcomesPlayers = false});
    }

    static kelo::MobileActiveSlotModuleProxy& slots() {
        return kelo::lobby().proxy<kelo::MobileActiveSlotModuleProxy>();
    }
    static kelo::IMobileSlotModel& machine() {
        return *kelo::lobby().proxy<kelo::SlotsProxy>().getSlotById("sample");
    }
    static double coins() { return kelo::lobby().proxy<kelo::BalanceProxy>().balance(); }
    static double xp() { return kelo::lobby().proxy<kelo::LevelProgressProxy>().levelProgress()->currentXp; }
    kelo::SlotsPlayerProfile& player() {
        return *rules->state->players.back()->profile;
    }  // as the server knows her

    void select() {
        kelo::lobby().send(kelo::NotesLobby::SLOT_ICON_SELECTED,
                           kelo::lobby().proxy<kelo::LobbyIconsProxy>().getSlotItem("sample"));
    }
    void download() {
        reachLobby();
        kelo::lobby().send(kelo::NotesSlots::DOWNLOAD_SLOT_AND_REBUILD_ICONS, rt::Ref(&machine()));
        await("the package", [] { return machine().isDownloaded(); });
    }
    void play() {
        select();
        await("the handshake", [] { return slots().performedHandshake(); });
    }
};

#pragma once
#include "runtime/core/Core.hpp"

namespace kelo {

// Follows the link with which the player has opened the app. Each link is followed only once.
class CheckForDeeplinkCommand : public rt::Simple<> {
    void run() override;
};

// Opens a machine for a player who may not see its tile. If it has to be downloaded first, a pop-up tells so. Returns
// false if the lobby has no such machine.
bool openMachine(rt::Core& core, std::string_view id);

// Links and messages name a place in the app by a path, such as "vip" or "slot/honeyhollow". NAVIGATE_TO_PATH leads
// there; a path that can't be followed is logged.
void bindNavigation(rt::Core& core);

}  // namespace kelo

#pragma once
#include "runtime/core/Core.hpp"

namespace kelo {

// Follows the link with which the player has opened the app. Each link is followed only once.
class CheckForDeeplinkCommand : public rt::Simple<> {
    void run() override;
};

// Does what a tap on the machine's tile does, but never cancels a download. Returns false if the lobby has no such
// machine.
bool openMachine(rt::Core& core, std::string_view id);

// Links and messages name a place in the app by a path, such as "vip" or "slot/honeyhollow". NAVIGATE_TO_PATH leads
// there; a path that can't be followed is logged.
void bindNavigation(rt::Core& core);

}  // namespace kelo

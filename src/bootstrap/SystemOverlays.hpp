#pragma once
#include <string_view>

namespace rt {
class Core;
}

namespace kelo {

class MobileSessionProxy;

// The notifications that sign the player out, and out and in again. Before there is a platform they are a guest's, which
// lead to the login screen like the others.
struct PlatformNotes {
    std::string_view logout, restart;
    static const PlatformNotes& of(const MobileSessionProxy& session);
};

// The system's own messages to the player: errors, no network, an app that is too old or has been closed.
void bindSystemOverlays(rt::Core& core);

}  // namespace kelo

#pragma once
#include "runtime/core/Core.hpp"

namespace kelo {

class StoreLastFullProfileSyncCommand : public rt::Simple<> {
    void run() override;
};

// Reports an active player once a day. The days are counted from the creation of the player's profile.
class CheckIfDailyActiveUserCommand : public rt::Simple<> {
    void run() override;
};

// Binds the sequence that loads and prepares everything between a login and the opening of the lobby.
// NotesApplication::BOOTSTRAP_APPLICATION starts it.
void bindBootstrap(rt::Core& core);

}  // namespace kelo

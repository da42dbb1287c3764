#pragma once
#include "runtime/core/Core.hpp"

namespace kelo {

class StoreLastFullProfileSyncCommand : public rt::Simple<> {
    void run() override;
};

// Tells of it once a day and player, counted from the creation of the profile.
class CheckIfDailyActiveUserCommand : public rt::Simple<> {
    void run() override;
};

// What each login loads and prepares before the lobby opens: NotesApplication::BOOTSTRAP_APPLICATION runs it.
void bindBootstrap(rt::Core& core);

}  // namespace kelo

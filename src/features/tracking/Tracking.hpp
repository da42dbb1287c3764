#pragma once
#include "runtime/core/Core.hpp"

// What the operator's analysts hear of the app: which screens are shown, how far starts get, and which links bring
// players.

namespace kelo {

class StartTrackingCommand : public rt::Simple<> {  // with the screen that is shown
    void run() override;
};

class DeactivateTrackingCommand : public rt::Simple<> {
    void run() override;
};

class TrackLaunchInfoCommand : public rt::Simple<> {
    void run() override;
};

}  // namespace kelo

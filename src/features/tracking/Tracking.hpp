#pragma once
#include "runtime/core/Core.hpp"

// Reports to the operator's analysts: which screens are shown, how far the app's start gets, and which links bring
// players.

namespace kelo {

class StartTrackingCommand : public rt::Simple<> {  // also reports the current screen
    void run() override;
};

class DeactivateTrackingCommand : public rt::Simple<> {
    void run() override;
};

class TrackLaunchInfoCommand : public rt::Simple<> {
    void run() override;
};

}  // namespace kelo

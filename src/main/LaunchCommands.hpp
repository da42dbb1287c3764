#pragma once
#include "runtime/core/Core.hpp"

namespace kelo {

struct NxToolsEvent;

// Reads the link or the advertisement that has opened the app, once for each launch.
class CheckForLaunchInfoCommand : public rt::Simple<> {
    void run() override;
};

class ResetLaunchInfoCommand : public rt::Simple<> {
    void run() override;
};

class RetrieveAdvertiserIdCommand : public rt::Async<> {
    void run() override;
    void answered(NxToolsEvent& event);
};

}  // namespace kelo

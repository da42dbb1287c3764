#pragma once
#include "runtime/core/Core.hpp"

namespace kelo {

// Shows the splash picture, creates the root view and starts the scene, which then loads the core pictures.
class InitGpuCommand : public rt::Async<> {
    void run() override;
};

class StartGpuCommand : public rt::Simple<> {
    void run() override;
};

class StopGpuCommand : public rt::Simple<> {
    void run() override;
};

}  // namespace kelo

#pragma once
#include "services/platform/PlatformProxy.hpp"

namespace kelo {

class InitMobilePlatformAPICommand : public rt::Simple<Ref<BaseMobilePlatformDetails>> {
    void run(Ref<BaseMobilePlatformDetails> details) override;
};

class ResetMobilePlatformAPICommand : public rt::Simple<> {
    void run() override;
};

}  // namespace kelo

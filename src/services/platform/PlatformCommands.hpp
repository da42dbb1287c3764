#pragma once
#include "services/platform/PlatformProxy.hpp"

namespace kelo {

// The console runs these when the lobby starts a login and after a logout.
class InitMobilePlatformAPICommand : public rt::Simple<Ref<BaseMobilePlatformDetails>> {
    void run(Ref<BaseMobilePlatformDetails> details) override;
};

class ResetMobilePlatformAPICommand : public rt::Simple<> {
    void run() override;
};

}  // namespace kelo

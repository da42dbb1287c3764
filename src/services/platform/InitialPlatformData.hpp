#pragma once
#include "services/platform/PlatformAPI.hpp"

namespace kelo {

struct InitialPlatformDataVO {
    Ref<Q9PlatformCurrentUserVO> user;
    PlatformFriends appUsers;
    ViralActions appRequests;
    String tokenForBusiness;
};

// Loads what a login needs from the platform, with all requests at the same time. sigComplete follows the last
// answer; what could not be loaded is empty.
class InitialPlatformDataService final : public rt::Service {
public:
    void requestInitialData(IPlatformAPI& api);

    rt::Signal<InitialPlatformDataVO> sigComplete;
    rt::Signal<Ref<Q9Error>> sigNonFatalError;

private:
    void answered(const Ref<Q9Error>& error);

    InitialPlatformDataVO _data;
    int _waiting = 0;
};

}  // namespace kelo

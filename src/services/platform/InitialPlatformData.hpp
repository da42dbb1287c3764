#pragma once
#include "services/platform/PlatformAPI.hpp"

namespace kelo {

struct InitialPlatformDataVO {
    Ref<Q9PlatformCurrentUserVO> user;
    PlatformFriends appUsers;
    ViralActions appRequests;
    String tokenForBusiness;
};

// Asks for all that a login needs at once, and ends with the last answer. What fails stays empty.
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

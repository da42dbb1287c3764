#include "services/platform/InitialPlatformData.hpp"

#include "common/logger/Log.hpp"

namespace kelo {

void InitialPlatformDataService::requestInitialData(IPlatformAPI& api) {
    _waiting = 3;  // first, since answers may come inside the calls
    _data.user = api.platformCurrentUser();
    api.getTokenForBusiness({this, [this](const String& token, const Ref<Q9Error>& error) {
                                 _data.tokenForBusiness = error ? String("") : token;
                                 answered(error);
                             }});
    api.getAppUserFriends({this, [this](const PlatformFriends& friends, const Ref<Q9Error>& error) {
                               _data.appUsers = friends;
                               answered(error);
                           }});
    api.getAppRequests({this, [this](const ViralActions& requests, const Ref<Q9Error>&) {
                            _data.appRequests = requests;
                            answered({});  // their error doesn't matter: the login works without them
                        }});
}

void InitialPlatformDataService::answered(const Ref<Q9Error>& error) {
    if (error) {
        logger<InitialPlatformDataService>().error(error->text());
        sigNonFatalError.dispatch(error);
    }
    if (--_waiting == 0) sigComplete.dispatch(_data);
}

}  // namespace kelo

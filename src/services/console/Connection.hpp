#pragma once
#include <map>
#include <optional>

#include "common/contracts/Device.hpp"
#include "common/contracts/Discovery.hpp"
#include "runtime/signal/Events.hpp"

// The one object that the console and the lobby share. Its functions answer at once; later news comes as events.
//
// THE SESSION, one state machine for both cores
//
//     signed out --- sign-in ---> signed in <--- renewal ---> renewing
//          ^                          |                          |
//          +---------- reset ---------+--------------------------+
//
// The console owns the session. Signing in (a RefreshSession request) and renewing (refreshSession()) run the same
// request to the servers, the discovery. Only one discovery runs at a time; a caller that asks for another one gets
// the outcome of the first. Each step of it has a time limit, so it always ends. It then sends, in this order: an
// "error" if a sign-in failed or the servers refused a renewal, SESSION_REFRESHED with the outcome, and the "complete"
// of each RefreshSession request. After a failure the old session stays until the next discovery.
//
// A renewal puts new bytes into the same SessionVO. So every holder of the object has the newest session, and a call
// can tell by the object which player it belongs to.
//
// resetSession() stops a running discovery, forgets the session and sends SESSION_RESET, which ends all calls of the
// player who has left. A logout calls it; so does the console when another player signs in without a logout.
//
// A CALL for a player is a ServiceDelegate, in the console as well as in the lobby. It ends exactly once:
//
//     answer                    The call ends.
//     call or answer lost       The call is sent again after a second, up to three attempts, or for eleven seconds if a
//                               login can't do without it. An attempt during which the app was in the background
//                               doesn't count, since the device may have cut the app off. The next one then waits for
//                               the player's return.
//     fault of the server       The same for a call of the discovery or lobby service. A call of the game service ends,
//                               since the server may have carried it out.
//     no answer in time, or     The call ends, since the server may have carried it out. If the app was in the background
//     a damaged one             meanwhile, a missing answer counts as a lost one.
//     session refused           The call waits for a renewal of the session and is then sent once more. A second
//                               refusal counts as its answer, and a failed renewal as a lost one. If the session has been
//                               renewed since the call was sent, it is sent again at once.
//     SESSION_RESET             The call ends, even if it is still in a queue.
//
// A spin is such a call. If it is lost for good, the player is told so and returns to the lobby. The app then asks
// the server for the player's coins, since only the server knows whether the spin has counted.
//
// A call that is sent again keeps its id, by which the server recognises it, so that nothing is paid twice. A call
// is never sent with the session of another player.

namespace kelo {

class Q9BaseRequest;
class Q9Error;
enum class Q9PlatformType;
struct BaseMobilePlatformDetails;
struct Q9PlatformCurrentUserVO;
struct Q9PlatformFriendVO;
struct Q9PlatformInvitableFriendVO;
struct Q9ViralActionVO;

struct Q9GameEvent : rt::Event {
    using Type = std::string_view;
    static constexpr Type COMPLETE = "complete";             // a request has ended; it is the event's target
    static constexpr Type ERROR = "error";                   // with the Q9Error
    static constexpr Type PLATFORM_READY = "platformReady";  // with the login's outcome, if it has one
    static constexpr Type PLATFORM_STATE_UPDATED = "platformStateUpdated";
    static constexpr Type EXTERNAL_NOTIFICATION = "externalNotification";  // with a Q9ExternalNotification
    static constexpr Type SESSION_REFRESHED = "sessionRefreshed", SESSION_RESET = "sessionReset";

    Q9GameEvent(std::string_view type, bool success, Value data = {})
        : Event(std::string(type)), success(success), data(std::move(data)) {}

    const bool success;
    const Value data;
};

class IQ9Connection : public rt::Object {
public:
    template <class T>
    using ById = std::map<std::string, Ref<T>>;
    using TextMap = std::map<std::string, std::string, std::less<>>;

    rt::Events events;  // Q9GameEvents

    // The app's settings and its server
    virtual const Value& externalParameters() const = 0;  // one map, shared by everybody
    virtual std::string serverProtocol() const = 0;       // with its "://"
    virtual std::string server() const = 0;
    virtual std::string protocol() const = 0;  // for addresses that have none
    virtual std::string version() const = 0;
    virtual std::string platformApplicationURL() const = 0;
    virtual std::string rootAssetAddress() const = 0;

    // The session, and what came with it; none or empty while nobody is signed in
    virtual Ref<SessionVO> session() const = 0;
    virtual void refreshSession() = 0;
    virtual bool isNewUser() const = 0;
    virtual Ref<LocaleVO> locale() const = 0;
    virtual std::string defaultLanguage() const = 0;  // nothing in the app asks for it yet
    virtual std::string region() const = 0;
    virtual std::string hostName() const = 0;
    virtual void setHostName(std::string hostName) = 0;
    virtual const TextMap& assetURLs() const = 0;

    // The platform by which the player signed in
    virtual bool isPlatformReady() const = 0;
    virtual bool platformDiscoveryFailed() const = 0;  // some of the data below could not be loaded
    virtual std::optional<Q9PlatformType> platformType() const = 0;
    virtual std::optional<Q9PaymentPlatform> paymentPlatform() const = 0;
    virtual String platformName() const = 0;  // nothing in the app asks for it yet
    virtual String applicationId() const = 0;
    virtual Ref<Q9PlatformCurrentUserVO> currentUser() const = 0;
    virtual List<Q9PlatformFriendVO> platformGetAppUserFriends() const = 0;
    virtual ById<Q9PlatformFriendVO> platformGetAppUserFriendsById() const = 0;
    virtual List<Q9PlatformInvitableFriendVO> platformGetNonAppUserFriends() const = 0;
    virtual ById<Q9PlatformInvitableFriendVO> platformGetNonAppUserFriendsById() const = 0;
    virtual List<Q9ViralActionVO> platformGetAppRequests() const = 0;
    virtual void refreshGetAppRequests() = 0;  // nothing in the app calls it yet
    virtual void platformDeleteAppRequestIds(const std::vector<std::string>& ids) = 0;

    virtual void invokeRequest(Ref<Q9BaseRequest> request) = 0;  // the request ends with its event "complete"

    // For a page that hosts the game. Nothing in the app calls these yet.
    virtual void onGameReady() = 0;
    virtual void setBootstrapProgress(int percent) = 0;
    virtual void setLoadingStatusMessage(const std::string& text) = 0;
};

class IQ9MobileConnection : public IQ9Connection {
public:
    // Ends with PLATFORM_READY.
    virtual void initialisePlatformAPI(Ref<BaseMobilePlatformDetails> details) = 0;
    virtual void resetPlatformAPI() = 0;
    virtual void resetSession() = 0;
};

}  // namespace kelo

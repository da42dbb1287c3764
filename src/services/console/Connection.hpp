#pragma once
#include <map>
#include <optional>

#include "common/contracts/Device.hpp"
#include "common/contracts/Discovery.hpp"
#include "runtime/signal/Events.hpp"

// The one object that the console and the lobby share: questions are answered at once, news comes as events.
//
// THE SESSION, one state machine for both cores
//
//     signed out --- sign-in ---> signed in <--- renewal ---> renewing
//          ^                          |                          |
//          +---------- reset ---------+--------------------------+
//
// The console owns the session. Signing in (a RefreshSession request) and renewing (refreshSession()) are the same
// discovery, and one runs at a time: whoever asks meanwhile joins it. It always ends, since every wait in it is
// bounded, and its end is told once to everybody, in this order: an "error" if it failed, SESSION_REFRESHED with the
// outcome, the "complete" of each RefreshSession request. After a failure the old session stays, until somebody asks
// again. A renewal changes what the session holds, not the object: whoever keeps it always has the newest, and calls tell
// by it whose they are.
//
// resetSession() ends a discovery that runs, forgets the session and tells SESSION_RESET. A logout calls it; the
// console does too when another player signs in without one. What was made in a player's name ends there.
//
// A CALL in a player's name is a ServiceDelegate, whichever core makes it. It ends exactly once:
//
//     an answer               ends it
//     lost, call or answer    is sent again after a second, three times in all
//     a fault of the server   likewise, in a call of the discovery or of the console's lobby service. It ends a call
//                             of the game service, which may have carried it out
//     silence                 ends it, and so does a damaged answer: the server may have carried it out
//     a refused session       parks it. The first one parked asks for the renewal, after which each is sent again,
//                             once: a second refusal is its answer. A renewal that fails ends them all. What was sent
//                             before a renewal that is over by now goes again at once.
//     SESSION_RESET           ends it in every state, also where it queues
//
// A spin is such a call. If it is lost for good, the player is told so and comes back to the lobby, which asks for the
// balance: the spin has counted or it hasn't, as the server has it.
//
// Repeats keep the call's id, by which the server knows them, so that nothing is paid twice. A call is never sent in the
// name of who comes next.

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
    static constexpr Type COMPLETE = "complete";             // of a request, its target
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
    virtual std::string protocol() const = 0;  // of addresses that come without one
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
    virtual bool platformDiscoveryFailed() const = 0;  // in parts: some of the data below is missing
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

    virtual void invokeRequest(Ref<Q9BaseRequest> request) = 0;  // ends with its "complete"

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

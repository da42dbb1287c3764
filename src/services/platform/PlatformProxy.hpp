#pragma once
#include "services/platform/InitialPlatformData.hpp"

// The console's side of a login: the platform's API, and what it knows about the player and the player's friends.

namespace kelo {

struct NotesPlatform {  // notifications of the console's core
    static constexpr rt::Note<Ref<BaseMobilePlatformDetails>> INITIALISE_PLATFORM_API{
        "NotesMobileConsole::INITIALISE_PLATFORM_API"};
    static constexpr rt::Note<> RESET_PLATFORM_API{"NotesMobileConsole::RESET_PLATFORM_API"};
    static constexpr rt::Note<Ref<rt::Object>> PLATFORM_READY{"PLATFORM_READY"};      // the API's outcome
    static constexpr rt::Note<Ref<Q9Error>> PLATFORM_ERROR{"SNErr"};                  // the login has failed
    static constexpr rt::Note<Value> PLATFORM_STATE_UPDATE{"PLATFORM_STATE_UPDATE"};  // the launch data
};

template <class T>
std::map<std::string, Ref<T>> byPlatformProfileId(const List<T>& people) {
    std::map<std::string, Ref<T>> result;
    for (const Ref<T>& each : people) result[each->platformProfileId] = each;
    return result;
}

namespace console {

class PlatformProxy : public rt::Proxy {
public:
    static constexpr std::string_view NAME = "PlatformProxy";
    explicit PlatformProxy(Value configuration) : configuration(std::move(configuration)) {}

    Value configuration;  // the same map as ConfigurationProxy::externalParameters

    void initialise(Ref<IPlatformAPI> api);  // ends with PLATFORM_READY or PLATFORM_ERROR
    void reset();

    // These call `done` once, at the latest when the player logs out. A refresh has no answer: it replaces the list
    // below, or leaves it as it is when there is an error.
    using Answered = IPlatformAPI::Done<Value>;
    void refreshAppUserFriends(Answered done);
    void refreshNonAppUserFriends(const std::vector<std::string>& excludedIds, Answered done);
    void refreshAppRequests(Answered done);
    template <class Dialog>
    void openDialog(const Dialog& dialog, Answered done) {
        _api->openDialog(dialog, untilLogout(std::move(done)));
    }
    void callGraph(const FacebookGraphRequest& call, Answered done) {
        _api->callGraph(call, untilLogout(std::move(done)));
    }
    void refreshPlatformState(const Value& launchData);

    const Ref<IPlatformAPI>& api() const { return _api; }
    bool isReady() const { return _isReady; }
    bool platformDiscoveryFailed() const { return _lacksPlayers || _lacksOthers; }  // friends may be missing
    const Ref<Q9PlatformCurrentUserVO>& currentUser() const { return _currentUser; }
    const PlatformFriends& getAppUserFriends() const { return _appUsers; }
    auto getAppUserFriendsById() const { return byPlatformProfileId(_appUsers); }
    const InvitableFriends& getNonAppUserFriends() const { return _invitableFriends; }
    auto getNonAppUserFriendsById() const { return byPlatformProfileId(_invitableFriends); }
    const ViralActions& appRequests() const { return _appRequests; }

private:
    template <class F>
    auto whileCurrent(F take);
    Answered untilLogout(Answered done);
    template <class T>
    auto refreshed(List<T>& list, Answered done, bool* isLacking = nullptr);
    void leave();
    void requestInitialData();
    void setRequiredPlatformData(const InitialPlatformDataVO& data);

    Ref<IPlatformAPI> _api, _nextApi;    // the next one signs in, and takes over when it is ready
    int _login = 0;                      // the number of the current login
    std::map<int, Answered> _questions;  // callbacks that wait for an answer, by number
    int _lastQuestion = 0;
    bool _isReady = false;
    bool _lacksPlayers = false, _lacksOthers = false;  // the latest load of these friends has failed
    Ref<Q9PlatformCurrentUserVO> _currentUser;
    PlatformFriends _appUsers;
    InvitableFriends _invitableFriends;
    ViralActions _appRequests;
};

}  // namespace console

}  // namespace kelo

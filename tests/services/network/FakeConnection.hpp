#pragma once
#include "services/console/Connection.hpp"
#include "services/console/Request.hpp"
#include "services/platform/PlatformRecords.hpp"
#include "services/platform/PlatformType.hpp"

namespace kelo {

// Stands in for the console in tests. It records the requests, and doesn't answer them by itself.
struct FakeConnection : IQ9MobileConnection {
    void signIn() {
        player = rt::make<SessionVO>();
        tell(Q9GameEvent::SESSION_REFRESHED, true);
    }
    void signOut() {
        player = nullptr;
        tell(Q9GameEvent::SESSION_RESET, true);
    }
    void tell(std::string_view type, bool success) { events.dispatch(*rt::make<Q9GameEvent>(type, success)); }

    Value parameters = Value::map();
    TextMap addresses;
    Ref<SessionVO> player;
    Ref<LocaleVO> place;
    Ref<Q9PlatformCurrentUserVO> user = rt::make<Q9PlatformCurrentUserVO>();
    std::optional<Q9PlatformType> login;
    int refreshes = 0;
    std::vector<Ref<Q9BaseRequest>> requests;

    const Value& externalParameters() const override { return parameters; }
    std::string serverProtocol() const override { return "https://"; }
    std::string server() const override { return "server"; }
    std::string protocol() const override { return "https"; }
    std::string version() const override { return {}; }
    std::string platformApplicationURL() const override { return {}; }
    std::string rootAssetAddress() const override { return {}; }
    Ref<SessionVO> session() const override { return player; }
    void refreshSession() override { ++refreshes; }
    bool isNewUser() const override { return false; }
    Ref<LocaleVO> locale() const override { return place; }
    std::string defaultLanguage() const override { return {}; }
    std::string region() const override { return {}; }
    std::string hostName() const override { return {}; }
    void setHostName(std::string) override {}
    const TextMap& assetURLs() const override { return addresses; }
    bool isPlatformReady() const override { return false; }
    bool platformDiscoveryFailed() const override { return false; }
    std::optional<Q9PlatformType> platformType() const override { return login; }
    std::optional<Q9PaymentPlatform> paymentPlatform() const override { return {}; }
    String platformName() const override { return {}; }
    String applicationId() const override { return "app"; }
    Ref<Q9PlatformCurrentUserVO> currentUser() const override { return user; }
    List<Q9PlatformFriendVO> platformGetAppUserFriends() const override { return {}; }
    ById<Q9PlatformFriendVO> platformGetAppUserFriendsById() const override { return {}; }
    List<Q9PlatformInvitableFriendVO> platformGetNonAppUserFriends() const override { return {}; }
    ById<Q9PlatformInvitableFriendVO> platformGetNonAppUserFriendsById() const override { return {}; }
    List<Q9ViralActionVO> platformGetAppRequests() const override { return {}; }
    void refreshGetAppRequests() override {}
    void platformDeleteAppRequestIds(const std::vector<std::string>&) override {}
    void invokeRequest(Ref<Q9BaseRequest> request) override { requests.push_back(std::move(request)); }
    void onGameReady() override {}
    void setBootstrapProgress(int) override {}
    void setLoadingStatusMessage(const std::string&) override {}
    void initialisePlatformAPI(Ref<BaseMobilePlatformDetails>) override {}
    void resetPlatformAPI() override {}
    void resetSession() override { signOut(); }
};

}  // namespace kelo

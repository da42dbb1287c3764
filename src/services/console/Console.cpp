#include "services/console/Console.hpp"

#include "common/contracts/Contracts.hpp"
#include "common/logger/Log.hpp"
#include "services/console/Analytics.hpp"
#include "services/console/Configuration.hpp"
#include "services/console/Discovery.hpp"
#include "services/console/HostPage.hpp"
#include "services/platform/PlatformProxy.hpp"
#include "services/platform/Register.hpp"

namespace kelo::console {

using rt::make;

namespace {

// The connection as the lobby sees it. The console's proxies give the answers.
class Q9MobileConnection final : public IQ9MobileConnection {
public:
    explicit Q9MobileConnection(rt::Core& console) : _console(&console) {}

    const Value& externalParameters() const override { return settings().externalParameters; }
    std::string serverProtocol() const override { return settings().serverProtocol(); }
    std::string server() const override { return settings().server(); }
    std::string protocol() const override { return settings().protocol(); }
    std::string version() const override { return settings().version(); }
    std::string platformApplicationURL() const override { return settings().appAddress(); }
    std::string rootAssetAddress() const override { return settings().rootAssetAddress(); }

    Ref<SessionVO> session() const override { return discovery().result().Session; }
    void refreshSession() override { discovery().refreshSession(); }
    bool isNewUser() const override { return discovery().result().IsNewUserProfile; }
    Ref<LocaleVO> locale() const override { return discovery().result().Locale; }
    std::string defaultLanguage() const override {
        return textOr(discovery().result().DefaultLanguage, "EN");
    }
    std::string region() const override { return textOr(discovery().result().DefaultRegion, "00"); }
    std::string hostName() const override { return discovery().result().HostName; }
    void setHostName(std::string hostName) override { discovery().setHostName(std::move(hostName)); }
    const TextMap& assetURLs() const override { return discovery().assetURLs(); }

    bool isPlatformReady() const override { return platform().isReady(); }
    bool platformDiscoveryFailed() const override { return platform().platformDiscoveryFailed(); }
    std::optional<Q9PlatformType> platformType() const override {
        return detail(&BaseMobilePlatformDetails::platformType);
    }
    std::optional<Q9PaymentPlatform> paymentPlatform() const override {
        return detail(&BaseMobilePlatformDetails::paymentPlatform);
    }
    String platformName() const override {
        auto type = platformType();
        return type ? String(nameOf(*type)) : String();
    }
    String applicationId() const override { return detail(&BaseMobilePlatformDetails::applicationId); }
    Ref<Q9PlatformCurrentUserVO> currentUser() const override { return platform().currentUser(); }
    List<Q9PlatformFriendVO> platformGetAppUserFriends() const override {
        return platform().getAppUserFriends();
    }
    ById<Q9PlatformFriendVO> platformGetAppUserFriendsById() const override {
        return platform().getAppUserFriendsById();
    }
    List<Q9PlatformInvitableFriendVO> platformGetNonAppUserFriends() const override {
        return platform().getNonAppUserFriends();
    }
    ById<Q9PlatformInvitableFriendVO> platformGetNonAppUserFriendsById() const override {
        return platform().getNonAppUserFriendsById();
    }
    List<Q9ViralActionVO> platformGetAppRequests() const override { return platform().appRequests(); }
    void refreshGetAppRequests() override { platform().refreshPlatformState(Value::map()); }
    void platformDeleteAppRequestIds(const std::vector<std::string>& ids) override {
        if (auto& api = platform().api()) api->deleteAppRequestIds(ids);
    }

    void invokeRequest(Ref<Q9BaseRequest> request) override { request->invoke(*_console); }

    void onGameReady() override {
        if (auto* page = _console->find<ExternalNotificationProxy>()) page->gameIsReady();
        _console->proxy<AnalyticsProxy>().trackConsoleStart("GAME_READY");
    }
    void setBootstrapProgress(int percent) override {
        if (auto* page = _console->find<LoadingProgressProxy>()) page->setGameBootstrapProgress(percent);
    }
    void setLoadingStatusMessage(const std::string& text) override {
        _console->send(NotesLoadingProgress::SET_LOADING_STATUS_MESSAGE, text);
    }

    void initialisePlatformAPI(Ref<BaseMobilePlatformDetails> details) override {
        _console->send(NotesPlatform::INITIALISE_PLATFORM_API, details);
    }
    void resetPlatformAPI() override { _console->send(NotesPlatform::RESET_PLATFORM_API); }
    void resetSession() override { discovery().resetSession(); }

private:
    ConfigurationProxy& settings() const { return _console->proxy<ConfigurationProxy>(); }
    DiscoveryServiceProxy& discovery() const { return _console->proxy<DiscoveryServiceProxy>(); }
    PlatformProxy& platform() const { return _console->proxy<PlatformProxy>(); }
    template <class T>
    T detail(T BaseMobilePlatformDetails::*field) const {  // of the login, if there is one
        auto& api = platform().api();
        return api ? (*api->platformDetails).*field : T();
    }
    static std::string textOr(const String& text, const char* byDefault) {
        return text.empty() ? byDefault : text;
    }

    const Ref<rt::Core> _console;
};

// Turns the console's notifications into events of the connection.
class CommunicationMediator final : public rt::Mediator {
public:
    explicit CommunicationMediator(Ref<IQ9Connection> connection)
        : Mediator("CommunicationMediator"), _connection(std::move(connection)) {
        on(NotesPlatform::PLATFORM_READY, &CommunicationMediator::platformReady);
        on(NotesPlatform::PLATFORM_STATE_UPDATE, &CommunicationMediator::platformStateUpdated);
        on(NotesPlatform::PLATFORM_ERROR, &CommunicationMediator::failed);
        on(ExternalNotificationProxy::RELAY_EXTERNAL_NOTIFICATION, &CommunicationMediator::pageNotified);
        on(NotesConsole::CONSOLE_ERROR, &CommunicationMediator::failed);
        on(NotesConsole::Q9_SESSION_REFRESHED, &CommunicationMediator::sessionRefreshed);
        on(NotesConsole::SESSION_RESET, &CommunicationMediator::sessionReset);
    }

private:
    void platformReady(const Ref<rt::Object>& outcome) { tell(Q9GameEvent::PLATFORM_READY, true, outcome); }
    void platformStateUpdated(const Value& data) { tell(Q9GameEvent::PLATFORM_STATE_UPDATED, true, data); }
    void pageNotified(const Ref<Q9ExternalNotification>& notification) {
        tell(Q9GameEvent::EXTERNAL_NOTIFICATION, true, notification);
    }
    void sessionRefreshed(bool success) { tell(Q9GameEvent::SESSION_REFRESHED, success); }
    void sessionReset() { tell(Q9GameEvent::SESSION_RESET, true); }
    void failed(const Ref<Q9Error>& error) {
        logger<CommunicationMediator>().error(error->toString());
        tell(Q9GameEvent::ERROR, false, error);
    }
    void tell(std::string_view type, bool success, Value data = {}) {
        _connection->events.dispatch(*make<Q9GameEvent>(type, success, std::move(data)));
    }

    const Ref<IQ9Connection> _connection;
};

}  // namespace

rt::Core& core() {
    return rt::Core::get("kelo_console_mvc_core");
}

Ref<IQ9MobileConnection> start(const Value& parameters) {
    describeContracts();
    registerPlatform(core());
    core().bind<TrackViralActionClickedCommand>(NotesPlatform::PLATFORM_STATE_UPDATE);

    auto connection = make<Q9MobileConnection>(core());
    auto lobbyService = make<rt::Remoting>();
    core().add(make<CommunicationMediator>(connection));
    core().add(make<ConfigurationProxy>(parameters));
    core().add(make<PlatformProxy>(parameters));
    core().add(make<DiscoveryServiceProxy>(lobbyService));
    core().add(make<LobbyServiceProxy>(lobbyService, connection));
    core().add(make<AnalyticsProxy>(lobbyService, connection));
    core().proxy<AnalyticsProxy>().trackConsoleStart("INITIALISED");
    return connection;
}

}  // namespace kelo::console

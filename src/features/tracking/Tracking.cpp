#include "features/tracking/Tracking.hpp"

#include "common/notes/ApplicationNotes.hpp"
#include "common/notes/LobbyNotes.hpp"
#include "common/notes/PlayerNotes.hpp"
#include "common/notes/SocialNotes.hpp"
#include "features/Register.hpp"
#include "features/slot/ActiveSlotModuleProxy.hpp"
#include "model/app/DeviceProxy.hpp"
#include "model/app/LaunchInfo.hpp"
#include "model/offers/OfferLoads.hpp"
#include "services/console/Analytics.hpp"
#include "services/console/ConsoleProxy.hpp"
#include "services/console/LobbyRequests.hpp"
#include "services/native/GoogleAnalytics.hpp"
#include "services/native/ToolsExtProxy.hpp"
#include "shell/screen/GameScreen.hpp"

namespace kelo {

// ---- Screens

void StartTrackingCommand::run() {
    core().proxy<GoogleAnalyticsExtProxy>().start();
    send(NotesGoogleAnalytics::TRACK_SCREEN_VIEW, {});
}

void DeactivateTrackingCommand::run() {
    core().proxy<GoogleAnalyticsExtProxy>().stop();
}

namespace {

class TrackScreenViewCommand : public rt::Simple<std::optional<std::string>> {
    void run(std::optional<std::string> screen) override {
        if (core().proxy<DeviceProxy>().os == DeviceOS::IOS) return;
        core().proxy<GoogleAnalyticsExtProxy>().sendScreenView(screen.value_or(shownScreen()));
    }
    std::string shownScreen() const {
        if (core().mediator(SlotsMediatorName::PAYMENTS_VIEW)) return "Payments";
        const auto& slots = core().proxy<MobileActiveSlotModuleProxy>();
        if (slots.isActiveSlot())
            return (slots.performedHandshake() ? "Playing [" : "Loading [") + slots.activeSlot()->id() + "]";
        switch (core().proxy<ViewStateProxy>().gameState()) {
            case GameState::STARTUP: return "Startup";
            case GameState::LOGIN: return "Login";
            default: return "Lobby";
        }
    }
};

// ---- Events

class TrackKeloAnalyticsCommand : public rt::Simple<Ref<rt::Object>> {
    void run(Ref<rt::Object> request) override {
        core().proxy<ConsoleProxy>().invokeRequest(rt::make<Q9BaseTrackingRequest>(request));
    }
};

// Reports each milestone of the start once per run.
class StartupTrackingMediator final : public rt::Mediator {
public:
    StartupTrackingMediator() : Mediator("StartupTrackingMediator") {
        follow(NotesApplication::BOOTSTRAP_APPLICATION, "BOOTSTRAP_APPLICATION");
        follow(NotesApplication::PLAYER_PROFILE_LOADED, "PLAYER_PROFILE_LOADED");
        follow(NotesMetaData::PROCESS_UPDATED_METADATA, "META_DATA_LOADED");
        follow(NotesPaymentsData::PAYMENTS_DATA_LOADED, "PAYMENTS_DATA_LOADED");
        follow(NotesVip::UPDATE_VIP_TIER_VIEWS, "VIP_DATA_LOADED");
        follow(NotesApplication::BOOTSTRAP_COMPLETE, "BOOTSTRAP_COMPLETE");
        follow(NotesLobbyView::BUILD_VIEW_START, "BUILD_LOBBY_START");
        follow(NotesLobbyView::BUILD_VIEW_END, "BUILD_LOBBY_END");
        follow(NotesLobby::SLOT_ICON_SELECTED, "SLOT_SELECTED");
    }

private:
    template <class B>
    void follow(const rt::Note<B>& note, const char* action) {
        on(note, &StartupTrackingMediator::reached);
        _ahead[note.name] = action;
    }
    void reached(const rt::Notification& milestone) {
        auto found = _ahead.extract(milestone.name);
        if (!found) return;
        auto request = rt::make<TrackEventRequest>();
        request->Event = newTrackedEvent("ANDROID_STARTUP", found.mapped());
        send(NotesKeloAnalytics::TRACK_ANALYTICS_EVENT, request);
    }

    std::map<std::string_view, const char*> _ahead;
};

}  // namespace

// ---- Links

void TrackLaunchInfoCommand::run() {
    auto& device = core().proxy<DeviceProxy>();
    const auto& tools = core().proxy<ToolsExtProxy>().tools;
    auto request = rt::make<AdvertisingLaunchRequest>();
    request->DeviceId = tools->getUUID();
    request->DeviceBrand = tools->getDeviceManufacturer();
    request->DeviceModel = tools->getDeviceModel();
    request->AdvertizerId = device.advertiserInfo ? device.advertiserInfo->id : request->DeviceId;
    request->AdTrackingDisabled = device.advertiserInfo && device.advertiserInfo->isLimitedAdTrackingEnabled;
    request->ReferralUrl = core().proxy<LaunchInfoProxy>().getTuneAdvertiserLaunchInfo();

    const IQ9Connection& connection = *core().proxy<ConsoleProxy>().console;
    auto service = rt::make<rt::Remoting>();
    service->connect(connection.serverProtocol() + connection.server() + "/Lobby/amf");
    const char* operation = device.paymentPlatform == Q9PaymentPlatform::AMAZON_APP_STORE
                                ? "AdvertisingLaunchAndroidAmazon"
                                : "AdvertisingLaunchAndroidGoogle";
    rt::make<ServiceDelegate>(operation, request)->send(service);
}

namespace {

class TrackTuneAdvertisingInviteCommand : public rt::Simple<> {
    void run() override { core().proxy<ConsoleProxy>().invokeRequest(rt::make<AdvertisingInvite>()); }
};
class TrackTuneAdvertisingShareCommand : public rt::Simple<> {
    void run() override { core().proxy<ConsoleProxy>().invokeRequest(rt::make<AdvertisingShare>()); }
};

}  // namespace

void registerTracking(rt::Core& core) {
    core.bind<TrackTuneAdvertisingInviteCommand>(NotesTune::TRACK_ADVERTISING_INVITE);
    core.bind<TrackTuneAdvertisingShareCommand>(NotesTune::TRACK_ADVERTISING_SHARE);
    core.bind<TrackScreenViewCommand>(NotesGoogleAnalytics::TRACK_SCREEN_VIEW);
    core.bind<TrackKeloAnalyticsCommand>(NotesKeloAnalytics::TRACK_ANALYTICS_EVENT);
    core.add(rt::make<StartupTrackingMediator>());
}

}  // namespace kelo

#include "main/Start.hpp"

#include "common/logger/Log.hpp"
#include "common/notes/ApplicationNotes.hpp"
#include "desktop/Desktop.hpp"
#include "features/account/AccountProxy.hpp"
#include "features/advertising/Advertising.hpp"
#include "features/gifts/Gifts.hpp"
#include "features/lobby/LobbyItems.hpp"
#include "features/lobby/LobbyPictures.hpp"
#include "features/lobby/screen/Tutorial.hpp"
#include "features/payments/ProcessedPurchases.hpp"
#include "features/payments/StorePurchase.hpp"
#include "features/posts/OpenGifts.hpp"
#include "features/Register.hpp"
#include "features/slot/ActiveSlotModuleProxy.hpp"
#include "features/slot/SlotLoading.hpp"
#include "features/slot/SlotTranslation.hpp"
#include "features/tracking/Tracking.hpp"
#include "main/AppVersion.hpp"
#include "main/ConfigurationFile.hpp"
#include "main/Register.hpp"
#include "model/app/ApplicationStatus.hpp"
#include "model/app/CachedData.hpp"
#include "model/app/DeviceProxy.hpp"
#include "model/app/Features.hpp"
#include "model/app/LaunchInfo.hpp"
#include "model/awards/Achievements.hpp"
#include "model/awards/BonusAllocation.hpp"
#include "model/awards/Leaderboards.hpp"
#include "model/locale/LocaleProxy.hpp"
#include "model/machines/MetaDataProxy.hpp"
#include "model/machines/SlotLoads.hpp"
#include "model/machines/Slots.hpp"
#include "model/offers/MOTD.hpp"
#include "model/offers/OfferLoads.hpp"
#include "model/player/Balance.hpp"
#include "model/player/GameSpecification.hpp"
#include "model/player/LevelProgress.hpp"
#include "model/player/PlayerProfileProxy.hpp"
#include "model/player/VipProxy.hpp"
#include "model/Register.hpp"
#include "runtime/display/Fonts.hpp"
#include "runtime/display/Stage.hpp"
#include "runtime/file/Folders.hpp"
#include "services/console/Console.hpp"
#include "services/console/ConsoleProxy.hpp"
#include "services/native/BillingExtProxy.hpp"
#include "services/native/FacebookInterface.hpp"
#include "services/native/GoogleAnalytics.hpp"
#include "services/native/HockeyAppInterface.hpp"
#include "services/native/PushNotifications.hpp"
#include "services/native/Register.hpp"
#include "services/native/WebServerInterface.hpp"
#include "services/network/AMFServiceProxy.hpp"
#include "services/network/CookiesProxy.hpp"
#include "services/network/MobileSessionProxy.hpp"
#include "services/network/RemoteLogger.hpp"
#include "shell/growl/GrowlProxy.hpp"
#include "shell/overlay/OverlayProxy.hpp"
#include "shell/Register.hpp"
#include "shell/screen/GpuProxy.hpp"
#include "shell/screen/StartupItems.hpp"
#include "shell/screen/ViewState.hpp"
#include "shell/skin/Splash.hpp"
#include "shell/sound/Sounds.hpp"
#include "shell/widgets/Pictures.hpp"

namespace kelo {

namespace {

// Creates the proxies that keep nothing but what belongs to the player who is signed in. Each player gets new ones, so
// they need no reset.
class PlayersProxies final : public rt::Proxy {
public:
    static constexpr std::string_view NAME = "PlayersProxies";

private:
    void onRegister() override {
        core().proxy<ConsoleProxy>().console->events.add(Q9GameEvent::SESSION_RESET, this,
                                                         &PlayersProxies::playerLeft);
        create();
    }
    void playerLeft(Q9GameEvent&) { create(); }
    void create() {
        using rt::make;
        core().add(make<PendingDirectGiftsProxy>());
        core().add(make<DirectGiftStatusProxy>());
        core().add(make<SlotsProxy>());
        core().add(make<LobbyIconsProxy>());
        core().add(make<TutorialProxy>());
        core().add(make<MOTDProxy>());
        core().add(make<PaymentsProxy>());
        core().add(make<PurchaseSearch>(core().find<PurchaseSearch>()));
        core().add(make<LeaderboardProxy>());
    }
};

// The order matters: some proxies fetch an earlier one when they are registered.
void addProxies(rt::Core& core, const Ref<IQ9MobileConnection>& connection) {
    using rt::make;
    core.add(make<DeviceProxy>());
    core.add(make<GpuProxy>());
    core.add(make<ApplicationStatusProxy>());
    core.add(make<ConsoleProxy>(connection));
    core.add(make<ToolsExtProxy>());
    core.add(make<FacebookExtProxy>(connection->externalParameters()["debug"].toText() == "true"));
    core.add(make<BillingExtProxy>());
    core.add(make<GoogleAnalyticsExtProxy>());
    core.add(make<HockeyAppExtProxy>());
    core.add(make<StartUpProcedureProxy>());
    core.add(make<PushNotificationsProxy>());
    core.add(make<MobileCachedDataProxy>());
    core.add(make<HollinLoginProxy>());
    core.add(make<AMFServiceProxy>(connection));
    core.add(make<mvcplugins::PlatformProxy>(connection));
    core.add(make<MobileSessionProxy>(connection));
    core.add(make<SoundManagerProxy>());
    core.add(make<PlayerProfileProxy>());
    core.add(make<MobileGameSpecificationProxy>());
    core.add(make<LevelProgressProxy>());
    core.add(make<AppVersionProxy>(core.proxy<MobileSessionProxy>().appVersion));
    core.add(make<ViewStateProxy>());
    core.add(make<LocaleProxy>());
    core.add(make<CookiesProxy>(connection));
    core.add(make<BalanceProxy>());
    core.add(make<StorePrices>());
    core.add(make<PurchaseProxy>());
    core.add(make<MetaDataProxy>());
    core.add(make<BonusAllocationProxy>());
    core.add(make<VipProxy>());
    core.add(make<CacheableLoadManagerProxy>());
    core.add(make<Pictures>());
    core.add(make<WebServerExtProxy>());
    core.add(make<WebPackagesProxy>());
    core.add(make<SlotLoadManagerProxy>());
    core.add(make<LobbyPicturesProxy>());
    core.add(make<TranslationLoadManager>());
    core.add(make<MobileActiveSlotModuleProxy>());
    core.add(make<MobileActiveSlotLoadingProxy>());
    core.add(make<LaunchInfoProxy>());
    core.add(make<AdvertisersProxy>());
    core.add(make<FeaturesProxy>());
    core.add(make<OverlayProxy>());
    core.add(make<GrowlProxy>());
    core.add(make<AchievementsProxy>());
    core.add(make<OpenGiftProxy>());
    core.add(make<PlayersProxies>());
}

}  // namespace

rt::Core& lobby() {
    return rt::Core::get("SlotsMobileFacade");
}

void startApp(const rt::Value& settings) {
    rt::stage().setClearColour(ColorId::BRISA_RED);  // until there is a background
    rt::fonts().load(rt::folders().install / "fonts");
    initLogger(console::core(), settings);
    Ref<IQ9MobileConnection> connection = console::start(settings);
    rt::Core& core = lobby();
    for (auto bind :
         {registerNative,   registerModel,    registerScreen,       registerOverlay, registerGrowl,
          registerProfile,  registerPayments, registerStore,        registerBonus,   registerDailySpin,
          registerVip,      registerComps,    registerLobby,        registerWelcome, registerLevelUp,
          registerSlot,     registerLogin,    registerAccount,      registerSocial,  registerGifts,
          registerSettings, registerMessages, registerAchievements, registerPosts,   registerLeaderboards,
          registerSounds,   registerTracking, registerMain})
        bind(core);
    addProxies(core, connection);
    core.send(NotesApplication::START_UP);
}

void endApp() {
    for (rt::Core* core : {&lobby(), &console::core()}) core->close();
    Log::destroy();
}

int runApp(Desktop& desktop, bool isDebug) {
    try {
        rt::Value settings = readConfiguration(desktop.folders.install);
        if (isDebug)
            for (const char* key : {"debug", "debugLoggingPanel"}) settings.set(key, "true");
        if (settings["debug"].text() == "true")
            // Turns off the device's own log: the terminal shows every line already.
            desktop.extensions.tools->answer("log");
        startApp(settings);
    } catch (const std::exception& error) { desktop.app->giveUp(error.what()); }
    desktop.loop.run();
    endApp();
    return desktop.app->hasFailed();
}

}  // namespace kelo

#include "app/main/Lobby.hpp"

#include "app/ApplicationStatus.hpp"
#include "app/CachedData.hpp"
#include "app/DeviceProxy.hpp"
#include "app/Features.hpp"
#include "app/GpuProxy.hpp"
#include "app/LaunchInfo.hpp"
#include "app/main/Configuration.hpp"
#include "app/main/Machine.hpp"
#include "app/main/Shell.hpp"
#include "app/notifications/ApplicationNotes.hpp"
#include "app/Register.hpp"
#include "app/StartupItems.hpp"
#include "app/ViewState.hpp"
#include "bootstrap/AppVersion.hpp"
#include "bootstrap/Register.hpp"
#include "console/Console.hpp"
#include "console/ConsoleProxy.hpp"
#include "growl/GrowlProxy.hpp"
#include "growl/Register.hpp"
#include "lobby/Screens.hpp"
#include "locale/LocaleProxy.hpp"
#include "logger/Log.hpp"
#include "login/Register.hpp"
#include "native/BillingExtProxy.hpp"
#include "native/FacebookInterface.hpp"
#include "native/GoogleAnalytics.hpp"
#include "native/HockeyAppInterface.hpp"
#include "native/PushNotifications.hpp"
#include "native/Register.hpp"
#include "overlay/OverlayProxy.hpp"
#include "overlay/Register.hpp"
#include "profile/Balance.hpp"
#include "profile/GameSpecification.hpp"
#include "profile/LevelProgress.hpp"
#include "profile/PlayerProfileProxy.hpp"
#include "profile/Register.hpp"
#include "runtime/display/Fonts.hpp"
#include "runtime/display/Stage.hpp"
#include "runtime/file/Folders.hpp"
#include "service/AMFServiceProxy.hpp"
#include "service/CookiesProxy.hpp"
#include "service/MobileSessionProxy.hpp"
#include "service/RemoteLogger.hpp"
#include "skin/Splash.hpp"
#include "sound/Sounds.hpp"
#include "tracking/Tracking.hpp"

namespace kelo {

namespace {

// In this order, since some fetch an earlier one when they are registered.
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
    core.add(make<AMFServiceProxy>(connection));
    core.add(make<mvcplugins::PlatformProxy>(connection));
    core.add(make<MobileSessionProxy>(connection));
    core.add(make<PlayerProfileProxy>());
    core.add(make<MobileGameSpecificationProxy>());
    core.add(make<LevelProgressProxy>());
    core.add(make<AppVersionProxy>(core.proxy<MobileSessionProxy>().appVersion));
    core.add(make<ViewStateProxy>());
    core.add(make<LocaleProxy>());
    core.add(make<CookiesProxy>(connection));
    core.add(make<BalanceProxy>());
    core.add(make<LaunchInfoProxy>());
    core.add(make<FeaturesProxy>());
    core.add(make<OverlayProxy>());
    core.add(make<GrowlProxy>());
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
         {registerNative, registerApp, registerOverlay, registerGrowl, registerProfile, registerLobby,
          registerLogin, registerSounds, registerTracking, registerBootstrap, registerShell})
        bind(core);
    addProxies(core, connection);
    core.send(NotesApplication::START_UP);
}

void endApp() {
    for (rt::Core* core : {&lobby(), &console::core()}) core->close();
    Log::destroy();
}

int runApp(Machine& machine) {
    try {
        startApp(readConfiguration(machine.folders.install));
    } catch (const std::exception& error) { machine.app->giveUp(error.what()); }
    machine.loop.run();
    endApp();
    return machine.app->hasFailed();
}

}  // namespace kelo

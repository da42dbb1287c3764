#include "main/CoreStartup.hpp"

#include "common/logger/Log.hpp"
#include "common/utils/Dates.hpp"
#include "common/utils/Text.hpp"
#include "features/tracking/Tracking.hpp"
#include "main/GpuStart.hpp"
#include "main/LaunchCommands.hpp"
#include "main/SkinAndTexts.hpp"
#include "model/app/ApplicationStatus.hpp"
#include "model/app/CachedData.hpp"
#include "model/app/DeviceProxy.hpp"
#include "model/app/Features.hpp"
#include "runtime/sound/Sound.hpp"
#include "services/native/BillingExtProxy.hpp"
#include "services/native/FacebookInterface.hpp"
#include "services/native/GoogleAnalytics.hpp"
#include "services/native/HockeyAppInterface.hpp"
#include "services/native/NativeMobileLogTarget.hpp"
#include "services/native/PushNotifications.hpp"
#include "services/network/CrashReports.hpp"
#include "services/network/MobileSessionProxy.hpp"

// The steps stand in the order in which they run, because most of them need what an earlier one has set. Up to
// InitGpuCommand, which waits for the first frames, they all complete at once.

namespace kelo {

namespace {

MobileSessionProxy& session(const rt::Notifier& step) {
    return step.core().proxy<MobileSessionProxy>();
}
ToolsInterface& tools(const rt::Notifier& step) {
    return *step.core().proxy<ToolsExtProxy>().tools;
}

class ConfigureFeaturesFromExternalParamsCommand : public rt::Simple<> {
    void run() override {
        auto isOn = [this](const char* key) { return session(*this).getExternalParam(key) == "true"; };
        auto& features = core().proxy<FeaturesProxy>();
        features.setEnabled(Feature::CHAT, !isOn("disableChat"));
        features.setEnabled(Feature::TOURNAMENTS, !isOn("disableTournaments"));
        features.setEnabled(Feature::TUNE, isOn("enableTune"));
    }
};

class ConfigureDeviceDetailsCommand : public rt::Simple<> {
    void run() override {
        rt::mixer().setVolume(core().proxy<MobileCachedDataProxy>().mute() ? 0 : 1);
        auto& device = core().proxy<DeviceProxy>();
        device.paymentPlatform =
            getPaymentPlatform(tools(*this), session(*this).getExternalParam("amazonBuild") == "true");
        core().proxy<BillingExtProxy>().setBillingInterface(
            rt::make<BillingInterface>(storeOf(*device.paymentPlatform)));
    }
    static std::string_view storeOf(Q9PaymentPlatform platform) {
        switch (platform) {
            case Q9PaymentPlatform::GOOGLE_PLAY: return BillingInterface::BILLING_CONTEXT_NAME_GOOGLE_PLAY;
            case Q9PaymentPlatform::AMAZON_APP_STORE:
                return BillingInterface::BILLING_CONTEXT_NAME_AMAZONE_STORE;
            default: return BillingInterface::BILLING_CONTEXT_NAME_APPLE_STORE;
        }
    }
};

class SetOSVersionCommand : public rt::Simple<> {
    void run() override { session(*this).osVersion = tools(*this).getAndroidVersion(); }
};

// Only a sample of all devices reports errors, and every device of one model that is known for trouble.
class ConfigureSentryTrackingCommand : public rt::Simple<> {
    void run() override {
        if (!reports()) return;
        auto parameter = [this](const char* key) { return session(*this).getExternalParam(key); };
        SentryServiceSetupVO setup{.dns = rt::Secret(parameter("sentryApiKey")),
                                   .domain = parameter("sentryDomain"),
                                   .globalTags = {}};
        setup.addTag({"release", session(*this).appVersion.version()});
        setup.addTag({"platform", std::string(valueOf(*core().proxy<DeviceProxy>().paymentPlatform))});
        setup.addTag({"android", tools(*this).getAndroidVersion()});
        setup.addTag({"manufacturer", tools(*this).getDeviceManufacturer()});
        setup.addTag({"model", tools(*this).getDeviceModel()});
        SentryService::start(std::move(setup));
    }
    bool reports() const {
        constexpr int ONE_OF = 21;
        if (tools(*this).getDeviceModel() == "SM-G360T1") return true;
        if (session(*this).getExternalParam("sentryEnabled") != "true") return false;
        int sum = 0;
        for (unsigned char letter : tools(*this).getUUID()) sum += letter;
        return sum % ONE_OF == 0;
    }
};

class InitNativeLoggerCommand : public rt::Simple<> {
    void run() override {
        if (!Device::isSimulator())
            Log::addTarget(rt::make<NativeMobileLogTarget>(core().proxy<ToolsExtProxy>().tools));
    }
};

class InitHockeyAppCommand : public rt::Simple<> {
    void run() override {
        rt::String appId = session(*this).getExternalParam("hockeyAppId");
        if (session(*this).isProduction() || StringUtils::isEmpty(appId)) return;
        logger<InitHockeyAppCommand>().info("Initialising HockeyApp integration");
        auto& kit = core().proxy<HockeyAppExtProxy>();
        kit.initialiseHockeyApp(appId);
        kit.checkForUpdates();
    }
};

class StoreInstallDateCommand : public rt::Simple<> {
    void run() override {
        auto& data = core().proxy<MobileCachedDataProxy>();
        if (data.retrieveDate(CachedSetting::INSTALL_DATE).isNone())
            data.storeDate(CachedSetting::INSTALL_DATE, DateUtils::now());
        core().proxy<DeviceProxy>().installDate = data.retrieveDate(CachedSetting::INSTALL_DATE);
    }
};

class ConfigureGoogleAnalyticsTrackingCommand : public rt::Simple<> {
    void run() override {
        rt::String id = session(*this).getExternalParam("googleAnalyticsId");
        if (id.isNone()) rt::fail(0, "Missing required 'googleAnalyticsId' clientVar parameter");
        core().proxy<GoogleAnalyticsExtProxy>().setGoogleAnalyticsId(id);
    }
};

class RetrieveAndSaveCommand : public rt::AsyncMacro {
    void init() override { steps<RetrieveAdvertiserIdCommand, TrackLaunchInfoCommand>(); }
};

// The start doesn't wait for the advertiser's id. A login uses the id if it has arrived by then.
class RetrieveAdvertiserIdInBackgroundAndTrackCommand : public rt::Macro {
    void init() override { steps<RetrieveAndSaveCommand>(); }
};

class InitFacebookSdkCommand : public rt::Simple<> {
    void run() override {
        core().proxy<FacebookExtProxy>().facebookExt->init(session(*this).getExternalParam("facebookAppId"),
                                                           !session(*this).isProduction());
    }
};

class ConfigurePushNotificationsService : public rt::Simple<> {
    void run() override {
        if (core().proxy<DeviceProxy>().os == DeviceOS::IOS)
            core().provide<IPushNotificationsService, IosPushNotificationsService>();
    }
};

class ConfigureLayoutCommand : public rt::Simple<> {
    void run() override {
        auto& device = core().proxy<DeviceProxy>();
        device.setLayout(getDeviceLayout());
        setUpOrientationHandling(tools(*this), device.os);
    }
};

class StartUncaughtErrorMonitoringCommand : public rt::Simple<> {
    void run() override { core().proxy<ApplicationStatusProxy>().startUncaughtErrorMonitoring(); }
};

// If the registration fails, the start goes on without an id. An id that arrives later replaces the earlier one.
class RegisterForCloudMessagingCommand : public rt::Async<> {
    void run() override {
        auto& device = core().proxy<DeviceProxy>();
        if (device.os == DeviceOS::IOS) return complete();
        tools(*this).events.add(NxToolsEvent::TYPE_CM, &device, &DeviceProxy::onCloudMessage);
        tools(*this).events.add(NxToolsEvent::TYPE_CM, this, &RegisterForCloudMessagingCommand::answered);
        auto parameter = [this](const char* key) { return session(*this).getExternalParam(key); };
        tools(*this).registerForCloudMessaging(parameter("senderid_google"), parameter("senderid_amazon"),
                                               std::string(toolsInterfacePlatform(*device.paymentPlatform)));
    }
    void answered(NxToolsEvent& event) {
        if (event.subtype == NxToolsEvent::SUBTYPE_ERROR)
            logger<RegisterForCloudMessagingCommand>().warning(
                "Unable to register to cloud messaging server : " + event.extraparam.printed());
        else if (event.subtype != NxToolsEvent::SUBTYPE_REGISTRATION_ID)
            return;
        complete();
    }
};

class RegisterForPushNotificationsCommand : public rt::Async<> {
    void run() override {
        if (core().proxy<DeviceProxy>().os != DeviceOS::IOS) return complete();
        auto service = core().service<IPushNotificationsService>();
        core().proxy<PushNotificationsProxy>().setNotifierService(service);
        service->sigRegistered.once(this, [this](const PushNotificationRegistrationOutcome& outcome) {
            if (outcome.success()) core().proxy<DeviceProxy>().cloudMessagingRegistrationId = outcome.token;
            complete();
        });
        service->registerDevice({});
    }
};

}  // namespace

void ApplicationCoreStartupCommand::init() {
    steps<ConfigureFeaturesFromExternalParamsCommand, ConfigureDeviceDetailsCommand, SetOSVersionCommand,
          ConfigureSentryTrackingCommand, InitNativeLoggerCommand, InitHockeyAppCommand,
          StoreInstallDateCommand, ConfigureGoogleAnalyticsTrackingCommand, StartTrackingCommand,
          CheckForLaunchInfoCommand, RetrieveAdvertiserIdInBackgroundAndTrackCommand, InitFacebookSdkCommand,
          ConfigurePushNotificationsService, ConfigureLayoutCommand, StartUncaughtErrorMonitoringCommand,
          LoadSkinConfigurationCommand, InitGpuCommand, LoadLocaleDataCommand,
          RegisterForCloudMessagingCommand, RegisterForPushNotificationsCommand>();
}

}  // namespace kelo

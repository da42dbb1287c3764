#include "main/AppVersion.hpp"

#include "common/logger/Log.hpp"
#include "common/notes/ApplicationNotes.hpp"
#include "common/notes/OverlayNotes.hpp"
#include "common/notes/SocialNotes.hpp"
#include "model/app/ApplicationStatus.hpp"
#include "model/app/DeviceProxy.hpp"
#include "runtime/app/App.hpp"
#include "runtime/value/Json.hpp"
#include "services/network/MobileSessionProxy.hpp"
#include "shell/overlay/OverlayProxy.hpp"
#include "shell/screen/GameScreen.hpp"
#include "shell/screen/GpuProxy.hpp"

namespace kelo {

// ---- The document

AppVersionPlatform getAppVersionPlatform(Q9PaymentPlatform store, DeviceLayout layout) {
    switch (store) {
        case Q9PaymentPlatform::APPLE_IPAD: return AppVersionPlatform::IOS_IPAD;
        case Q9PaymentPlatform::APPLE_IPHONE: return AppVersionPlatform::IOS_IPHONE;
        case Q9PaymentPlatform::AMAZON_APP_STORE: return AppVersionPlatform::ANDROID_AMAZON_TABLET;
        default:
            return layout == DeviceLayout::PHONE ? AppVersionPlatform::ANDROID_GOOGLE_PHONE
                                                 : AppVersionPlatform::ANDROID_GOOGLE_TABLET;
    }
}

AppVersion::AppVersion(std::string_view latest, std::string_view minimum, bool online, rt::String message)
    : latestWebVersion(latest), minVersion(minimum), online(online), message(std::move(message)) {
    if (!latest.empty()) minVersion = std::min(minVersion, latestWebVersion);
}

AppVersion AppVersion::parse(std::string_view text, AppVersionPlatform platform) {
    constexpr rt::Ms NEVER = -1_s, SHORTEST = 50_ms;
    rt::Value document = rt::json::parse(text), entry, seconds;
    std::optional<AppVersion> version;
    if (document["version_info"].isNone()) {  // an older format of the document
        if (document["version"].isNone())
            rt::fail(0,
                     "Either 'version_info' or the deprecated 'version' property must exist in the response "
                     "object");
        std::string number = document["version"].toText();
        version.emplace(number, number, document["online"].truthy());
        seconds = document["refresh"];
    } else {
        entry = document["version_info"][valueOf(platform)];
        if (entry.isNone())
            rt::fail(0, "Expected AppVersionPlatform '" + std::string(valueOf(platform)) +
                            "' does not exist within the 'version_info' dictionary returned");
        version.emplace(entry["current_version"].toText(), entry["min_version"].toText(),
                        entry["online"].truthy(), entry["offline_message"].toText());
        seconds = entry["status_polling_interval"];
    }
    version->pollingInterval.reset();
    if (const rt::Ms interval = seconds.toReal() * 1_s; !seconds.isNone() && interval != NEVER)
        version->pollingInterval = interval >= SHORTEST ? interval : USUAL_INTERVAL;
    return *version;
}

// ---- The known version

void AppVersionProxy::setVersion(AppVersion version) {
    bool wasOnline = std::exchange(_version, std::move(version)).online;
    if (!wasOnline && _version.online) send(NotesAppVersion::TAKEN_ONLINE, _version.message);
    if (!_version.online)
        send(NotesAppVersion::TAKEN_OFFLINE, _version.message);
    else if (!isValid())
        send(NotesAppVersion::VERSION_CHANGED);
    // The polling comes last, because going offline logs the player out, which stops the polling.
    _version.pollingInterval ? startPolling() : stopPolling();
}

void AppVersionProxy::startPolling() {
    _poll = Timeout::after(this, _version.pollingInterval.value_or(AppVersion::USUAL_INTERVAL),
                           [this] { send(NotesAppVersion::REQUEST_VERSION); });
}

// ---- Loading

void LoadAppVersionCommand::run() {
    if (!core().proxy<ApplicationStatusProxy>().isIdle() || !core().proxy<GpuProxy>().assetManagerReady()) {
        logger<LoadAppVersionCommand>().info("Not now: the app starts, or a payment is being processed");
        return complete();
    }
    auto& session = core().proxy<MobileSessionProxy>();
    auto loader = rt::make<CooldownURLLoader>();
    loader->sigComplete.once(this, &LoadAppVersionCommand::loaded);
    loader->sigFailed.once(this, [this](const LoadError& error) { failed(error.text); });
    loader->load({.address = session.assetUrlResolver->appVersionUrl(session.versionCheckApplicationId())});
}

void LoadAppVersionCommand::loaded(CooldownURLLoader& loader) {
    auto& device = core().proxy<DeviceProxy>();
    std::optional<AppVersion> version;
    try {
        version = AppVersion::parse(rt::asText(loader.data()),
                                    getAppVersionPlatform(*device.paymentPlatform, device.layout()));
    } catch (const rt::Error& error) { return failed(error.what()); }
    auto& proxy = core().proxy<AppVersionProxy>();
    const bool wasValid = proxy.isValid();
    proxy.setVersion(*version);
    if (!wasValid && proxy.isValid()) reopen();
    complete();
}

// The service was closed until now, or only to this version. Who has come back meanwhile goes on.
void LoadAppVersionCommand::reopen() {
    auto& overlays = core().proxy<OverlayProxy>();
    for (const char* closed : {SlotsMediatorName::APPLICATION_OFFLINE_OVERLAY,
                               SlotsMediatorName::APPLICATION_OUT_OF_DATE_OVERLAY}) {
        overlays.withdraw(closed);
        if (core().mediator(closed)) overlays.removeActiveOverlay();
    }
    if (core().proxy<ApplicationStatusProxy>().isActive && core().proxy<MobileSessionProxy>().isLoggedIn())
        send(NotesApplication::ACTIVATE_AND_SYNC);
}

void LoadAppVersionCommand::failed(std::string_view reason) {
    logger<LoadAppVersionCommand>().warning("Failed to load Application version: [" + std::string(reason) +
                                            "]");
    auto& proxy = core().proxy<AppVersionProxy>();
    proxy.setVersion(proxy.version());
    complete();
}

// ---- Reacting to a change

namespace {

class HandleAppVersionChangedCommand : public rt::Simple<> {
    void run() override {
        if (core().proxy<GpuProxy>().assetManagerReady())
            send(NotesShowSlotsOverlay::SHOW_APPLICATION_OUT_OF_DATE);
    }
};

class GoToAppStoreCommand : public rt::Simple<> {
    void run() override {
        std::string address =
            core().proxy<MobileSessionProxy>().getAppStoreUrl(*core().proxy<DeviceProxy>().paymentPlatform);
        logger<GoToAppStoreCommand>().info("Navigating to app store URL: '" + address + "'");
        rt::app().openAddress(address);
    }
};

}  // namespace

void bindAppVersion(rt::Core& core) {
    core.bind<LoadAppVersionCommand>(NotesAppVersion::REQUEST_VERSION);
    core.bind<StopAppVersionTimeoutCommand>(NotesApplication::STOP_APP_VERSION_POLLING);
    core.bind<HandleAppVersionChangedCommand>(NotesAppVersion::VERSION_CHANGED);
    core.bind<GoToAppStoreCommand>(NotesApplication::GO_TO_APP_STORE);
    core.bind<GoToAppStoreCommand>(NotesSocial::RATE_APPLICATION);
}

}  // namespace kelo

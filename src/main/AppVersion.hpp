#pragma once
#include "common/contracts/Device.hpp"
#include "common/utils/SoftwareVersion.hpp"
#include "common/utils/Timeout.hpp"
#include "runtime/core/Core.hpp"
#include "runtime/value/String.hpp"
#include "services/loads/CooldownURLLoader.hpp"

// What the operator says about the app: whether the service is online, and which versions may still play. The app
// asks for it at the start, at each return to the app, and from time to time in between.

namespace kelo {

enum class AppVersionPlatform {
    WEB_FACEBOOK,
    ANDROID_GOOGLE_PHONE,
    ANDROID_GOOGLE_TABLET,
    ANDROID_AMAZON_TABLET,
    IOS_IPHONE,
    IOS_IPAD
};
constexpr auto textsOf(AppVersionPlatform) {
    return Texts{"web_facebook",          "android_google_phone", "android_google_tablet",
                 "android_amazon_tablet", "ios_iphone",           "ios_ipad"};
}
AppVersionPlatform getAppVersionPlatform(Q9PaymentPlatform store, DeviceLayout layout);

struct AppVersion {
    static constexpr rt::Ms USUAL_INTERVAL = 300_s;

    // A minimum above the latest version is lowered to it.
    AppVersion(std::string_view latest, std::string_view minimum, bool online, rt::String message = {});
    // Throws if the document is invalid.
    static AppVersion parse(std::string_view document, AppVersionPlatform platform);

    SoftwareVersion latestWebVersion, minVersion;
    bool online;
    rt::String message;  // for players while the service is offline
    // After this time the app asks again; nullopt: never. The default holds until a document has been read.
    std::optional<rt::Ms> pollingInterval = 600_s;
};

struct NotesAppVersion {
    static constexpr rt::Note<> REQUEST_VERSION{"NotesApplicationVersion::REQUEST_VERSION"};
    static constexpr rt::Note<> VERSION_CHANGED{"NotesApplicationVersion::VERSION_CHANGED"};
    static constexpr rt::Note<rt::String> TAKEN_OFFLINE{"NotesApplicationVersion::TAKEN_OFFLINE"};
    static constexpr rt::Note<rt::String> TAKEN_ONLINE{"NotesApplicationVersion::TAKEN_ONLINE"};
};

class AppVersionProxy : public rt::Proxy {
public:
    static constexpr std::string_view NAME = "AppVersionProxy";
    explicit AppVersionProxy(SoftwareVersion running)
        : _running(running), _version(running.version(), running.version(), true) {}

    const AppVersion& version() const { return _version; }
    bool isValid() const { return _version.online && _running >= _version.minVersion; }
    // Announces what follows from the version, even if it hasn't changed, and schedules the next request.
    void setVersion(AppVersion version);

    void startPolling();
    void stopPolling() { _poll = nullptr; }

private:
    const SoftwareVersion _running;
    AppVersion _version;
    rt::Ref<Timeout> _poll;
};

// Always completes. If loading fails, the previous answer stays valid.
class LoadAppVersionCommand : public rt::Async<> {
    void run() override;
    void loaded(CooldownURLLoader& loader);
    void reopen();
    void failed(std::string_view reason);
};

class StartAppVersionTimeoutCommand : public rt::Simple<> {
    void run() override { core().proxy<AppVersionProxy>().startPolling(); }
};
class StopAppVersionTimeoutCommand : public rt::Simple<> {
    void run() override { core().proxy<AppVersionProxy>().stopPolling(); }
};

void bindAppVersion(rt::Core& core);

}  // namespace kelo

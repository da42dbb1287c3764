#pragma once
#include "services/native/NativeExtension.hpp"
#include "services/native/NativeWebView.hpp"
#include "services/native/ToolsRecords.hpp"

namespace kelo {

enum class ToolsSubtype {
    SUBTYPE_SUCCESS,
    SUBTYPE_ERROR,
    SUBTYPE_PROGRESS,
    SUBTYPE_SUCCESS_UNZIP_DIR_PATH,
    SUBTYPE_SIGNAL_STRENGTH_WIFI,
    SUBTYPE_SIGNAL_STRENGTH_GSM,
    SUBTYPE_REGISTRATION_ID,
    SUBTYPE_MESSAGE_RECEIVED,
    SUBTYPE_SEND_SMS,
    SUBTYPE_SEND_EMAIL,
};

// An event tells which kind of request it answers, but not which request. So only one request of a kind may run at a
// time. It ends with the next event of its type that isn't SUBTYPE_PROGRESS.
struct NxToolsEvent : ExtensionEvent<ToolsSubtype> {
    using ExtensionEvent::ExtensionEvent;
    using enum ToolsSubtype;
    static constexpr std::string_view
        TYPE_FILE_UNZIP = "com.hollin.android.ext.tools.TYPE_FILE_UNZIP",            // the folder or an error
        TYPE_SIGNAL_STRENGTH = "com.hollin.android.ext.tools.TYPE_SIGNAL_STRENGTH",  // 0 to 4
        TYPE_RATING_CURRENT_COUNT = "com.hollin.android.ext.tools.TYPE_RATING_CURRENT_COUNT",
        TYPE_CM = "com.hollin.android.ext.tools.TYPE_CM",  // messages that the servers push
        TYPE_TRACK_EVENT = "com.hollin.android.ext.tools.TYPE_TRACK_EVENT",
        TYPE_TRACK_SESSION_EVENT = "com.hollin.android.ext.tools.TYPE_TRACK_SESSION_EVENT",
        TYPE_SEND_SMS_EMAIL = "com.hollin.android.ext.tools.TYPE_SEND_SMS_EMAIL",
        TYPE_ADVERTISER_INFO = "com.hollin.android.ext.tools.TYPE_ADVERTISER_INFO",  // an AdvertiserInfo
        TYPE_PROCESS_LOBBY_IMAGES = "com.hollin.android.ext.tools.TYPE_PROCESS_LOBBY_IMAGES",
        TYPE_CHECKSUM_DIGEST_VALID = "com.hollin.android.ext.tools.TYPE_CHECKSUM_DIGEST_VALID",
        TYPE_CHECKSUM_DIGEST_INVALID = "com.hollin.android.ext.tools.TYPE_CHECKSUM_DIGEST_INVALID";
};

struct AndroidToolsEvent {
    static constexpr std::string_view TOAST_DURATION_SHORT =
                                          "om.hollin.android.ext.tools.TOAST_DURATION_SHORT",
                                      TOAST_DURATION_LONG = "om.hollin.android.ext.tools.TOAST_DURATION_LONG";
};

// Facts about the device, and functions of its system.
// All calls of the extension are here, also those that nothing in the app makes yet.
class ToolsInterface final : public NativeExtension {
public:
    static constexpr std::string_view APPLE_STORE = "APPLE_STORE", AMAZON_APP_STORE = "AMAZON_APP_STORE",
                                      GOOGLE_PLAY_STORE = "GOOGLE_PLAY_STORE",
                                      PLATFORM_UNKOWN = "PLATFORM_UNKOWN", LOG_LEVEL_ERROR = "LEVEL_ERROR",
                                      LOG_LEVEL_WARNING = "LEVEL_WARNING", LOG_LEVEL_INFO = "LEVEL_INFO",
                                      LOG_LEVEL_DEBUG = "LEVEL_DEBUG", LOG_LEVEL_VERBOSE = "LEVEL_VERBOSE",
                                      NOTIFICATION_APP_IDENTIFIER_QMX = "qmx",
                                      NOTIFICATION_APP_IDENTIFIER_NOX = "nox";

    ToolsInterface() : NativeExtension("com.hollin.android.tools.ext") {}

    // Whose device it is, and from which store the app came
    String getUUID();  // identifies a guest's account; the app makes one when the device has none
    String getSelfGeneratedId() const { return text("id.self_generated"); }
    String getPlatformName() const;  // the app store, as one of the constants above
    String getGooglePrimaryAccount() const { return text("id.account.google.all"); }
    String getAppStoreUrl(const std::string& store) const { return text("id.store.url", {store}); }
    void getAdvertiserInfo() { call("id.advertiser.info", {nameOf<AdvertiserInfo>()}); }
    void getAmazonAdvertiserInfo() { call("id.amazon.advertiser.info", {nameOf<AdvertiserInfo>()}); }

    // What kind of device it is
    String getDeviceModel() const;
    String getDeviceManufacturer() const { return text("misc.build.constants", {"MANUFACTURER"}); }
    String getDeviceProduct() const { return text("misc.build.constants", {"PRODUCT"}); }
    String getAndroidVersion() const { return text("misc.build.constants", {"ANDROID_VERSION"}); }
    String getUserPreferredCountryCode() const { return text("misc.locale.country"); }
    String getUserPreferredLanguageCode() const { return text("misc.locale.language"); }
    Ref<ScreenDpiNative> getNativeScreenDensity() const {
        return record<ScreenDpiNative>("misc.graphic.dpi");
    }
    bool isTablet(double diagonaleInches = -1) const {
        return isTrue("misc.graphic.is_tablet", {diagonaleInches});
    }
    bool isDeviceLocked() const { return isTrue("misc.self.is_device_locked"); }

    // How the app was started and installed; the records are never null, but may be empty
    Ref<LaunchedInfo> getLaunchedInfo() const { return recordOrEmpty<LaunchedInfo>("misc.info.launch.read"); }
    void cleanLaunchedInfo() { call("misc.info.launch.clean"); }
    Ref<InstalledInfo> getInstalledInfo() const {
        return recordOrEmpty<InstalledInfo>("misc.info.install.read");
    }
    void cleanInstalledInfo() { call("misc.info.install.clean"); }

    // Preferences that other apps may share
    void saveKeysValues(std::vector<Value> keyValue, const String& pkgName = {},
                        const String& component = {}) {
        call("misc.prefs.write", {pkgName, component, Value::list(std::move(keyValue))});
    }
    void saveKeyValue(const std::string& key, const std::string& value, const String& pkgName = {},
                      const String& componentName = {}) {
        saveKeysValues({key, value}, pkgName, componentName);
    }
    String readValue(const std::string& key, const String& pkgName = {},
                     const String& componentName = {}) const {
        return text("misc.prefs.read", {pkgName, componentName, key});
    }

    // Files
    void unzipFile(const std::string& zipFullPath, const String& destDirPath = {}) {
        call("file.unzip", {zipFullPath, destDirPath});
    }
    bool validateSha1Checksum(const std::string& hash, const std::string& fileToValidatePath) const {
        return isTrue("misc.sha1.validate", {hash, fileToValidatePath});
    }
    void validateSha1ChecksumDigest(const std::string& checksumDigestPath,
                                    const std::string& assetsRootPath) {
        call("misc.sha1.digest.validate", {checksumDigestPath, assetsRootPath});
    }
    void processLobbyImages(const std::string& sourceImage,
                            const std::vector<ProcessImageProperties>& processedImages,
                            bool deleteSourceImage = false);

    // Notifications and the network
    void testNotify(const std::string& message, const std::string& title, const std::string& ticker, int id) {
        call("notify.test", {message, title, ticker, id});
    }
    void notifyScheduled(const std::string& appIdentifier, const std::string& message,
                         const std::string& title, const std::string& ticker, const std::string& bgUrl,
                         const std::string& bigIconUrl, const std::string& smallIconUrl,
                         const std::string& appVersion,
                         const std::vector<double>& delays) {  // in days
        call("notify.repeat", {appIdentifier, message, title, ticker, bgUrl, bigIconUrl, smallIconUrl,
                               appVersion, Value::list({delays.begin(), delays.end()})});
    }
    void registerForCloudMessaging(const String& googleSenderId, const String& amazonSenderId,
                                   const std::string& storeName) {
        call("cm.register", {googleSenderId, amazonSenderId, storeName});
    }
    void registerForSignalStrength() { call("misc.network.signal.strength"); }

    // Other apps, and the player
    void toast(const std::string& message, const String& duration = {}) {
        call("toast", {message, duration});
    }
    void showProgressDialog(const String& title = {}, const String& message = {}) {
        call("dialog.progress", {"com.hollin.android.ext.tools.PROGRESS_DIALOG_ACTION_SHOW", title, message});
    }
    void hideProgressDialog() {
        call("dialog.progress", {"com.hollin.android.ext.tools.PROGRESS_DIALOG_ACTION_HIDE"});
    }
    void copyTextToClipboard(const std::string& text) { call("misc.clipboard.copy", {text}); }
    void sendSms(const std::string& smsBody, const String& chooserTitle = {}) {
        call("misc.send.sms", {smsBody, chooserTitle});
    }
    void sendEmail(const std::string& emailBody, const std::string& emailSubject,
                   const String& chooserTitle = {}) {
        call("misc.send.email", {emailBody, emailSubject, chooserTitle});
    }
    void rateThisApp(int maxCount, const std::string& appVersion, const std::string& dialogTitle,
                     const std::string& dialogMessage, const std::string& rateBtnText,
                     const std::string& remindMeLaterBtnText, const std::string& cancelBtnText,
                     const std::string& storeName) {
        call("misc.rate.try", {maxCount, dialogMessage, dialogTitle, rateBtnText, remindMeLaterBtnText,
                               cancelBtnText, appVersion, storeName});
    }
    void rateResetCount(const String& appVersion = {}) { call("misc.rate.reset", {appVersion}); }
    void restartMainActivity() { call("misc.self.restart"); }
    void logNative(std::string_view level, std::string_view tag, std::string_view message) {
        call("log", {level, tag, message});
    }

    // Immersive mode: the system's bars are hidden
    bool isImmersiveModeSupported() const { return isTrue("misc.immersive.supported"); }
    bool isInImmersiveMode() const { return isTrue("misc.immersive.current.state"); }
    void setImmersiveMode(bool sticky) { call("misc.immersive.immersive", {sticky}); }
    void resetImmersiveMode() { call("misc.immersive.reset"); }
    int getImmersiveWidth() const { return call("misc.immersive.width").toInt(); }
    int getImmersiveHeight() const { return call("misc.immersive.height").toInt(); }

    // Only one web view can be open at a time. Null when the device has no tools.
    Ref<NativeWebView> webOpenHollinLoginView(const std::string& url, const std::string& monitoredScheme,
                                              const rt::Rect& viewPort, bool debug) {
        return open("web.open.hollinlogin", url, monitoredScheme, viewPort, debug);
    }
    Ref<NativeWebView> webOpenTesselView(const std::string& url, const std::string& monitoredScheme,
                                         const rt::Rect& viewPort, bool debug) {
        return open("web.open.tessel", url, monitoredScheme, viewPort, debug);
    }
    void webCloseView(const Ref<NativeWebView>& nativeWebView);

private:
    String text(std::string_view function, std::vector<Value> arguments = {}) const {
        return call(function, std::move(arguments)).toText();
    }
    template <class T>
    static std::string nameOf() {  // the name by which the device creates such a record
        return rt::readableName(typeid(T).name());
    }
    template <class T>
    Ref<T> record(std::string_view function) const {
        return call(function, {nameOf<T>()}).template as<T>();
    }
    template <class T>
    Ref<T> recordOrEmpty(std::string_view function) const {
        Ref<T> known = record<T>(function);
        return known ? known : rt::make<T>();
    }
    Ref<NativeWebView> open(std::string_view function, const std::string& url,
                            const std::string& monitoredScheme, const rt::Rect& viewPort, bool debug);
    Ref<rt::Event> eventOf(const rt::StatusEvent& status) const override;

    String _ownId;  // used when the device has no id
    Ref<NativeWebView> _webView;
};

}  // namespace kelo

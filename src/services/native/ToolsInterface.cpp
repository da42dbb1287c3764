#include "services/native/ToolsInterface.hpp"

#include "runtime/store/DeviceId.hpp"

namespace kelo {

namespace {

using Event = NxToolsEvent;

constexpr std::string_view FAMILY = "com.hollin.android.ext.tools.";

constexpr StatusRow<Event> EVENTS[] = {
    {"LEVEL_TRACK_EVENT", Event::TYPE_TRACK_EVENT, Event::SUBTYPE_SUCCESS},
    {"LEVEL_TRACK_SESSION_EVENT", Event::TYPE_TRACK_SESSION_EVENT, Event::SUBTYPE_SUCCESS},
    {"LEVEL_ADVERTISER_INFO_ERROR", Event::TYPE_ADVERTISER_INFO, Event::SUBTYPE_ERROR},
    {"LEVEL_PROCESS_IMAGES_SUCCESS", Event::TYPE_PROCESS_LOBBY_IMAGES, Event::SUBTYPE_SUCCESS},
    {"LEVEL_PROCESS_IMAGES_ERROR", Event::TYPE_PROCESS_LOBBY_IMAGES, Event::SUBTYPE_ERROR},
    {"LEVEL_CHECKSUM_DIGEST_VALID", Event::TYPE_CHECKSUM_DIGEST_VALID, Event::SUBTYPE_SUCCESS},
    {"LEVEL_CHECKSUM_DIGEST_INVALID", Event::TYPE_CHECKSUM_DIGEST_INVALID, Event::SUBTYPE_SUCCESS},
    {"LEVEL_UNZIP_ERROR", Event::TYPE_FILE_UNZIP, Event::SUBTYPE_ERROR},
    {"LEVEL_UNZIP_SUCCESS", Event::TYPE_FILE_UNZIP, Event::SUBTYPE_PROGRESS, "CODE_UNZIP_IN_PROGRESS"},
    {"LEVEL_UNZIP_SUCCESS", Event::TYPE_FILE_UNZIP, Event::SUBTYPE_SUCCESS_UNZIP_DIR_PATH},
    {"LEVEL_SIGNAL_STRENGTH_GSM", Event::TYPE_SIGNAL_STRENGTH, Event::SUBTYPE_SIGNAL_STRENGTH_GSM},
    {"LEVEL_SIGNAL_STRENGTH_WIFI", Event::TYPE_SIGNAL_STRENGTH, Event::SUBTYPE_SIGNAL_STRENGTH_WIFI},
    {"LEVEL_RATING_CURRENT_COUNT", Event::TYPE_RATING_CURRENT_COUNT, Event::SUBTYPE_SUCCESS},
    {"LEVEL_CLOUD_MESSAGING_REGISTRATION", Event::TYPE_CM},
    {"LEVEL_CLOUD_MESSAGING_REGISTRATION_ID", Event::TYPE_CM, Event::SUBTYPE_REGISTRATION_ID},
    {"LEVEL_CLOUD_MESSAGING_SUCCESS_MESSAGE_RECEIVED", Event::TYPE_CM, Event::SUBTYPE_MESSAGE_RECEIVED},
    {"LEVEL_CLOUD_MESSAGING_ERROR", Event::TYPE_CM, Event::SUBTYPE_ERROR},
    {"LEVEL_SEND_EMAIL", Event::TYPE_SEND_SMS_EMAIL, Event::SUBTYPE_SEND_EMAIL},
    {"LEVEL_SEND_SMS", Event::TYPE_SEND_SMS_EMAIL, Event::SUBTYPE_SEND_SMS},
};

Ref<Event> advertiserInfo(const std::string& json) {
    try {
        return rt::make<Event>(Event::TYPE_ADVERTISER_INFO, Event::SUBTYPE_SUCCESS,
                               AdvertiserInfo::fromJson(json));
    } catch (const rt::Error& error) {
        return rt::make<Event>(Event::TYPE_ADVERTISER_INFO, Event::SUBTYPE_ERROR, error.what());
    }
}

}  // namespace

Ref<rt::Event> ToolsInterface::eventOf(const rt::StatusEvent& status) const {
    const std::string_view level = withoutFamily(status.level, FAMILY);
    if (level == "LEVEL_LOG") trace("ToolsInterface-LOG :: " + status.code);
    if (level == "LEVEL_ADVERTISER_INFO_SUCCESS") return advertiserInfo(status.code);
    return translated(EVENTS, FAMILY, status);
}

String ToolsInterface::getUUID() {
    String builtIn = text("id.built_in.uuid");
    if (!builtIn.empty()) return builtIn;
    if (_ownId.isNone()) _ownId = rt::storedDeviceId();
    return _ownId;
}

String ToolsInterface::getPlatformName() const {
    String store = text("id.platform");
    return store.isNone() ? String(PLATFORM_UNKOWN) : store;
}

String ToolsInterface::getDeviceModel() const {
    String model = text("misc.build.constants", {"MODEL"});
    return getPlatformName() == APPLE_STORE ? String(AppleModelName::getName(model)) : model;
}

void ToolsInterface::processLobbyImages(const std::string& sourceImage,
                                        const std::vector<ProcessImageProperties>& processedImages,
                                        bool deleteSourceImage) {
    Value images = Value::list();
    for (const ProcessImageProperties& each : processedImages)
        images.add(Value::map({{"cornerRadius", each.cornerRadius},
                               {"filePath", each.filePath},
                               {"scale", each.scale},
                               {"rect", toValue(each.rect)}}));
    call("image.process.lobby", {sourceImage, images, deleteSourceImage});
}

// ---- The web view

Ref<NativeWebView> ToolsInterface::open(std::string_view function, const std::string& url,
                                        const std::string& monitoredScheme, const rt::Rect& viewPort,
                                        bool debug) {
    if (!_context) return {};
    if (_webView) rt::fail(0, "You can only have one instance of a NativeWebView at a time.");
    _webView = rt::make<NativeWebView>(_context, url);  // before the call, which reports the first page
    call(function, {url, monitoredScheme, toValue(viewPort), debug});
    return _webView;
}

void ToolsInterface::webCloseView(const Ref<NativeWebView>& nativeWebView) {
    if (!_webView) rt::fail(0, "There is no NativeWebView instance open.");
    if (_webView != nativeWebView)
        rt::fail(0, "The native web view being closed does not match the stored one.");
    std::exchange(_webView, nullptr)->close();
    call("web.close");
}

}  // namespace kelo

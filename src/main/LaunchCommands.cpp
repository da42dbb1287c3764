#include "main/LaunchCommands.hpp"

#include "common/utils/Addresses.hpp"
#include "common/utils/Text.hpp"
#include "features/posts/OpenGifts.hpp"
#include "model/app/DeviceProxy.hpp"
#include "model/app/LaunchInfo.hpp"
#include "services/native/ToolsExtProxy.hpp"

namespace kelo {

namespace {

// "a.b://x/y" leads to x/y, "ab://x/y" to y: a plain scheme has a host before the path.
std::string deepLinkOf(const MobileURI& uri) {
    std::string link = uri.scheme.find('.') != std::string::npos ? uri.authority : "";
    if (!uri.path.empty()) link += link.empty() ? uri.path.substr(1) : uri.path;
    return link;
}

void readAddress(const MobileURI& uri, LaunchInfoProxy& info) {
    info.stashTuneAdvertiserLaunchInfo(uri.toSourceString());
    LaunchInfoProxy::Parameters parameters;
    for (auto& [name, value] : uri.queryValues()) parameters[StringTools::toLowerCase(name)] = value;
    if (!parameters.empty()) info.stashDiscoveryLaunchInfo(std::move(parameters));
    if (std::string link = deepLinkOf(uri); !link.empty()) info.stashDeepLinkLaunchInfo(link);
}

}  // namespace

void CheckForLaunchInfoCommand::run() {
    auto& tools = *core().proxy<ToolsExtProxy>().tools;
    auto& info = core().proxy<LaunchInfoProxy>();
    auto launch = tools.getLaunchedInfo();
    tools.cleanLaunchedInfo();  // otherwise it would be handled again at each return to the app
    if (!launch->launchUri.isNone()) {
        const MobileURI uri(launch->launchUri);
        readAddress(uri, info);
        const rt::String gift = uri.queryValue(OpenGiftProxy::QUERY_STRING_KEY);
        if (!StringUtils::isEmpty(gift)) core().proxy<OpenGiftProxy>().setPendingOpenGiftId(gift);
    }
    if (!launch->deepLinkPath.isNone()) info.stashDeepLinkLaunchInfo(launch->deepLinkPath);
    if (launch->hasUtmData())
        info.utm = {launch->utmSource, launch->utmCampaign, launch->utmMedium, launch->utmContent};
    auto install = tools.getInstalledInfo();
    if (!install->isValid()) return;
    tools.cleanInstalledInfo();
    info.stashTuneAdvertiserLaunchInfo(install->installUri);
}

void ResetLaunchInfoCommand::run() {
    auto& info = core().proxy<LaunchInfoProxy>();
    info.resetTuneAdvertiserLaunchInfo();
    info.resetDiscoveryLaunchInfo();
}

void RetrieveAdvertiserIdCommand::run() {
    auto& tools = *core().proxy<ToolsExtProxy>().tools;
    auto platform = core().proxy<DeviceProxy>().paymentPlatform;
    bool isGoogle = platform == Q9PaymentPlatform::GOOGLE_PLAY;
    if (!isGoogle && platform != Q9PaymentPlatform::AMAZON_APP_STORE) return complete();
    tools.events.add(NxToolsEvent::TYPE_ADVERTISER_INFO, this, &RetrieveAdvertiserIdCommand::answered);
    isGoogle ? tools.getAdvertiserInfo() : tools.getAmazonAdvertiserInfo();
}

void RetrieveAdvertiserIdCommand::answered(NxToolsEvent& event) {
    if (event.subtype == NxToolsEvent::SUBTYPE_SUCCESS)
        core().proxy<DeviceProxy>().advertiserInfo = event.extraparam.as<AdvertiserInfo>();
    complete();
}

}  // namespace kelo

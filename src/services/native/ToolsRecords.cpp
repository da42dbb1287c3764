#include "services/native/ToolsRecords.hpp"

#include "runtime/value/Json.hpp"

namespace kelo {

namespace {

constexpr std::pair<std::string_view, std::string_view> APPLE_MODELS[] = {
    {"iPhone1,1", "iPhone 2G"},
    {"iPhone1,2", "iPhone 3G"},
    {"iPhone2,1", "iPhone 3GS"},
    {"iPhone3,1", "iPhone 4"},
    {"iPhone3,2", "iPhone 4"},
    {"iPhone3,3", "iPhone 4 (CDMA)"},
    {"iPhone4,1", "iPhone 4S"},
    {"iPhone5,1", "iPhone 5"},
    {"iPhone5,2", "iPhone 5 (GSM+CDMA)"},
    {"iPhone5,3", "iPhone 5c"},
    {"iPhone5,4", "iPhone 5c"},
    {"iPhone6,1", "iPhone 5s"},
    {"iPhone6,2", "iPhone 5s"},
    {"iPhone7,1", "iPhone 6 Plus"},
    {"iPhone7,2", "iPhone 6"},
    {"iPod1,1", "iPod Touch (1 Gen)"},
    {"iPod2,1", "iPod Touch (2 Gen)"},
    {"iPod3,1", "iPod Touch (3 Gen)"},
    {"iPod4,1", "iPod Touch (4 Gen)"},
    {"iPod5,1", "iPod Touch (5 Gen)"},
    {"iPad1,1", "iPad"},
    {"iPad1,2", "iPad 3G"},
    {"iPad2,1", "iPad 2 (WiFi)"},
    {"iPad2,2", "iPad 2"},
    {"iPad2,3", "iPad 2 (CDMA)"},
    {"iPad2,4", "iPad 2"},
    {"iPad2,5", "iPad Mini (WiFi)"},
    {"iPad2,6", "iPad Mini"},
    {"iPad2,7", "iPad Mini (GSM+CDMA)"},
    {"iPad3,1", "iPad 3 (WiFi)"},
    {"iPad3,2", "iPad 3 (GSM+CDMA)"},
    {"iPad3,3", "iPad 3"},
    {"iPad3,4", "iPad 4 (WiFi)"},
    {"iPad3,5", "iPad 4"},
    {"iPad3,6", "iPad 4 (GSM+CDMA)"},
    {"i386", "Simulator"},
    {"x86_64", "Simulator"},
    {"iPad4,1", "iPad Air"},
    {"iPad4,2", "iPad Air (GSM+CDMA)"},
    {"iPad4,4", "iPad Mini Retina"},
    {"iPad4,5", "iPad Mini Retina (GSM)"},
};

}  // namespace

Ref<AdvertiserInfo> AdvertiserInfo::fromJson(std::string_view json) {
    const Value members = rt::json::parse(json);
    for (const char* required : {"id", "limitAdTracking"})
        if (members[required].isAbsent())
            rt::fail(0, "Required property `" + std::string(required) + "` does not exist on Json object");
    auto info = rt::make<AdvertiserInfo>();
    info->id = members["id"].toText();
    info->isLimitedAdTrackingEnabled = members["limitAdTracking"].truthy();
    return info;
}

std::string AppleModelName::getName(const std::string& deviceModel) {
    for (auto [model, name] : APPLE_MODELS)
        if (model == deviceModel) return std::string(name);
    std::string name = deviceModel;
    if (std::size_t comma = name.find(','); comma != name.npos) name[comma] = '.';
    return name;
}

}  // namespace kelo

/*
 * Answers what kind of device the app runs on from the app's device record, and holds the one
 * layout value that the start-up sets.
 */
#include "common/contracts/Device.hpp"

#include "common/utils/Text.hpp"
#include "runtime/app/App.hpp"

namespace kelo {

// Whatever lacks "iOS", in that exact case, counts as ANDROID, an empty manufacturer included.
DeviceOS Device::getDeviceOS() {
    return rt::app().device.manufacturer.find("iOS") != std::string::npos ? DeviceOS::IOS : DeviceOS::ANDROID;
}

bool Device::isSimulator() {
    std::string system = rt::app().device.system.substr(0, 3);
    return StringTools::stringsAreEqual(system, "mac", false) ||
           StringTools::stringsAreEqual(system, "win", false);
}

TextureCompressionFormat Device::getCompressionFomat(DeviceOS os) {
    // Tested before os, since DeviceOS has no desktop value: a "win" system passed as ANDROID gets
    // DXT, not ETC1.
    if (isSimulator()) return TextureCompressionFormat::DXT;
    return os == DeviceOS::IOS ? TextureCompressionFormat::PNG : TextureCompressionFormat::ETC1;
}

static std::optional<DeviceLayout> s_layout;

std::optional<DeviceLayout> currentLayout() {
    return s_layout;
}

void setCurrentLayout(std::optional<DeviceLayout> layout) {
    s_layout = layout;
}

std::string layoutName() {
    return std::string(valueOf(s_layout.value()));
}

}  // namespace kelo

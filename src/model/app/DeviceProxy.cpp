#include "model/app/DeviceProxy.hpp"

#include "common/logger/Log.hpp"
#include "common/notes/ApplicationNotes.hpp"
#include "common/utils/Text.hpp"
#include "runtime/app/App.hpp"
#include "runtime/value/Number.hpp"
#include "services/native/ToolsInterface.hpp"

namespace kelo {

namespace {

constexpr int TABLET_FROM = 640;  // in 1/160 inch; a device of exactly this width is still a phone

rt::Size landscape(rt::Size size) {
    if (size.width >= size.height) return size;
    logger<DeviceProxy>().info("Inverting stage coordinates as device orientation is wrong at startup");
    return {size.height, size.width};
}

}  // namespace

void DeviceProxy::onRegister() {
    rt::app().sigBack.add(this, [this](rt::Event& event) {
        send(NotesApplication::ANDROID_BACK_BUTTON_TOUCHED, Ref<rt::Event>(&event));
    });
}

void DeviceProxy::onCloudMessage(NxToolsEvent& event) {
    if (event.subtype == NxToolsEvent::SUBTYPE_REGISTRATION_ID)
        cloudMessagingRegistrationId = event.extraparam.toText();
}

bool isFromAmazon(const ToolsInterface& tools) {
    return StringTools::stringsAreEqual(tools.getDeviceManufacturer(), "amazon", false);
}

// This device is special: its system bar hides a part of the stage, and its screen is rotated the other way.
bool isKindleFire(const ToolsInterface& tools) {
    return isFromAmazon(tools) &&
           StringTools::stringsAreEqual(tools.getDeviceModel(), "kindle fire", false) &&
           StringTools::stringsAreEqual(tools.getDeviceProduct(), "blaze", false);
}

// ---- The store

Q9PaymentPlatform getPaymentPlatform(const ToolsInterface& tools, bool isAmazonBuild) {
    std::string store =
        isAmazonBuild ? std::string(ToolsInterface::AMAZON_APP_STORE) : tools.getPlatformName();
    if (store == ToolsInterface::GOOGLE_PLAY_STORE) return Q9PaymentPlatform::GOOGLE_PLAY;
    if (store == ToolsInterface::AMAZON_APP_STORE) return Q9PaymentPlatform::AMAZON_APP_STORE;
    if (store == ToolsInterface::APPLE_STORE)
        return tools.getDeviceModel().find("iPad") != std::string::npos ? Q9PaymentPlatform::APPLE_IPAD
                                                                        : Q9PaymentPlatform::APPLE_IPHONE;
    if (Device::isSimulator()) return Q9PaymentPlatform::GOOGLE_PLAY;
    rt::fail(0, "Unable to determine device platform. ToolsInterface.getPlatformName() -> '" + store + "'");
}

// ---- The screen

// Measures the longer side, since the app may be started while the device is held upright. Only phones are at least twice
// as long as wide.
DeviceLayout getDeviceLayout() {
    const rt::DeviceProfile& device = rt::app().device;
    const auto [shorter, longer] = std::minmax(device.size.width, device.size.height);
    const bool isTablet = longer < 2 * shorter && longer * 160 / device.dotsPerInch > TABLET_FROM;
    return isTablet ? DeviceLayout::TABLET : DeviceLayout::PHONE;
}

rt::Size getStageSize(ToolsInterface& tools, DeviceOS os) {
    const rt::Size fullScreen = rt::app().device.size;
    if (os == DeviceOS::IOS) return landscape(fullScreen);
    if (tools.isImmersiveModeSupported()) {
        tools.setImmersiveMode(true);
        rt::Size size{double(tools.getImmersiveWidth()), double(tools.getImmersiveHeight())};
        logger<DeviceProxy>().info("Immersive mode supported: [w:" + rt::numberText(size.width) +
                                   ", h:" + rt::numberText(size.height) + "]");
        return landscape(size);
    }
    return landscape(isKindleFire(tools) ? rt::Size{1024, 580} : fullScreen);
}

void setUpOrientationHandling(const ToolsInterface& tools, DeviceOS os) {
    if (os == DeviceOS::IOS || !isFromAmazon(tools)) return;
    logger<DeviceProxy>().info("Amazon model: " + tools.getDeviceModel());
    rt::app().setOrientation(isKindleFire(tools) ? rt::App::Orientation::rotatedLeft
                                                 : rt::App::Orientation::rotatedRight);
}

}  // namespace kelo

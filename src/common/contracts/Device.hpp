#pragma once
#include <utility>

#include "common/utils/Enumeration.hpp"

// The kinds of devices that the app runs on, the app stores, and the ways to log in.

namespace kelo {

enum class DeviceOS { IOS, ANDROID };
constexpr auto textsOf(DeviceOS) {
    return Texts{"ios", "android"};
}

enum class TextureCompressionFormat { PNG, PVRTC, ETC1, DXT };
constexpr auto textsOf(TextureCompressionFormat) {
    return Texts{"png", "pvrtc", "etc", "dxt"};
}

enum class Q9PaymentPlatform { GOOGLE_PLAY, AMAZON_APP_STORE, APPLE_IPAD, APPLE_IPHONE, UNKNOWN };
constexpr auto textsOf(Q9PaymentPlatform) {
    return Texts{"GooglePlay", "Amazon", "Apple-iPad", "Apple-iPhone", "Unknown"};
}

enum class LoginPlatformType { GUEST, FACEBOOK, HOLLIN };  // the device stores the numbers: keep the order

enum class DeviceLayout { PHONE, TABLET };
constexpr auto textsOf(DeviceLayout) {
    return Texts{"phone", "tablet"};
}
constexpr int headerHeight(DeviceLayout layout) {  // the height of the bar above a running slot
    return layout == DeviceLayout::PHONE ? 66 : 45;
}

// Facts about the device that can be asked for at any time.
namespace Device {
DeviceOS getDeviceOS();
bool isSimulator();  // a desktop computer
TextureCompressionFormat getCompressionFomat(DeviceOS os);
}  // namespace Device

// The layout of this run, chosen by the start-up. Before that, phoneOrTablet() gives the tablet's value.
std::optional<DeviceLayout> currentLayout();
void setCurrentLayout(std::optional<DeviceLayout> layout);
std::string layoutName();  // throws before the choice

template <class T>
T phoneOrTablet(T phone, std::type_identity_t<T> tablet) {
    return currentLayout() == DeviceLayout::PHONE ? phone : tablet;
}

}  // namespace kelo

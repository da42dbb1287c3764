#pragma once
#include "common/contracts/Device.hpp"
#include "runtime/core/Core.hpp"
#include "services/native/ToolsRecords.hpp"

namespace kelo {

class ToolsInterface;
struct NxToolsEvent;

// What the app runs on, before anything else is known.
namespace Device {
DeviceOS getDeviceOS();
bool isSimulator();  // a desktop computer
TextureCompressionFormat getCompressionFomat(DeviceOS os);
}  // namespace Device

// The facts about the device that the start finds out once and everybody reads. The Back key comes in here too.
class DeviceProxy : public rt::Proxy {
public:
    static constexpr std::string_view NAME = "DeviceProxy";
    void onRegister() override;

    const DeviceOS os = Device::getDeviceOS();
    Date installDate;
    std::optional<Q9PaymentPlatform> paymentPlatform;
    Ref<AdvertiserInfo> advertiserInfo;
    String cloudMessagingRegistrationId;  // by which the servers reach it
    void onCloudMessage(NxToolsEvent& event);

    DeviceLayout layout() const { return currentLayout().value(); }
    void setLayout(DeviceLayout layout) { setCurrentLayout(layout); }
};

// By what the device is, and by how the screen measures; the drawing area is always landscape.
bool isFromAmazon(const ToolsInterface& tools);
bool isKindleFire(const ToolsInterface& tools);  // the first one
Q9PaymentPlatform getPaymentPlatform(const ToolsInterface& tools, bool isAmazonBuild);
DeviceLayout getDeviceLayout();
rt::Size getStageSize(ToolsInterface& tools, DeviceOS os);
void setUpOrientationHandling(const ToolsInterface& tools, DeviceOS os);

}  // namespace kelo

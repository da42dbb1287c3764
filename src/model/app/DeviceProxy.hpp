#pragma once
#include "common/contracts/Device.hpp"
#include "runtime/core/Core.hpp"
#include "services/native/ToolsRecords.hpp"

namespace kelo {

class ToolsInterface;
struct NxToolsEvent;

// Facts about the device that the start-up finds out once. This proxy also announces the device's Back key.
class DeviceProxy : public rt::Proxy {
public:
    static constexpr std::string_view NAME = "DeviceProxy";
    void onRegister() override;

    const DeviceOS os = Device::getDeviceOS();
    Date installDate;
    std::optional<Q9PaymentPlatform> paymentPlatform;
    Ref<AdvertiserInfo> advertiserInfo;
    String cloudMessagingRegistrationId;  // the device's address for the servers' notifications
    void onCloudMessage(NxToolsEvent& event);

    DeviceLayout layout() const { return currentLayout().value(); }
    void setLayout(DeviceLayout layout) { setCurrentLayout(layout); }
};

bool isFromAmazon(const ToolsInterface& tools);
bool isKindleFire(const ToolsInterface& tools);  // the first Kindle Fire only
Q9PaymentPlatform getPaymentPlatform(const ToolsInterface& tools, bool isAmazonBuild);
DeviceLayout getDeviceLayout();
rt::Size getStageSize(ToolsInterface& tools, DeviceOS os);  // always in landscape format
void setUpOrientationHandling(const ToolsInterface& tools, DeviceOS os);

}  // namespace kelo

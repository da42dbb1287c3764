#include "common/contracts/Device.hpp"

namespace kelo {

static std::optional<DeviceLayout> s_layout;

std::optional<DeviceLayout> currentLayout() {
    return s_layout;
}

void setCurrentLayout(std::optional<DeviceLayout> layout) {
    s_layout = layout;
}

}  // namespace kelo

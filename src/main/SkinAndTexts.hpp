#pragma once
#include "runtime/core/Core.hpp"

namespace kelo {

// These load the brand's styles and all texts from the install folder. Nothing can be shown without them, so a
// failure sends FATAL_ERROR and stops the start.
class LoadSkinConfigurationCommand : public rt::Async<> {
    void run() override;
};

class LoadLocaleDataCommand : public rt::Async<> {
    void run() override;
};

}  // namespace kelo

#pragma once
#include "runtime/core/Core.hpp"

namespace kelo {

// The brand's styles and all texts, from files of the install folder. Without them nothing can be shown: a failure is
// told by FATAL_ERROR and ends the start.
class LoadSkinConfigurationCommand : public rt::Async<> {
    void run() override;
};

class LoadLocaleDataCommand : public rt::Async<> {
    void run() override;
};

}  // namespace kelo

#pragma once
#include "runtime/core/Core.hpp"

namespace kelo {

// Everything that must stand before the first screen: NotesApplication::START_CORE_UP runs it once.
class ApplicationCoreStartupCommand : public rt::AsyncMacro {
    void init() override;
};

}  // namespace kelo

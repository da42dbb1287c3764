#pragma once
#include "runtime/core/Core.hpp"

namespace kelo {

// Prepares everything that the first screen needs. NotesApplication::START_CORE_UP runs it once.
class ApplicationCoreStartupCommand : public rt::AsyncMacro {
    void init() override;
};

}  // namespace kelo

#pragma once
#include "runtime/core/Core.hpp"

namespace kelo {

// Ends at once: until the sounds have come the app is silent.
class LoadCoreSoundsCommand : public rt::Simple<> {
    void run() override;
};

class StopAllSoundsCommand : public rt::Simple<> {
    void run() override;
};

void registerSounds(rt::Core& core);

}  // namespace kelo

#include "services/platform/Register.hpp"
#include "services/platform/PlatformCommands.hpp"

namespace kelo {

void registerPlatform(rt::Core& console) {
    console.bind<InitMobilePlatformAPICommand>(NotesPlatform::INITIALISE_PLATFORM_API);
    console.bind<ResetMobilePlatformAPICommand>(NotesPlatform::RESET_PLATFORM_API);
}

}  // namespace kelo

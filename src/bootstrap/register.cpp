#include "bootstrap/Register.hpp"
#include "app/notifications/ApplicationNotes.hpp"
#include "bootstrap/AppVersion.hpp"
#include "bootstrap/Bootstrap.hpp"
#include "bootstrap/CoreStartup.hpp"
#include "bootstrap/Errors.hpp"
#include "bootstrap/GameSpecification.hpp"
#include "bootstrap/GpuStart.hpp"
#include "bootstrap/LaunchInfo.hpp"
#include "bootstrap/StartupItems.hpp"

namespace kelo {

void registerBootstrap(rt::Core& core) {
    core.bind<ApplicationCoreStartupCommand>(NotesApplication::START_CORE_UP);
    core.bind<CheckForLaunchInfoCommand>(NotesApplication::CHECK_FOR_LAUNCH_INFO);
    core.bind<StartGpuCommand>(NotesGpu::START_GPU);
    core.bind<StopGpuCommand>(NotesGpu::STOP_GPU);
    for (auto bind : {bindErrors, bindAppVersion, bindBootstrap, bindGameSpecification, bindStartupItems})
        bind(core);
}

}  // namespace kelo

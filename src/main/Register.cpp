#include "main/Register.hpp"
#include "common/notes/ApplicationNotes.hpp"
#include "main/AppVersion.hpp"
#include "main/BackButton.hpp"
#include "main/Bootstrap.hpp"
#include "main/CoreStartup.hpp"
#include "main/Errors.hpp"
#include "main/GpuStart.hpp"
#include "main/LaunchCommands.hpp"
#include "main/LoadGameSpecification.hpp"
#include "main/Resume.hpp"
#include "main/ScreenFlow.hpp"
#include "main/SystemOverlays.hpp"

namespace kelo {

void registerMain(rt::Core& core) {
    core.bind<ApplicationCoreStartupCommand>(NotesApplication::START_CORE_UP);
    core.bind<CheckForLaunchInfoCommand>(NotesApplication::CHECK_FOR_LAUNCH_INFO);
    core.bind<AndroidBackButtonTouchedCommand>(NotesApplication::ANDROID_BACK_BUTTON_TOUCHED);
    core.bind<StartGpuCommand>(NotesGpu::START_GPU);
    core.bind<StopGpuCommand>(NotesGpu::STOP_GPU);
    for (auto bind : {bindErrors, bindAppVersion, bindBootstrap, bindResume, bindGameSpecification,
                      bindSystemOverlays, bindScreenFlow})
        bind(core);
}

}  // namespace kelo

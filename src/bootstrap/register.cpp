/*
 * Gives the core its start-up behaviour: registerBootstrap registers one skinnable view, ties five
 * notifications to command classes, then hands the same core to six more binders.
 */
#include "bootstrap/Register.hpp"
#include "app/notifications/ApplicationNotes.hpp"
#include "bootstrap/AppVersion.hpp"
#include "bootstrap/BackButton.hpp"
#include "bootstrap/Bootstrap.hpp"
#include "bootstrap/CoreStartup.hpp"
#include "bootstrap/Errors.hpp"
#include "bootstrap/GameSpecification.hpp"
#include "bootstrap/GpuApplicationView.hpp"
#include "bootstrap/GpuStart.hpp"
#include "bootstrap/LaunchInfo.hpp"
#include "bootstrap/Resume.hpp"
#include "bootstrap/SystemOverlays.hpp"
#include "skin/Skinnable.hpp"

namespace kelo {

// Only the members listed here are visible to reflection, so a new field of the view needs an
// entry too.
BOOST_DESCRIBE_STRUCT(GpuApplicationView, (), (progressBarWidth))

void registerBootstrap(rt::Core& core) {
    addSkinnable<GpuApplicationView>("com.kelo.mobile.slots.nox.view.application::GpuApplicationView");
    core.bind<ApplicationCoreStartupCommand>(NotesApplication::START_CORE_UP);
    core.bind<CheckForLaunchInfoCommand>(NotesApplication::CHECK_FOR_LAUNCH_INFO);
    core.bind<AndroidBackButtonTouchedCommand>(NotesApplication::ANDROID_BACK_BUTTON_TOUCHED);
    core.bind<StartGpuCommand>(NotesGpu::START_GPU);
    core.bind<StopGpuCommand>(NotesGpu::STOP_GPU);
    // The braced list compiles only while these functions share one signature, so a new binder
    // must also take just an rt::Core& and return nothing.
    for (auto bind :
         {bindErrors, bindAppVersion, bindBootstrap, bindResume, bindGameSpecification, bindSystemOverlays})
        bind(core);
}

}  // namespace kelo

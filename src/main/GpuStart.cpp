#include "main/GpuStart.hpp"

#include "common/notes/ApplicationNotes.hpp"
#include "features/slot/SlotLoading.hpp"
#include "main/GpuApplicationView.hpp"
#include "model/app/ApplicationStatus.hpp"
#include "model/app/DeviceProxy.hpp"
#include "runtime/display/Fonts.hpp"
#include "runtime/display/Stage.hpp"
#include "services/loads/AppFiles.hpp"
#include "services/network/MobileSessionProxy.hpp"
#include "shell/screen/AssetsManagerProxy.hpp"
#include "shell/screen/GpuProxy.hpp"
#include "shell/skin/Splash.hpp"

namespace kelo {

namespace {

rt::Size designSize(const MobileSessionProxy& session, DeviceLayout layout) {
    auto points = [&](const char* side) {
        std::string key = std::string(valueOf(layout)) + side;
        int length = rt::Value(session.getExternalParam(key)).toInt();
        if (length <= 0) rt::fail(0, "The configuration lacks '" + key + "'");
        return double(length);
    };
    return {points("StageWidth"), points("StageHeight")};
}

Placement placed(rt::Size design, rt::Size stage) {
    double scale = std::min(stage.height / design.height, stage.width / design.width);
    return {design, scale, std::floor(std::trunc(stage.width - design.width * scale) / 2)};
}

}  // namespace

void InitGpuCommand::run() {
    constexpr int FRAMES = 2;  // until the scene has been drawn beneath the splash
    auto& device = core().proxy<DeviceProxy>();
    auto& session = core().proxy<MobileSessionProxy>();
    Placement placement = placed(designSize(session, device.layout()),
                                 getStageSize(*core().proxy<ToolsExtProxy>().tools, device.os));
    rt::fonts().setScale(placement.scale);

    rt::Ref<rt::Node> splash = getSplashBackground(device.layout(), placement.design);
    splash->setScale(placement.scale);
    splash->setX(placement.x);
    rt::stage().top().add(*splash);

    auto assets = rt::make<rt::Assets>();
    core().proxy<GpuProxy>().initialiseAssetManager(assets, {embeddedAssetsDirectory() / "core"});
    core().add(rt::make<MobileAssetsManagerProxy>(
        rt::make<CompatibleAssetsManager>(assets, session.isDebug()), embeddedAssetsDirectory()));
    send(NotesGpu::ASSET_MANAGER_CREATED, assets);
    registerSplashTextures(*assets, device.layout());
    core().proxy<ApplicationStatusProxy>().initActivationMonitoring();

    auto root = rt::stage().root().add(rt::make<GpuApplicationView>(placement));
    rt::loop().nextFrame(
        this,
        [this, root, splash] {
            send(NotesGpu::GPU_ROOT_CREATED, root);
            splash->close();
            // A player who has left again already starts it by coming back.
            if (core().proxy<ApplicationStatusProxy>().isInForeground()) core().proxy<GpuProxy>().startGpu();
            complete();
        },
        FRAMES);
}

void StartGpuCommand::run() {
    auto& gpu = core().proxy<GpuProxy>();
    // In the background the scene stays stopped, even if the screen changes. It starts when the player returns, or with
    // the root view if there is none yet.
    if (gpu.isRunning() || !core().proxy<ApplicationStatusProxy>().isInForeground() ||
        !core().mediator(SlotsMediatorName::GPU_APPLICATION))
        return;
    gpu.startGpu();
    send(NotesGpu::GPU_STARTED);
}

void StopGpuCommand::run() {
    auto& gpu = core().proxy<GpuProxy>();
    const DeviceOS os = core().proxy<DeviceProxy>().os;
    if (gpu.isRunning()) {
        gpu.stopGpu(os);
        send(NotesGpu::GPU_STOPPED);
    }
    // iOS discards an unfinished load of a slot.
    if (os == DeviceOS::IOS && core().proxy<MobileActiveSlotLoadingProxy>().isLoading())
        send(NotesViewState::GO_TO_LOBBY_SCREEN);
}

}  // namespace kelo

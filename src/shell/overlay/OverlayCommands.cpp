#include "shell/overlay/OverlayCommands.hpp"

#include "common/notes/ApplicationNotes.hpp"
#include "common/notes/OverlayNotes.hpp"
#include "shell/app/AssetsManagerProxy.hpp"
#include "shell/overlay/PictureOverlays.hpp"

namespace kelo {

const CompatibleAssetsManager& AbstractOverlayCommand::assets() const {
    return *core().proxy<MobileAssetsManagerProxy>().assetManager;
}

void AbstractOverlayCommand::run(const rt::Notification& request) {
    auto& overlays = core().proxy<OverlayProxy>();
    if (const char* name = singleOverlay(); name && overlays.containsOverlay(name)) return;
    OverlayVO overlay = createOverlayVO(request);
    if (!overlay) return;
    overlays.addOverlay(overlay, getInsertIndex());
    send(NotesApplication::CHECK_IMMERSIVE_MODE_STATUS);
}

namespace {

class CloseActiveOverlayCommand : public rt::Simple<> {
    void run() override { core().proxy<OverlayProxy>().removeActiveOverlay(); }
};

class LoadV2OverlayAssetsCommand : public rt::Simple<> {
    void run() override { core().proxy<MobileAssetsManagerProxy>().load(AssetSet::overlaysV2); }
};

class ShowAndroidSdkUpdateRequiredToPlaySlotCommand : public AbstractOverlayCommand {
    OverlayVO createOverlayVO(const rt::Notification&) override {
        auto& sets = core().proxy<MobileAssetsManagerProxy>();
        if (const auto& pictures = sets.find(AssetSet::overlaysV2))
            return rt::make<BaseSlotsOverlayMediator>(
                BaseSlotsOverlayMediator::uniqueMediatorName(),
                rt::make<AndroidSdkUpdateRequiredOverlayView>(assets(), *pictures));
        sets.sendWhenLoaded(AssetSet::overlaysV2,
                            NotesShowSlotsOverlay::SHOW_ANDROID_SDK_UPDATE_REQUIRED_FOR_SLOT);
        return {};
    }
};

}  // namespace

void bindOverlays(rt::Core& core) {
    core.bind<CloseActiveOverlayCommand>(NotesOverlay::OVERLAY_CLOSED);
    core.bind<LoadV2OverlayAssetsCommand>(NotesGpu::LOAD_V2_OVERLAY_ASSETS);
    core.bind<ShowAndroidSdkUpdateRequiredToPlaySlotCommand>(
        NotesShowSlotsOverlay::SHOW_ANDROID_SDK_UPDATE_REQUIRED_FOR_SLOT);
}

}  // namespace kelo

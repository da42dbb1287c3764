#include "shell/overlay/OverlayCommands.hpp"

#include <map>

#include "common/notes/ApplicationNotes.hpp"
#include "common/notes/OverlayNotes.hpp"
#include "shell/app/AssetsManagerProxy.hpp"
#include "shell/locale/Locale.hpp"
#include "shell/overlay/PictureOverlays.hpp"
#include "shell/overlay/Register.hpp"

namespace kelo {

namespace {

const CompatibleAssetsManager& assetsOf(rt::Core& core) {
    return *core.proxy<MobileAssetsManagerProxy>().assetManager;
}

void queue(rt::Core& core, const OverlayVO& overlay, std::size_t position) {
    core.proxy<OverlayProxy>().addOverlay(overlay, position);
    core.send(NotesApplication::CHECK_IMMERSIVE_MODE_STATUS);
}

}  // namespace

const CompatibleAssetsManager& AbstractOverlayCommand::assets() const {
    return assetsOf(core());
}

void AbstractOverlayCommand::run(const rt::Notification& request) {
    const char* name = singleOverlay();
    if (name && core().proxy<OverlayProxy>().containsOverlay(name)) return;
    if (OverlayVO overlay = createOverlayVO(request)) queue(core(), overlay, getInsertIndex());
}

// ---- Messages

namespace {

std::map<std::string_view, MessageOverlay>& messages() {  // by what asks for them
    static std::map<std::string_view, MessageOverlay> messages;
    return messages;
}

class ShowMessageCommand : public rt::Simple<rt::Notification> {
    void run(const rt::Notification& request) override {
        MessageOverlay overlay = messages().at(request.name);
        Message& message = overlay.message;
        for (std::string* text : {&message.title, &message.text, &message.action, &message.close})
            if (!text->empty()) *text = gettext(*text);
        if (overlay.complete) overlay.complete(overlay, core(), request);
        if (!overlay.name.empty() && core().proxy<OverlayProxy>().containsOverlay(overlay.name)) return;

        auto view = rt::make<SimpleMessageOverlay>(assetsOf(core()), message);
        if (overlay.mustBeAnswered) view->removeCloseButton();
        const std::string name =
            overlay.name.empty() ? BaseSlotsOverlayMediator::uniqueMediatorName() : overlay.name;
        auto mediator = rt::make<BaseSlotsOverlayMediator>(name, view, overlay.action, overlay.close);
        mediator->outlivesPlayer = overlay.outlivesPlayer;
        queue(core(), mediator, overlay.position);
    }
};

}  // namespace

void bindMessages(rt::Core& core, const std::vector<MessageOverlay>& overlays) {
    for (const MessageOverlay& overlay : overlays) {
        messages()[overlay.note] = overlay;
        core.bind<ShowMessageCommand>(rt::Note<>{overlay.note});
    }
}

// ---- Others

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

void registerOverlay(rt::Core& core) {
    core.bind<CloseActiveOverlayCommand>(NotesOverlay::OVERLAY_CLOSED);
    core.bind<LoadV2OverlayAssetsCommand>(NotesGpu::LOAD_V2_OVERLAY_ASSETS);
    core.bind<ShowAndroidSdkUpdateRequiredToPlaySlotCommand>(
        NotesShowSlotsOverlay::SHOW_ANDROID_SDK_UPDATE_REQUIRED_FOR_SLOT);
}

}  // namespace kelo

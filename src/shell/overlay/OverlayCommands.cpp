#include "shell/overlay/OverlayCommands.hpp"

#include "common/notes/ApplicationNotes.hpp"
#include "common/notes/OverlayNotes.hpp"
#include "model/locale/Locale.hpp"
#include "shell/overlay/PictureOverlays.hpp"
#include "shell/Register.hpp"
#include "shell/screen/AssetsManagerProxy.hpp"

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

class ShowMessageCommand : public rt::Simple<rt::Notification> {
public:
    explicit ShowMessageCommand(const MessageRow& row) : _row(row) {}

private:
    void run(const rt::Notification& request) override {
        Message& message = _row.message;
        for (std::string* text : {&message.title, &message.text, &message.action, &message.close})
            if (!text->empty()) *text = gettext(*text);
        if (_row.complete) _row.complete(_row, core(), request);
        if (!_row.name.empty() && core().proxy<OverlayProxy>().containsOverlay(_row.name)) return;

        auto view = rt::make<SimpleMessageOverlay>(assetsOf(core()), message);
        if (_row.mustBeAnswered) view->removeCloseButton();
        const std::string name =
            _row.name.empty() ? BaseSlotsOverlayMediator::uniqueMediatorName() : _row.name;
        auto mediator = rt::make<BaseSlotsOverlayMediator>(name, view, _row.action, _row.close);
        mediator->outlivesPlayer = _row.outlivesPlayer;
        queue(core(), mediator, _row.position);
    }
    MessageRow _row;
};

}  // namespace

void bindMessages(rt::Core& core, const std::vector<MessageRow>& rows) {
    for (const MessageRow& row : rows) core.bind<ShowMessageCommand>(rt::Note<>{row.note}, row);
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

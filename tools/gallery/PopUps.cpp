#include "gallery/PopUps.hpp"

#include "common/notes/OverlayNotes.hpp"
#include "runtime/display/Stage.hpp"
#include "shell/app/AssetsManagerProxy.hpp"
#include "shell/app/CommonControls.hpp"
#include "shell/growl/GrowlView.hpp"
#include "shell/growl/Register.hpp"
#include "shell/locale/Locale.hpp"
#include "shell/overlay/MessageOverlays.hpp"
#include "shell/overlay/OverlayContainer.hpp"
#include "shell/overlay/PictureOverlays.hpp"
#include "shell/overlay/Register.hpp"

namespace gallery {

using namespace kelo;
using namespace rt;

namespace {

// ---- What can be shown

using Assets = CompatibleAssetsManager;

template <class M = BaseSlotsOverlayMediator>
void show(Core& core, const Ref<BaseSlotsOverlayView>& view,
          const BaseSlotsOverlayMediator::Answer& action = {}) {
    core.proxy<OverlayProxy>().addOverlay(make<M>(M::uniqueMediatorName(), view, action));
}

template <class V>
void showMessage(Core& core, const Assets& assets, const char* title, const char* message) {
    show(core, make<V>(assets, gettext(title), gettext(message), gettext("_ok")));
}

void showUpdate(Core& core, const Assets& assets) {
    showMessage<SimpleMessageOverlay>(core, assets, "_errorGameSpecOutOfDateTitle",
                                      "_errorGameSpecOutOfDateMessage");
}

void showNoConnection(Core& core, const Assets& assets) {
    showMessage<EmphasisedSimpleMessageOverlay>(core, assets, "errorFatalNoConnectivity",
                                                "errorFatalNoConnectivityDescription");
}

void showLevelUpsOff(Core& core, const Assets& assets) {
    showMessage<DisabledConfirmationOverlay>(core, assets, "LevelUpDisabledTitle", "LevelUpDisabledBody");
}

void showError(Core& core, const Assets& assets) {
    showMessage<ErrorMessageOverlay>(core, assets, "_fatalErrorTitle", "_fatalErrorMessage");
}

void showLongError(Core& core, const Assets& assets) {
    showMessage<ErrorMessageOverlay>(core, assets, "_errorPaymentTitle", "_errorPaymentMessage");
}

// In the app, these two stay for good.
void showOldApp(Core& core, const Assets& assets) {
    auto view = make<ApplicationOutOfDateOverlay>(assets, gettext("_errorGameOutOfDateTitle"),
                                                  gettext("_errorGameOutOfDateMessage"), gettext("_ok"));
    view->removeCloseButton();
    show<ApplicationOutOfDateOverlayMediator>(core, view, NotesOverlay::OVERLAY_CLOSED);
}

void showClosedApp(Core& core, const Assets& assets) {
    show(core, make<ApplicationClosedOverlayView>(assets), NotesOverlay::OVERLAY_CLOSED);
}

void showOldSystem(Core& core, const Assets&) {
    core.send(NotesShowSlotsOverlay::SHOW_ANDROID_SDK_UPDATE_REQUIRED_FOR_SLOT);
}

void showThree(Core& core, const Assets& assets) {
    for (auto open : {showError, showUpdate, showNoConnection}) open(core, assets);
}

void showToast(Core& core, const Assets& assets) {
    auto toast = make<BaseSlotsGrowlView>(assets);
    toast->slidesFrom = stage().size().width;
    auto text = toast->add(
        make<Text>(Size{toast->bgDimension.x, toast->childAt(0).height()}, bold(24), "Well done!"));
    text->setTouchable(false);
    core.proxy<GrowlProxy>().addGrowl(make<BaseGrowlMediator>(toast));
}

constexpr struct {
    const char* card;
    const char* button;
    void (*open)(Core& core, const Assets& assets);
} EXHIBITS[] = {
    {"Messages", "UPDATE", showUpdate},
    {"Messages", "NO CONNECTION", showNoConnection},
    {"Messages", "LEVEL-UPS OFF", showLevelUpsOff},
    {"Messages with an icon", "ERROR", showError},
    {"Messages with an icon", "LONG ERROR", showLongError},
    {"Messages with an icon", "OLD APP", showOldApp},
    {"Pictures", "CLOSED APP", showClosedApp},
    {"Pictures", "OLD SYSTEM", showOldSystem},
    {"One after the other", "THREE", showThree},
    {"Toasts", "TOAST", showToast},
};

}  // namespace

// ---- The page

PopUps::PopUps(Core& core, const Assets& assets, Size size)
    : Page("Pop-ups", size), _core(core), _assets(assets) {}

void PopUps::init() {
    constexpr double MARGIN = 12, ROW = 58;
    ButtonStyle style = CommonButtons().defaultSmall;
    style.totalWidth = int(_card.width - 2 * MARGIN);
    std::string_view title;
    Container* card = nullptr;
    double y = 0;
    for (const auto& exhibit : EXHIBITS) {
        if (exhibit.card != std::exchange(title, exhibit.card)) {
            card = &addCard(exhibit.card);
            y = 0;
        }
        auto button = card->add(CompatibleDisplayFactory(_assets).getScalableButton(style, exhibit.button));
        button->setPosition({MARGIN, std::exchange(y, y + ROW)});
        button->sigClick.add(this, [this, open = exhibit.open] { open(_core, _assets); });
    }
}

std::vector<std::string> PopUps::names() {
    std::vector<std::string> names;
    for (const auto& exhibit : EXHIBITS) names.push_back(exhibit.button);
    return names;
}

void addQueues(Core& core, const Ref<Assets>& assets, const Path& pictures, Size size) {
    registerOverlay(core);
    registerGrowl(core);
    core.add(make<OverlayProxy>());
    core.add(make<GrowlProxy>());
    core.add(make<MobileAssetsManagerProxy>(assets, pictures));
    Container& root = stage().root();
    const Rect area{0, 0, size.width, size.height};
    core.add(make<GrowlContainerMediator>(root.add(make<GrowlContainerView>(area))));
    core.add(make<OverlayContainerMediator>(root.add(make<OverlayContainerView>(area))));
}

}  // namespace gallery

#include "main/GpuApplicationView.hpp"

#include "common/notes/ApplicationNotes.hpp"
#include "common/notes/LobbyNotes.hpp"
#include "features/lobby/screen/Tutorial.hpp"
#include "features/login/LoginScreen.hpp"
#include "features/profile/ProfileBar.hpp"
#include "features/settings/DebugTools.hpp"
#include "features/welcome/NewUserWelcome.hpp"
#include "runtime/display/Stage.hpp"
#include "shell/growl/GrowlView.hpp"
#include "shell/overlay/OverlayContainer.hpp"
#include "shell/overlay/OverlayProxy.hpp"
#include "shell/screen/AssetsManagerProxy.hpp"
#include "shell/screen/GpuProxy.hpp"
#include "shell/screen/StartupItems.hpp"
#include "shell/skin/Skinnable.hpp"
#include "shell/skin/Splash.hpp"

namespace kelo {

using namespace rt;

// ---- The view

SKINNABLE(GpuApplicationView, Skinned, "com.kelo.mobile.slots.nox.view.application::GpuApplicationView",
          progressBarWidth);

void GpuApplicationView::start(const Ref<Assets>& core) {
    constexpr int BAR_GAP = 20;
    applyComponentSkin(*this);
    _core = core;
    auto [width, height] = stage().size();
    const double scale = _placement.scale;

    _background = add(make<ApplicationBackground>(core, stage().size()));
    _logo = add(make<NoxLogo>(*core));
    _logo->setScale(scale);
    centre(*_logo, {0, -LOGO_RISE * scale, width, height});
    _bar = add(make<BaseProgressBar>(progressBarWidth, splashBarTextures(*core)));
    _bar->setScale(scale);
    _bar->setY(_logo->bounds().bottom() + BAR_GAP * scale);
    centreX(*_bar, {0, 0, width, height});

    _content = add(make<Container>());
    _content->setScale(scale);
    _content->setX(_placement.x);
}

void GpuApplicationView::assetsLoadProgress(double ratio) {
    if (_bar) _bar->setRatio(ratio);
}

void GpuApplicationView::showScreen(Ref<AbstractGameScreen> screen) {
    if (_screen) _screen->close();
    _screen = std::move(screen);
    leaveSplash();
    _screen->applicationWidth = int(_placement.design.width);
    _screen->applicationHeight = int(_placement.design.height);
    _content->addAt(*_screen, 0);
}

void GpuApplicationView::fadeScreen() {
    constexpr Ms FADE = 200_ms;
    if (_screen) fadeOver(*this, GpuUtils::getStageBounds(*this), FADE);
}

// Hands the logo's place to the new screen, which shows its own logo there.
void GpuApplicationView::leaveSplash() {
    constexpr Ms FADE = 250_ms;
    if (!_logo) return;
    _screen->splashLogo = _logo->bounds();
    std::exchange(_logo, nullptr)->close();
    fade(*_bar, 0, FADE).sigDone.once(this, [this] { std::exchange(_bar, nullptr)->close(); });
}

void GpuApplicationView::disableInteraction() {
    if (!_glass) _glass = _content->add(make<WaitingGlass>(*_core, GpuUtils::getStageBounds(*_content)));
}

void GpuApplicationView::enableInteraction() {
    if (_glass) std::exchange(_glass, nullptr)->close();
}

// ---- Its mediator

GpuApplicationViewMediator::GpuApplicationViewMediator(Ref<GpuApplicationView> view)
    : Mediator(SlotsMediatorName::GPU_APPLICATION), _view(std::move(view)) {
    on(NotesGpu::ASSET_MANAGER_PROGRESS, &GpuApplicationViewMediator::setProgress);
    on(NotesGpu::ASSET_MANAGER_RESET, &GpuApplicationViewMediator::resetProgress);
    on(NotesGpu::ASSET_MANAGER_READY, &GpuApplicationViewMediator::createLayers);
    on(NotesGpu::START_GPU, &GpuApplicationViewMediator::showHeldScreen);
    on(NotesViewState::SET_STATE, &GpuApplicationViewMediator::showScreenOf);
    on(NotesSlots::SLOT_PERFORMED_HANDSHAKE, &GpuApplicationViewMediator::showSlot);
    on(NotesOverlay::ADD_TO_DISPLAYLIST, &GpuApplicationViewMediator::popUpComes);
    on(NotesApplication::DISABLE_APPLICATION_INTERACTION, &GpuApplicationViewMediator::disableInteraction);
    on(NotesApplication::ENABLE_APPLICATION_INTERACTION, &GpuApplicationViewMediator::enableInteraction);
}

void GpuApplicationViewMediator::onRegister() {
    _view->start(core().proxy<GpuProxy>().assetManager());
    core().add(make<NoxBackgroundMediator>(_view->background()));
    core().proxy<ViewStateProxy>().sigLeaving.add(this, [this] {
        if (core().proxy<GpuProxy>().isRunning() && !core().mediator(LoginScreenMediator::NAME))
            _view->fadeScreen();
    });
}

void GpuApplicationViewMediator::createLayers() {
    stage().setClearColour(ColorId::DARK_BLUE);
    Container& content = _view->content();
    const Rect area = GpuUtils::getStageBounds(content);
    const auto& assets = core().proxy<MobileAssetsManagerProxy>().assetManager;

    core().add(make<ProfileBarMediator>(content.add(make<ProfileBar>(*assets, area))));
    core().add(make<TutorialMediator>(content.add(make<TutorialLobbyView>(*assets))));
    core().add(make<GrowlContainerMediator>(content.add(make<GrowlContainerView>(area))));
    core().add(make<OverlayContainerMediator>(content.add(make<OverlayContainerView>(area))));
    addDebugTools(core(), content, *_view);
}

// While the scene is stopped, no screen is built. When it starts again, only the latest state gets its screen.
void GpuApplicationViewMediator::showScreenOf(GameState state) {
    _isScreenHeld = !core().proxy<GpuProxy>().isRunning();
    if (_isScreenHeld) return;
    if (state == GameState::LOBBY && core().mediator(LoginScreenMediator::NAME)) coverLobby();
    auto mediator = core().proxy<ViewStateProxy>().gameScreenFactory().create(
        state, *core().proxy<MobileAssetsManagerProxy>().assetManager);
    _view->showScreen(mediator->screen);
    core().add(mediator);
}

// Covers the lobby with a picture of the login screen until the welcome pop-up has appeared above it. If no welcome
// will be shown, the picture fades at once.
void GpuApplicationViewMediator::coverLobby() {
    auto* overlays = dynamic_cast<OverlayContainerMediator*>(core().mediator(OverlayContainerMediator::NAME));
    if (!overlays) return;  // without a layer for pop-ups there is no welcome
    _cover = _view->still();
    overlays->view().addAboveGlass(*_cover);
    const Rect area = GpuUtils::getStageBounds(overlays->view());
    _cover->setPosition({area.x, area.y});
    _cover->setScale(area.width / stage().size().width);
    auto& greetings = core().proxy<StartUpProcedureProxy>();
    if (!isWelcomed(core()) || !greetings.isGreeting()) return uncoverLobby();
    greetings.sigGreeted.once(this, [this] { uncoverLobby(); });
    if (core().proxy<OverlayProxy>().isShowingOverlay()) popUpComes();
}

void GpuApplicationViewMediator::uncoverLobby(Ms delay) {
    const auto cover = std::exchange(_cover, nullptr);
    if (!cover) return;
    cover->setTouchable(false);
    fade(*cover, 0, 0.25_s).delay(delay).sigDone.once(cover.get(), [cover = cover.get()] { cover->close(); });
}

// Fades from the loading screen to the game. A game in a web view covers the loading screen by itself.
void GpuApplicationViewMediator::showSlot() {
    if (core().proxy<ViewStateProxy>().gameState() == GameState::PLAYING_SLOT) _view->fadeScreen();
}

void GpuApplicationViewMediator::showHeldScreen() {
    if (_isScreenHeld) showScreenOf(core().proxy<ViewStateProxy>().gameState());
}

}  // namespace kelo

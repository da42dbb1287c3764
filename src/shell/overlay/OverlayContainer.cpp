#include "shell/overlay/OverlayContainer.hpp"

#include "runtime/display/Stage.hpp"

namespace kelo {

using namespace rt;

OverlayContainerView::OverlayContainerView(const Rect& stage)
    : _stage(stage), _glass(add(make<BackgroundGlass>(stage))) {
    BaseSlotsOverlayView::stageDimensions = {stage.width, stage.height};
    showGlass(false);
}

void OverlayContainerView::addOverlay(BaseSlotsOverlayView& overlay) {
    overlay.placeWithin(_stage);
    add(overlay);
    stage().touches().awaitGlance();
}

OverlayContainerMediator::OverlayContainerMediator(Ref<OverlayContainerView> view)
    : Mediator(NAME), _view(std::move(view)) {
    on(NotesOverlay::ADD_TO_DISPLAYLIST, &OverlayContainerMediator::add);
    on(NotesOverlay::SEQUENCE_STARTED, &OverlayContainerMediator::showGlass);
    on(NotesOverlay::SEQUENCE_COMPLETED, &OverlayContainerMediator::hideGlass);
}

void OverlayContainerMediator::onRegister() {
    const OverlayVO& active = core().proxy<OverlayProxy>().activeOverlay();
    if (!active) return;
    showGlass();
    add(active);
}

}  // namespace kelo

#include "shell/growl/GrowlView.hpp"

#include "runtime/display/Tween.hpp"
#include "shell/overlay/OverlayProxy.hpp"
#include "shell/skin/Skinnable.hpp"
#include "texture_ids.hpp"

namespace kelo {

using namespace rt;

// ---- A growl

SKINNABLE(BaseSlotsGrowlView, Skinned, "com.kelo.mobile.slots.nox.view.growl::BaseSlotsGrowlView",
          bgDimension, reach);

void BaseSlotsGrowlView::init() {
    // The middle of the cross, from the growl's upper right corner.
    constexpr double CROSS_INSIDE = 14, CROSS_BELOW = 12;
    applyComponentSkin(*this);
    _background = add(createBackground());
    if (reach > 0) setScale(std::min(1., reach / _background->height()));
    onTap(*_background, this, &BaseSlotsGrowlView::hide);
    if (_hasCloseButton) {
        _closeButton = add(getButton({.up = TextureId::POPUPS_BADGES_BTN_CROSS}));
        centre(*_closeButton, {_background->width() - CROSS_INSIDE, CROSS_BELOW, 0, 0});
        _closeButton->sigClick.add(this, [this] { sigClosed.dispatch(); });
    }
    sigAdded.once(this, &BaseSlotsGrowlView::appear);
}

Ref<Node> BaseSlotsGrowlView::createBackground() {
    TiledSkin skin{.ids = {TextureId::POPUPS_BADGES_GROWL_BG_LEFT, TextureId::POPUPS_BADGES_GROWL_BG_MIDDLE},
                   .flipLeftToRight = true};
    return getPanel(skin, {bgDimension.x, bgDimension.y});
}

void BaseSlotsGrowlView::placeWithin(const Rect& area) {
    constexpr double GAP = 5;
    setPosition({});
    const Rect own = bounds();  // with the cross, which stands out
    setPosition({area.right() - own.right() - GAP, area.y - own.y});
    _edge = area.right();
}

void BaseSlotsGrowlView::appear() {
    _countdown = loop().after(this, 5_s, &BaseSlotsGrowlView::hide);
    Tween& coming = tween(*this, 0.25_s).ease(ease::backOut);
    slides ? coming.from(Prop::x, _edge) : coming.from(Prop::alpha, 0);
    coming.sigDone.add(this, &BaseSlotsGrowlView::onShowCompleted);
}

void BaseSlotsGrowlView::hide() {
    end(_countdown);
    setTouchable(false);
    Tween& going = tween(*this, 0.25_s).ease(ease::backIn);
    slides ? going.to(Prop::x, _edge) : going.to(Prop::alpha, 0);
    going.sigDone.add(this, [this] { sigClosed.dispatch(); });
}

// ---- Its mediator

BaseGrowlMediator::BaseGrowlMediator(Ref<BaseSlotsGrowlView> view, std::string name)
    : Mediator(std::move(name)), view(std::move(view)) {}

std::string BaseGrowlMediator::uniqueMediatorName() {
    static int s_count = 0;
    return "GrowlMediator_" + std::to_string(++s_count);
}

void BaseGrowlMediator::onRegister() {
    view->sigClosed.once(this, [this] { send(NotesGrowl::GROWL_CLOSED, GrowlVO(this)); });
}

// ---- The layer of all growls

void GrowlContainerView::showFirst() {
    if (_growls.empty() || _growls[0]->parent()) return;
    _growls[0]->placeWithin(_area);
    add(*_growls[0]);
}

GrowlContainerMediator::GrowlContainerMediator(Ref<GrowlContainerView> view)
    : Mediator(NAME), _view(std::move(view)) {
    on(NotesGrowl::ADD_TO_DISPLAYLIST, &GrowlContainerMediator::add);
    on(NotesGrowl::REMOVE_FROM_DISPLAYLIST, &GrowlContainerMediator::remove);
    on(NotesOverlay::SEQUENCE_COMPLETED, &GrowlContainerMediator::showNext);
}

void GrowlContainerMediator::add(const GrowlVO& growl) {
    _view->addGrowl(growl->view);
    showNext();
}

void GrowlContainerMediator::remove(const GrowlVO& growl) {
    _view->removeGrowl(growl->view);
    showNext();
}

// Pop-ups would cover the growl, also those that the same spin brings right after it. So it waits for a frame, and then
// for the end of their sequence.
void GrowlContainerMediator::showNext() {
    loop().nextFrame(this, [this] {
        if (!core().proxy<OverlayProxy>().isSequenceOpen()) _view->showFirst();
    });
}

}  // namespace kelo

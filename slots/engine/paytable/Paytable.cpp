#include "slots/engine/paytable/Paytable.hpp"

#include "runtime/display/Layout.hpp"
#include "slots/engine/Notes.hpp"

namespace slots {

void MobilePaytable::init() {
    AbstractSlotComponent::init();
    setVisible(false);
    const rt::Rect game{0, 0, slotContext.gameBounds.width, slotContext.gameBounds.height};
    auto dimmedBackground = add(rt::make<rt::Image>(rt::Size{game.width, game.height}, 0));
    dimmedBackground->setAlpha(0.6);
    auto window = add(rt::make<rt::Container>());
    window->setClip(game);
    auto strip = window->add(rt::make<rt::Container>());
    rt::Rect place = game;
    for (const rt::Texture& texture : componentSkin<PaytableSkin>().TexturesPages) {
        rt::centre(*_pages.emplace_back(strip->add(getImage(texture))), place);
        place.x += game.width;
    }
    _closeButton = add(getButton(componentSkin<PaytableSkin>().TextureCloseButton));
    _closeButton->name = "close paytable";
    _closeButton->sigClick.add(this, &MobilePaytable::close);
    _mobilePageControl = rt::make<MobilePageControl>(*this, *strip, int(_pages.size()), game.width);
    layout();
}

void MobilePaytable::layout() {
    constexpr double DEFAULT_GAP = 15;
    double right = slotContext.gameBounds.right();
    if (!slotContext.viewBounds.empty()) right = std::min(right, slotContext.viewBounds.right());
    _closeButton->setPosition({right - DEFAULT_GAP - _closeButton->width(), DEFAULT_GAP});
}

bool MobilePaytable::close() {
    if (!visible()) return false;
    setVisible(false);
    sigOnClose.dispatch();
    return true;
}

// ---- The mediator

PaytableMediator::PaytableMediator(Ref<MobilePaytable> view)
    : Mediator(ComponentTypes::PAYTABLE), _paytable(std::move(view)) {
    on(NotesComponent::PAYTABLE_BUTTON_CLICKED, &PaytableMediator::handleShowPaytable);
    on(NotesComponent::CLOSE_PAYTABLE, &PaytableMediator::handleClosePaytable);
}

void PaytableMediator::onRegister() {
    _paytable->sigOnClose.add(this, &PaytableMediator::onPaytableClose);
}

void PaytableMediator::onPaytableClose() {
    send(NotesComponent::PAYTABLE_CLOSED);
}

}  // namespace slots

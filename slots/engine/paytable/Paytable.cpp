#include "slots/engine/paytable/Paytable.hpp"

#include "runtime/display/Layout.hpp"
#include "slots/engine/Notes.hpp"
#include "slots/engine/SlotRequestService.hpp"

namespace slots {

void AbstractPaytable::init() {
    AbstractSlotComponent::init();
    setVisible(false);
    auto dimmedBackground = add(rt::make<rt::Image>(rt::Size{game().width, game().height}, 0));
    spread(*dimmedBackground);
    dimmedBackground->setAlpha(0.6);
}

void AbstractPaytable::addCloseButton() {
    _closeButton = add(getButton(skin().TextureCloseButton));
    _closeButton->name = "close paytable";
    _closeButton->sigClick.add(this, [this] { close(); });
}

void AbstractPaytable::layout() {
    constexpr double DEFAULT_GAP = 15;
    const double right = std::min(slotContext.gameBounds.right(), slotContext.viewBounds.right());
    _closeButton->setPosition({right - DEFAULT_GAP - _closeButton->width(), DEFAULT_GAP});
}

bool AbstractPaytable::close() {
    if (!visible()) return false;
    setVisible(false);
    sigOnClose.dispatch();
    return true;
}

// ---- With buttons

void Paytable::init() {
    AbstractPaytable::init();
    _image = add(getImage(skin().TexturesPages.front()));
    auto addTurning = [this](const ButtonSkin& look, const char* name, int step) {
        auto button = getButton(look);
        if (!button) return button;
        button->name = name;
        button->takeEachTap();
        button->sigClick.add(this, [this, step] { showPage(_currentIndex + step); });
        return add(button);
    };
    _prevButton = addTurning(skin().TexturePrevPageButton, "previous page", -1);
    _nextButton = addTurning(skin().TextureNextPageButton, "next page", 1);
    addCloseButton();
    layout();
}

void Paytable::layout() {
    AbstractPaytable::layout();
    rt::centre(*_image, game());
    for (const auto& button : {_prevButton, _nextButton})
        if (button) rt::centreY(*button, game());
    if (_nextButton) _nextButton->setX(game().width - _nextButton->width());
}

void Paytable::show() {
    resetPages();
    AbstractPaytable::show();
}

void Paytable::showPage(int index) {
    const int count = int(skin().TexturesPages.size());
    _currentIndex = (index + count) % count;
    _image->setTexture(skin().TexturesPages[std::size_t(_currentIndex)]);
}

// ---- Turned by swipes

void MobilePaytable::init() {
    AbstractPaytable::init();
    rt::Rect place = game();
    const rt::Rect view = slotContext.viewBounds;
    const double width = std::max(place.width, view.width);
    auto window = add(rt::make<rt::Container>());
    window->setClip(rt::Rect{std::min(place.x, view.x), place.y, width, place.height});
    _strip = window->add(rt::make<rt::Container>());
    for (const rt::Texture& texture : skin().TexturesPages) {
        rt::centre(*_pages.emplace_back(_strip->add(getImage(texture))), place);
        place.x += width;
    }
    addCloseButton();
    takeEarlyTouches();
    _mobilePageControl = rt::make<MobilePageControl>(*this, *_strip, int(_pages.size()), width);
    layout();
}

void MobilePaytable::putCloseButtonOnPage() {
    constexpr double INSET = 25;
    const rt::Rect page = _pages.front()->bounds();
    _closeButton->setPosition({page.right() - _closeButton->width() - INSET, page.y + INSET});
}

bool MobilePaytable::close() {
    _mobilePageControl->handleMouseRelease();
    return AbstractPaytable::close();
}

// ---- The mediator

PaytableMediator::PaytableMediator(Ref<AbstractPaytable> view)
    : Mediator(ComponentTypes::PAYTABLE), _paytable(std::move(view)) {
    on(NotesComponent::PAYTABLE_BUTTON_CLICKED, &PaytableMediator::handleShowPaytable);
    on(NotesComponent::CLOSE_PAYTABLE, &PaytableMediator::handleClosePaytable);
    on(NotesComponent::PAYTABLE_NEXT_CLICKED, &PaytableMediator::handlePaytableNextPage);
    on(NotesComponent::PAYTABLE_PREVIOUS_CLICKED, &PaytableMediator::handlePaytablePrevPage);
}

void PaytableMediator::onRegister() {
    _paytable->sigOnClose.add(this, &PaytableMediator::onPaytableClose);
}

void PaytableMediator::handleShowPaytable() {
    _newsHold = core().service<SlotRequestService>()->holdNews();
    _paytable->show();
}

void PaytableMediator::onPaytableClose() {
    _newsHold = nullptr;
    send(NotesComponent::PAYTABLE_CLOSED);
}

}  // namespace slots

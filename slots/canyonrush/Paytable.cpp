#include "slots/canyonrush/Paytable.hpp"

#include "runtime/display/Layout.hpp"
#include "slots/engine/Notes.hpp"

namespace canyonrush {

void MobilePaytable_canyonrush::init() {
    MobilePaytable::init();
    auto cover = getImage(componentSkin<PaytableSkin_canyonrush>().TexturesMask);
    spread(*cover);
    cover->setHeight(slotContext.gameBounds.height);
    cover->setAlpha(0.5);
    addAt(*cover, 0);
}

void MobilePaytable_canyonrush::layout() {
    constexpr double LIFT = 20;
    for (const auto& page : _pages)
        if (!slotContext.isPhone()) page->setY(page->y() - LIFT);
    putCloseButtonOnPage();
}

// ---- On the web

void WebPaytable_canyonrush::init() {
    Paytable::init();
    if (_nextButton) _nextButton->sigClick.add(this, [this] { sigOnNextButtonClicked.dispatch(); });
    if (_prevButton) _prevButton->sigClick.add(this, [this] { sigOnPrevButtonClicked.dispatch(); });
}

void WebPaytable_canyonrush::layout() {
    constexpr double GAP = 5, LIFT = 15, LOWER = 216;
    const rt::Rect area = game();
    rt::centre(*_image, area);
    _image->setY(_image->y() - LIFT);
    rt::centre(*_closeButton, area);
    _closeButton->setY(_closeButton->y() + LOWER);
    const rt::Rect close = _closeButton->bounds();
    if (_prevButton) _prevButton->setPosition({close.x - _prevButton->width() - GAP, close.y});
    if (_nextButton) _nextButton->setPosition({close.right() + GAP, close.y});
}

void WebPaytable_canyonrush::showPage(int index) {
    Paytable::showPage(index);
    layout();
    if (_prevButton) _prevButton->setEnabled(_currentIndex > 0);
    if (_nextButton) _nextButton->setEnabled(_currentIndex + 1 < int(skin().TexturesPages.size()));
}

void PaytableMediator_canyonrush::onRegister() {
    PaytableMediator::onRegister();
    _view->sigOnNextButtonClicked.add(this, &PaytableMediator_canyonrush::tellNextPage);
    _view->sigOnPrevButtonClicked.add(this, &PaytableMediator_canyonrush::tellPrevPage);
}

void PaytableMediator_canyonrush::tellNextPage() {
    send(slots::NotesComponent::PAYTABLE_NEXT_CLICKED);
}

void PaytableMediator_canyonrush::tellPrevPage() {
    send(slots::NotesComponent::PAYTABLE_PREVIOUS_CLICKED);
}

}  // namespace canyonrush

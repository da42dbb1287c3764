#include "slots/canyonrush/Paytable.hpp"

namespace canyonrush {

void MobilePaytable_canyonrush::init() {
    MobilePaytable::init();
    auto cover = getImage(componentSkin<PaytableSkin_canyonrush>().TexturesMask);
    cover->setWidth(slotContext.gameBounds.width);
    cover->setHeight(slotContext.gameBounds.height);
    cover->setAlpha(0.5);
    addAt(*cover, 0);
}

// The button sits in the corner of the page.
void MobilePaytable_canyonrush::layout() {
    constexpr double INSET = 25, LIFT = 20;
    for (const auto& page : _pages)
        if (!slotContext.isPhone()) page->setY(page->y() - LIFT);
    const rt::Rect page = _pages.front()->bounds();
    _closeButton->setPosition({page.right() - _closeButton->width() - INSET, page.y + INSET});
}

}  // namespace canyonrush

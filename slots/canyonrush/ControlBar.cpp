#include "slots/canyonrush/ControlBar.hpp"

#include "runtime/display/Layout.hpp"
#include "slots/canyonrush/Configuration.hpp"

namespace canyonrush {

using namespace slots;

void registerControlBar(ViewComponentFactory& parts) {
    const SlotContext& game = parts.slotContext;
    if (game.isPhone())
        parts.registerComponent<ControlBar, PhoneControlBar, ControlBarSkin_canyonrush>();
    else if (game.layout == SlotConfigConstants::TABLET &&
             game.vendor != SlotConfigConstants::VENDOR_NIGHTWHIRL)
        parts.registerComponent<ControlBar, TabletControlBar_canyonrush, ControlBarSkin_canyonrush>();
    else
        parts.registerComponent<ControlBar, NW_WebControlBar_canyonrush, NW_WebControlBarSkin>();
}

// ---- On tablets

void TabletControlBar_canyonrush::setCoinSizes(const std::vector<double>& sizes, double current) {
    if (current != _currentCoinSize) clearWin();
    TabletControlBar::setCoinSizes(sizes, current);
}

std::string TabletControlBar_canyonrush::winSummary(const WinVO& win) const {
    if (!dynamic_cast<const AllPaysWinVO*>(&win))
        return "Scatter win" + (win.numberOfCoins > 0 ? " wins " + getFormatedString(win.numberOfCoins) : "");
    return "ALL PAYS " + (win.multiplier > 1 ? "AT " + std::to_string(int(win.multiplier)) + "X " : "") +
           "WINS " + getFormatedString(win.total());
}

// ---- For the second brand and the web

static void write(rt::Text& text, const rt::Rect& place) {
    text.setPosition({place.x, place.y});
    text.setWidth(place.width);
    text.setHeight(place.height);
}

void NW_WebControlBar_canyonrush::layout() {
    constexpr double LOWER = 5, GAP = 5, TEXT_TOP = 8, TEXT_HEIGHT = 28;
    TabletControlBar::layout();

    for (const auto& button : {_spinButton, _freeSpinsButton, _autoFreeSpinsButton, _paytableButton})
        button->setY(button->y() + LOWER);
    const rt::Rect row = _spinButton->bounds();
    for (const auto& part :
         std::initializer_list<Ref<rt::Node>>{_coinsMinusButton, _coinsPlusButton, _wagerSizebackground})
        rt::centreY(*part, row);
    for (const auto& button : {_coinsMinusButton, _coinsPlusButton}) button->feedback.alphaWhenDisabled = 1;
    _paytableButton->setX(_coinsPlusButton->bounds().right() + GAP);

    const rt::Rect box = _wagerSizebackground->bounds();
    write(*_coinSizeTitle, {box.x, box.y + 7, box.width, 17});
    write(*_coinSize, {box.x, box.y + 23, box.width, 21});

    _freeSpinCounterBg->setY(_freeSpinCounterBg->y() + 2);
    rt::centreY(*_freeSpinCounter, _freeSpinCounterBg->bounds());
    write(*_totalWager, {14, TEXT_TOP, 252, TEXT_HEIGHT});
    write(*_winAmount, {_totalWager->bounds().right() + 19, TEXT_TOP, 192, TEXT_HEIGHT});
    write(*_status, {0, 0, 500, TEXT_HEIGHT});
    _statusWindow->setPosition({_winAmount->bounds().right() + 30, TEXT_TOP});
    _statusWindow->setClip(rt::Rect{0, 0, 450, TEXT_HEIGHT});
}

// ---- The mediator

ControlBarMediator_canyonrush::ControlBarMediator_canyonrush(Ref<ControlBar> view)
    : ControlBarMediator(std::move(view)) {
    using Self = ControlBarMediator_canyonrush;
    using Notes = NotesComponent_canyonrush;
    on(Notes::BONUS_INTRO_DIALOG_SHOWN, &Self::showDialog);
    on(Notes::BONUS_SUMMARY_DIALOG_SHOWN, &Self::showDialog);
    on(Notes::BONUS_INTRO_DIALOG_HIDDEN, &Self::hideDialog);
    on(Notes::BONUS_SUMMARY_DIALOG_HIDDEN, &Self::hideDialog);
}

void ControlBarMediator_canyonrush::setButtons() {
    if (!_isDialogShown) ControlBarMediator::setButtons();
}

void ControlBarMediator_canyonrush::showDialog() {
    _isDialogShown = true;
    _view->setButtonsEnable(false);
}

void ControlBarMediator_canyonrush::hideDialog() {
    _isDialogShown = false;
    setButtons();
}

}  // namespace canyonrush

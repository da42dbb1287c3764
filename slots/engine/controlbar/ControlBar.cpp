#include "slots/engine/controlbar/ControlBar.hpp"

#include <algorithm>

#include "runtime/display/Layout.hpp"

namespace slots {

ControlBarSkin::ControlBarSkin() {
    name({{"TextureBackground", &TextureBackground},
          {"TextureWagerSizebackground", &TextureWagerSizebackground},
          {"TextureFreeSpinCounterBg", &TextureFreeSpinCounterBg},
          {"TextureDynamicTextfieldsBackground", &TextureDynamicTextfieldsBackground},
          {"TextureDynamicTextfieldsBackgroundLeft", &TextureDynamicTextfieldsBackgroundLeft},
          {"TextureDynamicTextfieldsBackgroundRight", &TextureDynamicTextfieldsBackgroundRight},
          {"ButtonSkinSpinButton", &ButtonSkinSpinButton},
          {"ButtonSkinBetMaxButton", &ButtonSkinBetMaxButton},
          {"ButtonSkinBetMinButton", &ButtonSkinBetMinButton},
          {"ButtonSkinPaytableButton", &ButtonSkinPaytableButton},
          {"ButtonSkinPlusCoinsButton", &ButtonSkinPlusCoinsButton},
          {"ButtonSkinMinusCoinsButton", &ButtonSkinMinusCoinsButton},
          {"ButtonSkinCoinSizePanelButton", &ButtonSkinCoinSizePanelButton},
          {"ButtonSkinMinusLineButton", &ButtonSkinMinusLineButton},
          {"ButtonSkinPlusLineButton", &ButtonSkinPlusLineButton},
          {"ButtonSkinGambleButton", &ButtonSkinGambleButton},
          {"ButtonSkinAutoSpinButton", &ButtonSkinAutoSpinButton},
          {"ButtonSkinStopAutoSpinButton", &ButtonSkinStopAutoSpinButton},
          {"ButtonSkinFreeSpinButton", &ButtonSkinFreeSpinButton},
          {"ButtonSkinAutoFreeSpinButton", &ButtonSkinAutoFreeSpinButton}});
}

void ControlBar::init() {
    AbstractSlotComponent::init();
    skin().require({"ButtonSkinSpinButton", "ButtonSkinBetMaxButton", "ButtonSkinPaytableButton",
                    "ButtonSkinPlusCoinsButton"});
    _background = add(getImage(skin().TextureBackground));  // stays when the buttons change
    _background->setTouchable(false);
    spread(*_background);
    _panel = add(rt::make<rt::Container>());
    for (const rt::Texture& texture : skin().TextureDynamicTextfieldsBackground)
        _textBackgrounds.push_back(addImage(texture));
    addButtons();
    _freeSpinCounterBg = addImage(skin().TextureFreeSpinCounterBg);
    _wagerSizebackground = addImage(skin().TextureWagerSizebackground);
    _totalWager = addText({140, 20});
    _winAmount = addText({200, 20});
    rt::TextStyle coins = skin().textStyle, counter = coins;
    if (!skin().fontNameForCoinSelection.empty()) coins.family = skin().fontNameForCoinSelection;
    if (skin().fontSizeForCoinSelection > 0) coins.size = skin().fontSizeForCoinSelection;
    coins.colour = skin().fontColorForCoinSelection.value_or(coins.colour);
    _coinSize = addText({100, 30}, coins);
    if (skin().fontSizeForFreeSpinCounter > 0) counter.size = skin().fontSizeForFreeSpinCounter;
    if (_freeSpinCounterBg) _freeSpinCounter = addText({_freeSpinCounterBg->width(), 25}, counter);

    _normalParts = {_spinButton};
    if (_betOneButton) _normalParts.push_back(_betOneButton);
    _betMaxParts = {_betMaxButton};
    if (hasFreeSpins())
        _freeSpinParts = {_freeSpinsButton, _autoFreeSpinsButton, _freeSpinCounterBg, _freeSpinCounter};
}

// ---- Parts

void ControlBar::addButtons() {
    const ControlBarSkin& look = skin();
    _freeSpinsButton = addButton("free spin", look.ButtonSkinFreeSpinButton, sigOnFreeSpinPressed);
    _autoFreeSpinsButton =
        addButton("auto spin", look.ButtonSkinAutoFreeSpinButton, sigOnAutoFreeSpinPressed);
    if (slotContext.canToggleAutoSpin)
        _autoSpinStopButton =
            addButton("stop auto spin", look.ButtonSkinStopAutoSpinButton, sigOnAutoFreeSpinPressed);
    _spinButton = addButton("spin", look.ButtonSkinSpinButton, sigOnSpin);
    _betMaxButton = addButton("bet max", look.ButtonSkinBetMaxButton, sigOnBetMax);
    if (hasLines()) _betOneButton = addButton("bet one", look.ButtonSkinBetMinButton, sigOnBetOne);
    _paytableButton = addButton("paytable", look.ButtonSkinPaytableButton, sigOnPaytableClicked);
    _coinsMinusButton = addCoinButton("less coins", look.ButtonSkinMinusCoinsButton, -1, sigOnCoinsMinus);
    _coinsPlusButton = addCoinButton("more coins", look.ButtonSkinPlusCoinsButton, 1, sigOnCoinsPlus);

    _betlinesMinusButton = addButton("less lines", look.ButtonSkinMinusLineButton, sigOnBetLineMinusClicked);
    _betlinesPlusButton = addButton("more lines", look.ButtonSkinPlusLineButton, sigOnBetLinePlusClicked);
    _coinSizeWindowButton =
        addButton("coin sizes", look.ButtonSkinCoinSizePanelButton, sigOnCoinSizeWindowClicked);
    _autoSpinButton = addButton("paid auto spin", look.ButtonSkinAutoSpinButton, sigOnAutoSpinButtonClicked);
    _gambleButton = addButton("gamble", look.ButtonSkinGambleButton, sigOnGambleClicked);
    for (const auto& button : {_spinButton, _freeSpinsButton, _betOneButton, _coinsMinusButton,
                               _coinsPlusButton, _betlinesMinusButton, _betlinesPlusButton})
        if (button) button->takeEachTap();
    // A player who spins has declined to gamble.
    if (_gambleButton) _spinButton->sigClick.add(this, [this] { setGambleButtonVisible(false); });
}

Ref<rt::Button> ControlBar::addButton(const char* name, const ButtonSkin& look) {
    auto button = getButton(look);
    if (!button) return {};
    button->name = name;
    _buttons.push_back(button);
    return _panel->add(button);
}

Ref<rt::Button> ControlBar::addButton(const char* name, const ButtonSkin& look, rt::Signal<>& pressed) {
    auto button = addButton(name, look);
    if (button) button->sigClick.add(this, [&pressed] { pressed.dispatch(); });
    return button;
}

Ref<rt::Button> ControlBar::addCoinButton(const char* name, const ButtonSkin& look, int step,
                                          rt::Signal<double>& pressed) {
    auto button = addButton(name, look);
    if (button)
        button->sigClick.add(this, [this, step, &pressed] { pressed.dispatch(changeCoinSize(step)); });
    return button;
}

Ref<rt::Image> ControlBar::addImage(const rt::Texture& texture) {
    if (!texture) return {};
    auto image = _panel->add(getImage(texture));
    image->setTouchable(false);
    return image;
}

rt::TextStyle ControlBar::titleStyle() const {
    rt::TextStyle style = skin().textStyle;
    style.colour = skin().fontColorForCoinSizeStaticTitle.value_or(style.colour);
    return style;
}

Ref<rt::Text> ControlBar::addText(rt::Size box, const rt::TextStyle& style) {
    auto text = _panel->add(getTextField(box, style, "", true));
    text->setTouchable(false);
    return text;
}

// ---- Normal and free spins

void ControlBar::setState(State state) {
    if (state == FREESPIN_STATE)
        skin().require(
            {"ButtonSkinFreeSpinButton", "ButtonSkinAutoFreeSpinButton", "TextureFreeSpinCounterBg"});
    if (std::exchange(_state, state) != state) slideOut();
}

void ControlBar::slideOut() {
    static constexpr rt::Ms SWITCH_ANIMATION_DURATION = 500_ms;
    _isLeaving = true;
    auto out = getTween(*_panel, SWITCH_ANIMATION_DURATION);
    out->to(rt::Prop::y, height()).to(rt::Prop::alpha, 0);
    out->sigDone.add(this, [this] {
        _isLeaving = false;
        applyState();
        auto in = getTween(*_panel, SWITCH_ANIMATION_DURATION);
        in->to(rt::Prop::y, 0).to(rt::Prop::alpha, 1);
        in->play();
    });
    out->play();
}

void ControlBar::applyState() {
    if (_isLeaving) return;  // the other buttons come when the bar is out of sight
    const bool isFree = _state == FREESPIN_STATE;
    for (const auto& part : _normalParts) part->setVisible(!isFree);
    for (const auto& part : _freeSpinParts) part->setVisible(isFree);
    for (const auto& part : _betMaxParts) part->setVisible(!isFree && !_hasGamble && hasBetMax());
    if (_gambleButton) _gambleButton->setVisible(!isFree && _hasGamble);
    if (_autoSpinButton) _autoSpinButton->setVisible(!isFree && _hasAutoSpin);
    if (!_autoSpinStopButton) return;
    _autoSpinStopButton->setVisible(isFree && _isAuto);
    _autoFreeSpinsButton->setVisible(isFree && !_isAuto);
}

void ControlBar::toggleAutoFreeSpinButtons(bool isAuto) {
    _isAuto = isAuto;
    applyState();
}

void ControlBar::setGambleButtonVisible(bool isVisible) {
    _hasGamble = isVisible && _gambleButton;
    applyState();
}

void ControlBar::setAutoSpinButtonVisible(bool isVisible) {
    _hasAutoSpin = isVisible;
    applyState();
}

// ---- What can be pressed

void ControlBar::setButtonsEnable(bool isEnabled) {
    _isEnabled = isEnabled;
    for (const auto& button : _buttons) button->setEnabled(isEnabled);
    limitCoinButtons();
}

void ControlBar::enableButtonExceptions() {
    setButtonsEnable(false);
    _spinButton->setEnabled(true);
    _betMaxButton->setEnabled(true);
}

void ControlBar::setFreeSpinValue(int spins) {
    if (hasFreeSpins()) _freeSpinCounter->setText(std::to_string(spins));
}

void ControlBar::setFreeSpinButtonsEnabled(bool isFreeSpinEnabled, bool isAutoFreeSpinEnabled) {
    if (!hasFreeSpins()) return;
    _freeSpinsButton->setEnabled(isFreeSpinEnabled);
    _autoFreeSpinsButton->setEnabled(isAutoFreeSpinEnabled);
    if (_autoSpinStopButton) _autoSpinStopButton->setEnabled(isAutoFreeSpinEnabled);
}

// Without a minus button, the plus button is never disabled: after the largest coin size follows the smallest.
void ControlBar::limitCoinButtons() {
    if (!_coinsMinusButton || _coinSizes.empty()) return;
    _coinsMinusButton->setEnabled(_isEnabled && _currentCoinSize != _coinSizes.front());
    _coinsPlusButton->setEnabled(_isEnabled && _currentCoinSize != _coinSizes.back());
}

// ---- Bets

double ControlBar::changeCoinSize(int step) const {
    const auto current = std::find(_coinSizes.begin(), _coinSizes.end(), _currentCoinSize);
    if (current == _coinSizes.end()) return _coinSizes.empty() ? 0 : _coinSizes.front();
    const int count = int(_coinSizes.size()), index = int(current - _coinSizes.begin());
    return _coinSizes[std::size_t((index + step + count) % count)];
}

void ControlBar::setCoinSizes(const std::vector<double>& sizes, double current) {
    _coinSizes = sizes;
    _currentCoinSize = current;
    _coinSize->setText(getFormatedString(current, true));
    _totalWager->setText(convertText(wagerText()));
    limitCoinButtons();
}

void ControlBar::updateNumberBetLines(int lines) {
    _currentBetLines = lines;
    _totalWager->setText(convertText(wagerText()));
}

// ---- Texts

std::string ControlBar::winText(double amount) const {
    return getCopy(SlotsGameCopyKeys::WIN, {{"coins", getFormatedString(amount, true)}});
}

void ControlBar::updateTextsOnSpin() {
    clearWin();
    showStatus(getCopy(SlotsGameCopyKeys::GOOD_LUCK));
}

void ControlBar::resetTexts() {
    clearWin();
    showStatus(startText());
}

void ControlBar::clearWin() {
    _winAmount->setText(convertText(getCopy(SlotsGameCopyKeys::NO_WIN)));
}

void ControlBar::displayTotalBonusWin(double amount) {
    showStatus("BONUS WON " + getFormatedString(amount, true));
}

void ControlBar::updateStateWithResult(bool isWin, double amount, bool isFreeSpin) {
    if (isWin) return _winAmount->setText(convertText(winText(amount)));
    clearWin();
    showStatus(isFreeSpin ? getBonusNoWinCopy(amount) : startText());
}

void ControlBar::showWinSummary(const WinVO& win) {
    showStatus(winSummary(win));
}

std::string ControlBar::winSummary(const WinVO& win) const {
    const std::string amount = getFormatedString(win.total(), true);
    if (dynamic_cast<const PickBonusVO*>(&win) && win.numberOfCoins == 0) return "";
    if (dynamic_cast<const AllPaysWinVO*>(&win)) return "Wins " + amount;
    const auto line = dynamic_cast<const WinningLineVO*>(&win);
    if (!line) return "Scatter win" + (win.numberOfCoins > 0 ? " " + amount : "");
    const int multiplier = int(line->multiplier);
    return "Line " + std::to_string(line->betLine + 1) +
           (multiplier > 1 ? " at " + std::to_string(multiplier) + "X" : "") + " Wins " + amount;
}

// If another text arrives while the old one is still leaving, only the latest text is shown.
void ControlBar::showStatus(const std::string& text) {
    if (_status && std::exchange(_statusCopy, text) != text) playDynamicTextTween();
}

static constexpr rt::Ms STATUS_HALF = 200_ms;  // for the old text, and again for the new one

void ControlBar::playDynamicTextTween() {
    auto turnTo = [this](double alpha, double scale) {
        auto tween = getTween(*_status, STATUS_HALF);
        tween->to(rt::Prop::alpha, alpha).to(rt::Prop::scale, scale);
        return tween;
    };
    auto out = turnTo(0, 0.6);
    out->sigDone.add(this, [this, turnTo] {
        writeStatus();
        turnTo(1, 1)->play();
    });
    out->play();
}

// ---- On tablets

void TabletControlBar::init() {
    ControlBar::init();
    skin().require({"ButtonSkinMinusCoinsButton", "TextureWagerSizebackground"});
    _coinSizeTitle = addText({140, 25}, titleStyle());
    _coinSizeTitle->setText(convertText(getCopy(SlotsGameCopyKeys::COIN_SIZES)));
    _statusWindow = _panel->add(rt::make<rt::Container>());
    rt::TextStyle style = skin().textStyle;
    style.align = rt::Align::left;
    _status = _statusWindow->add(getTextField({490, 20}, style, "", true));
    _statusWindow->setClip(_status->bounds());
    _statusWindow->setTouchable(false);
    layout();
    applyState();
}

void TabletControlBar::layout() {
    const double width = slotContext.gameBounds.width, bottom = _background->height();
    double x = 11;
    for (const auto& well : _textBackgrounds) {
        well->setPosition({x, 7});
        x += well->width();
    }
    _totalWager->setPosition({12, 13});
    _totalWager->setWidth(260);
    _winAmount->setPosition({_totalWager->bounds().right() + 15, 13});
    _winAmount->setWidth(210);
    _statusWindow->setPosition({_winAmount->bounds().right() + 10, 13});

    _coinsMinusButton->setPosition({10, bottom - 26 - _coinsMinusButton->height()});
    _coinsPlusButton->setPosition({_coinsMinusButton->bounds().right() + 7, _coinsMinusButton->y()});
    _wagerSizebackground->setPosition({_coinsMinusButton->x() + 38, _coinsPlusButton->y() - 2});
    rt::centre(*_coinSize, _wagerSizebackground->bounds());
    rt::centreX(*_coinSizeTitle, _wagerSizebackground->bounds());
    _coinSizeTitle->setY(_wagerSizebackground->bounds().bottom());

    const double row = bottom - 5 - _spinButton->height();
    x = width - 5;
    auto placeLeft = [&](std::initializer_list<Ref<rt::Node>> alternatives) {
        double left = x;
        for (const auto& part : alternatives) {
            if (!part) continue;
            part->setPosition({x - 5 - part->width(), row});
            left = std::min(left, part->x());
        }
        x = left;
    };
    placeLeft({_spinButton, _freeSpinsButton, _autoSpinButton});
    placeLeft({_betMaxButton, _autoFreeSpinsButton, _autoSpinStopButton, _gambleButton});
    placeLeft({_betOneButton, _freeSpinCounterBg});
    _paytableButton->setPosition({_winAmount->bounds().right() - _paytableButton->width(), row});
    if (hasFreeSpins()) rt::centre(*_freeSpinCounter, _freeSpinCounterBg->bounds());
}

// Names the number of lines also when the player can't change it, because the bet is multiplied by it.
std::string TabletControlBar::wagerText() const {
    if (skin().isAllPays || slotContext.maxBetLines <= 1) return "Bet " + getFormatedString(_currentCoinSize);
    return "Bet " + std::to_string(_currentBetLines) + " x " + getFormatedString(_currentCoinSize, true);
}

// The old text leaves at the bottom, and the new one comes from above.
void TabletControlBar::playDynamicTextTween() {
    const double way = _status->height() + 10;
    auto out = getTween(*_status, STATUS_HALF);
    out->to(rt::Prop::y, way);
    out->sigDone.add(this, [this, way] {
        writeStatus();
        _status->setY(-way);
        auto in = getTween(*_status, STATUS_HALF);
        in->to(rt::Prop::y, 0);
        in->play();
    });
    out->play();
}

// ---- On phones

void PhoneControlBar::init() {
    ControlBar::init();
    if (_betOneButton) {
        _lines = addText({_betOneButton->width(), 30}, titleStyle());
        setDisplayedLineNumber(_currentBetLines);
        _normalParts.push_back(_lines);
    }
    _normalParts.insert(_normalParts.end(), {_paytableButton, _coinsPlusButton, _coinSize, _winAmount});
    _betMaxParts.push_back(_totalWager);
    layout();
    applyState();
}

void PhoneControlBar::layout() {
    constexpr double GAP = 5, LABEL_HEIGHT = 30, LABEL_SIZE = 22, COUNTER_TOP = 43, COUNTER_SIZE = 22;
    const rt::Rect area = _background->bounds();
    if (_betOneButton)
        rt::row({_paytableButton.get(), _betOneButton.get(), _coinsPlusButton.get(), _betMaxButton.get(),
                 _spinButton.get()},
                area, GAP);
    else
        rt::row({_paytableButton.get(), _coinsPlusButton.get(), _betMaxButton.get(), _spinButton.get()}, area,
                GAP);
    if (hasFreeSpins())
        rt::row({_autoFreeSpinsButton.get(), _freeSpinCounterBg.get(), _freeSpinsButton.get()}, area, GAP);
    if (_autoSpinStopButton) _autoSpinStopButton->setPosition(_autoFreeSpinsButton->position());
    if (_gambleButton) _gambleButton->setPosition(_betMaxButton->position());
    if (_autoSpinButton) _autoSpinButton->setPosition(_spinButton->position());

    auto write = [](rt::Text& text, const rt::Node& on, double top, double size) {
        rt::TextStyle style = text.style();
        style.size = size;
        text.setStyle(style);
        text.setPosition({on.x(), on.y() + top});
        text.setWidth(on.width());
        text.setHeight(LABEL_HEIGHT);
    };
    write(*_coinSize, *_coinsPlusButton, GAP, LABEL_SIZE);
    write(*_totalWager, *_betMaxButton, GAP, LABEL_SIZE);
    write(*_winAmount, *_spinButton, GAP, LABEL_SIZE);
    if (hasFreeSpins()) write(*_freeSpinCounter, *_freeSpinCounterBg, COUNTER_TOP, COUNTER_SIZE);
    if (_lines) write(*_lines, *_betOneButton, GAP, LABEL_SIZE);
}

std::string PhoneControlBar::wagerText() const {
    return getFormatedString(_coinSizes.empty() ? 0 : slotContext.maxBetLines * _coinSizes.back(), true);
}

void PhoneControlBar::updateNumberBetLines(int lines) {
    ControlBar::updateNumberBetLines(lines);
    setDisplayedLineNumber(lines);
}

void PhoneControlBar::setDisplayedLineNumber(int lines) {
    if (_lines) _lines->setText(std::to_string(lines));
}

void PhoneControlBar::updateStateWithResult(bool isWin, double amount, bool isFreeSpin) {
    ControlBar::updateStateWithResult(isWin, amount, isFreeSpin);
    if (isFreeSpin && amount > 0) _freeSpinCounter->setText(winText(amount));
}

}  // namespace slots

#pragma once
#include "slots/engine/skin/Component.hpp"
#include "slots/engine/SpinResult.hpp"

// The bar at the bottom of a game, where the player sets the bet and starts a spin. In free spins it shows other
// buttons and the number of spins left. Its pictures come from assets/slots/engine, unless the game has its own.

namespace slots {

struct ControlBarSkin : AbstractSlotComponentSkin {
    rt::Texture TextureBackground, TextureWagerSizebackground, TextureFreeSpinCounterBg;
    Textures TextureDynamicTextfieldsBackground;  // behind the lines of text, from left to right
    // Every bar needs these buttons.
    ButtonSkin ButtonSkinSpinButton{}, ButtonSkinBetMaxButton{}, ButtonSkinPaytableButton{},
        ButtonSkinPlusCoinsButton{};
    // A game with free spins also needs these and TextureFreeSpinCounterBg.
    ButtonSkin ButtonSkinFreeSpinButton{}, ButtonSkinAutoFreeSpinButton{};
    // Tablets also need this and TextureWagerSizebackground. Phones have no room for either.
    ButtonSkin ButtonSkinMinusCoinsButton{};
    // These are optional: without a picture, the bar doesn't have the button.
    ButtonSkin ButtonSkinBetMinButton{}, ButtonSkinStopAutoSpinButton{};
    // These are optional, and hidden at first. The gamble button then replaces the bet-max button, and the auto-spin
    // button covers the spin button.
    ButtonSkin ButtonSkinGambleButton{}, ButtonSkinAutoSpinButton{};
    // Only for a game's own control bar, which must place them. The engine's bars don't.
    ButtonSkin ButtonSkinCoinSizePanelButton{}, ButtonSkinMinusLineButton{}, ButtonSkinPlusLineButton{};
    rt::Texture TextureDynamicTextfieldsBackgroundLeft, TextureDynamicTextfieldsBackgroundRight;

    rt::TextStyle textStyle{.family = "LeagueSpartan-Black", .size = 14, .colour = 0xFFFFFF};
    // Exceptions from `textStyle` for single texts.
    std::string fontNameForCoinSelection;
    double fontSizeForCoinSelection = 0, fontSizeForFreeSpinCounter = 0;
    std::optional<std::uint32_t> fontColorForCoinSelection, fontColorForCoinSizeStaticTitle;
    // `isAllPays`: the game has no bet lines. Its bar has no bet-one button, and a bet-max button only if
    // `showsBetMax` is set.
    bool isAllPays = false;
    bool showsBetMax = false;

    ControlBarSkin();
    bool isValidSkin() const override { return bool(TextureBackground); }
};

class ControlBar : public AbstractSlotComponent {
public:
    static constexpr std::string_view NAME = "IControlBar";
    enum State { NORMAL_STATE, FREESPIN_STATE };

    using AbstractSlotComponent::AbstractSlotComponent;
    void init() override;
    rt::Rect localBounds() const override { return _background->bounds(); }

    rt::Signal<> sigOnSpin, sigOnBetOne, sigOnBetMax, sigOnPaytableClicked;
    rt::Signal<> sigOnBetMaxLines;  // never sent by the engine's own bars
    rt::Signal<> sigOnGambleClicked, sigOnAutoSpinButtonClicked, sigOnCoinSizeWindowClicked;
    rt::Signal<> sigOnBetLineMinusClicked, sigOnBetLinePlusClicked;
    rt::Signal<double> sigOnCoinsMinus, sigOnCoinsPlus;  // with the new coin size
    rt::Signal<> sigOnFreeSpinPressed, sigOnAutoFreeSpinPressed;

    void setState(State state);                   // slides the bar out, and in again with other buttons
    void setGambleButtonVisible(bool isVisible);  // it takes the place of bet max
    void setAutoSpinButtonVisible(bool isVisible);
    void setFreeSpinValue(int spins);

    virtual void setCoinSizes(const std::vector<double>& sizes, double current);
    virtual void updateNumberBetLines(int lines);
    virtual void setDisplayedLineNumber(int /*lines*/) {}  // for bars that have a label for it

    void setButtonsEnable(bool isEnabled);
    void enableButtonExceptions();  // only spin and bet max, which then skip the shown win
    void setFreeSpinButtonsEnabled(bool isFreeSpinEnabled, bool isAutoFreeSpinEnabled);
    void toggleAutoFreeSpinButtons(bool isAuto);  // shows the button that stops, or starts, automatic spins

    void updateTextsOnSpin();
    void resetTexts();
    virtual void updateStateWithResult(bool isWin, double amount, bool isFreeSpin = false);
    void showWinSummary(const WinVO& win);
    void displayTotalBonusWin(double amount);
    void clearTextOnWinAnimation() { showStatus(""); }
    void clearWin();

protected:
    const ControlBarSkin& skin() const { return componentSkin<ControlBarSkin>(); }
    virtual std::string wagerText() const = 0;
    std::string startText() const { return getCopy(SlotsGameCopyKeys::CHOOSE_LINES); }
    virtual std::string winSummary(const WinVO& win) const;
    virtual std::string convertText(const std::string& text) const { return text; }  // applied to all texts
    // The status after a lost free spin.
    virtual std::string getBonusNoWinCopy(double /*amount*/) const { return ""; }

    virtual void playDynamicTextTween();  // replaces the old status text by the new one
    void writeStatus() { _status->setText(convertText(_statusCopy)); }

    bool hasLines() const { return !skin().isAllPays && slotContext.minBetLines < slotContext.maxBetLines; }
    bool hasBetMax() const { return !skin().isAllPays || skin().showsBetMax; }
    bool hasFreeSpins() const { return bool(_freeSpinCounterBg); }
    void applyState();
    std::string winText(double amount) const;
    Ref<rt::Text> addText(rt::Size box, const rt::TextStyle& style);
    Ref<rt::Text> addText(rt::Size box) { return addText(box, skin().textStyle); }
    rt::TextStyle titleStyle() const;  // for the labels of coin size and lines

    std::vector<double> _coinSizes;
    double _currentCoinSize = 0;
    int _currentBetLines = 1;

    Ref<rt::Container> _panel;  // contains everything else, and slides as a whole
    Ref<rt::Image> _background, _wagerSizebackground, _freeSpinCounterBg;
    std::vector<Ref<rt::Image>> _textBackgrounds;
    Ref<rt::Button> _spinButton, _betMaxButton, _betOneButton, _paytableButton, _coinsPlusButton,
        _coinsMinusButton, _autoSpinStopButton, _freeSpinsButton, _autoFreeSpinsButton, _gambleButton,
        _autoSpinButton, _coinSizeWindowButton, _betlinesMinusButton, _betlinesPlusButton;
    Ref<rt::Text> _totalWager, _winAmount, _coinSize, _freeSpinCounter;
    Ref<rt::Text> _status;  // null on phones, which have no room for it

    std::vector<Ref<rt::Node>> _normalParts, _freeSpinParts;  // only visible in the matching state
    std::vector<Ref<rt::Node>> _betMaxParts;                  // hidden while the gamble button is shown

private:
    void addButtons();
    Ref<rt::Image> addImage(const rt::Texture& texture);
    Ref<rt::Button> addButton(const char* name, const ButtonSkin& look);
    Ref<rt::Button> addButton(const char* name, const ButtonSkin& look, rt::Signal<>& pressed);
    Ref<rt::Button> addCoinButton(const char* name, const ButtonSkin& look, int step,
                                  rt::Signal<double>& pressed);
    double changeCoinSize(int step) const;
    void limitCoinButtons();
    void slideOut();
    void showStatus(const std::string& text);

    std::vector<Ref<rt::Button>> _buttons;
    State _state = NORMAL_STATE;
    std::string _statusCopy;
    bool _isEnabled = true, _isAuto = false, _hasGamble = false, _hasAutoSpin = false, _isLeaving = false;
};

// Has two rows: texts above buttons.
class TabletControlBar : public ControlBar {
public:
    using ControlBar::ControlBar;
    void init() override;

protected:
    virtual void layout();
    std::string wagerText() const override;
    void playDynamicTextTween() override;

    Ref<rt::Container> _statusWindow;  // clips the status text while it slides
    Ref<rt::Text> _coinSizeTitle;
};

// Has one row of large buttons, with the values written on them.
class PhoneControlBar : public ControlBar {
public:
    using ControlBar::ControlBar;
    void init() override;
    void updateNumberBetLines(int lines) override;
    void setDisplayedLineNumber(int lines) override;
    void updateStateWithResult(bool isWin, double amount, bool isFreeSpin) override;

private:
    void layout();
    std::string wagerText() const override;  // the highest possible bet

    Ref<rt::Text> _lines;
};

}  // namespace slots

#pragma once
#include "slots/engine/skin/Component.hpp"
#include "slots/engine/SpinResult.hpp"

// Where the player sets his bet and spins: the lowest part of a game. In free spins it shows other buttons, and how many
// spins are left: the next press begins them. Its pictures are those of assets/slots/engine, unless the game has others.

namespace slots {

struct ControlBarSkin : AbstractSlotComponentSkin {
    rt::Texture TextureBackground, TextureWagerSizebackground, TextureFreeSpinCounterBg;
    Textures TextureDynamicTextfieldsBackground;  // of the lines of text, from the left
    // Every bar has these.
    ButtonSkin ButtonSkinSpinButton{}, ButtonSkinBetMaxButton{}, ButtonSkinPaytableButton{},
        ButtonSkinPlusCoinsButton{};
    // And these, with TextureFreeSpinCounterBg, the bar of a game that gives free spins.
    ButtonSkin ButtonSkinFreeSpinButton{}, ButtonSkinAutoFreeSpinButton{};
    // Tablets need it, and TextureWagerSizebackground. Phones have no place for the two.
    ButtonSkin ButtonSkinMinusCoinsButton{};
    // Without a picture there is no such button.
    ButtonSkin ButtonSkinBetMinButton{}, ButtonSkinStopAutoSpinButton{};
    // Hidden until they are wanted, in the places of the highest bet and of the spin.
    ButtonSkin ButtonSkinGambleButton{}, ButtonSkinAutoSpinButton{};
    // For bars of a game's own, which give them a place.
    ButtonSkin ButtonSkinCoinSizePanelButton{}, ButtonSkinMinusLineButton{}, ButtonSkinPlusLineButton{};
    rt::Texture TextureDynamicTextfieldsBackgroundLeft, TextureDynamicTextfieldsBackgroundRight;

    rt::TextStyle textStyle{.family = "LeagueSpartan-Black", .size = 14, .colour = 0xFFFFFF};
    // Where single texts differ from that.
    std::string fontNameForCoinSelection;
    double fontSizeForCoinSelection = 0, fontSizeForFreeSpinCounter = 0;
    std::optional<std::uint32_t> fontColorForCoinSelection, fontColorForCoinSizeStaticTitle;
    bool isAllPays = false;    // then there is no highest bet either
    bool showsBetMax = false;  // but its button all the same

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
    rt::Signal<> sigOnBetMaxLines;  // for bars of a game's own
    rt::Signal<> sigOnGambleClicked, sigOnAutoSpinButtonClicked, sigOnCoinSizeWindowClicked;
    rt::Signal<> sigOnBetLineMinusClicked, sigOnBetLinePlusClicked;
    rt::Signal<double> sigOnCoinsMinus, sigOnCoinsPlus;  // the next coin size
    rt::Signal<> sigOnFreeSpinPressed, sigOnAutoFreeSpinPressed;

    void setState(State state);                   // slides out, and in again with other buttons
    void setGambleButtonVisible(bool isVisible);  // instead of the highest bet
    void setAutoSpinButtonVisible(bool isVisible);
    void setFreeSpinValue(int spins);

    virtual void setCoinSizes(const std::vector<double>& sizes, double current);
    virtual void updateNumberBetLines(int lines);
    virtual void setDisplayedLineNumber(int /*lines*/) {}  // where there is a label for them alone

    void setButtonsEnable(bool isEnabled);
    void enableButtonExceptions();  // a spin alone, which then skips what is shown
    void setFreeSpinButtonsEnabled(bool isFreeSpinEnabled, bool isAutoFreeSpinEnabled);
    void toggleAutoFreeSpinButtons(bool isAuto);  // one starts, the other ends automatic spins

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
    virtual std::string convertText(const std::string& text) const { return text; }  // of all lines
    virtual std::string getBonusNoWinCopy(double /*amount*/) const { return ""; }    // of a lost free spin

    virtual void playDynamicTextTween();  // puts the new status in the place of the old one
    void writeStatus() { _status->setText(convertText(_statusCopy)); }

    bool hasLines() const { return !skin().isAllPays && slotContext.minBetLines < slotContext.maxBetLines; }
    bool hasBetMax() const { return !skin().isAllPays || skin().showsBetMax; }
    bool hasFreeSpins() const { return bool(_freeSpinCounterBg); }
    void applyState();
    std::string winText(double amount) const;
    Ref<rt::Text> addText(rt::Size box, const rt::TextStyle& style);
    Ref<rt::Text> addText(rt::Size box) { return addText(box, skin().textStyle); }
    rt::TextStyle titleStyle() const;  // of what tells coins and lines

    std::vector<double> _coinSizes;
    double _currentCoinSize = 0;
    int _currentBetLines = 1;

    Ref<rt::Container> _panel;  // holds everything, and slides
    Ref<rt::Image> _background, _wagerSizebackground, _freeSpinCounterBg;
    std::vector<Ref<rt::Image>> _textBackgrounds;
    Ref<rt::Button> _spinButton, _betMaxButton, _betOneButton, _paytableButton, _coinsPlusButton,
        _coinsMinusButton, _autoSpinStopButton, _freeSpinsButton, _autoFreeSpinsButton, _gambleButton,
        _autoSpinButton, _coinSizeWindowButton, _betlinesMinusButton, _betlinesPlusButton;
    Ref<rt::Text> _totalWager, _winAmount, _coinSize, _freeSpinCounter;
    Ref<rt::Text> _status;  // where there is room for it

    std::vector<Ref<rt::Node>> _normalParts, _freeSpinParts;  // each seen in its state alone
    std::vector<Ref<rt::Node>> _betMaxParts;                  // which make room for the gamble button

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
    bool _isEnabled = true, _isAuto = false, _hasGamble = false, _hasAutoSpin = false;
};

// Two rows: lines of text above the buttons.
class TabletControlBar : public ControlBar {
public:
    using ControlBar::ControlBar;
    void init() override;

protected:
    virtual void layout();
    std::string wagerText() const override;
    void playDynamicTextTween() override;

    Ref<rt::Container> _statusWindow;  // through which the status line is seen
    Ref<rt::Text> _coinSizeTitle;
};

// Large buttons, which bear the values.
class PhoneControlBar : public ControlBar {
public:
    using ControlBar::ControlBar;
    void init() override;
    void updateNumberBetLines(int lines) override;
    void setDisplayedLineNumber(int lines) override;
    void updateStateWithResult(bool isWin, double amount, bool isFreeSpin) override;

private:
    void layout();
    std::string wagerText() const override;  // the highest bet

    Ref<rt::Text> _lines;
};

}  // namespace slots

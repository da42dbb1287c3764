#pragma once
#include "features/vip/VipPictures.hpp"
#include "model/player/VipTiers.hpp"
#include "shell/overlay/BaseSlotsOverlay.hpp"

// Pop-ups about plus mode. They have no panel: the whole screen darkens. Their buttons open the store or close them.

namespace kelo {

class AbstractPlusOverlayView : public BaseSlotsOverlayView {
public:
    AbstractPlusOverlayView(const CompatibleAssetsManager& assets, bool isInPlus)
        : BaseSlotsOverlayView(assets), _isInPlus(isInPlus) {}
    void init() override;
    void show() override;

    rt::Signal<> sigGetPlus, sigTellMeMore;

    // tellMeMoreMiddle is {0, 0} without that button.
    rt::Point getPlusMiddle, noThanksMiddle, tellMeMoreMiddle;
    double getPlusScale = 1;
    FontStyle getPlusStyle, noThanksStyle, tellMeMoreStyle;

protected:
    virtual void addContent() = 0;
    virtual const char* getPlusPicture() const;

    // `middle` is also the pivot for scaling the part.
    template <class T>
    rt::Ref<T> addAround(rt::Ref<T> part, rt::Point middle, double scale = 1) {
        place(*part, middle, scale);
        return part;
    }
    rt::Point middle(double y) const { return {skinWidth() / 2, y}; }

private:
    rt::Ref<rt::Container> createBackground() override;
    rt::Ref<CompatibleButton> createCloseButton() override { return {}; }
    rt::Ref<CompatibleButton> createActionButton() override { return {}; }
    const OverlayTransitions& transitions() const override;
    void place(rt::Node& part, rt::Point middle, double scale);
    void addButtons();
    void answer(rt::Signal<>& signal);  // ignores further taps

    const bool _isInPlus;
    rt::Ref<CompatibleButton> _getPlus;
};

// A title and a row of seven days, of which the remaining ones are lit.
class PlusModeInfoOverlayView : public AbstractPlusOverlayView {
public:
    using AbstractPlusOverlayView::AbstractPlusOverlayView;
    void show() override;

    int titleY = 0, counterY = 0;  // their middles
    double titleScale = 1, counterScale = 1;
    FontStyle titleTextStyle, subtitleTextStyle;

protected:
    void addContent() override;

private:
    virtual const char* title() const { return "BOOST YOUR VIP BENEFITS"; }
    virtual const char* subtitle() const { return "FOR 7 WHOLE DAYS!"; }
    virtual int daysRemaining() const { return 6; }

    rt::Ref<PlusModeCounterComponent> _counter;
};

class PlusModeHasEndedOverlayView final : public PlusModeInfoOverlayView {
public:
    using PlusModeInfoOverlayView::PlusModeInfoOverlayView;

private:
    void addContent() override;
    const char* title() const override { return "YOUR PLUS HAS FINISHED"; }
    const char* subtitle() const override { return "REACTIVATE FOR 7 MORE DAYS"; }
    int daysRemaining() const override { return 0; }
};

// Compares the benefits of the player's tier with and without plus mode.
class PlusModeBoostBenefitsOverlayView final : public PlusModeInfoOverlayView {
public:
    PlusModeBoostBenefitsOverlayView(const CompatibleAssetsManager& assets, Ref<VipTierModel> tier,
                                     bool isInPlus)
        : PlusModeInfoOverlayView(assets, isInPlus), _tier(std::move(tier)) {}

    rt::Rect panelBox;
    FontStyle containerTitleStyle, valueLabelStyle, containerInitialValueLabelStyle,
        containerNewValueLabelStyle;

private:
    void addContent() override;
    void addRow(const char* arrow, std::string_view label, double y);
    void addColumn(const rt::Rect& area, const char* title, const TierBonus& bonus);

    const Ref<VipTierModel> _tier;
};

// Counts down the last day.
class RunningOutOfPlusOverlayView final : public AbstractPlusOverlayView {
public:
    RunningOutOfPlusOverlayView(const CompatibleAssetsManager& assets, rt::Ms left, bool isInPlus)
        : AbstractPlusOverlayView(assets, isInPlus), _end(rt::loop().runMs() + left) {}
    void show() override;

    int timerY = 0, iconY = 0;  // their middles
    double iconScale = 1;
    FontStyle plusFontStyle, timerFontStyle;

private:
    void addContent() override;
    void tick();

    const rt::Ms _end;  // by rt::loop().runMs()
    rt::Ref<rt::Text> _timer;
};

// Shows in large letters by how much plus mode multiplies purchases of coins.
class PlusModeMultiplierOverlayView final : public AbstractPlusOverlayView {
public:
    PlusModeMultiplierOverlayView(const CompatibleAssetsManager& assets, std::string multiplier,
                                  bool isInPlus)
        : AbstractPlusOverlayView(assets, isInPlus), _multiplier(std::move(multiplier)) {}

    int panelY = 0, numberY = 0;  // their middles
    double numberScale = 1;

private:
    void addContent() override;
    const char* getPlusPicture() const override;

    const std::string _multiplier;
};

class TellMeMoreOverlayView final : public AbstractPlusOverlayView {
public:
    using AbstractPlusOverlayView::AbstractPlusOverlayView;

    int listY = 0, listItemYPadding = 0;
    FontStyle titleFontStyle, contentFontStyle;

private:
    void addContent() override;
    const char* getPlusPicture() const override;
};

void bindPlusOverlays(rt::Core& core);

}  // namespace kelo

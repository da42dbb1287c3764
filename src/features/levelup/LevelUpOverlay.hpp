#pragma once
#include "features/profile/Balance.hpp"
#include "shell/overlay/MessageOverlays.hpp"

namespace kelo {

// Celebrates a new level and its bonus.
class LevelUpOverlay final : public SimpleMessageOverlay {
public:
    LevelUpOverlay(const CompatibleAssetsManager& assets, unsigned level, double bonus);
    void init() override;
    void show() override;

    bool suppressLevelUp() const { return _suppress->isOn(); }  // for the rest of the day
    double bonus() const { return _bonus; }                     // in hundredths of a coin

    double starImageOffset = 0, bonusGfxOffsetY = 0;  // their upper edges, as parts of the panel's height
    rt::Rect tfLevelOffset;                           // the level's box, as parts of the star's size
    rt::Point coinPosition;                           // on the bonus plate
    double tfAmountOffsetY = 0;                       // a part of that plate's height
    int _backgroundSuppressWidth = 0;
    FontStyle tfLevelFontStyle, tfSuppressFontStyle, bonusLabelStyle, bonusAmountStyle;

private:
    void addStar();
    void addBonus();
    void addSuppressRow();

    const unsigned _level;
    const double _bonus;
    rt::Ref<rt::Container> _star, _plate;
    rt::Ref<rt::Text> _amount;
    rt::Ref<rt::CheckBox> _suppress;
};

// Keeps the coins until they fly, or until it has gone in another way.
class LevelUpOverlayMediator final : public BaseSlotsOverlayMediator {
public:
    LevelUpOverlayMediator(rt::Ref<LevelUpOverlay> view, rt::Ref<WithheldCoins> bonus)
        : BaseSlotsOverlayMediator("LevelUpOverlayMediator", view),
          _view(std::move(view)),
          _bonus(std::move(bonus)) {}
    void onRegister() override;
    void onRemove() override;

private:
    void onSigAction() override;
    void dismissOverlay(bool animate) override;

    const rt::Ref<LevelUpOverlay> _view;
    rt::Ref<WithheldCoins> _bonus;  // none: the balance shows it already
};

}  // namespace kelo

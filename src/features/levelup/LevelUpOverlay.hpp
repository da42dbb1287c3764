#pragma once
#include "model/player/Balance.hpp"
#include "shell/overlay/MessageOverlays.hpp"

namespace kelo {

// Shows how many VIP points the player gets, and the card of the player's tier.
class RewardComponent final : public BaseComponent, public Skinned {
public:
    RewardComponent(const CompatibleAssetsManager& assets, std::string tierName, double tierPoints)
        : BaseComponent(assets), _tierName(std::move(tierName)), _tierPoints(tierPoints) {}
    void init() override;

    int backgroundWidth = 0, textY = 0, textLeftOffsetX = 0, textRightOffsetX = 0;
    rt::Point tierRightOffset;  // of the card, from the lower right corner
    FontStyle fontStyle;

private:
    const std::string _tierName;
    const double _tierPoints;
};

// Celebrates a new level and its bonus.
class LevelUpOverlay final : public SimpleMessageOverlay {
public:
    LevelUpOverlay(const CompatibleAssetsManager& assets, unsigned level, double bonus,
                   std::string share = {},                 // text of the offer to share; empty: no offer
                   rt::Ref<RewardComponent> points = {});  // null: the level brings only coins
    void init() override;
    void show() override;

    bool willShare() const { return _share && _share->isOn(); }
    bool suppressLevelUp() const { return _suppress->isOn(); }  // for the rest of the day
    unsigned level() const { return _level; }

    double starImageOffset = 0, bonusGfxOffsetY = 0;  // their upper edges, as parts of the panel's height
    rt::Rect tfLevelOffset;                           // the level's box, as parts of the star's size
    rt::Point coinPosition;                           // on the bonus plate
    double tfAmountOffsetY = 0;                       // a part of that plate's height
    int _backgroundSuppressWidth = 0, shareTextOffsetY = 0;
    FontStyle tfLevelFontStyle, tfSuppressFontStyle, bonusLabelStyle, bonusAmountStyle;

private:
    void addStar();
    void addBonus();
    rt::Ref<rt::Container> createBackground() override;
    void addSuppressRow();
    void addShareRow();
    double roomOfShareRow() const;  // if it is missing, the parts above it fill its room

    const unsigned _level;
    const double _bonus;  // in hundredths of a coin
    const std::string _shareText;
    const rt::Ref<RewardComponent> _points;
    rt::Ref<rt::Container> _star, _plate;
    rt::Ref<rt::Text> _amount;
    rt::Ref<rt::CheckBox> _suppress, _share;
};

// The balance shows the bonus only when its coins have flown there, or when the overlay closes in another way.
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
    rt::Ref<WithheldCoins> _bonus;  // null: the balance shows it already
};

}  // namespace kelo

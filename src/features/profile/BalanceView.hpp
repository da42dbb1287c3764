#pragma once
#include "features/vip/VipPictures.hpp"
#include "runtime/core/Core.hpp"
#include "shell/skin/ComponentSkins.hpp"

namespace kelo {

// The player's coins beside a large one. A growing balance counts up, and the coin beats.
class BalanceView final : public BaseComponent, public Skinned {
public:
    BalanceView(const CompatibleAssetsManager& assets, int width, bool hasBuyButton = false)
        : BaseComponent(assets), _width(width), _hasBuyButton(hasBuyButton) {}
    void init() override;
    void layOut(double width, double textScale);  // anew

    void update(double balance, bool animate = true);
    rt::Point globalAnimationPosition() const;  // on the stage, where flying coins land: on the large one
    const rt::Ref<BuyButton>& buyCoinsButton() const { return _buyButton; }  // may be none

    FontStyle balanceStyle;
    int bgToCoinGap = 0;
    rt::Point tfOffset;
    double coinScale = 1;
    // Of the button that leads to the store
    ButtonStyle buyButtonStyle, plusButtonStyle;
    int bgToButtonGap = 0;

private:
    void show(double balance);
    void beat();

    const int _width;
    const bool _hasBuyButton;
    rt::Ref<BuyButton> _buyButton;
    rt::Ref<TiledComponent> _panel;
    rt::Ref<rt::Text> _text;
    rt::Ref<rt::Image> _coin;
    double _shown = 0;
};

class BalanceViewMediator final : public rt::Mediator {
public:
    static constexpr const char *NAME = "BalanceViewMediator",  // of the profile bar's
        *BALANCE_MEDIATOR_NAME = "PaymentBalanceMediator";      // of the store's, which covers that one
    BalanceViewMediator(std::string name, rt::Ref<BalanceView> view);
    void onRegister() override;
    void onRemove() override { _view->close(); }
    const rt::Ref<BalanceView>& view() const { return _view; }

private:
    void update(double balance);

    const rt::Ref<BalanceView> _view;
};

}  // namespace kelo

#pragma once
#include "features/vip/VipPictures.hpp"
#include "runtime/core/Core.hpp"
#include "shell/skin/ComponentSkins.hpp"

namespace kelo {

// The player's balance beside a picture of a coin. When the balance grows, the number counts up and the coin pulses.
class BalanceView final : public BaseComponent, public Skinned {
public:
    BalanceView(const CompatibleAssetsManager& assets, int width, bool hasBuyButton = false)
        : BaseComponent(assets), _width(width), _hasBuyButton(hasBuyButton) {}
    void init() override;
    void layOut(double width, double textScale);  // may be called again

    void update(double balance, bool animate = true);
    rt::Point globalAnimationPosition() const;  // where flying coins land, on the stage
    const rt::Ref<BuyButton>& buyCoinsButton() const { return _buyButton; }  // may be null

    FontStyle balanceStyle;
    int bgToCoinGap = 0;
    rt::Point tfOffset;
    double coinScale = 1;
    // For the button that opens the store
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
    static constexpr const char *NAME = "BalanceViewMediator",  // the balance in the profile bar
        *BALANCE_MEDIATOR_NAME = "PaymentBalanceMediator";  // the balance in the store, which covers the bar
    BalanceViewMediator(std::string name, rt::Ref<BalanceView> view);
    void onRegister() override;
    void onRemove() override { _view->close(); }
    const rt::Ref<BalanceView>& view() const { return _view; }

private:
    void update(double balance);

    const rt::Ref<BalanceView> _view;
};

}  // namespace kelo

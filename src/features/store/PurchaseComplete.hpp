#pragma once
#include "features/payments/Purchases.hpp"
#include "features/profile/Rewards.hpp"
#include "runtime/display/Timeline.hpp"
#include "shell/overlay/BaseSlotsOverlay.hpp"

// After a purchase: what it has brought stands in a row of boxes, which light up and count one after the other. Then all
// of it flies to where it belongs.

namespace kelo {

class RewardBox : public BaseComponent, public Skinned {
public:
    RewardBox(const CompatibleAssetsManager& assets, CollectionType type)
        : BaseComponent(assets), type(type) {}
    void init() override;
    rt::Rect localBounds() const override { return {0, 0, boxSize.x, boxSize.y}; }

    virtual void addHighlight(rt::Timeline& timeline);  // at its end
    rt::Point counterMiddle() const;                    // on the stage, where its icons fly from

    const CollectionType type;
    rt::Point boxSize;
    int pictureY = 0, labelY = 0;  // their middles
    rt::Rect counterArea;
    FontStyle counterFont, labelFont;

protected:
    struct Amount {
        double from, to;
        std::string (*format)(double value);
    };
    Ref<rt::Node> makeStrip(const TiledSkin& skin, rt::Size size) const;  // as high as it is asked for
    void addPicture(const Ref<rt::Node>& picture);
    void addCounter(const char* icon, Amount amount);
    // Over a plate of the given pictures, or on the box itself.
    Ref<rt::Container> addLabel(std::string_view text, const FontStyle& font, const char* left = nullptr,
                                const char* middle = nullptr);

    Ref<rt::Node> _picture;

private:
    Ref<rt::Node> _light, _counterLight, _icon;
    Ref<rt::Text> _number;
    Amount _amount{};
};

class CoinsRenderer final : public RewardBox {
public:
    CoinsRenderer(const CompatibleAssetsManager& assets, double coins)
        : RewardBox(assets, CollectionType::COINS), _coins(coins) {}
    void init() override;

private:
    const double _coins;
};

class VipPointsRenderer final : public RewardBox {
public:
    VipPointsRenderer(const CompatibleAssetsManager& assets, VipInfo standing)
        : RewardBox(assets, CollectionType::VIP), _standing(std::move(standing)) {}
    void init() override;
    void addHighlight(rt::Timeline& timeline) override;

private:
    Ref<rt::Node> card(const VipProfile& profile) const;

    const VipInfo _standing;
    Ref<rt::Node> _oldLabel, _nextCard, _nextLabel;  // the latter two of a new tier
};

class VipPlusRenderer final : public RewardBox {
public:
    explicit VipPlusRenderer(const CompatibleAssetsManager& assets)
        : RewardBox(assets, CollectionType::PLUS) {}
    void init() override;
    void addHighlight(rt::Timeline& timeline) override;

private:
    Ref<rt::Node> _label;
    std::vector<Ref<rt::Node>> _marks;  // of its days
};

class CoinsPackagePurchasedScreen final : public BaseComponent {
public:
    CoinsPackagePurchasedScreen(const CompatibleAssetsManager& assets, std::vector<Ref<RewardBox>> boxes)
        : BaseComponent(assets), boxes(std::move(boxes)) {}
    void init() override;
    void show();
    void hide();  // tells when it has gone

    const std::vector<Ref<RewardBox>> boxes;
    rt::Signal<> sigShown, sigHidden;
};

class BasePaymentCompleteOverlayView final : public BaseSlotsOverlayView {
public:
    using Screens = std::vector<Ref<CoinsPackagePurchasedScreen>>;
    BasePaymentCompleteOverlayView(const CompatibleAssetsManager& assets, Screens screens)
        : BaseSlotsOverlayView(assets), _screens(screens.rbegin(), screens.rend()) {}
    void init() override;

    void showNextScreen();  // after the last one it closes
    rt::Signal<CoinsPackagePurchasedScreen&> sigCollect;

    int containerY = 0, collectButtonBottom = 0;
    ButtonStyle collectButton;

private:
    Ref<rt::Container> createBackground() override;
    Ref<CompatibleButton> createCloseButton() override { return {}; }
    Ref<CompatibleButton> createActionButton() override { return {}; }
    void addCollectButton();

    Screens _screens;  // the last one first
    Ref<CoinsPackagePurchasedScreen> _screen;
};

class PaymentCompleteOverlayMediator final : public BaseSlotsOverlayMediator {
public:
    PaymentCompleteOverlayMediator(Ref<BasePaymentCompleteOverlayView> view, Ref<WithheldCoins> coins)
        : BaseSlotsOverlayMediator(uniqueMediatorName(), view),
          _view(std::move(view)),
          _coins(std::move(coins)) {}
    void onRegister() override;
    void onRemove() override;

private:
    void collect(CoinsPackagePurchasedScreen& screen);

    const Ref<BasePaymentCompleteOverlayView> _view;
    Ref<WithheldCoins> _coins;
};

void bindPurchaseComplete(rt::Core& core);

}  // namespace kelo

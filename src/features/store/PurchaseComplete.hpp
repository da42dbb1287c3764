#pragma once
#include "features/lobby/LobbyItems.hpp"
#include "features/payments/ProcessedPurchases.hpp"
#include "features/vip/VipPictures.hpp"
#include "model/awards/Rewards.hpp"
#include "model/player/VipTiers.hpp"
#include "runtime/display/Timeline.hpp"
#include "shell/overlay/BaseSlotsOverlay.hpp"

// The pop-up after a purchase. It shows what was bought in a row of boxes, which light up and count one after the
// other. Then the rewards fly to the profile bar. If the player has reached a new tier, another row shows its benefits.

namespace kelo {

class RewardBox : public BaseComponent, public Skinned {
public:
    // Without a type, nothing flies from the box to the profile bar.
    RewardBox(const CompatibleAssetsManager& assets, std::optional<CollectionType> type, bool isKnown = false)
        : BaseComponent(assets), type(type), isKnown(isKnown) {}
    void init() override;
    rt::Rect localBounds() const override { return {0, 0, boxSize.x, boxSize.y}; }

    virtual void addHighlight(rt::Timeline& timeline);  // appends the box's animation
    rt::Point counterMiddle() const;                    // where the flying icons start, on the stage

    const std::optional<CollectionType> type;
    const bool isKnown;  // shown in an earlier row, so it doesn't fade in
    rt::Point boxSize;
    int pictureY = 0, labelY = 0;  // the vertical middles
    rt::Rect counterArea;
    FontStyle counterFont, labelFont;

protected:
    struct Amount {
        double from, to;
        std::string (*format)(double value);
    };
    enum class Plate { NONE, CURRENT, UPGRADE, PLUS };
    void addPicture(const Ref<rt::Node>& picture, double scale = 1);
    void addCounter(const char* icon, Amount amount);
    Ref<rt::Container> addLabel(std::string_view text, Plate plate = Plate::NONE);
    void sparkle(const rt::Rect& area, double size = 1);
    Ref<rt::Node> _picture;

private:
    Ref<rt::Node> _light, _counterLight, _icon;
    Ref<rt::Text> _number;  // null if there is nothing to count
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

// A machine that the purchase has unlocked.
class SlotRenderer final : public RewardBox {
public:
    SlotRenderer(const CompatibleAssetsManager& assets, Ref<SlotLobbyItemModel> machine)
        : RewardBox(assets, {}), _machine(std::move(machine)) {}
    void init() override;

private:
    const Ref<SlotLobbyItemModel> _machine;
};

// Counts from the player's VIP points and tier before the purchase to those after it. If `isKnown`, it only shows the
// result.
class VipPointsRenderer final : public RewardBox {
public:
    VipPointsRenderer(const CompatibleAssetsManager& assets, VipInfo standing, List<VipTierModel> tiers,
                      bool isKnown = false, bool bringsPlus = false)
        : RewardBox(assets, CollectionType::VIP, isKnown),
          _standing(std::move(standing)),
          _tiers(std::move(tiers)),
          _bringsPlus(bringsPlus) {}
    void init() override;
    void addHighlight(rt::Timeline& timeline) override;

private:
    Ref<rt::Node> card(const VipProfile& profile) const;
    Ref<rt::Node> addTier(std::string_view name);
    void addBar(const VipProfile& now);
    void showBar(double part) { _bar->setClip(rt::Rect{0, 0, part * _barSize.width, _barSize.height}); }

    const VipInfo _standing;
    const List<VipTierModel> _tiers;
    const bool _bringsPlus;   // shows a label for it at the end
    Ref<rt::Container> _bar;  // null if the player already had the highest tier
    rt::Size _barSize;
    Ref<rt::Node> _oldLabel, _nextCard, _nextLabel, _nextFill;  // the `_next` ones only for a new tier
    Ref<rt::Node> _plusLabel;
};

class VipPlusRenderer final : public RewardBox {
public:
    explicit VipPlusRenderer(const CompatibleAssetsManager& assets)
        : RewardBox(assets, CollectionType::PLUS) {}
    void init() override;
    void addHighlight(rt::Timeline& timeline) override;

private:
    Ref<rt::Node> _label;
    Ref<PlusModeCounterComponent> _days;
};

class VipWelcomeRenderer final : public RewardBox {
public:
    VipWelcomeRenderer(const CompatibleAssetsManager& assets, std::string tierName)
        : RewardBox(assets, {}), _tierName(std::move(tierName)) {}
    void init() override;
    void addHighlight(rt::Timeline& timeline) override;

private:
    const std::string _tierName;
    std::vector<Ref<rt::Node>> _lines;
};

// The bonus that the player's tier gives on one kind of coins, before the purchase and after it.
class BonusRenderer final : public RewardBox {
public:
    BonusRenderer(const CompatibleAssetsManager& assets, PlusModeBenefitType benefit, TierBonus now,
                  TierBonus next, bool bringsPlus)
        : RewardBox(assets, {}),
          _benefit(benefit),
          _now(std::move(now)),
          _next(std::move(next)),
          _bringsPlus(bringsPlus) {}
    void init() override;
    void addHighlight(rt::Timeline& timeline) override;

private:
    const PlusModeBenefitType _benefit;
    const TierBonus _now, _next;
    const bool _bringsPlus;
    std::vector<Ref<rt::Node>> _changes;  // shown in this order, each above the one before
};

class PurchaseScreen final : public BaseComponent {
public:
    enum Kind { PACKAGE, WELCOME, TIER_BENEFITS };
    PurchaseScreen(const CompatibleAssetsManager& assets, Kind kind, std::vector<Ref<RewardBox>> boxes,
                   Ref<WithheldCoins> coins = {})
        : BaseComponent(assets), kind(kind), boxes(std::move(boxes)), coins(std::move(coins)) {}
    void init() override;
    void show();
    void finishShowing() { _showing->complete(); }  // skips to the end of the animation
    // Fades the boxes out, except for the VIP points: they move to `nextRow`, the left edge of the next row, which
    // begins with the same box.
    void hide(double nextRow);

    const Kind kind;
    const std::vector<Ref<RewardBox>> boxes;
    const Ref<WithheldCoins> coins;  // of a package; may be null
    rt::Signal<> sigShown, sigHidden;

private:
    Ref<rt::Timeline> _showing;
};

// Not a base class, in spite of its name. Its screens depend on what was bought.
class BasePaymentCompleteOverlayView final : public BaseSlotsOverlayView {
public:
    using Screens = std::vector<Ref<PurchaseScreen>>;
    BasePaymentCompleteOverlayView(const CompatibleAssetsManager& assets, Screens screens)
        : BaseSlotsOverlayView(assets), _screens(screens.rbegin(), screens.rend()) {}
    void init() override;

    void showNextScreen();
    void leaveScreen();  // the next one follows; after the last one the pop-up closes
    rt::Signal<PurchaseScreen&> sigCollect;
    rt::Signal<> sigBenefits;

    int containerY = 0, collectButtonBottom = 0;
    ButtonStyle collectButton, dismissButton, benefitsButton;

private:
    Ref<rt::Container> createBackground() override;
    Ref<CompatibleButton> createCloseButton() override { return {}; }
    Ref<CompatibleButton> createActionButton() override { return {}; }
    void addButtons();
    template <class F>
    Ref<CompatibleButton> addButton(const ButtonStyle& style, const char* label, F action);

    Screens _screens;  // in reverse order
    Ref<PurchaseScreen> _screen;
    Ref<rt::Container> _buttons;
};

class PaymentCompleteOverlayMediator final : public BaseSlotsOverlayMediator {
public:
    PaymentCompleteOverlayMediator(Ref<BasePaymentCompleteOverlayView> view,
                                   std::vector<Ref<WithheldCoins>> coins)
        : BaseSlotsOverlayMediator(uniqueMediatorName(), view),
          _view(std::move(view)),
          _coins(std::move(coins)) {}
    void onRegister() override;
    void onRemove() override;

private:
    void collect(PurchaseScreen& screen);
    void showBenefits();

    const Ref<BasePaymentCompleteOverlayView> _view;
    const std::vector<Ref<WithheldCoins>> _coins;
};

void bindPurchaseComplete(rt::Core& core);

}  // namespace kelo

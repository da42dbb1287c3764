#pragma once
#include "common/notes/PlayerNotes.hpp"
#include "features/bonus/BonusCountdownComponent.hpp"
#include "features/payments/ProcessedPurchases.hpp"
#include "features/profile/BalanceView.hpp"
#include "features/store/CoinOffers.hpp"
#include "features/vip/VipPictures.hpp"
#include "model/app/ApplicationStatus.hpp"
#include "shell/overlay/BaseSlotsOverlay.hpp"

namespace kelo {

// Covers the store when it was opened because the player couldn't afford a spin.
class NotEnoughCoinsMessage final : public BaseComponent, public Skinned {
public:
    NotEnoughCoinsMessage(const CompatibleAssetsManager& assets, bool canBetLess)
        : BaseComponent(assets), _canBetLess(canBetLess) {}
    void init() override;

    rt::Signal<> sigCheckPressed, sigClosePressed;  // the player wants to see the offers; or doesn't

    std::string bgTexture, stickerTexture;
    rt::Rect titleConfig;
    FontStyle tfTitleFont, noThanksFont;
    ButtonStyle checkButtonStyle;
    int checkButtonOffsetY = 0;  // from the picture's lower edge

private:
    const bool _canBetLess;  // the player has enough for a lower bet
};

class PlusModeCounterContainerView final : public BaseComponent, public Skinned {
public:
    using BaseComponent::BaseComponent;
    void init() override;
    void update(int days, std::string_view time);
    void showForAWhile();

    rt::Point backgroundDimensions;
    FontStyle timeRemainingFontStyle, plusFontStyle;

private:
    Ref<PlusModeCounterComponent> _days;
    Ref<rt::Text> _time;
    rt::Id _end = 0;
};

// The coin store: its offers, or a message in their place, such as that a payment is being processed. On phones it
// covers the whole screen.
class PaymentOverlayView final : public BaseSlotsOverlayView {
public:
    PaymentOverlayView(const CompatibleAssetsManager& assets, bool showsCurrency)
        : BaseSlotsOverlayView(assets), _showsCurrency(showsCurrency) {}
    void init() override;

    void showOffers(const PurchaseOffer& offer, const StoreVisitor& visitor);
    void refreshingOffers();
    void processingPayment();
    void noOffersAvailable();
    void updatePlusGrowl(int days, std::string_view time);

    void showCollectTipArrow();
    void removeCollectTipArrow();
    void showNotEnoughCoinsMessage(bool canBetLess);

    Ref<BonusCountdownComponent> bonusComponent;
    Ref<BalanceView> balanceComponent;  // null on tablets, where the profile bar stays visible
    rt::Signal<Ref<IPurchasableItem>> sigPaymentItemSelected;
    rt::Signal<> sigShowPlusModeInfo;

    rt::Point size, closeButtonMiddle, bonusMiddle, flagTop;
    rt::Point rowsPosition, columnPosition, upgradePosition, plusPosition, plusCounterPosition;
    rt::Point tipArrowPos;  // relative to the size of the bonus counter
    rt::Rect balanceArea;
    FontStyle feedbackHeaderStyle, feedbackBodyStyle, currencyStyle, extendsPlusFontStyle;

private:
    Ref<rt::Container> createBackground() override;
    Ref<CompatibleButton> createCloseButton() override;
    Ref<CompatibleButton> createActionButton() override { return {}; }

    void clearShelf();
    void say(std::string_view title, std::string_view text);
    void select(CoinOfferItem& row);
    void addPlusLabel(const StoreVisitor& visitor);
    void addCurrency(const std::string& code);
    void hideBehindMessage();

    const bool _showsCurrency;
    Ref<rt::Container> _shelf, _rows, _currency;  // the shelf holds the offers or a message
    Ref<PlusModeCounterContainerView> _plusTime;  // null unless plus mode is on
    Ref<rt::Node> _rays;
    Ref<rt::Container> _tip;
    Ref<NotEnoughCoinsMessage> _message;  // as long as it exists, everything else is hidden
};

class PaymentOverlayMediator final : public BaseSlotsOverlayMediator {
public:
    PaymentOverlayMediator(Ref<PaymentOverlayView> view, PaymentsOpener opener);
    void onRegister() override;
    void onRemove() override;

private:
    void showOffers();
    void refreshing();
    void updatePlusMode();
    void purchaseStateChanged(PurchaseState state);
    void processing() { _view->processingPayment(); }
    void select(const Ref<IPurchasableItem>& item);
    void purchased(Ref<PurchaseCompleteModel> model);
    void bonusCollected() { _view->removeCollectTipArrow(); }
    void leave() { dismissOverlay(true); }

    const Ref<PaymentOverlayView> _view;
    const PaymentsOpener _opener;
    Ref<IPurchaseResponse> _receipt;
};

void bindCoinStore(rt::Core& core);

}  // namespace kelo

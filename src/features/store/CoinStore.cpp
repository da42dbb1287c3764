#include "features/store/CoinStore.hpp"

#include "common/logger/Log.hpp"
#include "common/notes/ApplicationNotes.hpp"
#include "common/notes/OverlayNotes.hpp"
#include "common/notes/SoundTypes.hpp"
#include "common/utils/Text.hpp"
#include "features/payments/StorePurchase.hpp"
#include "features/slot/ActiveSlotModuleProxy.hpp"
#include "model/app/DeviceProxy.hpp"
#include "model/locale/Locale.hpp"
#include "model/offers/OfferLoads.hpp"
#include "model/player/VipProxy.hpp"
#include "runtime/display/Stage.hpp"
#include "runtime/value/Number.hpp"
#include "services/network/MobileSessionProxy.hpp"
#include "shell/overlay/OverlayCommands.hpp"
#include "shell/screen/GameScreen.hpp"
#include "shell/skin/Skinnable.hpp"
#include "texture_ids.hpp"

namespace kelo {

using namespace rt;

using Id = TextureId;

// ---- Not enough coins

SKINNABLE(NotEnoughCoinsMessage, Skinned, "com.kelo.mobile.slots.nox.view.payment::NotEnoughCoinsMessage",
          bgTexture, stickerTexture, titleConfig, tfTitleFont, noThanksFont, checkButtonStyle,
          checkButtonOffsetY);

void NotEnoughCoinsMessage::init() {
    applyComponentSkin(*this);
    auto background = add(getImage(bgTexture));
    const Rect area = background->bounds();
    auto title = add(make<Text>(
        Size{titleConfig.width, titleConfig.height}, tfTitleFont,
        gettext(_canBetLess ? "_PaymentOverlay_LowerBet" : "_PaymentOverlay_NotEnoughCoinsTitle")));
    title->setAutoScale(true);
    title->setY(titleConfig.y);
    centreX(*title, area);

    auto button = add(getScalableButton(checkButtonStyle, gettext("ui.buyCoins")));
    button->setY(area.height - checkButtonOffsetY);
    centreX(*button, area);
    button->sigClick.add(this, [this] { sigCheckPressed.dispatch(); });
    button->setPivot({button->width() / 2, button->height() / 2});
    button->setPosition(button->position() + Point{button->width() / 2, button->height() / 2});
    tween(*button, 0.3_s).to(Prop::scale, 1.04).repeat(-1, 1.4_s).yoyo().delay(1.4_s);
    auto sticker = add(getImage(stickerTexture));
    sticker->setTouchable(false);
    const Rect face = button->bounds();
    sticker->setPosition(
        {std::floor(face.x - sticker->width() / 2), std::floor(face.y - sticker->height() / 2)});

    TextStyle style = noThanksFont;
    style.underline = true;
    const Size box = phoneOrTablet(Size{280, 88}, Size{180, 44});
    auto noThanks = add(make<Text>(box, style, gettext("_noThanks")));
    noThanks->setY(face.bottom() + phoneOrTablet(20, 24));
    centreX(*noThanks, area);
    onTap(*noThanks, this, [this] { sigClosePressed.dispatch(); });
}

// ---- The time left in plus mode

SKINNABLE(PlusModeCounterContainerView, Skinned,
          "com.kelo.mobile.slots.nox.view.payment::PlusModeCounterContainerView", backgroundDimensions,
          timeRemainingFontStyle, plusFontStyle);

void PlusModeCounterContainerView::init() {
    constexpr double MARGIN = 12;
    applyComponentSkin(*this);
    const Size size{backgroundDimensions.x, backgroundDimensions.y};
    add(getPanel(plusPanel(), size));
    _days = add(make<PlusModeCounterComponent>(_assets, PlusModeCounterComponent::COIN_CART));
    _days->setY(MARGIN);
    centreX(*_days, {0, 0, size.width, 0});
    const double top = _days->bounds().bottom();
    _time = add(
        make<Text>(Size{size.width - 2 * MARGIN, size.height - top - MARGIN / 2}, timeRemainingFontStyle));
    _time->setAutoScale(true);
    _time->setPosition({MARGIN, top});
    setTouchable(false);
    setAlpha(0);
}

void PlusModeCounterContainerView::update(int days, std::string_view time) {
    _days->setDaysRemaining(days);
    _time->setText({{std::string(time) + " ", timeRemainingFontStyle}, {"PLUS", plusFontStyle}});
}

void PlusModeCounterContainerView::showForAWhile() {
    end(_end);
    fade(*this, 1, 0.3_s);
    _end = loop().after(this, 3.3_s, [this] { fade(*this, 0, 0.3_s); });
}

// ---- The view

SKINNABLE(PaymentOverlayView, BaseSlotsOverlayView,
          "com.kelo.mobile.slots.nox.view.payment::PaymentOverlayView", size, closeButtonMiddle, bonusMiddle,
          flagTop, rowsPosition, columnPosition, upgradePosition, plusPosition, plusCounterPosition,
          tipArrowPos, balanceArea, feedbackHeaderStyle, feedbackBodyStyle, currencyStyle,
          extendsPlusFontStyle);

void PaymentOverlayView::init() {
    BaseSlotsOverlayView::init();
    setPivot({size.x / 2, size.y / 2});
    bonusComponent = add(make<BonusCountdownComponent>(_assets));
    centre(*bonusComponent, {bonusMiddle.x, bonusMiddle.y, 0, 0});
    if (balanceArea.width > 0) {
        balanceComponent = add(make<BalanceView>(_assets, int(balanceArea.width)));
        balanceComponent->setPosition({balanceArea.x, balanceArea.y});
    }
    clearShelf();
}

Ref<Container> PaymentOverlayView::createBackground() {
    auto background = make<Container>();
    const TiledSkin frame{.ids = {Id::BC2_BG_YELLOW_BG_LEFT_001, Id::BC2_BG_YELLOW_BG_MIDDLE_001,
                                  Id::BC2_BG_YELLOW_BG_RIGHT_001, Id::BC2_BG_YELLOW_BG_LEFT_002,
                                  Id::BC2_BG_YELLOW_BG_MIDDLE_002, Id::BC2_BG_YELLOW_BG_RIGHT_002,
                                  Id::BC2_BG_YELLOW_BG_LEFT_003, Id::BC2_BG_YELLOW_BG_MIDDLE_003,
                                  Id::BC2_BG_YELLOW_BG_RIGHT_003}};
    // On phones the frame lies outside the screen.
    const double over = phoneOrTablet(24, 0);
    auto panel = background->add(getPanel(frame, {size.x + 2 * over, size.y + 2 * over}));
    panel->setPosition({-over, -over});
    auto window = background->add(make<Container>());
    const double rim = phoneOrTablet(0, 10);
    window->setClip(Rect{rim, rim, size.x - 2 * rim, size.y - 2 * rim});
    auto light = window->add(make<Image>(Size{size.x, size.y}));
    constexpr std::uint32_t ABOVE = 0x912926, BELOW = 0x2E0A10;
    for (Corner corner : {Corner::topLeft, Corner::topRight}) light->setCorner(corner, ABOVE);
    for (Corner corner : {Corner::bottomLeft, Corner::bottomRight}) light->setCorner(corner, BELOW);
    auto rays = window->add(getImage(Id::BC2_BG_TINT_BG_MIDDLE_002, 0xFFE07A));
    rays->setPivot({rays->width() / 2, rays->height() / 2});
    rays->setPosition({size.x / 2, size.y / 2});
    rays->setScale(2.6);
    rays->setAlpha(0.45);
    _rays = rays;
    return background;
}

Ref<CompatibleButton> PaymentOverlayView::createCloseButton() {
    auto button = BaseSlotsOverlayView::createCloseButton();
    button->setPosition({std::floor(closeButtonMiddle.x - button->width() / 2),
                         std::floor(closeButtonMiddle.y - button->height() / 2)});
    return button;
}

void PaymentOverlayView::clearShelf() {
    if (_shelf) _shelf->close();
    _shelf = make<Container>();
    // Above the other parts, because its help text overlaps the balance, but below the tip.
    addAt(*_shelf, _tip ? indexOf(*_tip) : children().size());
    _rows = nullptr;
    _plusTime = nullptr;
    _rays->setVisible(false);
}

// ---- Offers

void PaymentOverlayView::showOffers(const PurchaseOffer& offer, const StoreVisitor& visitor) {
    clearShelf();
    const auto& options = offer.options();
    const Ref<IPurchasableItem> best = offer.getBestOffer();
    constexpr double GAP = 2;
    constexpr Ms EACH = 40_ms, RISE = 250_ms;
    _rows = _shelf->add(make<Container>());
    _rows->setPosition(rowsPosition);
    std::vector<double> middles;
    const double room = (bonusComponent->y() - rowsPosition.y) / double(options.size()) - GAP;
    bool liftsTier = false;
    double y = 0;
    for (std::size_t i = options.size(); i-- > 0;) {  // the largest on top
        auto row = _rows->add(make<CoinOfferItem>(_assets, options[i], visitor, options[i] == best, room));
        row->setY(y);
        row->sigSelected.add(this, &PaymentOverlayView::select);
        tween(*row, RISE).from(Prop::y, y + 12).delay(middles.size() * EACH);
        middles.push_back(rowsPosition.y - columnPosition.y + y + row->height() / 2);
        liftsTier |= options[i]->vipInfo.changesTier();
        y += row->height() + GAP;
    }
    auto column = _shelf->add(make<MultiplierColumn>(_assets, visitor, middles));
    column->setPosition(columnPosition);
    if (liftsTier) {
        auto badge = getImage(Id::BC2_TIER_UPGRADE_BADGE);
        _shelf->addAt(*badge, 0);
        badge->setPosition(upgradePosition);
    }
    if (visitor.hasPlusFeature) addPlusLabel(visitor);
    if (!options.empty()) addCurrency(options.front()->currencyFormat);
    hideBehindMessage();
}

void PaymentOverlayView::select(CoinOfferItem& row) {
    _rows->setAlpha(0.8);
    row.keepPressed();
    sigPaymentItemSelected.dispatch(row.item);
}

void PaymentOverlayView::addPlusLabel(const StoreVisitor& visitor) {
    auto label = _shelf->add(getButton({.up = Id::PLUS_PAYMENT_SCREEN_ACTIVATE_LABEL}));
    label->name = "plus";
    label->setPosition(plusPosition);
    constexpr double MARK = 0.22;  // the mark at the left takes this part of the width
    label->setLabelArea({MARK * label->width(), 0, (0.95 - MARK) * label->width(), 0.9 * label->height()});
    label->setText(gettext(visitor.isPlusOn ? "_reactivatePlus" : "_activatePlus"), extendsPlusFontStyle);
    if (!visitor.isPlusOn) {
        label->sigClick.add(this, [this] { sigShowPlusModeInfo.dispatch(); });
        return;
    }
    _plusTime = _shelf->add(make<PlusModeCounterContainerView>(_assets));
    _plusTime->setPosition(plusCounterPosition);
    _plusTime->update(visitor.plusDays, visitor.plusTime);
    label->sigClick.add(this, [this] { _plusTime->showForAWhile(); });
    _plusTime->showForAWhile();
}

void PaymentOverlayView::addCurrency(const std::string& code) {
    if (!_showsCurrency || _currency) return;
    constexpr Size TEXT{260, 36};
    _currency = add(make<Container>());
    _currency->setPosition(flagTop);
    const Currency& currency = Currency::getCurrency(code);
    const std::string flag = "flags/" + StringTools::toUpperCase(currency.isoCode());
    double y = 0;
    if (_assets.assetPack->texture(flag)) {
        auto image = _currency->add(getImage(flag));
        centreX(*image, {});
        y = image->height();
    } else {
        logger<PaymentOverlayView>().error("Missing Flag Support for " +
                                           StringTools::toUpperCase(currency.isoCode()));
    }
    auto text = _currency->add(make<Text>(
        TEXT, currencyStyle, gettext("_PaymentOverlay_PricesListed", {{"currency", currency.code}})));
    text->setPosition({-TEXT.width / 2, y});
}

void PaymentOverlayView::updatePlusGrowl(int days, std::string_view time) {
    if (_plusTime) _plusTime->update(days, time);
}

// ---- Messages in place of the offers

void PaymentOverlayView::say(std::string_view title, std::string_view text) {
    clearShelf();
    _rays->setVisible(true);
    tween(*_rays, 60_s).from(Prop::rotation, 0).to(Prop::rotation, 2 * M_PI).ease(ease::linear).repeat(-1);
    constexpr double MARGIN = 60, TITLE = 90, BODY = 50;
    const double middle = size.y / 2 - phoneOrTablet(30, 14);
    auto add = [&](const FontStyle& style, std::string_view words, double y, double height) {
        auto field = _shelf->add(make<Text>(Size{size.x - 2 * MARGIN, height}, style, words));
        field->setAutoScale(true);
        field->setPosition({MARGIN, y});
    };
    add(feedbackHeaderStyle, title, middle - TITLE, TITLE);
    add(feedbackBodyStyle, text, middle, BODY);
    hideBehindMessage();
}

void PaymentOverlayView::refreshingOffers() {
    say(gettext("paymentRefreshingOffers"), "");
}

void PaymentOverlayView::processingPayment() {
    say(gettext("paymentProcessing"), gettext("paymentProcessingInfo"));
}

void PaymentOverlayView::noOffersAvailable() {
    say(gettext("paymentNoOffersTitle"), gettext("paymentNoOffersMessage"));
}

// ---- Parts that cover the store

void PaymentOverlayView::showCollectTipArrow() {
    constexpr double BOB = 30, GAP = 10;
    removeCollectTipArrow();
    _tip = add(make<Container>());
    _tip->add(make<BackgroundGlass>(Rect{(size.x - stageDimensions.width) / 2,
                                         (size.y - stageDimensions.height) / 2, stageDimensions.width,
                                         stageDimensions.height}));
    for (Node* part : std::initializer_list<Node*>{closeButton.get(), bonusComponent.get()}) add(*part);
    auto arrow = _tip->add(getImage(Id::TT_TUTURIAL_ARROW));
    const Rect counter = bonusComponent->bounds();
    arrow->setScaleY(-1);
    arrow->setTouchable(false);
    arrow->setPosition({std::floor(counter.x + tipArrowPos.x * counter.width - arrow->width() / 2),
                        counter.y + tipArrowPos.y * counter.height - GAP - BOB});
    tween(*arrow, 1_s).to(Prop::y, arrow->y() + BOB).repeat(-1).yoyo();
}

void PaymentOverlayView::removeCollectTipArrow() {
    if (_tip) std::exchange(_tip, nullptr)->close();
}

void PaymentOverlayView::showNotEnoughCoinsMessage(bool canBetLess) {
    _message = add(make<NotEnoughCoinsMessage>(_assets, canBetLess));
    centre(*_message, {0, 0, size.x, size.y});
    _message->sigCheckPressed.add(this, [this] {
        std::exchange(_message, nullptr)->close();
        hideBehindMessage();
        stage().touches().awaitGlance();
    });
    _message->sigClosePressed.add(this, [this] { sigClosed.dispatch(); });
    hideBehindMessage();
}

void PaymentOverlayView::hideBehindMessage() {
    for (const Ref<Node>& part : children()) part->setVisible(!_message || part.get() == _message.get());
}

// ---- Its mediator

PaymentOverlayMediator::PaymentOverlayMediator(Ref<PaymentOverlayView> view, PaymentsOpener opener)
    : BaseSlotsOverlayMediator(SlotsMediatorName::PAYMENTS_VIEW, view),
      _view(std::move(view)),
      _opener(opener) {
    using Self = PaymentOverlayMediator;
    on(NotesPayment::REFRESHING_PAYMENT_OFFERS, &Self::refreshing);
    on(NotesPayment::REFRESHING_PAYMENT_OFFERS_COMPLETE, &Self::showOffers);
    on(NotesPayment::PAYMENT_PROCESSING, &Self::processing);
    on(NotesApplication::PURCHASE_STATE_CHANGED, &Self::purchaseStateChanged);
    on(NotesPayment::CLOSE_PAYMENT_OFFERS, &Self::leave);
    on(NotesPayment::PAYMENT_ERROR, &Self::leave);
    on(NotesShowSlotsOverlay::SHOW_PURCHASE_COMPLETE_OVERLAY, &Self::purchased);
    on(NotesBonus::COLLECT_BONUS, &Self::bonusCollected);
    on(NotesPlusMode::PLUS_MODE_TIMER_UPDATE, &Self::updatePlusMode);
    on(NotesBonus::REQUEST_ALLOCATION_ERROR, &Self::leave);  // the error's pop-up waits behind the store
    makeWayForErrors();
}

void PaymentOverlayMediator::onRegister() {
    BaseSlotsOverlayMediator::onRegister();
    _view->sigPaymentItemSelected.add(this, &PaymentOverlayMediator::select);
    _view->sigShowPlusModeInfo.add(this, [this] {
        send(NotesShowSlotsOverlay::SHOW_PLUS_MODE_INFO_OVERLAY);
        leave();
    });
    core().add(make<BonusViewMediator>(_view->bonusComponent));
    if (_view->balanceComponent) {
        core().add(
            make<BalanceViewMediator>(BalanceViewMediator::BALANCE_MEDIATOR_NAME, _view->balanceComponent));
        _view->balanceComponent->update(core().proxy<BalanceProxy>().balance(), false);
    }
    core().proxy<PurchaseProxy>().makeWay();
    showOffers();
    // The login may have lost them in a short gap of the network.
    if (!core().proxy<PaymentsProxy>().paymentsData()) send(NotesPayment::REFRESH_PAYMENT_OFFERS);
    const bool hasBonus = core().proxy<BonusAllocationProxy>().bonusCounterModel->bonusAvailable();
    if (_opener == PaymentsOpener::COLLECT_BONUS && hasBonus) _view->showCollectTipArrow();
    if (_opener == PaymentsOpener::NOT_ENOUGH_COINS)
        _view->showNotEnoughCoinsMessage(core().proxy<MobileActiveSlotModuleProxy>().canAffordLowestBet());
}

void PaymentOverlayMediator::onRemove() {
    for (const char* name : {BonusViewMediator::NAME, BalanceViewMediator::BALANCE_MEDIATOR_NAME})
        core().removeMediator(name);
    core().proxy<PurchaseProxy>().leaveToStore();
    if (core().proxy<MobileSessionProxy>().isLoggedIn())
        send(NotesPayment::PAYMENT_OFFERS_CLOSED, make<PaymentsClosedModel>(_opener, _receipt));
    BaseSlotsOverlayMediator::onRemove();
}

static StoreVisitor visitorOf(const VipProxy& vip) {
    const auto tier = vip.currentTierModel();
    const TierBonus& bonus = tier->bonus(PlusModeBenefitType::COIN_PURCHASES);
    StoreVisitor visitor{.tierName = tier->tierName,
                         .hasPlusFeature = vip.plusModeFeatureEnabled(),
                         .isPlusOn = vip.plusModeEnabled(),
                         .plusDays = vip.plusModeDaysRemaining(),
                         .plusTime = vip.plusModeTimeRemainingAsString()};
    if (visitor.isPlusOn && bonus.plusMultiplier > 0)
        visitor.multiplier = bonus.plusDisplay;
    else if (!std::isnan(bonus.multiplier))
        visitor.multiplier = "x" + numberText(bonus.multiplier);
    return visitor;
}

// Shows the offers, or a message instead while a purchase is in progress.
void PaymentOverlayMediator::showOffers() {
    if (_receipt) return;  // the store is closing
    if (core().proxy<ApplicationStatusProxy>().purchaseState() != PurchaseState::NONE)
        return _view->processingPayment();
    StoreVisitor visitor = visitorOf(core().proxy<VipProxy>());
    visitor.wantsPlus = _opener == PaymentsOpener::PLUS;
    if (auto offer = core().proxy<PaymentsProxy>().coinOffer(); offer && !offer->options().empty())
        _view->showOffers(*offer, visitor);
    else
        _view->noOffersAvailable();
}

void PaymentOverlayMediator::refreshing() {
    if (core().proxy<ApplicationStatusProxy>().purchaseState() == PurchaseState::NONE)
        _view->refreshingOffers();
}

void PaymentOverlayMediator::purchaseStateChanged(PurchaseState state) {
    if (state != PurchaseState::INVOKING_NATIVE_PAYMENT) showOffers();
}

void PaymentOverlayMediator::updatePlusMode() {
    const auto& vip = core().proxy<VipProxy>();
    _view->updatePlusGrowl(vip.plusModeDaysRemaining(), vip.plusModeTimeRemainingAsString());
}

void PaymentOverlayMediator::select(const Ref<IPurchasableItem>& item) {
    send(notifications::NotesSound::PLAY_SFX_SOUND, SoundTypes::SELECT);
    send(NotesPayment::MAKE_PAYMENT, item);
}

void PaymentOverlayMediator::purchased(Ref<PurchaseCompleteModel> model) {
    _receipt = model->purchaseReceipt;
    send(notifications::NotesSound::PLAY_SFX_SOUND, SoundTypes::PURCHASING_COINS);
}

// ---- Opening the store

namespace {

class ShowBuyCoinsOverlayCommand : public AbstractOverlayCommand {
    const char* singleOverlay() const override { return SlotsMediatorName::PAYMENTS_VIEW; }
    OverlayVO createOverlayVO(const Notification& request) override {
        const auto opener = request.find<std::optional<PaymentsOpener>>();
        const bool isAmazon =
            core().proxy<DeviceProxy>().paymentPlatform == Q9PaymentPlatform::AMAZON_APP_STORE;
        return make<PaymentOverlayMediator>(
            make<PaymentOverlayView>(assets(), !isAmazon),
            opener ? opener->value_or(PaymentsOpener::DEFAULT) : PaymentsOpener::DEFAULT);
    }
};

}  // namespace

void bindCoinStore(Core& core) {
    core.bind<ShowBuyCoinsOverlayCommand>(NotesPayment::OPEN_PAYMENT_OFFERS);
}

}  // namespace kelo

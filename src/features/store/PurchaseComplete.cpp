#include "features/store/PurchaseComplete.hpp"

#include "common/notes/OverlayNotes.hpp"
#include "common/notes/PlayerNotes.hpp"
#include "common/utils/Numbers.hpp"
#include "features/lobby/screen/SlotOverlays.hpp"
#include "features/vip/VipOverlayState.hpp"
#include "features/vip/VipUtils.hpp"
#include "model/locale/Locale.hpp"
#include "model/player/PlayerProfileProxy.hpp"
#include "model/player/VipProxy.hpp"
#include "services/network/MobileSessionProxy.hpp"
#include "shell/overlay/OverlayCommands.hpp"
#include "shell/skin/Skinnable.hpp"
#include "shell/widgets/RewardAnimations.hpp"
#include "texture_ids.hpp"

namespace kelo {

using namespace rt;

using Id = TextureId;

constexpr const char* PLUS_ACTIVATED = "PLUS ACTIVATED";

// ---- A box

SKINNABLE(RewardBox, Skinned, "com.kelo.mobile.slots.nox.view.payment.complete::BaseItemRenderer", boxSize,
          pictureY, labelY, counterArea, counterFont, labelFont);

void RewardBox::init() {
    applyComponentSkin(*this);
    const TiledSkin lit{
        .ids = {Id::PAYMENT_COMPLETE_ITEM_BG_ON_LEFT_001, Id::PAYMENT_COMPLETE_ITEM_BG_ON_MIDDLE_001,
                Id::PAYMENT_COMPLETE_ITEM_BG_ON_RIGHT_001, Id::PAYMENT_COMPLETE_ITEM_BG_ON_LEFT_002,
                Id::PAYMENT_COMPLETE_ITEM_BG_ON_MIDDLE_002, Id::PAYMENT_COMPLETE_ITEM_BG_ON_RIGHT_002,
                Id::PAYMENT_COMPLETE_ITEM_BG_ON_LEFT_003, Id::PAYMENT_COMPLETE_ITEM_BG_ON_MIDDLE_003,
                Id::PAYMENT_COMPLETE_ITEM_BG_ON_RIGHT_003}};
    constexpr double GLOW = 12;  // how far the lit panel reaches beyond the box
    add(getPanel(darkBox(), {boxSize.x, boxSize.y}));
    _light = add(getPanel(lit, {boxSize.x + 2 * GLOW, boxSize.y + 2 * GLOW}));
    _light->setPosition({-GLOW, -GLOW});
    _light->setAlpha(0);
    setAlpha(isKnown ? 1 : 0);
}

// Wraps the picture in a frame, whose scale can be animated without changing the picture's own.
void RewardBox::addPicture(const Ref<Node>& picture, double scale) {
    auto frame = add(make<Container>());
    frame->add(*picture);
    picture->setScale(scale);
    const Rect size = frame->localBounds();
    frame->setPivot({std::floor(size.x + size.width / 2), std::floor(size.y + size.height / 2)});
    frame->setPosition({boxSize.x / 2, double(pictureY)});
    _picture = frame;
}

Ref<Container> RewardBox::addLabel(std::string_view text, Plate plate) {
    constexpr double MARGIN = 12;
    constexpr std::uint32_t DARK = 0x2E0A10, LIGHT = 0xFFFFFF;
    struct Look {
        const char *left, *middle;
        std::uint32_t colour;
    };
    const Look LOOKS[] = {{nullptr, nullptr, labelFont.colour},
                          {Id::LABEL_CURRENT_BG_TOP_LEFT, Id::LABEL_CURRENT_BG_TOP_CENTRE, LIGHT},
                          {Id::LABEL_UPGRADE_BG_TOP_LEFT, Id::LABEL_UPGRADE_BG_TOP_CENTRE, DARK},
                          {Id::LABEL_PLUS_BG_TOP_LEFT, Id::LABEL_PLUS_BG_TOP_CENTRE, LIGHT}};
    const Look& look = LOOKS[std::size_t(plate)];
    const Size size{counterArea.width, 50};
    auto label = add(make<Container>());
    if (look.left) label->add(*getPanel({.ids = {look.left, look.middle}, .flipLeftToRight = true}, size));
    FontStyle font = labelFont;
    font.colour = look.colour;
    auto words = label->add(make<Text>(Size{size.width - 2 * MARGIN, size.height}, font, text));
    words->setAutoScale(true);
    words->setX(MARGIN);
    label->setPosition({counterArea.x, labelY - size.height / 2});
    return label;
}

void RewardBox::addCounter(const char* icon, Amount amount) {
    constexpr double ICON = 40, GAP = 80;  // the icon's middle; the number's left edge
    _amount = amount;
    auto plate = add(make<Container>());
    plate->setPosition({counterArea.x, counterArea.y});
    const Size size{counterArea.width, counterArea.height};
    plate->add(*getPanel(
        {.ids = {Id::PAYMENT_COMPLETE_COUNTER_BG_OFF_LEFT, Id::PAYMENT_COMPLETE_COUNTER_BG_OFF_MIDDLE,
                 Id::PAYMENT_COMPLETE_COUNTER_BG_OFF_RIGHT}},
        size));
    _counterLight = plate->add(
        getPanel({.ids = {Id::PAYMENT_COMPLETE_COUNTER_BG_ON_LEFT, Id::PAYMENT_COMPLETE_COUNTER_BG_ON_MIDDLE,
                          Id::PAYMENT_COMPLETE_COUNTER_BG_ON_RIGHT}},
                 size));
    _counterLight->setAlpha(0);
    _icon = plate->add(getImage(icon));
    const Rect picture = _icon->localBounds();
    _icon->setPivot({std::floor(picture.width / 2), std::floor(picture.height / 2)});
    _icon->setPosition({ICON, size.height / 2});
    _icon->setScale(0.8);
    _number = plate->add(
        make<Text>(Size{size.width - GAP - 10, size.height}, counterFont, amount.format(amount.from)));
    _number->setAutoScale(true);
    _number->setX(GAP);
}

void RewardBox::addHighlight(Timeline& timeline) {
    constexpr Ms OUT = 1.6_s, SWELL = 500_ms;
    auto highlight = make<Timeline>(*this);
    highlight->insert({}, fade(*_light, 1, SWELL));
    highlight->insert({}, tween(*_picture, SWELL).to(Prop::scale, 1.1));
    highlight->insert(OUT, fade(*_light, 0, SWELL));
    highlight->insert(OUT, tween(*_picture, SWELL).to(Prop::scale, 1));
    if (_number) {
        highlight->insert({}, fade(*_counterLight, 1, 0.1_s));
        highlight->insert({}, tween(*_icon, SWELL).to(Prop::scale, 1));
        highlight->insert(
            0.1_s,
            tween(*_number, SWELL).value("number", _amount.from, _amount.to, this, [this](double value) {
                _number->setText(_amount.format(value));
            }));
        highlight->insert(0.1_s, this, [this] { sparkle(counterArea); });
        highlight->insert(OUT, fade(*_counterLight, 0, 0.1_s));
    }
    timeline.append(*highlight);
}

void RewardBox::sparkle(const Rect& area, double size) {
    auto sparkles = add(make<SparkleField>(_assets, Size{area.width / size, area.height / size}));
    sparkles->setPosition({area.x, area.y - area.height / 4});
    sparkles->setScale(size);
    sparkles->startAnimation();
}

Point RewardBox::counterMiddle() const {
    return toStage({counterArea.x + counterArea.width / 2, counterArea.y + counterArea.height / 2});
}

// ---- Coins

SKINNABLE(CoinsRenderer, RewardBox, "com.kelo.mobile.slots.nox.view.payment.complete::CoinsRenderer");

void CoinsRenderer::init() {
    RewardBox::init();
    addPicture(getImage(Id::PAYMENT_COMPLETE_ICON_COIN_LARGE));
    addCounter(Id::PAYMENT_COMPLETE_COUNTER_ICON_COIN_SMALL,
               {0, _coins, [](double coins) { return formatCoins(coins); }});
}

// ---- A machine

SKINNABLE(SlotRenderer, RewardBox, "com.kelo.mobile.slots.nox.view.payment.complete::SlotRenderer");

void SlotRenderer::init() {
    constexpr double HEIGHT = 210;
    RewardBox::init();
    auto tile = tileOf(_assets, _machine, HEIGHT);
    tile->setTouchable(false);
    addPicture(tile, tile->scaleX());
    addCounter(Id::PAYMENT_COMPLETE_COUNTER_ICON_SLOT_SMALL,
               {0, 0, [](double) { return gettext("_lobby_locked_NewSlot"); }});
}

// ---- VIP points: a new tier's card turns up

static std::string wholeNumber(double value) {
    return formatNumber(std::floor(value));
}

SKINNABLE(VipPointsRenderer, RewardBox, "com.kelo.mobile.slots.nox.view.payment.complete::VipPointsRenderer");

Ref<Node> VipPointsRenderer::card(const VipProfile& profile) const {
    return make<VipTierIcon>(_assets, profile.tierName, VipTierIcon::WIDE, _bringsPlus);
}

void VipPointsRenderer::init() {
    RewardBox::init();
    const VipProfile &after = *_standing.profileAfter, &now = isKnown ? after : *_standing.profileNow;
    const std::string upgrade = gettext("tierUpgradedLabel", {{"tier", after.tierName}});
    addPicture(card(now));
    if (isKnown && _standing.raisesTier())
        addLabel(upgrade, Plate::UPGRADE);
    else
        _oldLabel = addTier(now.tierName);
    if (!isKnown && _standing.raisesTier()) {
        const Ref<Node> old = _picture;
        addPicture(card(after));
        _nextCard = std::exchange(_picture, old);
        _nextCard->setScaleX(0);
        _nextLabel = addLabel(upgrade, Plate::UPGRADE);
        _nextLabel->setAlpha(0);
    }
    addCounter(Id::PAYMENT_COMPLETE_COUNTER_ICON_VIP_SMALL,
               {double(now.tierPoints), double(after.tierPoints), wholeNumber});
    if (!_tiers.empty() && _tiers.back()->tierID != _standing.profileNow->tierID) addBar(now);
    if (!_bringsPlus) return;
    _plusLabel = addLabel(PLUS_ACTIVATED, Plate::PLUS);
    _plusLabel->setAlpha(0);
}

// The highest tier has a badge instead of a label.
Ref<Node> VipPointsRenderer::addTier(std::string_view name) {
    if (name != "ROYAL") return addLabel(name);
    auto badge = add(getImage(Id::LABEL_UPGRADE_ROYAL));
    centre(*badge, {0, 0, boxSize.x, 2. * labelY});
    return badge;
}

void VipPointsRenderer::addBar(const VipProfile& now) {
    constexpr double GAP = 12;
    auto trough = add(getImage(Id::PAYMENT_COMPLETE_VIP_PROGRESS_BG));
    trough->setPosition({counterArea.x, counterArea.bottom() + GAP});
    _bar = add(make<Container>());
    auto fillOf = [this](const VipProfile& profile) {
        return _bar->add(getImage(
            VipUtils::tierPicture(_assets, Id::PAYMENT_COMPLETE_VIP_PROGRESS_FILL, profile.tierName)));
    };
    auto fill = fillOf(now);
    _barSize = {fill->width(), fill->height()};
    centre(*_bar, trough->bounds());
    if (_nextCard) {
        _nextFill = fillOf(*_standing.profileAfter);
        _nextFill->setAlpha(0);
    }
    showBar(VipUtils::tierProgress(_tiers, now));
}

void VipPointsRenderer::addHighlight(Timeline& timeline) {
    if (_plusLabel) timeline.append(fade(*_plusLabel, 1, 0.25_s));
    if (isKnown) return;
    const Ms start = timeline.length();
    RewardBox::addHighlight(timeline);
    if (_bar) {
        auto grow = [&](double from, double to) -> Tween& {
            return tween(*_bar, 0.5_s).value("part", from, to, this, &VipPointsRenderer::showBar);
        };
        const double now = VipUtils::tierProgress(_tiers, *_standing.profileNow),
                     after = VipUtils::tierProgress(_tiers, *_standing.profileAfter);
        timeline.insert(start, grow(now, _nextFill ? 1 : after));
        if (_nextFill) {
            timeline.insert(start + 1.2_s, fade(*_nextFill, 1, 0.1_s));
            timeline.insert(start + 1.3_s, grow(0, after));
        }
    }
    if (!_nextCard) return;
    constexpr double SWAY = 0.07;
    timeline.insert(
        start + 600_ms,
        tween(*_picture, 0.1_s).from(Prop::rotation, -SWAY).to(Prop::rotation, SWAY).repeat(3).yoyo());
    timeline.insert(start + 1_s, tween(*_picture, 0.2_s).to(Prop::scaleX, 0));
    timeline.insert(start + 1.2_s, this, [this] { _picture->setVisible(false); });
    timeline.insert(start + 1.2_s, tween(*_nextCard, 0.2_s).to(Prop::scaleX, 1));
    timeline.insert(start + 1.4_s, this, [this] { sparkle(_nextCard->bounds(), 2.5); });
    timeline.insert(start + 1.2_s, fade(*_oldLabel, 0, 0.25_s));
    timeline.insert(start + 1.3_s, fade(*_nextLabel, 1, 0.25_s));
}

// ---- Plus mode

SKINNABLE(VipPlusRenderer, RewardBox, "com.kelo.mobile.slots.nox.view.payment.complete::VipPlusRenderer");

void VipPlusRenderer::init() {
    constexpr int DAYS = 7;
    constexpr double GAP = 12, MARK = 0.62;
    RewardBox::init();
    addPicture(getImage(Id::PAYMENT_COMPLETE_ICON_PLUS_LARGE), MARK);
    _label = addLabel(PLUS_ACTIVATED, Plate::PLUS);
    _label->setAlpha(0);
    addCounter(Id::PAYMENT_COMPLETE_COUNTER_ICON_PLUS_SMALL,
               {0, DAYS, [](double days) {
                    return gettext("plusCounterLabel", {{"days", int(days)}});
                }});
    _days = add(make<PlusModeCounterComponent>(_assets, PlusModeCounterComponent::COIN_CART));
    _days->setScale(counterArea.width / _days->width());
    _days->setPosition({counterArea.x, counterArea.bottom() + GAP});
}

void VipPlusRenderer::addHighlight(Timeline& timeline) {
    const Ms start = timeline.length();
    RewardBox::addHighlight(timeline);
    timeline.insert(start + 300_ms, fade(*_label, 1, 0.25_s));
    timeline.insert(start, this, [this] {
        _days->setDaysRemaining(7);
        _days->lightUp();
    });
}

// ---- A first purchase

SKINNABLE(VipWelcomeRenderer, RewardBox,
          "com.kelo.mobile.slots.nox.view.payment.complete::VipWelcomeRenderer");

void VipWelcomeRenderer::init() {
    constexpr double LEFT = 92, TOP = 162, LINE = 44, GAP = 18, LOGO = 1.25;
    RewardBox::init();
    addPicture(make<VipLogo>(_assets, _tierName), LOGO);
    for (int i = 0; i < 3; ++i) {
        auto line = add(make<Container>());
        auto bullet = line->add(getImage(Id::PAYMENT_COMPLETE_WELCOME_BULLET));
        centreY(*bullet, {0, 0, 0, LINE});
        const double x = bullet->width() + GAP;
        auto text = line->add(make<Text>(Size{boxSize.x - 2 * LEFT - x, LINE}, labelFont,
                                         gettext("vipWelcomeBullet" + std::to_string(i))));
        text->setAutoScale(true);
        text->setX(x);
        line->setPosition({LEFT, TOP + i * LINE});
        line->setAlpha(0);
        _lines.push_back(line);
    }
}

void VipWelcomeRenderer::addHighlight(Timeline& timeline) {
    const Ms start = timeline.length();
    RewardBox::addHighlight(timeline);
    for (std::size_t i = 0; i < _lines.size(); ++i)
        timeline.insert(start + i * 500_ms, fade(*_lines[i], 1, 0.5_s));
}

// ---- The benefits of a tier

SKINNABLE(BonusRenderer, RewardBox, "com.kelo.mobile.slots.nox.view.payment.complete::BaseBonusItemRenderer");

void BonusRenderer::init() {
    constexpr std::pair<const char*, const char*> KINDS[] = {
        {Id::PAYMENT_COMPLETE_ITEM_BONUS_COIN_PURCHASE, "plus.growl.infoBoxCoinPurchase"},
        {Id::PAYMENT_COMPLETE_ITEM_BONUS_DAILY, "plus.growl.infoBoxDailyBonus"},
        {Id::PAYMENT_COMPLETE_ITEM_BONUS_COLLECTION, "plus.growl.infoBoxHourlyBonus"}};
    constexpr double TITLE = 40;
    RewardBox::init();
    const auto& [picture, title] = KINDS[std::size_t(_benefit)];
    addPicture(getImage(picture));
    auto text = add(make<Text>(Size{counterArea.width, TITLE}, counterFont, gettext(title)));
    text->setAutoScale(true);
    text->setPosition({counterArea.x, labelY - 1.5 * TITLE - 20});
    addLabel(_now.display, Plate::CURRENT);
    if (_next.display != _now.display) _changes.push_back(addLabel(_next.display, Plate::UPGRADE));
    if (_bringsPlus) _changes.push_back(addLabel(_next.plusDisplay, Plate::PLUS));
    for (const auto& change : _changes) change->setAlpha(0);
}

void BonusRenderer::addHighlight(Timeline& timeline) {
    Ms change = timeline.length() + 500_ms;
    RewardBox::addHighlight(timeline);
    for (const Ref<Node>& value : _changes) {
        timeline.insert(change, fade(*value, 1, 0.25_s));
        timeline.insert(change + 250_ms, this, [this, value] { sparkle(value->bounds()); });
        change += 700_ms;
    }
}

// ---- A row of boxes

void PurchaseScreen::init() {
    constexpr double GAP = 15;
    double x = 0;
    for (const Ref<RewardBox>& box : boxes) {
        add(*box);
        box->setX(std::exchange(x, x + box->width() + GAP));
    }
}

void PurchaseScreen::show() {
    auto timeline = make<Timeline>(*this);
    for (const Ref<RewardBox>& box : boxes)
        if (!box->isKnown) timeline->append(fade(*box, 1, 0.3_s));
    for (const Ref<RewardBox>& box : boxes) box->addHighlight(*timeline);
    timeline->append(this, [this] { sigShown.dispatch(); });
    timeline->play();
    _showing = timeline;
}

void PurchaseScreen::hide(double nextRow) {
    for (const Ref<RewardBox>& box : boxes)
        if (box->type == CollectionType::VIP)
            tween(*box, 0.3_s).to(Prop::x, nextRow - x());
        else
            fade(*box, 0, 0.3_s);
    loop().after(this, 0.3_s, [this] { sigHidden.dispatch(); });
}

// ---- The pop-up

SKINNABLE(BasePaymentCompleteOverlayView, BaseSlotsOverlayView,
          "com.kelo.mobile.slots.nox.view.payment.complete::BasePaymentCompleteOverlayView", containerY,
          collectButtonBottom, collectButton, dismissButton, benefitsButton);

void BasePaymentCompleteOverlayView::init() {
    constexpr double MIDDLE = 159;  // from the boxes' top to their middle
    BaseSlotsOverlayView::init();
    addFeast({panel().width / 2, containerY + MIDDLE});
    addHeading(gettext("paymentCongratulations"));
    onTap(*this, this, [this] {
        if (_screen) _screen->finishShowing();
    });
}

Ref<Container> BasePaymentCompleteOverlayView::createBackground() {
    return SettingsBackgroundFactory.create(_assets);
}

void BasePaymentCompleteOverlayView::leaveScreen() {
    if (_screens.empty()) return sigClosed.dispatch();
    const double nextWidth = _screens.back()->localBounds().width;
    _screen->hide(std::floor((panel().width - nextWidth) / 2));
}

void BasePaymentCompleteOverlayView::showNextScreen() {
    if (_screens.empty()) return sigClosed.dispatch();  // there was nothing to show
    if (_screen) _screen->close();
    _screen = add(_screens.back());
    _screens.pop_back();
    _screen->setY(containerY);
    centreX(*_screen, panel());
    _screen->sigShown.add(this, &BasePaymentCompleteOverlayView::addButtons);
    _screen->sigHidden.add(this, &BasePaymentCompleteOverlayView::showNextScreen);
    _screen->show();
}

template <class F>
Ref<CompatibleButton> BasePaymentCompleteOverlayView::addButton(const ButtonStyle& style, const char* label,
                                                                F action) {
    auto button = _buttons->add(getScalableButton(style, gettext(label)));
    button->sigClick.add(this, [this, action] {
        _buttons->setTouchable(false);
        _buttons->setVisible(false);
        action();
    });
    return button;
}

void BasePaymentCompleteOverlayView::addButtons() {
    constexpr double GAP = 20;
    if (_buttons) _buttons->close();
    _buttons = add(make<Container>());
    auto hide = [this] { leaveScreen(); };
    if (_screen->kind == PurchaseScreen::PACKAGE)
        addButton(collectButton, "paymentCompleteButton", [this] { sigCollect.dispatch(*_screen); })->name =
            "collect";
    if (_screen->kind == PurchaseScreen::WELCOME)
        addButton(collectButton, "paymentCompleteButton", hide)->name = "collect";
    if (_screen->kind == PurchaseScreen::TIER_BENEFITS) {
        auto benefits = addButton(benefitsButton, "seeBenefits", [this, hide] {
            sigBenefits.dispatch();
            hide();
        });
        addButton(dismissButton, "unlockedGameSkipButtonLabel", hide)->setX(benefits->width() + GAP);
    }
    const Rect size = _buttons->localBounds();
    _buttons->setPivot({std::floor(size.width / 2), std::floor(size.height / 2)});
    _buttons->setPosition(
        {std::floor(panel().width / 2), panel().height - collectButtonBottom + std::floor(size.height / 2)});
    tween(*_buttons, 0.3_s).from(Prop::scale, 0.6).ease(ease::backOut);
}

// ---- Its mediator

void PaymentCompleteOverlayMediator::onRegister() {
    BaseSlotsOverlayMediator::onRegister();
    _view->sigCollect.add(this, &PaymentCompleteOverlayMediator::collect);
    _view->sigBenefits.add(this, &PaymentCompleteOverlayMediator::showBenefits);
    _view->showNextScreen();
}

void PaymentCompleteOverlayMediator::onRemove() {
    for (const auto& coins : _coins) coins->close();
    const auto& vip = core().proxy<VipProxy>();
    if (vip.plusModeEnabled() && !vip.showPlusGrowlAfterVIPClosed)
        send(NotesPlusMode::SHOW_PLUS_MODE_STANDARD_GROWL);
    BaseSlotsOverlayMediator::onRemove();
}

void PaymentCompleteOverlayMediator::showBenefits() {
    core().proxy<VipProxy>().showPlusGrowlAfterVIPClosed = true;
    send(NotesVip::SHOW_VIP_OVERLAY, make<VipOverlayVO>(VipOverlayState::BENEFITS_STATE));
}

// Lets the rewards fly to the profile bar, one kind after the other. The balance grows when the first coins have
// landed.
void PaymentCompleteOverlayMediator::collect(PurchaseScreen& screen) {
    constexpr Ms STEP = 2_s;
    static constexpr const char* ICONS[] = {Id::PAYMENT_COMPLETE_COLLECTION_COIN,
                                            Id::PAYMENT_COMPLETE_COLLECTION_VIP,
                                            Id::PAYMENT_COMPLETE_COLLECTION_PLUS};
    Ms delay{};
    for (const Ref<RewardBox>& box : screen.boxes) {
        if (box->type)
            loop().after(this, delay, [this, box] {
                send(NotesBonus::DO_COLLECTION_ANIMATION,
                     CollectionAnimationVO{box->counterMiddle(), ICONS[std::size_t(*box->type)], *box->type});
            });
        delay += STEP;
    }
    if (screen.coins) loop().after(this, STEP, [coins = screen.coins] { coins->close(); });
    loop().after(this, delay, [this] { _view->leaveScreen(); });
}

// ---- Opening the pop-up

namespace {

class ShowPaymentCompleteOverlayCommand : public AbstractOverlayCommand {
    std::size_t getInsertIndex() const override { return 0; }
    // The item on the receipt tells how the purchase changes the player's VIP points and tier.
    OverlayVO createOverlayVO(const Notification& request) override {
        const auto& model = request.read<Ref<PurchaseCompleteModel>>();
        const auto& receipt = model->purchaseReceipt;
        const Ref<IPurchasableItem> item = receipt ? receipt->item : nullptr;
        BasePaymentCompleteOverlayView::Screens screens;
        for (std::size_t i = 0; i < model->purchases.size(); ++i) {
            auto bought = boxOf(*model->purchases[i]);
            if (!bought) continue;
            std::vector<Ref<RewardBox>> boxes{bought};
            const bool isFirst = screens.empty();
            if (isFirst && item) addStanding(boxes, *item);
            screens.push_back(make<PurchaseScreen>(assets(), PurchaseScreen::PACKAGE, std::move(boxes),
                                                   model->coins.at(i)));
        }
        if (!screens.empty() && item) addTierScreens(screens, *item);
        return make<PaymentCompleteOverlayMediator>(
            make<BasePaymentCompleteOverlayView>(assets(), std::move(screens)), model->coins);
    }

    bool bringsPlus(const IPurchasableItem& item) const {
        return item.willTriggerPlus && core().proxy<VipProxy>().plusModeFeatureEnabled();
    }

    // Null for a machine that the lobby doesn't know.
    Ref<RewardBox> boxOf(const PurchaseVO& purchase) {
        const auto slotId = boughtSlotId(purchase);
        if (!slotId) return make<CoinsRenderer>(assets(), purchase.Quantity);
        const auto slot = core().proxy<SlotsProxy>().getSlotById(*slotId);
        if (!slot) return {};
        return make<SlotRenderer>(assets(), squareOf(core(), slot));
    }

    void addStanding(std::vector<Ref<RewardBox>>& boxes, const IPurchasableItem& item) const {
        boxes.push_back(
            make<VipPointsRenderer>(assets(), item.vipInfo, core().proxy<VipProxy>().vipTierModels()));
        if (bringsPlus(item)) boxes.push_back(make<VipPlusRenderer>(assets()));
    }

    void addTierScreens(BasePaymentCompleteOverlayView::Screens& screens,
                        const IPurchasableItem& item) const {
        const auto& vip = core().proxy<VipProxy>();
        const VipInfo& standing = item.vipInfo;
        const bool isWelcome = isFirstPurchase();
        if (isWelcome) {
            core().proxy<MobileSessionProxy>().isVipIntroDisplayed = true;
            screens.push_back(make<PurchaseScreen>(
                assets(), PurchaseScreen::WELCOME,
                std::vector<Ref<RewardBox>>{
                    make<VipPointsRenderer>(assets(), standing, vip.vipTierModels(), true),
                    make<VipWelcomeRenderer>(assets(), standing.profileAfter->tierName)}));
        }
        const bool startsPlus = bringsPlus(item) && !vip.plusModeEnabled();
        if (!isWelcome && !standing.raisesTier() && !startsPlus) return;
        const auto now = vip.getTierByID(standing.profileNow->tierID),
                   next = vip.getTierByID(standing.profileAfter->tierID);
        std::vector<Ref<RewardBox>> boxes{
            make<VipPointsRenderer>(assets(), standing, vip.vipTierModels(), true, bringsPlus(item))};
        for (auto benefit : {PlusModeBenefitType::COIN_PURCHASES, PlusModeBenefitType::DAILY_BONUS,
                             PlusModeBenefitType::HOURLY_BONUS})
            boxes.push_back(make<BonusRenderer>(assets(), benefit, now->bonus(benefit), next->bonus(benefit),
                                                bringsPlus(item)));
        screens.push_back(make<PurchaseScreen>(assets(), PurchaseScreen::TIER_BENEFITS, std::move(boxes)));
    }

    bool isFirstPurchase() const {
        constexpr unsigned LEVEL = 10;
        auto profile = core().proxy<PlayerProfileProxy>().playerProfile();
        return profile->Level < LEVEL && profile->NumberOfDeposits == 1 && profile->NumberOfGameDeposits == 1;
    }
};

}  // namespace

void bindPurchaseComplete(Core& core) {
    core.bind<ShowPaymentCompleteOverlayCommand>(NotesShowSlotsOverlay::SHOW_PURCHASE_COMPLETE_OVERLAY);
}

}  // namespace kelo

#include "features/store/PurchaseComplete.hpp"

#include "common/notes/OverlayNotes.hpp"
#include "common/notes/PlayerNotes.hpp"
#include "common/utils/Numbers.hpp"
#include "features/vip/VipPictures.hpp"
#include "features/vip/VipProxy.hpp"
#include "shell/locale/Locale.hpp"
#include "shell/overlay/OverlayCommands.hpp"
#include "shell/widgets/RewardAnimations.hpp"
#include "texture_ids.hpp"

namespace kelo {

using namespace rt;

using Id = TextureId;

// ---- A box

void RewardBox::init() {
    applyComponentSkin(*this);
    const TiledSkin dark{
        .ids = {Id::PAYMENT_COMPLETE_ITEM_BG_OFF_LEFT_001, Id::PAYMENT_COMPLETE_ITEM_BG_OFF_MIDDLE_001,
                Id::PAYMENT_COMPLETE_ITEM_BG_OFF_RIGHT_001, Id::PAYMENT_COMPLETE_ITEM_BG_OFF_LEFT_002,
                Id::PAYMENT_COMPLETE_ITEM_BG_OFF_MIDDLE_002, Id::PAYMENT_COMPLETE_ITEM_BG_OFF_RIGHT_002,
                Id::PAYMENT_COMPLETE_ITEM_BG_OFF_LEFT_003, Id::PAYMENT_COMPLETE_ITEM_BG_OFF_MIDDLE_003,
                Id::PAYMENT_COMPLETE_ITEM_BG_OFF_RIGHT_003}};
    const TiledSkin lit{
        .ids = {Id::PAYMENT_COMPLETE_ITEM_BG_ON_LEFT_001, Id::PAYMENT_COMPLETE_ITEM_BG_ON_MIDDLE_001,
                Id::PAYMENT_COMPLETE_ITEM_BG_ON_RIGHT_001, Id::PAYMENT_COMPLETE_ITEM_BG_ON_LEFT_002,
                Id::PAYMENT_COMPLETE_ITEM_BG_ON_MIDDLE_002, Id::PAYMENT_COMPLETE_ITEM_BG_ON_RIGHT_002,
                Id::PAYMENT_COMPLETE_ITEM_BG_ON_LEFT_003, Id::PAYMENT_COMPLETE_ITEM_BG_ON_MIDDLE_003,
                Id::PAYMENT_COMPLETE_ITEM_BG_ON_RIGHT_003}};
    constexpr double GLOW = 12;  // around the lit one
    add(getPanel(dark, {boxSize.x, boxSize.y}));
    _light = add(getPanel(lit, {boxSize.x + 2 * GLOW, boxSize.y + 2 * GLOW}));
    _light->setPosition({-GLOW, -GLOW});
    _light->setAlpha(0);
    setAlpha(0);
}

Ref<Node> RewardBox::makeStrip(const TiledSkin& skin, Size size) const {
    auto strip = getPanel(skin, {size.width, 0});
    strip->setScaleY(size.height / strip->height());
    return strip;
}

void RewardBox::addPicture(const Ref<Node>& picture) {
    const Rect size = picture->localBounds();
    picture->setPivot({std::floor(size.width / 2), std::floor(size.height / 2)});
    picture->setPosition({boxSize.x / 2, double(pictureY)});
    add(*picture);
    _picture = picture;
}

Ref<Container> RewardBox::addLabel(std::string_view text, const FontStyle& font, const char* left,
                                   const char* middle) {
    constexpr double MARGIN = 12;
    auto label = add(make<Container>());
    const Size size{counterArea.width, 46};
    if (left) label->add(*makeStrip({.ids = {left, middle}, .flipLeftToRight = true}, size));
    auto words = label->add(make<Text>(Size{size.width - 2 * MARGIN, size.height}, font, text));
    words->setAutoScale(true);
    words->setX(MARGIN);
    label->setPosition({counterArea.x, labelY - size.height / 2});
    return label;
}

void RewardBox::addCounter(const char* icon, Amount amount) {
    constexpr double ICON = 40, GAP = 80;  // its middle; where the number begins
    _amount = amount;
    auto plate = add(make<Container>());
    plate->setPosition({counterArea.x, counterArea.y});
    const Size size{counterArea.width, counterArea.height};
    plate->add(*makeStrip(
        {.ids = {Id::PAYMENT_COMPLETE_COUNTER_BG_OFF_LEFT, Id::PAYMENT_COMPLETE_COUNTER_BG_OFF_MIDDLE,
                 Id::PAYMENT_COMPLETE_COUNTER_BG_OFF_RIGHT}},
        size));
    _counterLight = plate->add(
        makeStrip({.ids = {Id::PAYMENT_COMPLETE_COUNTER_BG_ON_LEFT, Id::PAYMENT_COMPLETE_COUNTER_BG_ON_MIDDLE,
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
    auto highlight = make<Timeline>(*this);
    highlight->insert(0_ms, fade(*_light, 1, 0.5_s));
    highlight->insert(0_ms, fade(*_counterLight, 1, 0.1_s));
    highlight->insert(0_ms, tween(*_picture, 0.5_s).to(Prop::scale, 1.1));
    highlight->insert(0_ms, tween(*_icon, 0.5_s).to(Prop::scale, 1));
    highlight->insert(
        0.1_s, tween(*_number, 0.5_s).value("number", _amount.from, _amount.to, this, [this](double value) {
            _number->setText(_amount.format(value));
        }));
    highlight->insert(0.1_s, this, [this] {
        auto sparkles = add(make<SparkleField>(_assets, Size{counterArea.width, counterArea.height}));
        sparkles->setPosition({counterArea.x, counterArea.y - counterArea.height / 4});
        sparkles->setTouchable(false);
        sparkles->startAnimation();
    });
    highlight->insert(1.6_s, fade(*_light, 0, 0.5_s));
    highlight->insert(1.6_s, fade(*_counterLight, 0, 0.1_s));
    highlight->insert(1.6_s, tween(*_picture, 0.5_s).to(Prop::scale, 1));
    timeline.append(*highlight);
}

Point RewardBox::counterMiddle() const {
    return toStage({counterArea.x + counterArea.width / 2, counterArea.y + counterArea.height / 2});
}

// ---- Coins

void CoinsRenderer::init() {
    RewardBox::init();
    addPicture(getImage(Id::PAYMENT_COMPLETE_ICON_COIN_LARGE));
    addCounter(Id::PAYMENT_COMPLETE_COUNTER_ICON_COIN_SMALL,
               {0, _coins, [](double coins) { return formatCoins(coins); }});
}

// ---- VIP points: a new tier's card turns up

static std::string wholeNumber(double value) {
    return std::to_string(long(value));
}

Ref<Node> VipPointsRenderer::card(const VipProfile& profile) const {
    auto card = make<VipTierIcon>(_assets, profile.tierName, VipTierIcon::LARGE);
    constexpr double SCALE = 0.62;
    auto scaled = make<Container>();
    scaled->add(card)->setScale(SCALE);
    return scaled;
}

void VipPointsRenderer::init() {
    RewardBox::init();
    addPicture(card(*_standing.profileNow));
    _oldLabel = addLabel(_standing.profileNow->tierName, labelFont);
    if (_standing.raisesTier()) {
        _nextCard = card(*_standing.profileAfter);
        const Rect size = _nextCard->localBounds();
        _nextCard->setPivot({std::floor(size.width / 2), std::floor(size.height / 2)});
        _nextCard->setPosition(_picture->position());
        _nextCard->setScaleX(0);
        add(*_nextCard);
        FontStyle font = labelFont;
        font.colour = counterFont.colour == 0xFFFFFF ? 0x2E0A10 : counterFont.colour;
        _nextLabel = addLabel(gettext("tierUpgradedLabel", {{"tier", _standing.profileAfter->tierName}}),
                              font, Id::LABEL_UPGRADE_BG_TOP_LEFT, Id::LABEL_UPGRADE_BG_TOP_CENTRE);
        _nextLabel->setAlpha(0);
    }
    addCounter(
        Id::PAYMENT_COMPLETE_COUNTER_ICON_VIP_SMALL,
        {double(_standing.profileNow->tierPoints), double(_standing.profileAfter->tierPoints), wholeNumber});
}

void VipPointsRenderer::addHighlight(Timeline& timeline) {
    RewardBox::addHighlight(timeline);
    if (!_nextCard) return;
    constexpr double SWAY = 0.07;
    const double end = timeline.length().count;
    auto at = [end](double beforeEnd) { return Ms{end - beforeEnd}; };  // while the box is still lit
    timeline.insert(
        at(1100),
        tween(*_picture, 0.1_s).from(Prop::rotation, -SWAY).to(Prop::rotation, SWAY).repeat(3).yoyo());
    timeline.insert(at(700), tween(*_picture, 0.2_s).to(Prop::scaleX, 0));
    timeline.insert(at(500), this, [this] { _picture->setVisible(false); });
    timeline.insert(at(500), tween(*_nextCard, 0.2_s).to(Prop::scaleX, 1));
    timeline.insert(at(500), fade(*_oldLabel, 0, 0.25_s));
    timeline.insert(at(400), fade(*_nextLabel, 1, 0.25_s));
}

// ---- Plus mode

void VipPlusRenderer::init() {
    constexpr int DAYS = 7;
    constexpr double GAP = 12, LEFT = 3, TOP = 3;
    RewardBox::init();
    addPicture(getImage(Id::PAYMENT_COMPLETE_ICON_PLUS_LARGE));
    _label = addLabel("PLUS ACTIVATED", labelFont, Id::LABEL_PLUS_BG_TOP_LEFT, Id::LABEL_PLUS_BG_TOP_CENTRE);
    _label->setAlpha(0);
    addCounter(Id::PAYMENT_COMPLETE_COUNTER_ICON_PLUS_SMALL,
               {0, DAYS, [](double days) {
                    return gettext("plusCounterLabel", {{"days", int(days)}});
                }});
    auto bar = add(make<Container>());
    auto trough = bar->add(getImage(Id::PAYMENT_COMPLETE_PLUS_COUNTER_BG));
    for (int day = 0; day < DAYS; ++day) {
        auto mark = bar->add(getImage(Id::PAYMENT_COMPLETE_PLUS_COUNTER_MARK));
        const Rect size = mark->localBounds();
        mark->setPivot({std::floor(size.width / 2), std::floor(size.height / 2)});
        mark->setPosition(Point{LEFT + day * (trough->width() - 2 * LEFT) / DAYS, TOP} +
                          Point{size.width / 2, size.height / 2});
        mark->setAlpha(0);
        _marks.push_back(mark);
    }
    bar->setScale(counterArea.width / trough->width());
    bar->setPosition({counterArea.x, counterArea.bottom() + GAP});
}

void VipPlusRenderer::addHighlight(Timeline& timeline) {
    const double start = timeline.length().count;
    RewardBox::addHighlight(timeline);
    timeline.insert({start + 300}, fade(*_label, 1, 0.25_s));
    for (std::size_t day = 0; day < _marks.size(); ++day)
        timeline.insert({start + 200. * double(day)}, fade(*_marks[day], 1, 0.1_s));
}

// ---- A row of them

void CoinsPackagePurchasedScreen::init() {
    constexpr double GAP = 15;
    double x = 0;
    for (const Ref<RewardBox>& box : boxes) {
        add(*box);
        box->setX(std::exchange(x, x + box->width() + GAP));
    }
}

void CoinsPackagePurchasedScreen::show() {
    auto timeline = make<Timeline>(*this);
    for (const Ref<RewardBox>& box : boxes) timeline->append(fade(*box, 1, 0.3_s));
    for (const Ref<RewardBox>& box : boxes) box->addHighlight(*timeline);
    timeline->append(this, [this] { sigShown.dispatch(); });
    timeline->play();
}

void CoinsPackagePurchasedScreen::hide() {
    fade(*this, 0, 0.3_s).sigDone.add(this, [this] { sigHidden.dispatch(); });
}

// ---- The pop-up

void BasePaymentCompleteOverlayView::init() {
    BaseSlotsOverlayView::init();
    addHeading(gettext("paymentCongratulations"));
}

Ref<Container> BasePaymentCompleteOverlayView::createBackground() {
    return SettingsBackgroundFactory.create(_assets);
}

void BasePaymentCompleteOverlayView::showNextScreen() {
    if (_screens.empty()) return sigClosed.dispatch();
    if (_screen) _screen->close();
    _screen = add(_screens.back());
    _screens.pop_back();
    _screen->setY(containerY);
    centreX(*_screen, panel());
    _screen->sigShown.add(this, &BasePaymentCompleteOverlayView::addCollectButton);
    _screen->sigHidden.add(this, &BasePaymentCompleteOverlayView::showNextScreen);
    _screen->show();
}

void BasePaymentCompleteOverlayView::addCollectButton() {
    auto button = add(getScalableButton(collectButton, gettext("paymentCompleteButton")));
    button->name = "collect";
    const Point middle{button->width() / 2, button->height() / 2};
    button->setPivot(middle);
    button->setPosition({std::floor(panel().width / 2), panel().height - collectButtonBottom + middle.y});
    tween(*button, 0.3_s).from(Prop::scale, 0.6).ease(ease::backOut);
    button->sigClick.add(this, [this, button = button.get()] {
        sigCollect.dispatch(*_screen);
        button->close();
    });
}

// ---- Its mediator

void PaymentCompleteOverlayMediator::onRegister() {
    BaseSlotsOverlayMediator::onRegister();
    _view->sigCollect.add(this, &PaymentCompleteOverlayMediator::collect);
    _view->showNextScreen();
}

void PaymentCompleteOverlayMediator::onRemove() {
    if (_coins) _coins->close();
    BaseSlotsOverlayMediator::onRemove();
}

// One kind after the other flies to where it is counted. The coins are there when the first have landed.
void PaymentCompleteOverlayMediator::collect(CoinsPackagePurchasedScreen& screen) {
    constexpr Ms STEP{2000};
    static constexpr const char* ICONS[] = {Id::PAYMENT_COMPLETE_COLLECTION_COIN,
                                            Id::PAYMENT_COMPLETE_COLLECTION_VIP,
                                            Id::PAYMENT_COMPLETE_COLLECTION_PLUS};
    Ms delay;
    for (const Ref<RewardBox>& box : screen.boxes) {
        loop().after(&screen, delay, [this, box = box.get()] {
            send(NotesBonus::DO_COLLECTION_ANIMATION,
                 CollectionAnimationVO{box->counterMiddle(), ICONS[std::size_t(box->type)], box->type});
        });
        delay.count += STEP.count;
    }
    if (_coins) loop().after(this, STEP, [this] { std::exchange(_coins, nullptr)->close(); });
    loop().after(&screen, delay, [&screen] { screen.hide(); });
}

// ---- What opens it

namespace {

class ShowPaymentCompleteOverlayCommand : public AbstractOverlayCommand {
    std::size_t getInsertIndex() const override { return 0; }
    OverlayVO createOverlayVO(const Notification& request) override {
        const auto& model = request.read<Ref<PurchaseCompleteModel>>();
        BasePaymentCompleteOverlayView::Screens screens;
        for (const Ref<PurchaseVO>& purchase : model->purchases)
            if (!boughtSlotId(*purchase))
                screens.push_back(make<CoinsPackagePurchasedScreen>(
                    assets(), boxesOf(*purchase, screens.empty() ? model->purchaseReceipt : nullptr)));
        return make<PaymentCompleteOverlayMediator>(
            make<BasePaymentCompleteOverlayView>(assets(), std::move(screens)), model->coins);
    }

    // The receipt tells what the purchase does to the player's standing.
    std::vector<Ref<RewardBox>> boxesOf(const PurchaseVO& purchase,
                                        const Ref<IPurchaseResponse>& receipt) const {
        std::vector<Ref<RewardBox>> boxes{make<CoinsRenderer>(assets(), purchase.Quantity)};
        const auto item = receipt ? receipt->item : nullptr;
        if (!item || !item->vipInfo) return boxes;
        boxes.push_back(make<VipPointsRenderer>(assets(), *item->vipInfo));
        if (item->willTriggerPlus && core().proxy<VipProxy>().plusModeFeatureEnabled())
            boxes.push_back(make<VipPlusRenderer>(assets()));
        return boxes;
    }
};

}  // namespace

void bindPurchaseComplete(Core& core) {
    core.bind<ShowPaymentCompleteOverlayCommand>(NotesShowSlotsOverlay::SHOW_PURCHASE_COMPLETE_OVERLAY);
}

}  // namespace kelo

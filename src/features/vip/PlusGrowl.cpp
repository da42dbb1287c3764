#include "features/vip/PlusGrowl.hpp"

#include "common/notes/ApplicationNotes.hpp"
#include "common/notes/PlayerNotes.hpp"
#include "model/locale/Locale.hpp"
#include "model/player/VipProxy.hpp"
#include "shell/screen/AssetsManagerProxy.hpp"
#include "shell/screen/ViewState.hpp"
#include "shell/screen/ViewUtils.hpp"
#include "shell/skin/Skinnable.hpp"
#include "texture_ids.hpp"

namespace kelo {

using namespace rt;
using Id = TextureId;

// ---- The view

SKINNABLE(PlusModeGrowlView, BaseSlotsGrowlView, "com.kelo.mobile.slots.nox.view.growl::PlusModeGrowlView",
          reels, growlY, arrowX, titleY, counterY, boxesY, coinsInfoWidth, othersInfoWidth,
          timeLeft_5Mins_FontStyle, leftOfVipFontStyle, coinPurchaseTitleStyle, coinPurchaseValueStyle,
          genericTitleStyle, genericValueStyle, getCoinsFontStyle);

void PlusModeGrowlView::init() {
    BaseSlotsGrowlView::init();
    if (_growlType == PlusModeGrowlType::ACTIVATED) {
        constexpr double RIM = 4;
        auto arrow = add(getImage(Id::PLUS_GROWL_TOOLTIP_ARROW));
        arrow->setPosition(
            {std::floor((bgDimension.x - arrow->width()) / 2) + arrowX, RIM - arrow->height()});
    }
    makeGlass();
    addTitle();
    auto counter = make<PlusModeCounterComponent>(_assets);
    counter->setDaysRemaining(_facts.days);
    add(*counter);
    counter->setTouchable(false);
    counter->setY(counterY);
    centreX(*counter, _background->bounds());
    addBoxes();
}

// The glass lies over the reels.
void PlusModeGrowlView::makeGlass() {
    _glass = make<BackgroundGlass>(reels, 0, 0);
    guardReels(false);
    onTap(*_glass, this, [this] {
        if (touchable()) hide();
    });
    sigAdded.once(this, [this] { parent()->addAt(*_glass, 0); });
    sigRemoved.once(_glass.get(), [glass = _glass.get()] { glass->close(); });
}

Ref<Node> PlusModeGrowlView::createBackground() {
    return getPanel(plusPanel(), {bgDimension.x, bgDimension.y});
}

void PlusModeGrowlView::placeWithin(const Rect& area) {
    BaseSlotsGrowlView::placeWithin(area);
    const double left = _growlType == PlusModeGrowlType::ACTIVATED
                            ? area.x + std::floor((area.width - bgDimension.x) / 2)
                            : x();
    setPosition({left, area.y + growlY});
}

void PlusModeGrowlView::addTitle() {
    constexpr double GAP = 14;
    const bool isWarning = _growlType == PlusModeGrowlType::FIVE_MINS_REMAINING;
    auto logo = add(getImage(Id::PLUS_GROWL_LOGO));
    auto text = add(make<Text>(Size{bgDimension.x, logo->height()},
                               isWarning ? timeLeft_5Mins_FontStyle : leftOfVipFontStyle,
                               isWarning ? gettext("plus.growl.fiveMinutes") : _facts.timeLeft));
    text->setWidth(text->textBounds().width + 2);
    for (Node* part : std::initializer_list<Node*>{logo.get(), text.get()}) part->setTouchable(false);
    row({text.get(), logo.get()}, {0, double(titleY), bgDimension.x, logo->height()}, GAP);
}

void PlusModeGrowlView::addBoxes() {
    constexpr double GAP = 14;
    auto coins = createBox(PlusModeBenefitType::COIN_PURCHASES, "plus.growl.infoBoxCoinPurchase"),
         daily = createBox(PlusModeBenefitType::DAILY_BONUS, "plus.growl.infoBoxDailyBonus"),
         hourly = createBox(PlusModeBenefitType::HOURLY_BONUS, "plus.growl.infoBoxHourlyBonus");
    for (const auto& box : {coins, daily, hourly}) {
        add(*box);
        box->setTouchable(false);
    }
    row({coins.get(), daily.get(), hourly.get()}, {0, double(boxesY), bgDimension.x, coins->height()}, GAP);
    auto button =
        add(getButton({.up = Id::PLUS_GROWL_GET_COINS_BTN, .down = Id::PLUS_GROWL_GET_COINS_BTN_OVER}));
    button->setText(gettext("plus.growl.infoBoxGetCoins"), getCoinsFontStyle);
    button->name = "get coins";
    centreX(*button, coins->bounds());
    button->setY(coins->bounds().bottom() - std::floor(button->height() / 2));
    button->sigClick.once(this, [this] {
        sigCloseGrowlOpenCoinCart.dispatch();
        sigClosed.dispatch();
    });
}

Ref<Container> PlusModeGrowlView::createBox(PlusModeBenefitType type, const char* title) const {
    // TITLE and BUTTON are parts of the box's height.
    constexpr double MARGIN = 8, TITLE = 0.34, BUTTON = 0.27;
    const bool isOfCoins = type == PlusModeBenefitType::COIN_PURCHASES;
    const double width = isOfCoins ? coinsInfoWidth : othersInfoWidth;
    auto box = make<Container>();
    auto panel = box->add(getPanel(
        isOfCoins ? TiledSkin{.ids = {Id::PLUS_GROWL_INFO_BOX_1_LEFT, Id::PLUS_GROWL_INFO_BOX_1_MIDDLE,
                                      Id::PLUS_GROWL_INFO_BOX_1_RIGHT}}
                  : TiledSkin{.ids = {Id::PLUS_GROWL_INFO_BOX_2_LEFT, Id::PLUS_GROWL_INFO_BOX_2_MIDDLE,
                                      Id::PLUS_GROWL_INFO_BOX_2_RIGHT}},
        {width, 0}));
    const double height = panel->height();
    auto write = [&](double y, double end, const FontStyle& style, std::string_view text) {
        auto field = box->add(make<Text>(Size{width - 2 * MARGIN, end - y}, style, text));
        field->setAutoScale(true);
        field->setPosition({MARGIN, y});
    };
    write(2, TITLE * height, isOfCoins ? coinPurchaseTitleStyle : genericTitleStyle, gettext(title));
    write(TITLE * height, (isOfCoins ? 1 - BUTTON : 1) * height - MARGIN / 2,
          isOfCoins ? coinPurchaseValueStyle : genericValueStyle, _facts.tier->bonus(type).plusDisplay);
    return box;
}

// ---- Showing the growl

namespace {

// Shared by both kinds, so that only one is shown at a time.
constexpr const char* MEDIATOR = "PlusModeGrowlMediator";

class PlusModeGrowlMediator final : public BaseGrowlMediator {
public:
    explicit PlusModeGrowlMediator(const Ref<PlusModeGrowlView>& view) : BaseGrowlMediator(view, MEDIATOR) {
        on(NotesViewState::SET_STATE, &PlusModeGrowlMediator::guardReels);
        view->sigCloseGrowlOpenCoinCart.add(this, [this] { send(NotesPayment::OPEN_PAYMENT_OFFERS, {}); });
    }
    void onRegister() override {
        BaseGrowlMediator::onRegister();
        guardReels(core().proxy<ViewStateProxy>().gameState());
    }
    void onRemove() override {
        send(NotesPlusMode::PLUS_MODE_GROWL_REMOVED);
        BaseGrowlMediator::onRemove();
    }

private:
    void guardReels(GameState state) { dynamic_cast<PlusModeGrowlView&>(*view).guardReels(isPlaying(state)); }
};

class ShowPlusGrowlCommand : public AbstractGrowlCommand {
public:
    explicit ShowPlusGrowlCommand(PlusModeGrowlType type) : _type(type) {}

private:
    bool isGrowlDisabled() const override { return !core().proxy<VipProxy>().plusModeFeatureEnabled(); }
    GrowlVO createGrowlVO(const Notification&) override {
        const VipProxy& vip = core().proxy<VipProxy>();
        if (!vip.plusModeEnabled() || core().mediator(MEDIATOR)) return {};
        return make<PlusModeGrowlMediator>(make<PlusModeGrowlView>(
            *core().proxy<MobileAssetsManagerProxy>().assetManager, _type,
            PlusModeGrowlView::Facts{.tier = vip.currentTierModel(),
                                     .days = vip.plusModeDaysRemaining(),
                                     .timeLeft = vip.plusModeTimeRemainingAsString()}));
    }
    const PlusModeGrowlType _type;
};

class RemoveStandardPlusGrowlCommand : public Simple<> {
    void run() override {
        if (auto* growl = dynamic_cast<BaseGrowlMediator*>(core().mediator(MEDIATOR)))
            send(NotesGrowl::GROWL_CLOSED, GrowlVO(growl));
    }
};

}  // namespace

void bindPlusGrowls(Core& core) {
    core.bind<ShowPlusGrowlCommand>(NotesPlusMode::SHOW_PLUS_MODE_STANDARD_GROWL,
                                    PlusModeGrowlType::ACTIVATED);
    core.bind<ShowPlusGrowlCommand>(NotesPlusMode::SHOW_PLUS_MODE_FIVE_MINS_REMAINING_GROWL,
                                    PlusModeGrowlType::FIVE_MINS_REMAINING);
    core.bind<RemoveStandardPlusGrowlCommand>(NotesPlusMode::REMOVE_PLUS_MODE_GROWLS);
}

}  // namespace kelo

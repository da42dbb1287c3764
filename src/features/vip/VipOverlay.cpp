#include "features/vip/VipOverlay.hpp"

#include "common/notes/ApplicationNotes.hpp"
#include "common/notes/PlayerNotes.hpp"
#include "model/awards/BonusAllocation.hpp"
#include "model/player/Balance.hpp"
#include "model/player/VipProxy.hpp"
#include "runtime/display/Stage.hpp"
#include "shell/overlay/OverlayCommands.hpp"
#include "shell/screen/StartupItems.hpp"
#include "shell/skin/Skinnable.hpp"
#include "texture_ids.hpp"

namespace kelo {

using namespace rt;

// ---- The view

SKINNABLE(BaseVipOverlayView, BaseSlotsOverlayView, "com.kelo.mobile.slots.nox.view.vip::BaseVipOverlayView",
          closeButtonMiddle, actionBtnOffsetY, tabBarOffsetY, tabBarBtnLeftStyle, tabBarBtnMiddleStyle,
          tabBarBtnRightStyle, chosenTabColour);

void BaseVipOverlayView::init() {
    BaseSlotsOverlayView::init();
    addTabs();
    if (_facts.profile == VipProfile::MISSING)
        showPage(VipOverlayState::VIP_DATA_MISSING_STATE);
    else if (_startingState)
        showPage(*_startingState);
    else
        showTab();
}

void BaseVipOverlayView::buildBasicElements() {
    BaseSlotsOverlayView::buildBasicElements();
    setPivot({});
    if (closeButton) return;
    // Tablets have no close button. Instead, a copy of the profile bar's tab hangs from the overlay and closes it.
    auto tab = make<VipTab>(_assets);
    tab->show({.tierName = _facts.profile == VipProfile::MISSING ? "" : std::string(_facts.profile->tierName),
               .hasPlus = _facts.hasPlus,
               .isLastDay = _facts.isLastDay});
    centreX(*tab, panel());
    _background->addAt(*tab, 0);
    tab->setY(actionBtnOffsetY);
    for (Signal<>* tapped : {&tab->sigTapTab, &tab->sigTapPlus})
        tapped->add(this, [this, &tab = *tab] {
            tab.setTouchable(false);
            sigClosed.dispatch();
        });
}

Ref<Container> BaseVipOverlayView::createBackground() {
    auto background = createVipBackground(_assets, _facts.hasPlus);
    centreX(*background, {0, 0, BaseVipContentView::pageWidth(), 0});
    return background;
}

Ref<CompatibleButton> BaseVipOverlayView::createCloseButton() {
    if (currentLayout() != DeviceLayout::PHONE) return {};
    auto button = BaseSlotsOverlayView::createCloseButton();
    centre(*button, {0, 0, 2 * closeButtonMiddle.x, 2 * closeButtonMiddle.y});
    return button;
}

void BaseVipOverlayView::addTabs() {
    CompatibleToggleTabBarViewComponent::Tabs tabs;
    constexpr const char* NAMES[] = {"OVERVIEW", "BENEFITS", "FAQ"};
    for (ButtonStyle style : {tabBarBtnLeftStyle, tabBarBtnMiddleStyle, tabBarBtnRightStyle}) {
        if (_facts.hasPlus)
            for (ButtonSkins::Ids* ids :
                 {&style.skins.leftSkinIDs, &style.skins.centreSkinIDs, &style.skins.rightSkinIDs})
                (*ids)[CompatibleButton::disabled].insert(0, "plus/");
        auto tab = tabs.emplace_back(getScalableButton(style, NAMES[tabs.size()]));
        tab->setLabelArea({0, 0, tab->width(), tab->height()});
    }
    _tabBar = add(make<CompatibleToggleTabBarViewComponent>());
    _tabBar->setPaddingX(1);
    _tabBar->setTabButtons(tabs);
    _tabBar->sigFocusButtonChanged.add(this, [this] {
        sigTabChosen.dispatch();
        showTab();
    });
    centreX(*_tabBar, {0, 0, BaseVipContentView::pageWidth(), 0});
    _tabBar->setY(tabBarOffsetY);
    _tabBar->setVisible(false);
}

void BaseVipOverlayView::showTab() {
    _tabBar->setVisible(true);
    const auto& tabs = _tabBar->getTabButtons();
    for (std::size_t i = 0; i < tabs.size(); ++i) {
        const bool isChosen = tabs[i] == _tabBar->focusButton();
        TextStyle letters = *tabBarBtnLeftStyle.font;
        letters.outline = tabs[i]->label().style().outline;
        if (isChosen) letters.colour = chosenTabColour;
        tabs[i]->label().setStyle(letters);
        if (isChosen) showPage(VipOverlayState(i));
    }
}

void BaseVipOverlayView::showPage(VipOverlayState state) {
    if (_page) _page->close();
    _page = createVipPage(_assets, state, _facts);
    addAt(*_page, indexOf(*_background) + 1);
    _page->sigAction.add(this, &BaseVipOverlayView::follow);
    updateFlags(_flags);
}

void BaseVipOverlayView::updateFlags(const BuyButton::Flags& flags) {
    _flags = flags;
    if (_page->btnBuyCoins) _page->btnBuyCoins->updateFlags(flags);
}

void BaseVipOverlayView::follow(VipContentViewActions action) {
    switch (action) {
        case VipContentViewActions::ACTION_SHOW_BENEFITS:
            return _tabBar->setFocusTab(
                _tabBar->getTabButtons()[std::size_t(VipOverlayState::BENEFITS_STATE)]);
        case VipContentViewActions::ACTION_CLOSE_OVERLAY: return sigClosed.dispatch();
        case VipContentViewActions::ACTION_OPEN_BUY_COINS: return sigOpenBuyCoins.dispatch();
    }
}

// Places the overlay above the screen, from where it slides down.
void BaseVipOverlayView::placeWithin(const Rect& stage) {
    setPosition({stage.x + std::floor((stage.width - BaseVipContentView::pageWidth()) / 2), -height()});
}

// ---- Its mediator

namespace {

class BaseVipOverlayViewMediator final : public BaseSlotsOverlayMediator {
public:
    BaseVipOverlayViewMediator(const Ref<BaseVipOverlayView>& view, Ref<Object> startupItem)
        : BaseSlotsOverlayMediator("BaseVIPOverlayViewMediator", view),
          _view(view),
          _startupItem(std::move(startupItem)) {
        on(NotesGpu::GPU_STARTED, &BaseVipOverlayViewMediator::updateFlags);
        makeWayForErrors();
    }

    void onRegister() override {
        BaseSlotsOverlayMediator::onRegister();
        _taps->sigReleased.add(this, &BaseVipOverlayViewMediator::onTap);
        const auto& bonus = core().proxy<BonusAllocationProxy>().bonusCounterModel;
        bonus->sigCountdownStart.add(this, &BaseVipOverlayViewMediator::updateFlags);
        bonus->sigCountdownComplete.add(this, &BaseVipOverlayViewMediator::updateFlags);
        _view->sigOpenBuyCoins.add(this, [this] {
            send(NotesPayment::OPEN_PAYMENT_OFFERS, {});
            onSigClose();
        });
        updateFlags();
    }
    void onRemove() override {
        BaseSlotsOverlayMediator::onRemove();
        _startupItem = nullptr;
    }

private:
    void updateFlags() { _view->updateFlags(buyButtonFlags(core())); }

    // Closes the overlay at a tap beside it.
    void onTap(Point at) {
        if (!_view->hit(_view->fromStage(stage().root().toStage(at)))) dismissOverlay(true);
    }

    const Ref<BaseVipOverlayView> _view;
    Ref<Object> _startupItem;  // the next start-up item waits until this overlay has closed
    const Ref<PointerTracker> _taps = make<PointerTracker>(stage().root());
};

class ShowVipOverlayCommand : public AbstractOverlayCommand {
    OverlayVO createOverlayVO(const Notification& request) override {
        const auto start = request.read<std::optional<Ref<VipOverlayVO>>>().value_or(nullptr);
        const VipProxy& vip = core().proxy<VipProxy>();
        VipFacts facts{.tiers = vip.vipTierModels(),
                       .profile = vip.vipProfile(),
                       .balance = core().proxy<BalanceProxy>().balance(),
                       .isPlusOffered = vip.plusModeFeatureEnabled(),
                       .hasPlus = vip.plusModeEnabled(),
                       .isLastDay = vip.plusModeDaysRemaining() < 1};
        std::optional<VipOverlayState> state;
        if (start) state = start->overlayState;
        return make<BaseVipOverlayViewMediator>(make<BaseVipOverlayView>(assets(), std::move(facts), state),
                                                core().proxy<StartUpProcedureProxy>().hold());
    }
};

}  // namespace

void bindVipOverlay(Core& core) {
    core.bind<ShowVipOverlayCommand>(NotesVip::SHOW_VIP_OVERLAY);
}

}  // namespace kelo

#pragma once
#include "features/vip/VipPages.hpp"
#include "shell/overlay/BaseSlotsOverlay.hpp"
#include "shell/widgets/Toggles.hpp"

namespace kelo {

// The VIP overlay, which slides down from the top of the screen: what the tiers are worth, and how far the next one
// is. Not a base class, in spite of its name.
class BaseVipOverlayView final : public BaseSlotsOverlayView {
public:
    // With a starting state it opens on that page and hides the tabs, until the player asks for the benefits.
    BaseVipOverlayView(const CompatibleAssetsManager& assets, VipFacts facts,
                       std::optional<VipOverlayState> startingState = {})
        : BaseSlotsOverlayView(assets), _facts(std::move(facts)), _startingState(startingState) {}
    void init() override;
    void placeWithin(const rt::Rect& stage) override;
    void updateFlags(const BuyButton::Flags& flags);

    rt::Signal<> sigOpenBuyCoins;

    rt::Point closeButtonMiddle;  // on phones
    int actionBtnOffsetY = 0;     // y of the tab at its lower edge, on tablets
    int tabBarOffsetY = 0;
    ButtonStyle tabBarBtnLeftStyle, tabBarBtnMiddleStyle, tabBarBtnRightStyle;
    std::uint32_t chosenTabColour = 0xFFFFFF;  // for the text of the chosen tab

private:
    void buildBasicElements() override;
    rt::Ref<rt::Container> createBackground() override;
    rt::Ref<CompatibleButton> createCloseButton() override;
    rt::Ref<CompatibleButton> createActionButton() override { return {}; }
    const OverlayTransitions& transitions() const override { return GpuSlideFromTopOverlayTransition; }
    void addTabs();
    void showTab();
    void showPage(VipOverlayState state);
    void follow(VipContentViewActions action);

    const VipFacts _facts;
    const std::optional<VipOverlayState> _startingState;
    BuyButton::Flags _flags;
    rt::Ref<CompatibleToggleTabBarViewComponent> _tabBar;
    rt::Ref<BaseVipContentView> _page;
};

void bindVipOverlay(rt::Core& core);

}  // namespace kelo

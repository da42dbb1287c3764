#pragma once
#include "features/vip/VipOverlayState.hpp"
#include "features/vip/VipPictures.hpp"
#include "model/player/VipTiers.hpp"
#include "runtime/display/ScrollView.hpp"
#include "shell/overlay/BaseSlotsOverlay.hpp"

// The pages of the VIP overlay, which shows one at a time. A page is as wide as the screen, and its coordinates start
// at the screen's upper left corner.

namespace kelo {

// The player's VIP data at the time when the overlay was opened.
struct VipFacts {
    List<VipTierModel> tiers = {};  // the lowest first
    Ref<VipProfile> profile = VipProfile::MISSING;
    double balance = 0;  // hundredths of a coin
    bool isPlusOffered = true, hasPlus = false, isLastDay = false;

    // The index of the player's tier, or tiers.size() if it isn't in the list.
    std::size_t position() const;
    // The index of the first tier to show if there is only room for `count` of them.
    std::size_t firstOf(std::size_t count) const;
};

enum class VipContentViewActions { ACTION_SHOW_BENEFITS, ACTION_CLOSE_OVERLAY, ACTION_OPEN_BUY_COINS };

class BaseVipContentView : public BaseComponent, public Skinned {
public:
    BaseVipContentView(const CompatibleAssetsManager& assets, const VipFacts& facts)
        : BaseComponent(assets), _facts(facts) {}
    void init() override;
    static double pageWidth() { return BaseSlotsOverlayView::skinWidth(); }

    rt::Signal<VipContentViewActions> sigAction;
    rt::Ref<BuyButton> btnBuyCoins;  // null on pages without the boxes of the header

    int headerHeight = 0, logoX = 0;          // logoX is the logo's middle
    rt::Rect tierBox, pointsBox, balanceBox;  // in the header
    FontStyle topPanelLabelFont, topPanelValueFont;
    ButtonStyle buyCoinsButtonStyle, plusButtonStyle;

protected:
    virtual void addLogo();
    virtual void addBoxes();

    void addPlate(const rt::Rect& area);  // in the colour of the tier's metal
    rt::Rect row(double y, double height) const { return {0, y, pageWidth(), height}; }
    rt::Ref<CompatibleButton> addAnswer(const ButtonStyle& style, std::string_view text, double y,
                                        VipContentViewActions action);

    const VipFacts _facts;

private:
    void addBox(const char* leftId, const rt::Rect& box, const char* label, std::string_view value,
                double free = 0);
};

// Shows the progress to the next tier, and a timeline of the tiers.
class VipOverviewContentView final : public BaseVipContentView {
public:
    using BaseVipContentView::BaseVipContentView;
    void init() override;

    int cardY = 0, barY = 0, timelineY = 0, timelineWidth = 0;
    FontStyle tierStyle, nextTierStyle, pointsStyle, explanationStyle, stepStyle, ownStepStyle;

private:
    rt::Ref<rt::Container> addCard(const VipTierModel& tier, const FontStyle& style);
    void addProgress();
    void addBar(const rt::Rect& place, const TierProgress& progress);
    void addTimeline();
    void addStep(std::size_t position, const rt::Rect& place);
};

class VipWelcomeFirstTimeContentView final : public BaseVipContentView {
public:
    using BaseVipContentView::BaseVipContentView;
    void init() override;

    rt::Rect titleBox, cardBox, pointsRow, plate;
    int explanationY = 0, buttonY = 0;
    FontStyle titleStyle, tierNameStyle, tierPointsStyle, tierExplanationStyle;
    ButtonStyle btnKeepPlayingStyle;

private:
    void addBoxes() override {}
};

class NewTierContentView final : public BaseVipContentView {
public:
    using BaseVipContentView::BaseVipContentView;
    void init() override;

    int cardWidth = 0, cardY = 0, pointsY = 0, buttonY = 0;  // middles, except for the button's top
    rt::Rect feast, plate;
    FontStyle pointsStyle, tierInfoStyle;
    ButtonStyle btnBenefitsStyle;
};

class VipDataMissingContentView final : public BaseVipContentView {
public:
    using BaseVipContentView::BaseVipContentView;
    void init() override;

    rt::Rect infoBox;
    FontStyle infoStyle;

private:
    void addLogo() override {}
    void addBoxes() override {}
};

class VipFaqContentView final : public BaseVipContentView {
public:
    using BaseVipContentView::BaseVipContentView;
    void init() override;

    rt::Rect faqBox;
    FontStyle questionStyle, scrollTextStyle, promptStyle;

private:
    void addPrompt(rt::ScrollView& scroll);
};

rt::Ref<BaseVipContentView> createVipPage(const CompatibleAssetsManager& assets, VipOverlayState state,
                                          const VipFacts& facts);

}  // namespace kelo

#pragma once
#include "common/contracts/Device.hpp"
#include "features/vip/VipOverlayState.hpp"
#include "features/vip/VipPictures.hpp"
#include "model/player/VipTiers.hpp"
#include "runtime/display/ScrollView.hpp"

// What the VIP overlay shows, one page at a time. Pages are as wide as the screen and measure from its corner.

namespace kelo {

// Where a player stands, as the overlay found it when it opened.
struct VipFacts {
    List<VipTierModel> tiers = {};  // the lowest first
    Ref<VipProfile> profile = VipProfile::MISSING;
    double balance = 0;  // hundredths of a coin
    bool isPlusOffered = true, hasPlus = false, isLastDay = false;

    std::size_t position() const;                  // of the player's tier; past the end when it isn't there
    std::size_t firstOf(std::size_t count) const;  // of that many tiers around the player's
};

enum class VipContentViewActions { ACTION_SHOW_BENEFITS, ACTION_CLOSE_OVERLAY, ACTION_OPEN_BUY_COINS };

class BaseVipContentView : public BaseComponent, public Skinned {
public:
    BaseVipContentView(const CompatibleAssetsManager& assets, const VipFacts& facts)
        : BaseComponent(assets), _facts(facts) {}
    void init() override;
    static double pageWidth() { return phoneOrTablet(1136, 1024); }

    rt::Signal<VipContentViewActions> sigAction;
    rt::Ref<BuyButton> btnBuyCoins;  // none on pages without the boxes of the header

    int headerHeight = 0, logoX = 0;          // of the logo's middle
    rt::Rect tierBox, pointsBox, balanceBox;  // of the header
    FontStyle topPanelLabelFont, topPanelValueFont;
    ButtonStyle buyCoinsButtonStyle, plusButtonStyle;

protected:
    virtual void addLogo();
    virtual void addBoxes();

    void addPlate(const rt::Rect& area);  // of the tier's own metal
    rt::Rect row(double y, double height) const { return {0, y, pageWidth(), height}; }
    rt::Ref<CompatibleButton> addAnswer(const ButtonStyle& style, std::string_view text, double y,
                                        VipContentViewActions action);

    const VipFacts _facts;

private:
    void addBox(const char* leftId, const rt::Rect& box, const char* label, std::string_view value,
                double free = 0);
};

// How far the next tier is, and all that there are.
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

    int cardWidth = 0, cardY = 0, pointsY = 0, buttonY = 0;  // of their middles, but for the button's top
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

// The page of a state.
rt::Ref<BaseVipContentView> createVipPage(const CompatibleAssetsManager& assets, VipOverlayState state,
                                          const VipFacts& facts);

}  // namespace kelo

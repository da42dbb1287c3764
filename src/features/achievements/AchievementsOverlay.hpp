#pragma once
#include "features/achievements/AchievementsPanels.hpp"
#include "shell/overlay/BaseSlotsOverlay.hpp"
#include "shell/widgets/HeaderTabs.hpp"

namespace kelo {

// Shows all awards and which of them the player has won: one tab for trophies, one for the badges of the machines.
class AchievementsAndTrophiesOverlayView final : public BaseSlotsOverlayView {
public:
    struct Contents {
        Achievements trophies;
        std::vector<BadgePage> pages;
        AwardPictures pictures;
    };
    AchievementsAndTrophiesOverlayView(const CompatibleAssetsManager& assets, Contents contents,
                                       AchievementType tab)
        : BaseSlotsOverlayView(assets), _contents(std::move(contents)), _firstTab(tab) {}
    void init() override;
    void placeWithin(const rt::Rect& stage) override;
    void setTexts(std::string_view title, std::string_view description) {
        _panel->setTexts(title, description);
    }

    rt::Signal<Ref<AchievementModel>> sigChosen;
    rt::Signal<std::string> sigPlaySlot;

    rt::Rect panelArea;
    int tabX = 0, tabWidth = 0;
    FontStyle labelStyle, labelOffStyle;

private:
    rt::Ref<rt::Container> createBackground() override;
    rt::Ref<CompatibleButton> createActionButton() override { return {}; }
    void open(AchievementType tab);

    const Contents _contents;
    const AchievementType _firstTab;
    rt::Ref<HeaderTabs> _tabs;
    rt::Ref<AchievementsPanel> _panel;
};

void bindAchievementsOverlay(rt::Core& core);

}  // namespace kelo

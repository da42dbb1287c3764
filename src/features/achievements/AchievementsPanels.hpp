#pragma once
#include <functional>

#include "model/awards/Achievements.hpp"
#include "runtime/display/ListView.hpp"
#include "shell/skin/ComponentSkins.hpp"
#include "shell/widgets/BaseComponent.hpp"
#include "shell/widgets/Pictures.hpp"

// The two tabs of the awards overlay. When the player taps an award, sigChosen asks for its texts. They may have to be
// loaded; setTexts() then shows them.

namespace kelo {

using AwardPictures = std::function<PictureSource(const AchievementModel&)>;

class AchievementsPanel : public BaseComponent, public Skinned {
public:
    AchievementsPanel(const CompatibleAssetsManager& assets, rt::Size size, AwardPictures pictures)
        : BaseComponent(assets), _size(size), _pictures(std::move(pictures)) {}

    void setTexts(std::string_view title, std::string_view description);  // of the chosen award

    rt::Signal<Ref<AchievementModel>> sigChosen;
    rt::Signal<std::string> sigPlay;  // the id of a machine

    std::uint32_t backgroundLeftColour = 0, backgroundRightColour = 0;
    FontStyle badgeTitleStyle, badgeDescStyle, slotProgressFont, totalFont, clickInfoFont;

protected:
    void addGround(const rt::Rect& area, std::uint32_t colour);
    void addCount(rt::Container& column, double y, std::size_t reached, std::size_t total,
                  rt::Ref<rt::Node> mark = {});
    rt::Ref<class AwardPicture> addAward(rt::Container& parent, const AchievementModel& award, double size);
    void addTexts(rt::Container& column, double y);  // empty ones, for setTexts()

    const rt::Size _size;
    const AwardPictures _pictures;
    rt::Ref<rt::Text> _title, _description;
};

struct BadgePage {  // one machine and its badges
    std::string slotId;
    PictureSource picture;
    unsigned requiredLevel = 0;
    bool isLocked = false, isComingSoon = false;
    Achievements badges;
    std::size_t unlocked = 0, total = 0;
};

// Shows one machine on each page. All its badges are on the right. On the left is the machine itself or, once the
// player has tapped a badge, that badge.
class NightwhirlBadgesPanelComponent final : public AchievementsPanel {
public:
    NightwhirlBadgesPanelComponent(const CompatibleAssetsManager& assets, rt::Size size,
                                   AwardPictures pictures, std::vector<BadgePage> pages)
        : AchievementsPanel(assets, size, std::move(pictures)), _pages(std::move(pages)) {}
    void init() override;

    rt::Rect badgeSizes;  // place and size of the machine's picture
    ButtonStyle navButtonStyle, playButtonStyle;
    FontStyle slotNumberStyle, lockedLevelFont;

private:
    rt::Ref<rt::Node> addPageButton(bool isForward);
    void turn(std::size_t steps);
    void showSlot();
    void showBadges();
    void showBadge(const Ref<AchievementModel>& badge);
    void addPlayButton();
    const BadgePage& page() const { return _pages[_page]; }

    const std::vector<BadgePage> _pages;
    std::size_t _page = 0;
    rt::Ref<rt::Container> _column;
    rt::Ref<rt::ScrollView> _grid;  // of the badges
    rt::Ref<rt::Text> _label;
};

// Shows all trophies on shelves. On the left is the number of trophies that the player has won or, once the player has
// tapped a trophy, that trophy.
class TrophiesPanelComponent final : public AchievementsPanel {
public:
    TrophiesPanelComponent(const CompatibleAssetsManager& assets, rt::Size size, AwardPictures pictures,
                           Achievements trophies)
        : AchievementsPanel(assets, size, std::move(pictures)), _trophies(std::move(trophies)) {}
    void init() override;

    int columnWidth = 0, awardBoxHeight = 0;
    FontStyle progressFont, awardFont, awardCoinsFont;

private:
    void clearColumn();
    void showSummary();
    void choose(const Ref<AchievementModel>& trophy);
    void addProgress(const AchievementModel& trophy, double y);
    void addAwardBox(const AchievementModel& trophy);

    const Achievements _trophies;
    rt::Ref<rt::Container> _column;
    rt::Ref<rt::ListView> _list;
    Ref<AchievementModel> _chosen;
};

}  // namespace kelo

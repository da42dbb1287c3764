#pragma once
#include "model/awards/Achievements.hpp"
#include "shell/growl/GrowlView.hpp"
#include "shell/widgets/Pictures.hpp"

namespace kelo {

// Tells the player about a new step towards a badge, or about the badge that was won, which the player may share.
class BadgeProgressGrowl final : public BaseSlotsGrowlView {
public:
    BadgeProgressGrowl(const CompatibleAssetsManager& assets, Ref<AchievementModel> achievement,
                       PictureSource icon, bool mayShare)
        : BaseSlotsGrowlView(assets, false),
          achievement(std::move(achievement)),
          _icon(std::move(icon)),
          _mayShare(mayShare) {}
    void init() override;

    const Ref<AchievementModel> achievement;
    rt::Signal<> sigShare;

    rt::Rect iconConfig;  // its x is also the ribbon's distance from the right edge
    int starGap = 0, sharedStarSize = 0;
    ButtonStyle shareStyle;
    FontStyle titleFont;
    int titleY = 0, badgeY = 0, shareY = 0, starContainerY = 0;

private:
    void addStars();
    void addShareButton(double right);
    void onShowCompleted() override;

    const PictureSource _icon;
    const bool _mayShare;
    rt::Ref<rt::Container> _stars;
    rt::Ref<rt::Node> _newest;  // the star that lights up; null before the first step
};

void bindBadgeGrowl(rt::Core& core);

}  // namespace kelo

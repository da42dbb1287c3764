#pragma once
#include "shell/widgets/TiledComponent.hpp"

namespace kelo {

// The panel behind an overlay. Around it the screen shows.
struct OverlayBackgroundFactory {
    rt::Ref<rt::Container> create(const CompatibleAssetsManager& assets) const;

    TiledSkin panel;
    rt::Size onPhone, onTablet;
    double rim = 8;
};
extern const OverlayBackgroundFactory DefaultOverlayBackgroundFactory, MultiFriendSelectoryBackgroundFactory,
    AchievementsBackgroundFactory, SettingsBackgroundFactory;

// The ground of a festive panel: rays from behind what is celebrated there.
rt::Ref<rt::Node> createFeast(const CompatibleAssetsManager& assets, const rt::Rect& area, rt::Point light);

TiledSkin darkBox();                       // on a panel, for words that stand apart
TiledSkin plainBox(std::uint32_t colour);  // without a rim

// Of the VIP overlay: a frame that is open at the top, where it hangs from the screen's edge.
rt::Ref<rt::Container> createVipBackground(const CompatibleAssetsManager& assets, bool isPlusActivated);

}  // namespace kelo

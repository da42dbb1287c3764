#pragma once
#include "shell/widgets/TiledComponent.hpp"

namespace kelo {

// Makes the panel of an overlay. It is smaller than the screen, which stays visible around it.
struct OverlayBackgroundFactory {
    rt::Ref<rt::Container> create(const CompatibleAssetsManager& assets) const;

    TiledSkin panel;
    rt::Size onPhone, onTablet;
    double rim = 8;  // width of the panel's border, which the light on the panel leaves free
};
extern const OverlayBackgroundFactory DefaultOverlayBackgroundFactory, MultiFriendSelectoryBackgroundFactory,
    AchievementsBackgroundFactory, SettingsBackgroundFactory;

// The background of a festive panel: rays that shine from the point `light`, behind whatever is celebrated there.
rt::Ref<rt::Node> createFeast(const CompatibleAssetsManager& assets, const rt::Rect& area, rt::Point light);

// Rays around the node's origin, which fade after some 320 points.
rt::Ref<rt::Container> createRays(const CompatibleAssetsManager& assets);

TiledSkin darkBox();                       // a box on a panel, for a text that stands apart
TiledSkin plainBox(std::uint32_t colour);  // a box without a rim

// The background of the VIP overlay. Its frame is open at the top, because it hangs from the upper edge of the screen.
rt::Ref<rt::Container> createVipBackground(const CompatibleAssetsManager& assets, bool isPlusActivated);

}  // namespace kelo

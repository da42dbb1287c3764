#pragma once
#include "shell/widgets/TiledComponent.hpp"

namespace kelo {

// The panel behind an overlay. On a tablet it has a size of its own, on a phone it fills the stage.
struct OverlayBackgroundFactory {
    rt::Ref<rt::Container> create(const CompatibleAssetsManager& assets, rt::Size stage) const;

    TiledSkin panel;
    rt::Size onTablet;
    double rim = 12;
};
extern const OverlayBackgroundFactory DefaultOverlayBackgroundFactory, YellowOverlayBackgroundFactory,
    MultiFriendSelectoryBackgroundFactory, AchievementsBackgroundFactory, SettingsBackgroundFactory;

// Of the VIP overlay: a frame that is open at the top, where it hangs from the screen's edge.
rt::Ref<rt::Container> createVipBackground(const CompatibleAssetsManager& assets, rt::Size stage,
                                           bool isPlusActivated);

}  // namespace kelo

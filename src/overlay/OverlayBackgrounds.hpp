#pragma once
#include "viewabstraction/TiledComponent.hpp"

namespace kelo {

// The panel behind an overlay. On a tablet it has a size of its own; on a phone its centre fills the stage.
struct OverlayBackgroundFactory {
    rt::Ref<rt::Container> create(const CompatibleAssetsManager& assets, rt::Size stage) const;

    TiledSkin panel;
    rt::Size onTablet;
};
extern const OverlayBackgroundFactory DefaultOverlayBackgroundFactory, YellowOverlayBackgroundFactory,
    MultiFriendSelectoryBackgroundFactory, AchievementsBackgroundFactory, SettingsBackgroundFactory;

}  // namespace kelo

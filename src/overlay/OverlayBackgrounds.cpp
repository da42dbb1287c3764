/*
 * Builds an overlay's background in one of two ways: on a phone a panel of stage size tiled from
 * one part of the skin, on other layouts the whole skin at the factory's own size. The skins list
 * their nine parts row by row, and the factories pair a skin with a size.
 */
#include "overlay/OverlayBackgrounds.hpp"

#include "contracts/Device.hpp"
#include "texture_ids.hpp"

namespace kelo {

using namespace rt;

namespace {

using Id = TextureId;

const TiledSkin PURPLE{
    .ids = {Id::POPUP_PURPLE_BG_LEFT_001, Id::POPUP_PURPLE_BG_MIDDLE_001, Id::POPUP_PURPLE_BG_RIGHT_001,
            Id::POPUP_PURPLE_BG_LEFT_002, Id::POPUP_PURPLE_BG_MIDDLE_002, Id::POPUP_PURPLE_BG_RIGHT_002,
            Id::POPUP_PURPLE_BG_LEFT_003, Id::POPUP_PURPLE_BG_MIDDLE_003, Id::POPUP_PURPLE_BG_RIGHT_003},
    .sizing = TiledComponentSizingType::REPEAT};
const TiledSkin YELLOW{
    .ids = {Id::POPUP_YELLOW_BG_LEFT_001, Id::POPUP_YELLOW_BG_MIDDLE_001, Id::POPUP_YELLOW_BG_RIGHT_001,
            Id::POPUP_YELLOW_BG_LEFT_002, Id::POPUP_YELLOW_BG_MIDDLE_002, Id::POPUP_YELLOW_BG_RIGHT_002,
            Id::POPUP_YELLOW_BG_LEFT_003, Id::POPUP_YELLOW_BG_MIDDLE_003, Id::POPUP_YELLOW_BG_RIGHT_003},
    .sizing = TiledComponentSizingType::REPEAT};
const TiledSkin FRAME{.ids = {Id::FS_MAIN_FRAME_L1, Id::FS_MAIN_FRAME_M1, "", Id::FS_MAIN_FRAME_L2,
                              Id::FS_MAIN_FRAME_M2, "", Id::FS_MAIN_FRAME_L3, Id::FS_MAIN_FRAME_M3, ""},
                      .flipLeftToRight = true};

}  // namespace

Ref<Container> OverlayBackgroundFactory::create(const CompatibleAssetsManager& assets, Size stage) const {
    if (currentLayout() != DeviceLayout::PHONE) return make<TiledComponent>(assets, panel, onTablet);
    // Index 4 is the middle of three rows of three, so for PURPLE all nine places get
    // POPUP_PURPLE_BG_MIDDLE_002 and no border is drawn. Only the sizing is carried over.
    TiledSkin plain{.sizing = panel.sizing};
    plain.ids.fill(panel.ids[4]);
    return make<TiledComponent>(assets, std::move(plain), stage);
}

// These copy the skins, so they must stay below them: within one source, globals are initialised
// from top to bottom.
const OverlayBackgroundFactory DefaultOverlayBackgroundFactory{PURPLE, {1000, 600}},
    YellowOverlayBackgroundFactory{YELLOW, {1000, 600}},
    MultiFriendSelectoryBackgroundFactory{FRAME, {1000, 580}},
    AchievementsBackgroundFactory{FRAME, {1013, 601}}, SettingsBackgroundFactory{FRAME, {1000, 620}};

}  // namespace kelo

#include "shell/overlay/OverlayBackgrounds.hpp"

#include "common/contracts/Device.hpp"
#include "runtime/display/Mask.hpp"
#include "runtime/display/RenderTexture.hpp"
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
const TiledSkin FRAME{.ids = {Id::FS_MAIN_FRAME_L1, Id::FS_MAIN_FRAME_M1, "", Id::FS_MAIN_FRAME_L2,
                              Id::FS_MAIN_FRAME_M2, "", Id::FS_MAIN_FRAME_L3, Id::FS_MAIN_FRAME_M3, ""},
                      .flipLeftToRight = true};

}  // namespace

Ref<Container> OverlayBackgroundFactory::create(const CompatibleAssetsManager& assets) const {
    const Size size = phoneOrTablet(onPhone, onTablet);
    auto background = make<TiledComponent>(assets, panel, size);
    auto light = background->add(make<Image>(assets.getTexture(Id::POPUP_GFX_LAMP_LIGHT)));
    light->setPosition({rim, rim});
    light->setWidth(size.width - 2 * rim);
    light->setHeight(size.height - 2 * rim);
    return background;
}

const OverlayBackgroundFactory DefaultOverlayBackgroundFactory{PURPLE, {960, 536}, {880, 548}},
    MultiFriendSelectoryBackgroundFactory{FRAME, {1104, 600}, {976, 624}},
    AchievementsBackgroundFactory{FRAME, {1112, 594}, {1013, 577}},
    SettingsBackgroundFactory{FRAME, {1056, 572}, {1000, 600}};

// The masked rays are drawn into a texture once, because a mask would be too slow while the overlay moves.
Ref<Node> createFeast(const CompatibleAssetsManager& assets, const Rect& area, Point light) {
    const Size size{area.width, area.height};
    light = light - Point{area.x, area.y};
    auto window = make<Container>();
    auto rays = window->add(make<Image>(assets.getTexture(Id::POPUP_GFX_FEAST)));
    rays->setPivot({rays->width() / 2, phoneOrTablet(234., 250.)});  // the middle of the rays
    rays->setScale(std::max(1., 2 * std::max(light.x, size.width - light.x) / rays->width()));
    rays->setPosition({std::floor(light.x), std::floor(light.y)});
    window->setMask(make<Mask>(make<TiledComponent>(assets, plainBox(0xFFFFFF), size)));
    auto picture = make<RenderTexture>(size);
    picture->compose([window, picture = picture.get()] { picture->draw(*window); });
    auto feast = make<Image>(picture->texture());
    feast->setPosition({area.x, area.y});
    return feast;
}

// Four copies of a picture that holds their upper left quarter.
Ref<Container> createRays(const CompatibleAssetsManager& assets) {
    auto rays = make<Container>();
    for (int across : {1, -1})
        for (int down : {1, -1}) {
            auto quarter = rays->add(make<Image>(assets.getTexture(Id::POPUP_GFX_SLOT_UNLOCKED)));
            quarter->setPivot({quarter->width(), quarter->height()});
            quarter->setScaleX(across);
            quarter->setScaleY(down);
        }
    return rays;
}

TiledSkin darkBox() {
    return {
        .ids = {Id::PAYMENT_COMPLETE_ITEM_BG_OFF_LEFT_001, Id::PAYMENT_COMPLETE_ITEM_BG_OFF_MIDDLE_001, "",
                Id::PAYMENT_COMPLETE_ITEM_BG_OFF_LEFT_002, Id::PAYMENT_COMPLETE_ITEM_BG_OFF_MIDDLE_002, "",
                Id::PAYMENT_COMPLETE_ITEM_BG_OFF_LEFT_003, Id::PAYMENT_COMPLETE_ITEM_BG_OFF_MIDDLE_003},
        .flipLeftToRight = true};
}

TiledSkin plainBox(std::uint32_t colour) {
    return {.ids = {Id::POPUPS_BADGES_GROUND_LEFT_001, Id::POPUPS_BADGES_GROUND_MIDDLE_001, "",
                    Id::POPUPS_BADGES_GROUND_LEFT_002, Id::POPUPS_BADGES_GROUND_MIDDLE_002},
            .flipLeftToRight = true,
            .flipTopToBottom = true,
            .tint = colour};
}

Ref<Container> createVipBackground(const CompatibleAssetsManager& assets, bool isPlusActivated) {
    constexpr double RIM = 13;  // the tiles end within the frame, so that they don't show outside its corners
    const char* side = isPlusActivated ? Id::PLUS_VIP_BG_FRAME_LEFT : Id::VIP_BG_FRAME_LEFT;
    const Size corner = assets.getTexture(side).size();
    const double width = phoneOrTablet(1110, 1006);
    const Rect area{RIM, 0, width - 2 * RIM, corner.height - RIM};
    TiledSkin tiles{.sizing = TiledComponentSizingType::REPEAT};
    tiles.ids.fill(Id::VIP_BG_TILE_BG);

    auto background = make<Container>();
    auto add = [&](const char* id) { return background->add(make<Image>(assets.getTexture(id))); };
    auto addSides = [&](const char* id, const Rect& place) {
        for (int side : {1, -1}) {
            auto image = add(id);
            image->setHeight(place.height);
            image->setScaleX(side);
            image->setPosition({side > 0 ? place.x : place.right(), place.y});
        }
    };
    auto fill = background->add(make<TiledComponent>(assets, tiles, Size{area.width, area.height}));
    fill->setPosition({area.x, area.y});
    auto top = add(Id::VIP_BG_GRADIENT_TOP), bottom = add(Id::VIP_BG_GRADIENT_BOTTOM);
    top->setWidth(area.width);
    top->setPosition({area.x, area.y});
    bottom->setWidth(area.width);
    bottom->setPosition({area.x, area.bottom() - bottom->height()});
    addSides(Id::VIP_BG_GRADIENT_LEFT, area);

    auto frame = add(isPlusActivated ? Id::PLUS_VIP_BG_FRAME_MIDDLE : Id::VIP_BG_FRAME_MIDDLE);
    frame->setWidth(width - 2 * corner.width);
    frame->setPosition({corner.width, corner.height - frame->height()});
    addSides(side, {0, 0, width, corner.height});
    return background;
}

}  // namespace kelo

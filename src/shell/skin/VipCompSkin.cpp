#include "shell/skin/VipCompSkin.hpp"

#include "texture_ids.hpp"

namespace kelo {

using namespace rt;

namespace {

TextFieldStyle field(Size size, const char* family, double points, Align align) {
    return {size, {.family = family, .size = points, .colour = 0xFFFFFF, .align = align}};
}

ThreeSliceScaled panel(double width, const char* left, const char* middle) {
    return {width, {.ids = {left, middle}, .flipLeftToRight = true}};
}

VipCompItemSkin itemSkin(bool isPhone) {
    constexpr auto BOOK = FontNames::GOTHAM_RND_BOOK;
    return {.messageStyle = field({isPhone ? 450. : 470, 40}, BOOK, 30, Align::left),
            .dateStyle = field({250, 40}, BOOK, 30, Align::center),
            .amountStyle = field({isPhone ? 220. : 240, 40}, BOOK, 30, Align::center),
            .amountBG = panel(isPhone ? 250 : 300, TextureId::COMP_COINS_COUNTER_LEFT_001,
                              TextureId::COMP_COINS_COUNTER_MIDDLE_001),
            .logoId = TextureId::COMP_BIG_LOGO,
            .messagePos = {10, 3},
            .datePos = {490, 3},
            .amountPos = {isPhone ? 770. : 800, 3},
            .amountBGPos = {isPhone ? 720. : 750, 0},
            .logoPos = isPhone ? Point{750, 23} : Point{770, 21}};
}

VipCompTotalSkin totalSkin(const char* background) {
    return {.totalLabelStyle = field({200, 55}, FontNames::GOTHAM_RND_BOLD, 45, Align::right),
            .amountStyle = field({320, 48}, FontNames::GOTHAM_RND_BOOK, 40, Align::center),
            .amountBG = panel(450, TextureId::COMP_TOTAL_COUNTER_LEFT, TextureId::COMP_TOTAL_COUNTER_MIDDLE),
            .totalLabelPos = {0, 38},
            .amountLabelPos = {285, 40},
            .totalLogoPos = {270, 68},
            .btnCollectPos = {650, 23},
            .amountBGPos = {210, 26},
            .logoId = TextureId::COMP_BIG_LOGO,
            .bgId = background,
            .bgTileSize = 80,
            .bgHeight = 120,
            .bgTintOffsetY = 0,
            .bgTintAlpha = 0.7,
            .btnCollect = {.skins = {.leftSkinIDs = {TextureId::BTN_LARGE_GOLD_LEFT, "",
                                                     TextureId::BTN_LARGE_GOLD_LEFT_OVER},
                                     .centreSkinIDs = {TextureId::BTN_LARGE_GOLD_MIDDLE, "",
                                                       TextureId::BTN_LARGE_GOLD_MIDDLE_OVER}},
                           .font = FontStyle{.family = FontNames::GOTHAM_RND_BOLD, .size = 40},
                           .totalWidth = 300}};
}

}  // namespace

VipCompOverlaySkin vipCompOverlaySkin(DeviceLayout layout) {
    const bool isPhone = layout == DeviceLayout::PHONE;
    const char* background = isPhone ? TextureId::POPUP_GFX_PURPLE_BG : TextureId::POPUP_PURPLE_BG_MIDDLE_002;
    return {.itemSkin = itemSkin(isPhone),
            .totalSkin = totalSkin(background),
            .vipItemsBG = background,
            .itemsBGTileSize = 80,
            .itemsBGHeight = 300,
            .vipItemListGap = 20,
            .scrollContainerRect = isPhone ? Rect{0, 15, 1020, 280} : Rect{0, 25, 1100, 280},
            .bgSkinName = "bgBonus",
            .itemsContainerOffsetY = 10,
            .btnCloseOffset = {-20, 20}};
}

}  // namespace kelo

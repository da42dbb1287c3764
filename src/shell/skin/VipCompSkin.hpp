#pragma once
#include "common/contracts/Device.hpp"
#include "shell/skin/SkinMap.hpp"
#include "shell/widgets/TiledComponent.hpp"

// Where everything stands on the overlay that hands out the operator's VIP gifts. Positions are those of the corner,
// of logos those of the middle.

namespace kelo {

struct TextFieldStyle {
    rt::Size size;
    FontStyle font;
};

struct ThreeSliceScaled {  // as high as its parts
    double width;
    TiledSkin skin;
};

struct VipCompItemSkin {  // a gift's row
    TextFieldStyle messageStyle, dateStyle, amountStyle;
    ThreeSliceScaled amountBG;
    const char* logoId;
    rt::Point messagePos, datePos, amountPos, amountBGPos, logoPos;
};

struct VipCompTotalSkin {  // the sum below, with the collect button
    TextFieldStyle totalLabelStyle, amountStyle;
    ThreeSliceScaled amountBG;
    rt::Point totalLabelPos, amountLabelPos, totalLogoPos, btnCollectPos, amountBGPos;
    const char *logoId, *bgId;
    double bgTileSize, bgHeight, bgTintOffsetY, bgTintAlpha;
    ButtonStyle btnCollect;
};

struct VipCompOverlaySkin {
    VipCompItemSkin itemSkin;
    VipCompTotalSkin totalSkin;
    const char* vipItemsBG;
    double itemsBGTileSize, itemsBGHeight, vipItemListGap;
    rt::Rect scrollContainerRect;  // centred across
    const char* bgSkinName;        // in the asset set of its own
    double itemsContainerOffsetY;
    rt::Point btnCloseOffset;
};

VipCompOverlaySkin vipCompOverlaySkin(DeviceLayout layout);

}  // namespace kelo

#pragma once
#include <string>
#include <vector>

#include "features/slot/CommsBridge.hpp"

namespace slots {

using rt::Ref;

struct SlotConfigConstants {
    static constexpr const char *PHONE = "phone", *TABLET = "tablet", *WEB = "web";
    static constexpr const char* VENDOR_NIGHTWHIRL = "nightwhirl";
    static constexpr rt::Rect TABLET_BOUNDS{0, 0, 1024, 723}, PHONE_BOUNDS{0, 0, 1136, 574},
        WEB_BOUNDS{0, 0, 1024, 840};
};

using ReelStrips = std::vector<std::vector<std::string>>;  // for each reel its symbols, as they roll past

// What a game is, and where it runs: the first half the game says, the second the lobby.
struct SlotContext : rt::Object {
    explicit SlotContext(const kelo::SlotLaunch& launch);

    std::vector<std::string> symbolIDs;
    ReelStrips symbolsRollingOrder, freeSpinsRoundReelSymbolIDsOrder;
    int visibleSymbolsPerReel = 0;
    int initialBetLines = 0;  // 0: those of the server
    int minBetLines = 1, maxBetLines = 1, betLineIncrement = 1;
    double symbolScalePhone = 1, symbolScaleTablet = 1;
    bool canToggleAutoSpin = false;
    bool isPenceBased = true;              // its stakes are in hundredths
    bool requiresPlayerBalance = false;    // in each document, for a reader of its own
    std::string language = "language_EN";  // an element of its texts
    rt::Rect gameBounds;  // the area for which it is drawn; the layout's, unless the game wants another

    std::string layout, vendor;
    double scaleFactor = 1;
    rt::Rect viewBounds;  // all that is seen of the view
    bool isDebug = false, isGpu = true;

    void check() const;  // fails when the game has not said what every game needs to
    bool isPhone() const { return layout == SlotConfigConstants::PHONE; }
    double symbolScale() const { return isPhone() ? symbolScalePhone : symbolScaleTablet; }
};

}  // namespace slots

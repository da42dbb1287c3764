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

// For each reel, its symbols in the order in which they roll past.
using ReelStrips = std::vector<std::vector<std::string>>;

// Describes a game and the screen on which it runs. The game sets the fields of the first group in
// `KeloSlotGame::describe()`; the lobby provides those of the second.
struct SlotContext : rt::Object {
    explicit SlotContext(const kelo::SlotLaunch& launch);

    std::vector<std::string> symbolIDs;
    ReelStrips symbolsRollingOrder;
    ReelStrips freeSpinsRoundReelSymbolIDsOrder;  // in free spins; empty: the same
    int visibleSymbolsPerReel = 0;
    int initialBetLines = 0;  // 0: the server's number
    int minBetLines = 1, maxBetLines = 1, betLineIncrement = 1;
    double symbolScalePhone = 1, symbolScaleTablet = 1;
    bool canToggleAutoSpin = false;        // at any time; otherwise a free spin by hand ends automatic ones
    bool isPenceBased = true;              // the game's stakes are in hundredths of a coin
    bool requiresPlayerBalance = false;    // the lobby adds the player's coins to each document
    std::string language = "language_EN";  // the element with its texts
    rt::Rect gameBounds;                   // the area for which the game is drawn; preset for the layout

    std::string layout, vendor;
    double scaleFactor = 1;
    rt::Rect viewBounds;  // the visible area, which on wide screens goes on beside the game
    bool isDebug = false, isGpu = true;

    void check() const;  // fails if a required field is missing, or a strip is empty or has an unknown symbol
    bool isPhone() const { return layout == SlotConfigConstants::PHONE; }
    double symbolScale() const { return isPhone() ? symbolScalePhone : symbolScaleTablet; }
};

}  // namespace slots

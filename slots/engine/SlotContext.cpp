#include "slots/engine/SlotContext.hpp"

#include <algorithm>

namespace slots {

static rt::Rect boundsOf(const std::string& layout) {
    if (layout == SlotConfigConstants::PHONE) return SlotConfigConstants::PHONE_BOUNDS;
    if (layout == SlotConfigConstants::TABLET) return SlotConfigConstants::TABLET_BOUNDS;
    return SlotConfigConstants::WEB_BOUNDS;
}

SlotContext::SlotContext(const kelo::SlotLaunch& launch)
    : gameBounds(boundsOf(launch.layout)),
      layout(launch.layout),
      vendor(launch.vendor),
      scaleFactor(launch.scaleFactor),
      viewBounds(launch.scaledViewBounds.empty() ? gameBounds : launch.scaledViewBounds),
      isDebug(launch.debug),
      isGpu(launch.isGpu) {}

void SlotContext::check() const {
    if (symbolIDs.empty()) rt::fail(0, "symbolIDs not set in slot context.");
    if (visibleSymbolsPerReel <= 0) rt::fail(0, "visibleSymbolsPerReel not set in slot context.");
    for (const ReelStrips* strips : {&symbolsRollingOrder, &freeSpinsRoundReelSymbolIDsOrder})
        for (const auto& strip : *strips) {
            if (strip.empty()) rt::fail(0, "A strip has no symbols.");
            for (const std::string& symbol : strip)
                if (std::ranges::find(symbolIDs, symbol) == symbolIDs.end())
                    rt::fail(0, "A strip has the symbol '" + symbol + "', which symbolIDs doesn't list.");
        }
}

}  // namespace slots

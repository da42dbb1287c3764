#include "slots/canyonrush/Configuration.hpp"

#include <iterator>
#include <sstream>

#include "slots/canyonrush/Strips.hpp"

namespace canyonrush {

static std::vector<std::string> symbolsOf(const std::string& text) {
    std::istringstream names(text);
    return {std::istream_iterator<std::string>(names), {}};
}

void describe(slots::SlotContext& context) {
    context.symbolIDs = symbolsOf("N T A J K Q P1 P2 P3 P4 S W");  // in the order of their pictures
    for (const char* strip : STRIPS) context.symbolsRollingOrder.push_back(symbolsOf(strip));
    context.visibleSymbolsPerReel = ROWS;
    context.initialBetLines = context.minBetLines = context.maxBetLines = 1;
}

}  // namespace canyonrush

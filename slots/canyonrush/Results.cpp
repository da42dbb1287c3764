#include "slots/canyonrush/Results.hpp"

#include <algorithm>

namespace canyonrush {

using namespace slots;

static int reelOfSecondScatterIn(const std::vector<ReelVO>& reels) {
    int scatters = 0;
    for (std::size_t reel = 0; reel < reels.size(); ++reel)
        for (const SymbolVO& symbol : reels[reel].symbols)
            if (symbol.symbolName == "S" && ++scatters == 2) return int(reel);
    return -1;
}

int SpinResponse_canyonrush::reelOfSecondScatter() const {
    return reelOfSecondScatterIn(reels);
}

// The suspense depends on the reel of the second scatter. There is none if that is the first or the last reel.
rt::Ms SpinResponse_canyonrush::suspense() const {
    constexpr rt::Ms SUSPENSE[] = {0_ms, 650_ms, 750_ms, 1_s};
    const auto reel = std::size_t(reelOfSecondScatter());
    return reel < std::size(SUSPENSE) ? SUSPENSE[reel] : 0_ms;
}

bool SpinResponse_canyonrush::hasScatter(int reel) const {
    return std::any_of(scatters.begin(), scatters.end(),
                       [&](const SymbolVO& symbol) { return symbol.reelIndex == reel; });
}

// The multiplier of the first win applies to all wins.
Ref<SpinResponseVO> ResponseReader_canyonrush::readSpin(const rt::Xml::Node& answer) const {
    auto spin = ResponseReader::readSpin(answer);
    const int multiplier = integerIn(answer.child("Wins").child("Win"), "Multiplier");
    for (const auto& win : spin->wins) win->multiplier = std::max(multiplier, 1);
    return spin;
}

Ref<SpinResponseVO> ResponseReader_canyonrush::makeSpin(const rt::Xml::Node& answer) const {
    auto place = [](const rt::Xml::Node& wild, std::string_view name) {
        return std::max(integerIn(wild, name), 0) - 1;
    };
    auto spin = rt::make<SpinResponse_canyonrush>();
    for (const rt::Xml::Node& wild : answer.child("WildMultipliers").children("WildMultiplier"))
        spin->wildMultipliers.push_back({.multiplier = integerIn(wild, "Multiplier"),
                                         .reel = place(wild, "Column"),
                                         .row = place(wild, "Row")});
    return spin;
}

std::vector<int> ResponseReader_canyonrush::anticipationReels(const std::vector<ReelVO>& reels) const {
    std::vector<int> behind;
    if (int reel = reelOfSecondScatterIn(reels); reel >= 0)
        while (++reel < int(reels.size())) behind.push_back(reel);
    return behind;
}

}  // namespace canyonrush

#pragma once
#include "slots/engine/SpinProtocol.hpp"

namespace canyonrush {

using rt::Ref;

struct WildMultiplier {
    int multiplier = 0, reel = 0, row = 0;
};

struct SpinResponse_canyonrush final : slots::SpinResponseVO {
    std::vector<WildMultiplier> wildMultipliers;  // only in free spins

    // The reel with the second scatter, or -1. After it, there is suspense because a third one may follow.
    int reelOfSecondScatter() const;
    rt::Ms suspense() const;  // extra time for each reel after that one
    bool hasScatter(int reel) const;
};

class ResponseReader_canyonrush final : public slots::ResponseReader {
public:
    Ref<slots::SpinResponseVO> readSpin(const rt::Xml::Node& answer) const override;

private:
    bool hasFreeSpins(const rt::Xml::Node&) const override { return true; }  // AccumulativeWin may come alone
    Ref<slots::SpinResponseVO> makeSpin(const rt::Xml::Node& answer) const override;
    std::vector<int> anticipationReels(const std::vector<slots::ReelVO>& reels) const override;
};

}  // namespace canyonrush

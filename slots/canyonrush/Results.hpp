#pragma once
#include "slots/engine/SpinProtocol.hpp"

namespace canyonrush {

using rt::Ref;

struct WildMultiplier {
    int multiplier = 0, reel = 0, row = 0;
};

struct SpinResponse_canyonrush final : slots::SpinResponseVO {
    std::vector<WildMultiplier> wildMultipliers;  // in free spins

    // The reel whose scatter makes the next one worth waiting for: the second scatter. None: -1.
    int reelOfSecondScatter() const;
    rt::Ms suspense() const;  // for which each reel behind it lets wait
    bool hasScatter(int reel) const;
};

class ResponseReader_canyonrush final : public slots::ResponseReader {
public:
    Ref<slots::SpinResponseVO> readSpin(const rt::Xml::Node& answer) const override;

private:
    bool hasFreeSpins(const rt::Xml::Node&) const override { return true; }  // a sum may come alone
    Ref<slots::SpinResponseVO> makeSpin(const rt::Xml::Node& answer) const override;
    std::vector<int> anticipationReels(const std::vector<slots::ReelVO>& reels) const override;
};

}  // namespace canyonrush

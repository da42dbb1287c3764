#pragma once
#include "common/contracts/Envelope.hpp"

namespace kelo {

// Where a player stands among the tiers.
class VipProfile final : public rt::Object {
public:
    VipProfile(int tierID, String tierName, unsigned tierPoints, unsigned vipTierThreshold = 0)
        : tierID(tierID),
          tierName(std::move(tierName)),
          tierPoints(tierPoints),
          vipTierThreshold(vipTierThreshold) {}

    static const Ref<VipProfile> EMPTY, MISSING;  // nothing was told; it could not be loaded

    const int tierID;  // the server's number: no position in a list
    const String tierName;
    const unsigned tierPoints, vipTierThreshold;
    Date vipPlusExpiresOn;  // none: without plus mode
};

}  // namespace kelo

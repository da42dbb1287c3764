#pragma once
#include "common/contracts/Envelope.hpp"

namespace kelo {

// The player's VIP tier and points.
class VipProfile final : public rt::Object {
public:
    VipProfile(int tierID, String tierName, unsigned tierPoints, unsigned vipTierThreshold = 0)
        : tierID(tierID),
          tierName(std::move(tierName)),
          tierPoints(tierPoints),
          vipTierThreshold(vipTierThreshold) {}

    // EMPTY is used when the service sends no profile, MISSING when none could be loaded.
    static const Ref<VipProfile> EMPTY, MISSING;

    const int tierID;  // the server's number, not a position in a list
    const String tierName;
    const unsigned tierPoints, vipTierThreshold;
    Date vipPlusExpiresOn;  // the end of plus mode; none while it is off
};

}  // namespace kelo

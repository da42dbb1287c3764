#include "model/player/VipProfile.hpp"

namespace kelo {

const Ref<VipProfile> VipProfile::EMPTY = rt::make<VipProfile>(0, "BRONZE", 0u);
const Ref<VipProfile> VipProfile::MISSING = rt::make<VipProfile>(-1, "MISSING", 0u);

}  // namespace kelo

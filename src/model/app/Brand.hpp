#pragma once
#include "common/utils/Enumeration.hpp"

namespace kelo {

enum class SkinType { NOX, NIGHTWHIRL, BRISA };
constexpr auto textsOf(SkinType) {  // the brand ids
    return Texts{"sunfable", "nightwhirl", "zuvovidiraz"};
}

// The one brand of this run. Its skin says which it is, before anything else is known.
inline SkinType currentBrand = SkinType::NOX;

}  // namespace kelo

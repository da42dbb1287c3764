#pragma once
#include "common/utils/Enumeration.hpp"

namespace kelo {

enum class SkinType { NOX, NIGHTWHIRL, BRISA };
constexpr auto textsOf(SkinType) {  // the brand ids
    return Texts{"sunfable", "nightwhirl", "zuvovidiraz"};
}

// The brand of this run. It is set when the skin is loaded, before anything needs it.
inline SkinType currentBrand = SkinType::NOX;

}  // namespace kelo

#include "common/utils/Random.hpp"

#include <cmath>
#include <random>

#include "runtime/loop/Loop.hpp"
#include "runtime/object/Error.hpp"
#include "runtime/value/Number.hpp"

namespace kelo {

double random() {
    static std::mt19937_64 source{std::random_device{}()};
    return std::uniform_real_distribution<>(0, 1)(source);
}

int randomRange(int minimum, int maximum) {
    return int(std::floor(minimum + random() * (double(maximum) - minimum + 1)));
}

double randomReal(double minimum, double maximum) {
    return minimum + random() * (maximum - minimum);
}

rt::Point randomPointWithinBoundaries(const rt::Rect& area) {
    return {double(randomRange(int(area.x), int(area.right()))),
            double(randomRange(int(area.y), int(area.bottom())))};
}

std::string generateUTT(bool withTime) {
    constexpr std::string_view CHARACTERS = "0123456789abcdefABCDEF";
    std::string token = withTime ? rt::numberText(std::floor(rt::wallMs() / 1_ms)) : "";
    for (int i = 0; i < 16; ++i) token += CHARACTERS[randomRange(0, int(CHARACTERS.size()) - 1)];
    return token;
}

void ArrayUtils::checkSubset(std::size_t count, std::size_t length) {
    if (count > length)
        rt::fail(0, "Supplied count <" + std::to_string(count) + "> is greater than source Array length <" +
                        std::to_string(length) + ">");
}

}  // namespace kelo

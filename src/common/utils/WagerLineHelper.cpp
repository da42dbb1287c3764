#include "common/utils/WagerLineHelper.hpp"

#include "common/utils/Text.hpp"
#include "runtime/object/Error.hpp"
#include "runtime/value/Number.hpp"

namespace kelo::WagerLineHelper {

std::string createNumberOfCoinsValue(int wagered, int total) {
    if (wagered <= 0) rt::fail(0, "Invalid numLinesWagered value: " + std::to_string(wagered));
    if (total <= 0) rt::fail(0, "Invalid numLinesTotal value: " + std::to_string(total));
    if (wagered > total)
        rt::fail(0, "numLinesWagered (" + std::to_string(wagered) +
                        ") can not be greater than numLinesTotal (" + std::to_string(total) + ")");
    std::string flags = StringUtils::repeat("1,", wagered) + StringUtils::repeat("0,", total - wagered);
    flags.pop_back();
    return flags;
}

int getNumberOfLinesWagered(const rt::String& flags) {
    if (flags.size() > 1 && flags.find(',') == flags.npos)
        rt::fail(0, "Supplied WagerLineStatus String was not formatted correctly: " + flags);
    return sumOfLines(flags);
}

int sumOfLines(const rt::String& numbers) {
    if (numbers.isNone()) rt::fail(0, "WagerLineStatus String must not be null");
    double lines = 0;
    for (const std::string& number : StringTools::split(numbers, ','))
        lines += rt::wrapped(rt::leadingInt(number));
    return rt::wrapped(lines);
}

}  // namespace kelo::WagerLineHelper

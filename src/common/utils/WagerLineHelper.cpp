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
    if (flags.isNone()) rt::fail(0, "WagerLineStatus String must not be null");
    if (flags.size() > 1 && flags.find(',') == flags.npos)
        rt::fail(0, "Supplied WagerLineStatus String was not formatted correctly: " + flags);
    int lines = 0;
    for (const std::string& flag : StringTools::split(flags, ',')) lines += rt::wrapped(rt::leadingInt(flag));
    return lines;
}

}  // namespace kelo::WagerLineHelper

#include "services/platform/PlatformRecords.hpp"

#include "common/utils/Numbers.hpp"
#include "common/utils/Text.hpp"

namespace kelo {

namespace {

constexpr Currency CURRENCIES[] = {
    {"USD", "$", true},
    {"SGD", "$", true},
    {"RON", "L"},
    {"EUR", "€", true},
    {"SEK", "kr"},
    {"ZAR", "R"},
    {"HKD", "$", true},
    {"CHF", "Fr"},
    {"JPY", "¥", true},
    {"NZD", "$", true},
    {"AUD", "$", true},
    {"THB", "฿", true},
    {"ILS", "₪"},
    {"CAD", "$", true},
    {"INR", "₹", true},
    {"KRW", "₩", true},
    {"CNY", "¥", true},
    {"GBP", "£", true},
    {"PHP", "₱", true},
    {"VND", "₫", true},
    {"TRY"},
    {"BHD"},
    {"NIO"},
    {"ISK"},
    {"TWD"},
    {"CZK"},
    {"BOB"},
    {"BRL"},
    {"MXN"},
    {"JOD"},
    {"HNL"},
    {"MOP"},
    {"COP"},
    {"UYU"},
    {"DKK"},
    {"QAR"},
    {"PYG"},
    {"EGP"},
    {"LVL"},
    {"LTL"},
    {"GTQ"},
    {"AED"},
    {"VEF"},
    {"SAR"},
    {"NOK"},
    {"UAH"},
    {"DOP"},
    {"BGN"},
    {"ARS"},
    {"PLN"},
    {"PEN"},
    {"RUB"},
    {"RSD"},
    {"HUF"},
    {"MYR"},
    {"CLP"},
    {"HRK"},
    {"IDR"},
};

}  // namespace

Q9GenderType genderFromChar(std::string_view text) {
    return fromValue<Q9GenderType>(StringTools::toUpperCase(StringUtils::trim(text)))
        .value_or(Q9GenderType::UNKNOWN);
}

Q9ViralChannelType viralChannelFromString(const String& text) {
    if (text.isNone()) return Q9ViralChannelType::NONE;
    auto type = fromValue<Q9ViralChannelType>(StringTools::toUpperCase(text));
    return type && *type < Q9ViralChannelType::OTHER_REQUEST ? *type : Q9ViralChannelType::OTHER_REQUEST;
}

const Currency& Currency::getCurrency(std::string_view code) {
    for (const Currency& each : CURRENCIES)
        if (each.code == code) return each;
    return CURRENCIES[0];
}

std::string Currency::format(double amount) const {
    std::string number = NUMBER_FORMATTER_INSTANCE->format(amount, 2);
    return before ? std::string(symbol) + number : number + " " + std::string(symbol);
}

UserPermissions UserPermissions::fromGraphResponse(const Value& response) {
    UserPermissions permissions;
    for (const Value& each : response["data"].items()) {
        const std::string& name = each["permission"].text();
        if (each["status"].text() == "granted")
            permissions._granted.insert(name);
        else
            permissions._granted.erase(name);
    }
    return permissions;
}

UserPermissions UserPermissions::fromPermissionsArray(const std::vector<std::string>& names) {
    UserPermissions permissions;
    permissions._granted.insert(names.begin(), names.end());
    return permissions;
}

}  // namespace kelo

#include "locale/LocaleProxy.hpp"

#include "utils/Text.hpp"

namespace kelo {

void LocaleProxy::setSupportedLocaleCodes(const std::vector<std::string>& codes) {
    for (const std::string& code : codes) _supported.insert(StringTools::toUpperCase(code));
}

bool LocaleProxy::supportsLocaleCode(std::string_view code) const {
    return _supported.contains(StringTools::toUpperCase(code));
}

}  // namespace kelo

#include "model/locale/LocaleProxy.hpp"

#include "common/logger/Log.hpp"
#include "common/utils/Text.hpp"
#include "services/network/FileLoaders.hpp"

namespace kelo {

void LocaleProxy::setSupportedLocaleCodes(const std::vector<std::string>& codes) {
    for (const std::string& code : codes) _supported.insert(StringTools::toUpperCase(code));
}

bool LocaleProxy::supportsLocaleCode(std::string_view code) const {
    return _supported.contains(StringTools::toUpperCase(code));
}

void LocaleProxy::loadTranslations(std::vector<TranslationVO> entries) {
    if (_loader) std::exchange(_loader, nullptr)->close();
    _toLoad = std::move(entries);
    _loaded.clear();
    loadNext();
}

// Goes from the last entry to the first, so that the texts of the most preferred language replace the others.
void LocaleProxy::loadNext() {
    _loader = nullptr;
    if (_toLoad.empty()) {
        _preferred = _loaded;
        return sigLocalesLoaded.dispatch();
    }
    TranslationVO entry = _toLoad.back();
    _toLoad.pop_back();
    _loader = rt::make<XMLLoader>();
    _loader->sigComplete.once(this, [this, code = entry.countryCode](const rt::Ref<rt::Xml>& document) {
        Locale::getInstance().addStrings(document->root());
        styles.setXMLData(document->root());
        _loaded.insert(_loaded.begin(), code);
        loadNext();
    });
    _loader->sigFailed.once(this, [this](const LoadError& error) {
        logger<LocaleProxy>().warning(error.text);
        loadNext();
    });
    _loader->load(entry.xmlUrl);
}

}  // namespace kelo

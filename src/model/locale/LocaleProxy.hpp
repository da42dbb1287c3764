#pragma once
#include <set>

#include "model/locale/Locale.hpp"
#include "model/locale/Styles.hpp"
#include "runtime/core/Core.hpp"
#include "runtime/signal/Signal.hpp"

namespace kelo {

class XMLLoader;

struct TranslationVO {
    std::string countryCode, xmlUrl;
};

// Which languages this build has, and which of them the player reads. The codes are in upper case: "EN".
// Nothing in the app calls loadTranslations(), containsTranslation() or localeCodesInOrderOfPreference() yet. They are
// for texts that come from a server; all of the app's texts come with it.
class LocaleProxy : public rt::Proxy {
public:
    static constexpr std::string_view NAME = "LocaleProxy";
    static constexpr const char* DEFAULT_LOCALE_CODE = "EN";

    void setSupportedLocaleCodes(const std::vector<std::string>& codes);
    bool supportsLocaleCode(std::string_view code) const;

    void setLocaleCodesInOrderOfPreference(std::vector<std::string> codes) { _preferred = std::move(codes); }
    const std::vector<std::string>& localeCodesInOrderOfPreference() const { return _preferred; }
    std::string primaryLocaleCode() const { return _preferred.empty() ? "" : _preferred[0]; }

    // Loads texts and styles from a server. The entries begin with the language that the player prefers most. Those
    // that could be loaded become the preferred codes. A new call cancels one that is still under way.
    void loadTranslations(std::vector<TranslationVO> entries);
    rt::Signal<> sigLocalesLoaded;
    Styles styles;

    bool containsTranslation(const std::string& key) const { return Locale::getInstance().contains(key); }

private:
    void loadNext();

    std::set<std::string, std::less<>> _supported{DEFAULT_LOCALE_CODE};
    std::vector<std::string> _preferred, _loaded;
    std::vector<TranslationVO> _toLoad;
    rt::Ref<XMLLoader> _loader;
};

}  // namespace kelo

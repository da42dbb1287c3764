#include "services/network/FileLoaders.hpp"

#include "services/network/MobileAssetURLResolver.hpp"

namespace kelo {

using enum LoadError::Kind;

// The last pause is longer than the usual one: the device reports a lost network after five seconds, and until then
// no load may give up.
static const std::vector<rt::Ms> PAUSES{750_ms, 1250_ms, 4000_ms};

void ModuleLoader::load(const std::string& url, std::uint64_t atMost) {
    _url = MobileAssetURLResolver::completed(url);
    _loader = rt::make<CooldownURLLoader>();
    _loader->retry = {.pauses = PAUSES, .onSilence = true};
    _loader->uniqueRetryParameterName.clear();
    _loader->sigProgress.add(this, [this](CooldownURLLoader& loader) {
        sigProgress.dispatch(loader.answer().loaded(), loader.answer().total());
    });
    _loader->sigComplete.once(this, [this](CooldownURLLoader& loader) {
        endAll();
        rt::Bytes file = loader.take();
        sigComplete.dispatch(file);
    });
    _loader->sigFailed.once(this, &ModuleLoader::failed);
    _loader->load({.address = _url, .atMost = atMost});
}

void ModuleLoader::onClose() {
    if (_loader) _loader->close();
}

void ModuleLoader::failed(const LoadError& error) {
    endAll();
    if (error.kind == SECURITY_ERROR) return sigFailed.dispatch(error);
    std::string text = error.kind == TIMEOUT ? "Timeout after 15000 ms" : error.text;
    sigFailed.dispatch({IO_ERROR, "Gave up after " + std::to_string(PAUSES.size() + 1) + " attempts on " +
                                      _url + ".  Error: " + text});
}

void XMLLoader::load(const std::string& url) {
    auto loader = rt::make<CooldownURLLoader>();
    loader->sigComplete.once(this, &XMLLoader::parse);
    loader->sigFailed.once(this, [this](const LoadError& error) { sigFailed.dispatch(error); });
    loader->load({.address = url});
}

void XMLLoader::parse(CooldownURLLoader& loader) {
    rt::Ref<rt::Xml> document;
    try {
        document = rt::make<rt::Xml>(rt::asText(loader.data()));
    } catch (const rt::Error& error) { return sigFailed.dispatch({IO_ERROR, error.what()}); }
    sigComplete.dispatch(document);
}

}  // namespace kelo

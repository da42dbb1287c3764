#include "services/loads/ContentLoad.hpp"

#include "common/logger/Log.hpp"
#include "runtime/file/Encoding.hpp"
#include "runtime/object/Log.hpp"
#include "runtime/value/Json.hpp"
#include "runtime/value/Number.hpp"

namespace kelo {

std::string spelled(std::string_view name, bool isGameControl) {
    if (!isGameControl) return std::string(name);
    std::string words;
    bool isInWord = false;
    for (unsigned char letter : name) {
        if (isInWord && std::isupper(letter)) words += '_';
        words += char(std::tolower(letter));
        isInWord = std::islower(letter);
    }
    return words;
}

ContentLoadBase::ContentLoadBase(ContentRequest request)
    : Object(rt::Lives::whileWaiting), _content(std::move(request)) {}

void ContentLoadBase::load() {
    _request = {.address = _content.address,
                .variables = {{"player", rt::toBase64(rt::asBytes(rt::json::write(_content.player)))},
                              {"cb", rt::numberText(std::floor(rt::wallMs() / 1_ms))}}};
    if (_content.namesFormat) _request.variables.emplace_back("format", "json");
    if (!_content.accept.empty()) _request.headers.push_back({"Accept", _content.accept});
    attempt();
}

void ContentLoadBase::attempt() {
    _loader = rt::make<CooldownURLLoader>();
    _loader->retry = _content.retries[_repeats];
    _loader->sigComplete.once(this, &ContentLoadBase::completed);
    _loader->sigFailed.once(this, &ContentLoadBase::failed);
    _loader->load(_request);
}

void ContentLoadBase::completed(CooldownURLLoader& loader) {
    endAll();
    try {
        parse(rt::asText(loader.data()));
    } catch (const std::exception& error) {
        return sigError.dispatch(_content.parsingComplaint + error.what());
    }
    announce();
}

void ContentLoadBase::failed(const LoadError& error) {
    endAll();
    bool isSilent = error.kind == LoadError::Kind::TIMEOUT;
    if (!isSilent || _repeats + 1 == _content.retries.size()) {
        if (isSilent) warn("The last timeout retry failed");
        return sigError.dispatch(error.text);
    }
    warn("Got timed out :(");
    auto& variables = _request.variables;
    std::erase_if(variables, [](auto& variable) { return variable.name == "timeout_retry"; });
    variables.emplace_back("timeout_retry", std::to_string(++_repeats));
    attempt();
}

void ContentLoadBase::warn(const char* message) const {
    logger<ContentLoadBase>().warning(_content.log + message + "[url: " + rt::quoted(_request.address) +
                                      ", ts: " + std::to_string(long(rt::loop().runMs() / 1_ms)) + "]");
}

}  // namespace kelo

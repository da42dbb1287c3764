#include "services/loads/CooldownURLLoader.hpp"

#include "common/logger/Log.hpp"
#include "common/utils/Text.hpp"
#include "runtime/app/App.hpp"
#include "runtime/object/Log.hpp"

namespace kelo {

using rt::http::Failure;
using rt::http::Load;

void CooldownURLLoader::load(rt::http::Request request) {
    _request = std::move(request);
    _request.patience = retry.patience;
    start();
}

void CooldownURLLoader::start() {
    stop();
    _began = rt::loop().runMs();
    _load = rt::http::load(_request);
    _load->sigProgress.add(this, [this] { sigProgress.dispatch(*this); });
    _load->sigComplete.add(this, &CooldownURLLoader::completed);
    _load->sigFailed.add(this, &CooldownURLLoader::failed);
}

void CooldownURLLoader::stop() {
    endAll();
    if (_load) _load->close();
}

void CooldownURLLoader::completed() {
    trace("Complete");
    stop();
    sigComplete.dispatch(*this);
}

void CooldownURLLoader::failed(Load& load) {
    stop();
    const Failure& failure = load.failure();
    auto giveUp = [this](const char* message, LoadError::Kind kind, const std::string& text) {
        trace(message);
        sigFailed.dispatch({kind, text});
    };
    if (failure.kind == Failure::Kind::security)
        return giveUp("Security error", LoadError::Kind::SECURITY_ERROR, failure.text);
    const bool isSilent = failure.kind == Failure::Kind::silence,
               mayBeDone = failure.sent && _request.method == rt::http::Method::post,
               isLast = retry.pauses.empty() || mayBeDone;
    if (isSilent && (isLast || !(retry.onSilence || rt::app().wasAwaySince(_began))))
        return giveUp("Timeout", LoadError::Kind::TIMEOUT,
                      "Request to " + rt::quoted(_request.address) + " timed out.");
    if (isLast) return giveUp("The last retry failed", LoadError::Kind::IO_ERROR, failure.text);
    trace("Failed, cooling down");
    _pause = Timeout::after(this, retry.pauses.front(), [this] {
        makeUnique();
        start();
    });
    retry.pauses.erase(retry.pauses.begin());
}

void CooldownURLLoader::makeUnique() {
    const std::string& name = uniqueRetryParameterName;
    if (name.empty()) return;
    std::string last = std::to_string(_retries), next = std::to_string(++_retries);
    std::string& address = _request.address;
    auto& variables = _request.variables;
    if (_request.method == rt::http::Method::get && !variables.empty()) {
        std::erase_if(variables, [&](auto& variable) { return variable.name == name; });
        variables.emplace_back(name, next);
    } else if (address.find(name + "=") != address.npos) {
        address = StringTools::replace(address, name + "=" + last, name + "=" + next);
    } else {
        address += (address.find('?') == address.npos ? "?" : "&") + name + "=" + next;
    }
}

void CooldownURLLoader::trace(std::string_view message) const {
    if (!verboseLogging) return;
    logger<CooldownURLLoader>().debug("CooldownURLLoader -> " + std::string(message) +
                                      "[url: " + rt::quoted(_request.address) +
                                      ", ts: " + std::to_string(long(rt::loop().runMs() / 1_ms)) + "]");
}

}  // namespace kelo

#include "services/network/RemoteLogger.hpp"

#include "common/contracts/Device.hpp"
#include "common/logger/Targets.hpp"
#include "common/utils/Text.hpp"
#include "runtime/app/App.hpp"
#include "runtime/net/Address.hpp"
#include "runtime/object/Log.hpp"
#include "services/loads/CooldownURLLoader.hpp"
#include "services/network/ErrorDetails.hpp"

namespace kelo {

namespace {

constexpr rt::Ms SEND_LOG_MESSAGE_DELAY_IN_MS = 250_ms;

void complain(const std::string& text) {  // not through the log, which would call this target again
    rt::printLine("DEBUG", "RemoteLogger", text);
}

KeloClientLoggerConfig readConfig(const rt::Value& parameters) {
    auto text = [&](const char* key) { return parameters[key].toText(); };
    if (text("version").empty()) rt::fail(0, "Missing clientvar: version");
    bool isIos = Device::getDeviceOS() == DeviceOS::IOS;
    return {.serviceUrl = text("keloClientLoggerUrl"),
            .appName = text("keloClientLoggerAppName"),
            .appVersion = (isIos ? "iOS-" : "AND-") + text("version"),
            .userId = text("platformUserId"),
            .logCache = rt::make<LogMessageCache>(parameters["keloClientLoggerMessageCount"].toUint())};
}

std::string serverString() {
    const rt::DeviceProfile& device = rt::app().device;
    return "M=" + rt::http::percentEncoded(device.manufacturer) +
           "&OS=" + rt::http::percentEncoded(device.system) + "&R=" + std::to_string(int(device.size.width)) +
           "x" + std::to_string(int(device.size.height)) + "&DP=" + std::to_string(device.dotsPerInch);
}

}  // namespace

// ---- What was logged last

void LogMessageCache::addLogMessage(std::string_view text) {
    _messages.emplace_front(text);
    if (_messages.size() > _numMessages) _messages.pop_back();
}

std::string LogMessageCache::toString() const {
    std::string history;
    for (const std::string& message : _messages)
        if (!message.empty()) history += message + "\n";
    return history;
}

// ---- Settings

bool KeloClientLoggerConfig::isValid() const {
    return !StringUtils::isEmpty(serviceUrl) && !StringUtils::isEmpty(appName) &&
           !StringUtils::isEmpty(appVersion);
}

std::string KeloClientLoggerConfig::urlFor(std::string_view kind) const {
    return serviceUrl + appName + "/" + appVersion + "/" + std::string(kind);
}

// ---- Lines

void KeloClientLoggerTarget::writeLine(std::string_view name, std::string_view message, LogLevel level) {
    if (isLevelEnabled(level, LogLevel::WARNING))
        post({.address = _config.urlFor("log"),
              .method = rt::http::Method::post,
              .variables = {{"appName", _config.appName},
                            {"appVersion", _config.appVersion},
                            {"logLevel", std::string(labelOf(level))},
                            {"logMessage", std::string(message)},
                            {"logName", std::string(name)}}},
             level);
    _config.logCache->addLogMessage(message);
}

void KeloClientLoggerTarget::ignoredLine(std::string_view, std::string_view message, LogLevel) {
    _config.logCache->addLogMessage(message);
}

void KeloClientLoggerTarget::post(rt::http::Request request, LogLevel level) {
    _queue.insert(level == LogLevel::CRITICAL ? _queue.begin() : _queue.end(), std::move(request));
    if (std::exchange(_busy, true)) return;
    rt::loop().after(this, SEND_LOG_MESSAGE_DELAY_IN_MS, &KeloClientLoggerTarget::sendNext);
}

void KeloClientLoggerTarget::sendNext() {
    _busy = !_queue.empty();
    if (!_busy) return;
    auto loader = rt::make<CooldownURLLoader>();
    loader->retry.pauses.clear();
    loader->sigComplete.once(this, &KeloClientLoggerTarget::sendNext);
    loader->sigFailed.once(this, [this](const LoadError& error) {
        complain("Failed to contact logging endpoint:" + error.text);
        sendNext();
    });
    loader->load(std::move(_queue.front()));
    _queue.pop_front();
}

// ---- Uncaught errors

void UncaughtErrorReporterService::reportUncaughtErrorEvent(const std::exception_ptr& thrown) {
    if (!_config.isValid()) return;
    ErrorDetails error = detailsOf(thrown).value_or(ErrorDetails{.name = "N/A", .stack = "N/A"});
    rt::http::Request request{.address = _config.urlFor("error"),
                              .method = rt::http::Method::post,
                              .variables = {{"errorName", error.name},
                                            {"errorType", error.message},
                                            {"stackTrace", error.stack},
                                            {"errorID", std::to_string(error.code)},
                                            {"keloAppVersion", _config.appVersion},
                                            {"keloAppName", _config.appName},
                                            {"serverString", serverString()},
                                            {"logHistory", _config.logCache->toString()}}};
    if (!_config.userId.empty()) request.variables.emplace_back("userId", _config.userId);
    rt::loop().after(this, SEND_LOG_MESSAGE_DELAY_IN_MS, [this, request] {
        rt::http::load(request)->sigFailed.once(this, [](rt::http::Load& load) {
            complain("Failed to report UncaughtError: " + load.failure().text);
        });
    });
}

// ---- Start

void initLogger(rt::Core& console, const rt::Value& parameters) {
    KeloClientLoggerConfig config = readConfig(parameters);
    if (StringUtils::toBoolean(parameters["debug"].toText())) {
        auto trace = rt::make<TraceTarget>();
        trace->showTime = true;
        Log::addTarget(trace);
    }
    if (config.isValid()) Log::addTarget(rt::make<KeloClientLoggerTarget>(config));
    bool isProduction = StringUtils::toBoolean(parameters["productionDeployment"].toText());
    Log::setLevel(isProduction ? LogLevel::WARNING : LogLevel::DEBUG);
    console.provide(rt::make<UncaughtErrorReporterService>(config));
}

}  // namespace kelo

#pragma once
#include <deque>
#include <exception>

#include "common/logger/Log.hpp"
#include "runtime/core/Core.hpp"
#include "runtime/net/Http.hpp"
#include "runtime/value/Value.hpp"

// What the operator's logging service hears of the app: lines from WARNING on, one post after another, and uncaught
// errors together with the last lines before them. Its own troubles go to the debug output alone.

namespace kelo {

class LogMessageCache : public rt::Object {
public:
    explicit LogMessageCache(unsigned numMessages) : _numMessages(numMessages) {}
    void addLogMessage(std::string_view text);
    std::string toString() const;  // newest first

private:
    unsigned _numMessages;
    std::deque<std::string> _messages;
};

struct KeloClientLoggerConfig {
    std::string serviceUrl, appName, appVersion, userId;
    rt::Ref<LogMessageCache> logCache;

    bool isValid() const;
    std::string urlFor(std::string_view kind) const;  // "log" or "error"
};

class KeloClientLoggerTarget : public LogTarget {
public:
    explicit KeloClientLoggerTarget(KeloClientLoggerConfig config) : _config(std::move(config)) {}
    void writeLine(std::string_view name, std::string_view message, LogLevel level) override;
    void ignoredLine(std::string_view name, std::string_view message, LogLevel level) override;

private:
    void post(rt::http::Request request, LogLevel level);
    void sendNext();

    KeloClientLoggerConfig _config;
    std::deque<rt::http::Request> _queue;
    bool _busy = false;
};

// A service of the console; without a valid configuration it drops what it gets. The app doesn't call it, since crash
// reports tell of its errors; it is there for a program that has none.
class UncaughtErrorReporterService : public rt::Object {
public:
    explicit UncaughtErrorReporterService(KeloClientLoggerConfig config) : _config(std::move(config)) {}
    void reportUncaughtErrorEvent(const std::exception_ptr& error);

private:
    KeloClientLoggerConfig _config;
};

// Adds the log's targets, sets its level and provides the service above, all by the app's configuration.
void initLogger(rt::Core& console, const rt::Value& parameters);

}  // namespace kelo

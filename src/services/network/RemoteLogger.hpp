#pragma once
#include <deque>
#include <exception>

#include "common/logger/Log.hpp"
#include "runtime/core/Core.hpp"
#include "runtime/net/Http.hpp"
#include "runtime/value/Value.hpp"

// Sends log lines of level WARNING and above to the operator's logging service, one request at a time, and uncaught
// errors together with the lines that were logged before them. Its own errors go only to the debug output.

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

// A service of the console's core that reports uncaught errors, if its configuration is valid. The app doesn't call
// it, since CrashReports.hpp reports its errors; it is for a program without crash reports.
class UncaughtErrorReporterService : public rt::Object {
public:
    explicit UncaughtErrorReporterService(KeloClientLoggerConfig config) : _config(std::move(config)) {}
    void reportUncaughtErrorEvent(const std::exception_ptr& error);

private:
    KeloClientLoggerConfig _config;
};

// Adds the log's targets, sets its level and provides the service above, as the app's configuration says.
void initLogger(rt::Core& console, const rt::Value& parameters);

}  // namespace kelo

#pragma once
#include <optional>
#include <string>
#include <string_view>
#include <typeinfo>
#include <vector>

#include "runtime/object/Object.hpp"

// The log. The whole process, including the slot modules, shares its loggers, its targets and its level. A
// line that the level lets through goes to every target, in the order in which the targets were added.

namespace kelo {

enum class LogLevel { OFF = 0, CRITICAL = 1, ERROR = 2, WARNING = 4, INFO = 8, DEBUG = 16 };

std::string_view labelOf(LogLevel level);
inline bool isLevelEnabled(LogLevel level, LogLevel threshold) {
    return level <= threshold;
}

// Writes log lines somewhere. A target must not log anything itself, since that line would come back to it.
class LogTarget : public rt::Object {
public:
    virtual void writeLine(std::string_view name, std::string_view message, LogLevel level) = 0;
    // Called instead of writeLine() for a line that the filters reject.
    virtual void ignoredLine(std::string_view, std::string_view, LogLevel) {}

    bool checkFilter(std::string_view name) const;

    // Only loggers whose names begin with one of these texts are written. Without filters all are.
    std::optional<std::vector<std::string>> filters;
    bool showDate = false, showTime = false, showLevel = true, showCategory = true;

protected:
    std::string formatMessage(std::string_view name, std::string_view message, LogLevel level) const;
};

class Logger {
public:
    explicit Logger(std::string name) : _name(std::move(name)) {}

    const std::string& getName() const { return _name; }
    void critical(std::string_view message) const { output(message, LogLevel::CRITICAL); }
    void error(std::string_view message) const { output(message, LogLevel::ERROR); }
    void warning(std::string_view message) const { output(message, LogLevel::WARNING); }
    void info(std::string_view message) const { output(message, LogLevel::INFO); }
    void debug(std::string_view message) const { output(message, LogLevel::DEBUG); }

private:
    void output(std::string_view message, LogLevel level) const;
    std::string _name;
};

class Log {
public:
    Log() = delete;

    static const Logger& getLogger(std::string_view name);  // always the same logger for a name
    static LogLevel getLevel();                             // nothing in the app calls this yet
    static void setLevel(LogLevel level);
    static void addTarget(rt::Ref<LogTarget> target);
    static void removeTarget(const LogTarget& target);
    static void destroy();  // removes all targets

private:
    friend class Logger;
    static void logMessage(std::string_view name, std::string_view message, LogLevel level);
};

std::string getLoggerName(const std::type_info& type);  // the name of the class without its namespaces

template <class T>
const Logger& logger() {  // logger<CookiesProxy>().info("...")
    static const Logger& logger = Log::getLogger(getLoggerName(typeid(T)));
    return logger;
}

}  // namespace kelo

#pragma once
#include <optional>
#include <string>
#include <string_view>
#include <typeinfo>
#include <vector>

#include "runtime/object/Object.hpp"

// One registry of loggers, targets and the level for the whole process, slot modules included. A line is tested
// against the level once, then offered to each target in the order in which they were added.

namespace kelo {

enum class LogLevel { OFF = 0, CRITICAL = 1, ERROR = 2, WARNING = 4, INFO = 8, DEBUG = 16 };

std::string_view labelOf(LogLevel level);
inline bool isLevelEnabled(LogLevel level, LogLevel threshold) {
    return level <= threshold;
}

// Targets never log themselves.
class LogTarget : public rt::Object {
public:
    virtual void writeLine(std::string_view name, std::string_view message, LogLevel level) = 0;
    virtual void ignoredLine(std::string_view, std::string_view, LogLevel) {}  // kept out by the filters

    bool checkFilter(std::string_view name) const;

    std::optional<std::vector<std::string>> filters;  // beginnings of logger names; none: all pass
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

    static const Logger& getLogger(std::string_view name);  // the same one for the same name
    static LogLevel getLevel();                             // nothing in the app asks for it yet
    static void setLevel(LogLevel level);
    static void addTarget(rt::Ref<LogTarget> target);
    static void removeTarget(const LogTarget& target);
    static void destroy();  // forgets the targets

private:
    friend class Logger;
    static void logMessage(std::string_view name, std::string_view message, LogLevel level);
};

std::string getLoggerName(const std::type_info& type);  // the class alone, without its namespaces

template <class T>
const Logger& logger() {  // logger<CookiesProxy>().info("...")
    static const Logger& logger = Log::getLogger(getLoggerName(typeid(T)));
    return logger;
}

}  // namespace kelo

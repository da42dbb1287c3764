#include "common/logger/Log.hpp"

#include <algorithm>
#include <ctime>
#include <map>

#include "runtime/loop/Loop.hpp"
#include "runtime/object/Log.hpp"

namespace kelo {

namespace {

std::map<std::string, Logger, std::less<>> s_loggers;
std::vector<rt::Ref<LogTarget>> s_targets;
LogLevel s_level = LogLevel::DEBUG;

void takeFromRuntime(rt::Level level, std::string_view name, std::string_view text) {
    const Logger& logger = Log::getLogger(name);
    switch (level) {
        case rt::Level::critical: return logger.critical(text);
        case rt::Level::error: return logger.error(text);
        case rt::Level::warning: return logger.warning(text);
        case rt::Level::info: return logger.info(text);
        case rt::Level::debug: return logger.debug(text);
    }
}

}  // namespace

std::string_view labelOf(LogLevel level) {
    return level == LogLevel::OFF ? "OFF" : rt::labelOf(rt::Level(level));
}

// ---- Targets

bool LogTarget::checkFilter(std::string_view name) const {
    return !filters || std::any_of(filters->begin(), filters->end(),
                                   [&](const std::string& start) { return name.starts_with(start); });
}

std::string LogTarget::formatMessage(std::string_view name, std::string_view message, LogLevel level) const {
    std::string line;
    if (showDate || showTime) {
        const rt::Ms now = rt::wallMs();
        const std::time_t seconds = std::time_t(now / 1_s);
        std::tm time;
        localtime_r(&seconds, &time);
        auto text = [](auto number) { return std::to_string(int(number)); };
        if (showDate)
            line += text(time.tm_year + 1900) + "/" + text(time.tm_mon + 1) + "/" + text(time.tm_mday) + ": ";
        if (showTime)
            line += text(time.tm_hour) + ":" + text(time.tm_min) + ":" + text(time.tm_sec) + "." +
                    text((now - seconds * 1_s) / 1_ms) + ": ";
    }
    if (showLevel) line.append(labelOf(level)).append(": ");
    if (showCategory) line.append(name).append(":: ");
    return line.append(message);
}

// ---- Registry

void Logger::output(std::string_view message, LogLevel level) const {
    Log::logMessage(_name, message.data() ? message : "[null]", level);
}

const Logger& Log::getLogger(std::string_view name) {
    auto known = s_loggers.find(name);
    if (known == s_loggers.end()) known = s_loggers.emplace(name, Logger(std::string(name))).first;
    return known->second;
}

LogLevel Log::getLevel() {
    return s_level;
}

void Log::setLevel(LogLevel level) {
    s_level = level;
}

void Log::addTarget(rt::Ref<LogTarget> target) {
    s_targets.push_back(std::move(target));
    rt::setLogTarget(takeFromRuntime);
}

void Log::removeTarget(const LogTarget& target) {
    auto found = std::find(s_targets.begin(), s_targets.end(), &target);
    if (found != s_targets.end()) s_targets.erase(found);
}

void Log::destroy() {
    s_targets.clear();
    rt::setLogTarget(nullptr);
}

void Log::logMessage(std::string_view name, std::string_view message, LogLevel level) {
    if (!isLevelEnabled(level, s_level)) return;
    for (std::size_t i = 0; i < s_targets.size(); ++i) {  // by index, since writing a line may add a target
        rt::Ref<LogTarget> target = s_targets[i];
        target->checkFilter(name) ? target->writeLine(name, message, level)
                                  : target->ignoredLine(name, message, level);
    }
}

std::string getLoggerName(const std::type_info& type) {
    std::string name = rt::readableName(type.name());
    return name.substr(name.rfind(':') + 1);
}

}  // namespace kelo

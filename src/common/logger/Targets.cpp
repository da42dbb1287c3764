#include "common/logger/Targets.hpp"

#include <cstdio>

namespace kelo {

void TraceTarget::writeLine(std::string_view name, std::string_view message, LogLevel level) {
    std::string line = formatMessage(name, message, level) + "\n";
    std::fputs(line.c_str(), stderr);
}

void MvcLogTarget::writeLine(std::string_view name, std::string_view message, LogLevel level) {
    _core->send(NotesLogTarget::WRITE_LINE, formatMessage(name, message, level));
}

}  // namespace kelo

#pragma once
#include "common/logger/Log.hpp"
#include "runtime/core/Core.hpp"

namespace kelo {

struct NotesLogTarget {
    static constexpr rt::Note<std::string> WRITE_LINE{"NotesLogTarget::WRITE_LINE"};
};

// Writes the log to the developer's console.
class TraceTarget : public LogTarget {
public:
    void writeLine(std::string_view name, std::string_view message, LogLevel level) override;
};

// Shows the log in the window of the debug tools.
class MvcLogTarget : public LogTarget {
public:
    explicit MvcLogTarget(rt::Ref<rt::Core> core) : _core(std::move(core)) {}
    void writeLine(std::string_view name, std::string_view message, LogLevel level) override;

private:
    rt::Ref<rt::Core> _core;
};

}  // namespace kelo

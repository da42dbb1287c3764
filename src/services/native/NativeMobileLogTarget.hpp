#pragma once
#include "common/logger/Log.hpp"
#include "services/native/ToolsInterface.hpp"

namespace kelo {

// Writes the log to the log of the device.
class NativeMobileLogTarget final : public LogTarget {
public:
    explicit NativeMobileLogTarget(Ref<ToolsInterface> tools) : _tools(std::move(tools)) {}

    void writeLine(std::string_view name, std::string_view message, LogLevel level) override {
        _tools->logNative(nativeLevel(level), name, message);
    }

private:
    static std::string_view nativeLevel(LogLevel level) {
        switch (level) {
            case LogLevel::DEBUG: return ToolsInterface::LOG_LEVEL_DEBUG;
            case LogLevel::INFO: return ToolsInterface::LOG_LEVEL_INFO;
            case LogLevel::WARNING: return ToolsInterface::LOG_LEVEL_WARNING;
            default: return ToolsInterface::LOG_LEVEL_ERROR;
        }
    }

    Ref<ToolsInterface> _tools;
};

}  // namespace kelo

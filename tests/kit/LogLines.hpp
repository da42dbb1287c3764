#pragma once
#include "common/logger/Log.hpp"

namespace kit {

// Collects what is logged as long as this object exists.
class LogLines {
public:
    LogLines() { kelo::Log::addTarget(_target); }
    ~LogLines() { kelo::Log::removeTarget(*_target); }
    std::string take() { return std::exchange(_target->text, {}); }  // only the messages, one per line

private:
    struct Target : kelo::LogTarget {
        void writeLine(std::string_view, std::string_view message, kelo::LogLevel) override {
            text += std::string(message) + "\n";
        }
        std::string text;
    };
    const rt::Ref<Target> _target = rt::make<Target>();
};

}  // namespace kit

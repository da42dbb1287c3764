#pragma once
#include "common/logger/Log.hpp"

namespace kit {

// Hears what is logged while it lives.
class LogLines {
public:
    LogLines() { kelo::Log::addTarget(_target); }
    ~LogLines() { kelo::Log::removeTarget(*_target); }
    std::string take() { return std::exchange(_target->text, {}); }  // messages alone, one a line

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

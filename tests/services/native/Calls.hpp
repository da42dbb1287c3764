#pragma once
#include "kit/World.hpp"
#include "runtime/value/Json.hpp"

namespace kit {

// Records the calls that reach the device, one after the other: "misc.rate.try[5,null]".
class Calls : public rt::Object {
public:
    explicit Calls(rt::NativeHalf& half) {
        half.sigCalled.add(this, [this](const std::string& function, const rt::Value& arguments) {
            _text += function + rt::json::write(arguments);
        });
    }
    std::string take() { return std::exchange(_text, {}); }

private:
    std::string _text;
};

}  // namespace kit

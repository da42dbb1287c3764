#pragma once
#include <string>

#include "runtime/value/Bytes.hpp"

namespace kit {

inline rt::Bytes wave(int ms) {  // a WAV file of this length: 16 bits, one channel
    auto number = [](unsigned value, int bytes) {
        std::string text;
        for (; bytes--; value >>= 8) text += char(value);
        return text;
    };
    std::string samples(std::size_t(ms * 8 * 2), '\x10');
    std::string text = "RIFF" + number(36 + unsigned(samples.size()), 4) + "WAVEfmt " + number(16, 4) +
                       number(1, 2) + number(1, 2) + number(8000, 4) + number(16000, 4) + number(2, 2) +
                       number(16, 2) + "data" + number(unsigned(samples.size()), 4) + samples;
    return {text.begin(), text.end()};
}

}  // namespace kit

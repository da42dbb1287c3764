#pragma once

#include <cstdint>
#include <string>
#include <vector>

namespace assetc {

// A sound file that takes a quarter of its samples' room: 44.1 kHz, one channel, ADPCM. What it adds lies 40 decibels
// below each moment of the sound.
std::string toWave(const std::vector<int16_t>& samples);

}  // namespace assetc

#pragma once

#include <cstdint>
#include <string>
#include <vector>

namespace assetc {

// Makes a sound file of a quarter of the samples' size: 44.1 kHz, one channel, ADPCM. The noise from the compression
// stays 40 decibels below each moment of the sound.
std::string toWave(const std::vector<int16_t>& samples);

}  // namespace assetc

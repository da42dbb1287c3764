#pragma once

#include <filesystem>
#include <string>
#include <vector>

#include "Fault.hpp"

namespace assetc {

struct Sound {
    Place place;
    std::string id, folder;
    bool isLoop = false;
    double seconds = 0;
    double level = 0;  // of the loudest sample, in decibels below full scale
    std::string score;
};

// An instrument makes one note: how it sounds, and how it comes and goes.
struct Instrument {
    std::string name, kind;
    std::vector<std::pair<double, double>> partials;  // of a tone: frequency ratio and gain
    double attack = 0.002, decay = 0.3, hold = 0;     // seconds; decay is the time to a tenth
    double damping = 0.5;                             // how much sooner high partials fade
    double slide = 0;                                 // semitones over the first tenth of a second and on
    double tremolo = 0, vibrato = 0;                  // per second; depth is fixed and small
    double from = 800, to = 800, width = 1;           // of noise: its band moves, in hertz; width in octaves
    double gain = 1;
};

struct SoundBook {
    std::vector<Instrument> instruments;
    std::vector<Sound> sounds;
};

// Lines "instrument NAME KIND settings" and "ID FOLDER SECONDS LEVEL score"; "loop" after the seconds lets the
// end run into the start. A score is a list of  instrument:notes@start/step*gain~hold  where notes are E5,G5 one
// after the other or A3+C4+E4 together.
SoundBook readSounds(const std::filesystem::path& file);

// 44.1 kHz, 16 bits, one channel.
std::string makeWave(const Sound& sound, const std::vector<Instrument>& instruments);

}  // namespace assetc

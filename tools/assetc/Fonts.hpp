#pragma once

#include <filesystem>
#include <map>
#include <set>
#include <string>

namespace assetc {

// The project's fonts: what the app asks for by family, and what drawings may use besides.
struct Fonts {
    std::map<std::string, std::string> families;         // family to file name
    std::string fallback;                                // file for glyphs that a face lacks
    std::map<std::string, std::filesystem::path> files;  // all of them, found on this machine
};

// Finds the files that the font table names below the folder of the machine's fonts.
Fonts readFonts(const std::filesystem::path& table, const std::filesystem::path& machineFonts);

// Lets text in drawings use these fonts and no others of the machine. Returns their own family names.
std::set<std::string> useOnly(const Fonts& fonts);

}  // namespace assetc

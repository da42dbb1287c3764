/*
 * Finds the project's font files on this machine and makes them the only ones that Fontconfig
 * offers. readFonts() must come first, as useOnly() loads the paths it has found.
 */
#include "Fonts.hpp"

#include <fontconfig/fontconfig.h>

#include "Json.hpp"

namespace assetc {

Fonts readFonts(const std::filesystem::path& table, const std::filesystem::path& machineFonts) {
    const Json json = readJson(table);
    Fonts fonts{json.at("families"), json.at("fallback"), {}};
    // operator[] enters each file name with an empty path, which the search below fills in. A path
    // still empty afterwards means a missing font.
    for (const auto& [family, file] : fonts.families) fonts.files[file];
    fonts.files[fonts.fallback];

    for (const auto& entry : std::filesystem::recursive_directory_iterator(machineFonts)) {
        const auto font = fonts.files.find(entry.path().filename());
        if (font != fonts.files.end()) font->second = entry.path();
    }
    for (const auto& [file, path] : fonts.files) {
        if (path.empty())
            throw Fault(placeOf(table, file), file, "is not installed below " + machineFonts.string());
    }
    return fonts;
}

std::set<std::string> useOnly(const Fonts& fonts) {
    // A new configuration is empty, so fonts installed on the machine stay out unless they are
    // added here.
    FcConfig* config = FcConfigCreate();
    for (const auto& [name, file] : fonts.files) {
        if (!FcConfigAppFontAddFile(config, reinterpret_cast<const FcChar8*>(file.c_str()))) {
            throw Fault({file.string()}, name, "is no font that can be read");
        }
    }
    std::set<std::string> families;
    const FcFontSet* set = FcConfigGetFonts(config, FcSetApplication);
    for (int i = 0; i < set->nfont; ++i) {
        FcChar8* family = nullptr;
        // A font can have several family names, for instance in different languages, so the index
        // runs until there is no further one.
        for (int n = 0; FcPatternGetString(set->fonts[i], FC_FAMILY, n, &family) == FcResultMatch; ++n) {
            families.insert(reinterpret_cast<const char*>(family));
        }
    }
    // Replaces the configuration for the whole process, so it must happen before text is drawn.
    FcConfigSetCurrent(config);
    return families;
}

}  // namespace assetc

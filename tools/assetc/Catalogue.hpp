#pragma once

#include <filesystem>
#include <map>
#include <string>
#include <vector>

#include "Drawing.hpp"

namespace assetc {

// One texture of one layout. It is cut out of a drawing of the whole size; most are the whole drawing.
struct Texture {
    Place place;
    std::string set, name, source, shows;
    Values arguments;
    Size whole;
    Area part;
};

struct Constant {
    Place place;
    std::string name, value;
    bool isWithoutPicture = false;  // the code asks for it, but this brand has none
};

struct Catalogue {
    std::vector<Texture> textures;
    std::vector<Constant> constants;
};

constexpr const char* layouts[] = {"phone", "tablet"};

// A line names one texture or many. Its columns: set, names, layout, width, height, source, arguments,
// constants, what the picture shows.
//
//   names       braces hold alternatives {Left,Middle}, a sequence {01..18} or a list named earlier {tiers}
//   any other   $1 is the alternative of the first braces; $1{a,b} or $1{list} takes the item with the same index;
//               $t runs from 0 to 1 over a sequence; a|b is a on phones and b on tablets
//   source      x.svg a drawing, x a template, alias:NAME, blur:NAME, flag:CODE, or - for a placeholder
//   slice=$1    cuts the Left, Middle and Right and the 001 to 003 parts out of one drawing of them all; parts
//               that the line lacks at the end are taken as mirrored
//   constants   names for the code; NAME=value if the value isn't the texture's name
//
// A line "list NAME a,b,c" defines a list of alternatives. `words` are used as in readTable().
Catalogue readCatalogue(const std::filesystem::path& file, const std::string& layout,
                        const Values& words = {});

}  // namespace assetc

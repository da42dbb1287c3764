#pragma once

#include <filesystem>
#include <set>
#include <string>

#include "Expression.hpp"
#include "Fault.hpp"

namespace assetc {

struct Size {
    int width = 0, height = 0;
    bool operator==(const Size&) const = default;
};

struct Area {
    int x = 0, y = 0;
    Size size;
    bool operator==(const Area&) const = default;
};

// The colours and font families that drawings may use.
struct Style {
    Values palette;
    std::set<std::string> families;
};

// Turns a drawing or template into plain SVG of the given size; an empty size takes the drawing's own.
// `arguments` are the template's; those that it does not declare are a fault of the `caller`.
struct PlainDrawing {
    std::string svg;
    Size size;
};
PlainDrawing readDrawing(const std::filesystem::path& file, Size size, const Values& arguments,
                         const Style& style, const Place& caller);

}  // namespace assetc

#pragma once
#include "runtime/display/Texture.hpp"

namespace rt {

struct PictureCut {
    Rect area;            // of the source; what lies outside it is transparent
    double cornerRadius;  // in pixels of the result
    double scale;
    std::string file;  // a PNG to write
};

Pixels cut(const Pixels& source, const PictureCut& cut);

}  // namespace rt

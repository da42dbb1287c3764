#pragma once

#include <string>
#include <vector>

#include "Catalogue.hpp"
#include "Picture.hpp"

namespace assetc {

constexpr int largestPage = 2048;
constexpr int quickPage = 1024;  // the app can load such a page between two frames

struct Region {
    size_t page = 0;
    Area area;
    // The whole picture's area, relative to the corner of the trimmed part. Empty if nothing was cut off.
    Area frame;
};

struct Atlas {
    std::vector<Picture> pages;
    std::vector<Region> regions;  // one for each picture; equal pictures share an area
};

// Places pictures on as few pages as possible. Each region is surrounded by a copy of its outermost pixels; otherwise
// stretched and repeated parts would show seams. A picture that is larger than the side of a page gets a page of its
// own. If it is too large even for that, the size of its region stays empty.
Atlas pack(const std::vector<Picture>& pictures, int side = quickPage);

// Does the same, but keeps only the visible part of pictures that are mostly empty, and uses the largest pages.
Atlas packTrimmed(std::vector<Picture> pictures);

// The description of one page as XML. `root` is the name of its root element.
std::string describe(const std::string& root, const std::string& image, size_t page, const Atlas& atlas,
                     const std::vector<Texture>& textures);

}  // namespace assetc

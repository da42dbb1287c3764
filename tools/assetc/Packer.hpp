#pragma once

#include <string>
#include <vector>

#include "Catalogue.hpp"
#include "Picture.hpp"

namespace assetc {

constexpr int largestPage = 2048;
constexpr int quickPage = 1024;  // the app makes room for it between two frames

struct Region {
    size_t page = 0;
    Area area;
    Area frame;  // the whole picture, seen from the corner of a trimmed one; empty where nothing was cut off
};

struct Atlas {
    std::vector<Picture> pages;
    std::vector<Region> regions;  // in step with the pictures; equal pictures share one
};

// Places pictures on as few pages as it can. Between two regions lie two pixels that repeat the outermost pixels
// of each: stretched and repeated parts would otherwise show seams. A picture that is larger than the side of a page
// gets one of its own; one too large for any gives no region: its size stays empty.
Atlas pack(const std::vector<Picture>& pictures, int side = quickPage);

// The same, but of pictures that are mostly empty only the part that shows something is kept, and pages are as large as
// can be.
Atlas packTrimmed(std::vector<Picture> pictures);

// The description of one page, under a root of the given name.
std::string describe(const std::string& root, const std::string& image, size_t page, const Atlas& atlas,
                     const std::vector<Texture>& textures);

}  // namespace assetc

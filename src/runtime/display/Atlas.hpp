#pragma once
#include <string>
#include <vector>

#include "runtime/display/Texture.hpp"
#include "runtime/value/Xml.hpp"

namespace rt {

struct AtlasRegion {
    std::string name;
    Texture picture;
};

// Reads the regions of an atlas page, in the order of the file. Fails with error::BAD_PICTURE when a region lies
// outside the page.
std::vector<AtlasRegion> readAtlas(const Xml::Node& atlas, const Texture& page);

}  // namespace rt

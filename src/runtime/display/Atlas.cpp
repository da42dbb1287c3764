/*
 * Turns the SubTexture nodes of an atlas into textures that are regions of one page, and rejects
 * the whole atlas when one region is unusable.
 */
#include "runtime/display/Atlas.hpp"

#include "runtime/value/Number.hpp"

namespace rt {

std::vector<AtlasRegion> readAtlas(const Xml::Node& atlas, const Texture& page) {
    std::vector<AtlasRegion> regions;
    for (const Xml::Node& node : atlas.children("SubTexture")) {
        // On a page of scale 2, an x of 200 becomes 100 points.
        auto points = [&](std::string_view name) { return toNumber(node.attribute(name)) / page.scale(); };
        std::string name = node.attribute("name");
        Rect area{points("x"), points("y"), points("width"), points("height")};
        Rect frame{points("frameX"), points("frameY"), points("frameWidth"), points("frameHeight")};
        // A NaN makes its comparison false and so fails, too. The frame may reach beyond the area
        // and only has to be finite, which one sum can test.
        bool isInside = area.x >= 0 && area.y >= 0 && area.width >= 0 && area.height >= 0 &&
                        area.right() <= page.width() && area.bottom() <= page.height();
        if (!isInside || !std::isfinite(frame.x + frame.y + frame.width + frame.height))
            fail(error::BAD_PICTURE, "the atlas region " + name + " lies outside the page");
        regions.push_back({std::move(name), page.region(area, frame)});
    }
    return regions;
}

}  // namespace rt

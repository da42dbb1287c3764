#pragma once

#include <filesystem>
#include <string>
#include <vector>

#include "Cache.hpp"
#include "Catalogue.hpp"
#include "Picture.hpp"

namespace assetc {

// Draws the textures of a catalogue. A picture that was drawn before from the same SVG comes from the cache.
class Painter {
public:
    Painter(std::filesystem::path drawings, Style style, Cache& cache);

    // Returns one picture for each texture, in the same order.
    std::vector<Picture> paint(const std::vector<Texture>& textures);

private:
    PlainDrawing drawingOf(const Texture& texture) const;
    Picture paintDrawing(const PlainDrawing& drawing, const Texture& texture);

    std::filesystem::path drawings;
    Style style;
    Cache& cache;
};

}  // namespace assetc

#pragma once
#include <vector>

#include "runtime/display/Texture.hpp"

namespace rt {

// Shared pages of small white pictures: glyphs, and the white texel of solid boxes, so that boxes and labels merge
// into one draw.
class TexturePages {
public:
    TexturePages();

    // One byte of opacity a pixel, rows from the top. Larger than a page: draws nothing.
    Texture place(int width, int height, ByteView opacity, double scale = 1);
    const Texture& white() const { return _white; }

    // Rises when the GPU has lost the pages: what was placed before must be placed again.
    int generation() const { return _generation; }
    void clear();

private:
    struct Page {
        Ref<TextureData> data;
        int x, y, rowHeight;
    };
    void open();

    std::vector<Page> _pages;
    Texture _white;
    int _generation = 0;
};

}  // namespace rt

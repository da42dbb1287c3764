#pragma once
#include <vector>

#include "runtime/display/Texture.hpp"

namespace rt {

// Shared pages of small white pictures: glyphs, and the white texel of solid boxes, so that boxes and labels merge
// into one draw.
class TexturePages {
public:
    TexturePages();

    // One byte of opacity a pixel, rows from the top. What is larger than a page draws nothing.
    Texture place(int width, int height, ByteView opacity, double scale = 1);
    const Texture& white() const { return _white; }

    // Between frames: letters of sizes that nobody shows any more would fill the memory, so that from time to time all
    // begins anew.
    void makeRoom();

    // Differs when the pages have begun anew, or the GPU has lost them: what was placed must be placed again.
    int generation() const { return _generation; }

private:
    void open();

    std::vector<Texture> _pages;  // the last one is being filled, in rows
    int _x = 0, _y = 0, _rowHeight = 0;
    Texture _white;
    int _generation;
};

}  // namespace rt

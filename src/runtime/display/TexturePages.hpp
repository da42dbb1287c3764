#pragma once
#include <vector>

#include "runtime/display/Texture.hpp"

namespace rt {

// Large textures that are shared by many small white pictures: the glyphs of texts, and a white one for solid boxes.
// So texts and boxes can be painted in one draw.
class TexturePages {
public:
    TexturePages();

    // Adds a picture, with one byte of opacity per pixel, in rows from the top. One that is too large draws nothing.
    Texture place(int width, int height, ByteView opacity, double scale = 1);
    const Texture& white() const { return _white; }

    // Called between frames. When there are many pages, most of their letters have sizes that are not shown any more.
    // So it drops all pages and starts again.
    void makeRoom();

    // Changes when the pages have been dropped or the GPU has lost them. All pictures must then be placed again.
    int generation() const { return _generation; }

private:
    void open();

    std::vector<Texture> _pages;  // the last one is being filled, in rows
    int _x = 0, _y = 0, _rowHeight = 0;
    Texture _white;
    int _generation;
};

}  // namespace rt

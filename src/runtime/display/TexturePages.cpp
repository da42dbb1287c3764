#include "runtime/display/TexturePages.hpp"

namespace rt {

namespace {

constexpr int SIDE = 1024;
constexpr std::size_t MOST_PAGES = 16;  // of a megabyte each
constexpr int WHITE = 4;                // pixels per side, so that its middle stays white when smoothed

int s_generations = 0;

}  // namespace

TexturePages::TexturePages() : _generation(++s_generations) {
    open();
    Texture block = place(WHITE, WHITE, Bytes(WHITE * WHITE, 255));
    _white = block.region({WHITE / 2, WHITE / 2, 0, 0});
}

void TexturePages::makeRoom() {
    if (_pages.size() > MOST_PAGES) *this = TexturePages();
}

void TexturePages::open() {
    Inside app(nullptr);  // pages outlive the slot whose text has needed them first
    auto page = make<TextureData>(SIDE, SIDE);
    page->upload({SIDE, SIDE, PixelFormat::alpha8, Bytes(SIDE * SIDE)});
    _pages.emplace_back(std::move(page));
    _x = _y = _rowHeight = 0;
}

Texture TexturePages::place(int width, int height, ByteView opacity, double scale) {
    if (width > SIDE || height > SIDE) return {};
    if (_x + width > SIDE) {
        _y += std::exchange(_rowHeight, 0);
        _x = 0;
    }
    if (_y + height > SIDE) open();
    Texture& page = _pages.back();
    page.data()->uploadPart({width, height, PixelFormat::alpha8, Bytes(opacity.begin(), opacity.end())}, _x,
                            _y);
    Texture picture =
        Texture(Ref(page.data()), scale).region({_x / scale, _y / scale, width / scale, height / scale});
    _x += width;
    _rowHeight = std::max(_rowHeight, height);
    return picture;
}

}  // namespace rt

#include "viewabstraction/TiledComponent.hpp"

namespace kelo {

using namespace rt;

namespace {

enum class Flips { any, none, across, acrossOnly, down, downOnly, both };

bool matches(Flips wanted, bool across, bool down) {
    switch (wanted) {
        case Flips::any: return true;
        case Flips::none: return !across && !down;
        case Flips::across: return across;
        case Flips::acrossOnly: return across && !down;
        case Flips::down: return down;
        case Flips::downOnly: return down && !across;
        case Flips::both: return across && down;
    }
    return false;
}

// Which parts a skin has, and what each cell shows: its own part (=), the left
// one mirrored (h), the upper one turned over (v), the first one both ways (b),
// or nothing.
struct Layout {
    const char* ids;  // x: there; -: not there; ?: either
    Flips flips;
    const char* cells;
};
constexpr Layout LAYOUTS[] = {
    {"xxxxxxxxx", Flips::any, "========="},    {"xxx------", Flips::down, "===   vvv"},
    {"xxx------", Flips::any, "===      "},    {"x--x--x--", Flips::any, "=  =  =  "},
    {"xx-------", Flips::across, "==h      "}, {"xx-------", Flips::downOnly, "=     v  "},
    {"xx-------", Flips::none, "==       "},   {"x?-x-----", Flips::down, "=  =  v  "},
    {"x--------", Flips::across, "= h      "}, {"x--------", Flips::downOnly, "=     v  "},
    {"xx-xx----", Flips::both, "==h==hvvb"},   {"xx-xx----", Flips::acrossOnly, "==h==h   "},
    {"xx-x--xx-", Flips::across, "==h= h==h"}, {"xx-xx-xx-", Flips::across, "==h==h==h"},
};
constexpr const char* CORNERS = "= =  == =";  // of any other skin

bool hasIds(const TiledSkin& skin, const char* wanted) {
    for (int i = 0; i < 9; ++i)
        if (wanted[i] != '?' && (wanted[i] == 'x') == skin.ids[i].empty()) return false;
    return true;
}

const char* cellsOf(const TiledSkin& skin) {
    for (const Layout& layout : LAYOUTS)
        if (hasIds(skin, layout.ids) && matches(layout.flips, skin.flipLeftToRight, skin.flipTopToBottom))
            return layout.cells;
    return CORNERS;
}

int sourceOf(int cell, char kind) {
    int row = cell / 3, column = cell % 3;
    if (kind == 'h' || kind == 'b') column = 0;
    if (kind == 'v' || kind == 'b') row = 0;
    return row * 3 + column;
}

}  // namespace

TiledComponent::TiledComponent(const CompatibleAssetsManager& assets, TiledSkin skin, Size size)
    : _skin(std::move(skin)), _size(size) {
    for (int i = 0; i < 9; ++i)
        if (!_skin.ids[i].empty()) _textures[i] = assets.getTexture(_skin.ids[i]);
    build();
}

void TiledComponent::build() {
    removeAll();
    const char* cells = cellsOf(_skin);
    double widths[3] = {}, heights[3] = {};
    for (int i = 0; i < 9; ++i) {
        _parts[i] = {};
        if (cells[i] == ' ') continue;
        const Texture& texture = _textures[sourceOf(i, cells[i])];
        if (!texture) continue;
        _parts[i] = {make<Image>(texture), texture.size(), cells[i] == 'h' || cells[i] == 'b',
                     cells[i] == 'v' || cells[i] == 'b'};
        if (i % 3 != 1) widths[i % 3] = std::max(widths[i % 3], texture.width());
        heights[i / 3] = std::max(heights[i / 3], texture.height());
    }
    widths[1] = std::max(_size.width - widths[0] - widths[2], 0.);
    if (_size.height > 0) heights[1] = std::max(_size.height - heights[0] - heights[2], 0.);

    // Corners lie beneath, next to each other, since they often share a texture.
    for (int i : {0, 2, 6, 8, 1, 3, 4, 5, 7}) {
        if (!_parts[i].image) continue;
        int row = i / 3, column = i % 3;
        double x = column ? widths[0] + (column > 1 ? widths[1] : 0) : 0;
        double y = row ? heights[0] + (row > 1 ? heights[1] : 0) : 0;
        fit(_parts[i], {x, y, widths[column], heights[row]}, column == 1, row == 1 && _size.height > 0);
        add(*_parts[i].image);
    }
}

// Repeated parts are whole pictures side by side, as many as come closest,
// brought to the exact size.
void TiledComponent::fit(Part& part, const Rect& cell, bool isColumnFilled, bool isRowFilled) const {
    Image& image = *part.image;
    image.setColour(_skin.tint);
    double width = isColumnFilled ? cell.width : part.natural.width,
           height = isRowFilled ? cell.height : part.natural.height;
    if (_skin.sizing == TiledComponentSizingType::REPEAT)
        image.setTiles(std::max(int(std::lround(width / part.natural.width)), 1),
                       std::max(int(std::lround(height / part.natural.height)), 1));
    Rect natural = image.localBounds();
    image.setScaleX((part.isMirrored ? -1 : 1) * width / natural.width);
    image.setScaleY((part.isTurned ? -1 : 1) * height / natural.height);
    image.setPosition({cell.x + (part.isMirrored ? width : 0), cell.y + (part.isTurned ? height : 0)});
}

double TiledComponent::ends(bool across) const {
    const Part &first = _parts[0], &last = _parts[across ? 2 : 6];
    auto length = [across](const Part& part) { return across ? part.natural.width : part.natural.height; };
    return length(first) + length(last.image ? last : first);
}

void TiledComponent::resize(Size size) {
    setScale(1);
    _size = size;
    build();
}

void TiledComponent::setWidth(double width) {
    if (width <= ends(true)) return Container::setWidth(width);
    resize({width, _size.height});
}

void TiledComponent::setHeight(double height) {
    if (height <= ends(false)) return Container::setHeight(height);
    resize({_size.width, height});
}

}  // namespace kelo

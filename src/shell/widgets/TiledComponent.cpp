#include "shell/widgets/TiledComponent.hpp"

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

// Which parts a skin has, and what each cell shows: its own part (=), the left one mirrored (h), the upper one turned
// over (v), the first one both ways (b), or nothing.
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

}  // namespace

TiledComponent::TiledComponent(const CompatibleAssetsManager& assets, const TiledSkin& skin, Size size)
    : _sizing(skin.sizing) {
    const char* cells = cellsOf(skin);
    // Corners lie beneath, next to each other, since they often share a texture.
    for (int i : {0, 2, 6, 8, 1, 3, 4, 5, 7}) {
        const bool isMirrored = cells[i] == 'h' || cells[i] == 'b',
                   isTurned = cells[i] == 'v' || cells[i] == 'b';
        const std::string& id = skin.ids[(isTurned ? 0 : i / 3 * 3) + (isMirrored ? 0 : i % 3)];
        if (cells[i] == ' ' || id.empty()) continue;
        auto image = add(make<Image>(assets.getTexture(id)));
        image->setColour(skin.tint);
        _parts[i] = {image, image->texture().size(), isMirrored, isTurned};
    }
    resize(size);
}

void TiledComponent::resize(Size size) {
    setScale(1);
    _size = size;
    double widths[3] = {}, heights[3] = {};
    for (int i = 0; i < 9; ++i) {
        widths[i % 3] = std::max(widths[i % 3], _parts[i].natural.width);
        heights[i / 3] = std::max(heights[i / 3], _parts[i].natural.height);
    }
    widths[1] = std::max(size.width - endsAcross(), 0.);
    if (size.height > 0) heights[1] = std::max(size.height - heights[0] - heights[2], 0.);

    for (int i = 0; i < 9; ++i) {
        if (!_parts[i].image) continue;
        const int row = i / 3, column = i % 3;
        Rect cell{column ? widths[0] : 0, row ? heights[0] : 0, _parts[i].natural.width,
                  _parts[i].natural.height};
        if (column == 1) cell.width = widths[1];
        if (column == 2) cell.x += widths[1];
        if (row == 1) cell.height = heights[1];
        if (row == 2) cell.y += heights[1];
        fit(_parts[i], cell);
    }
}

// Repeated parts are whole pictures side by side, as many as come closest, brought to the exact size.
void TiledComponent::fit(const Part& part, const Rect& cell) const {
    const auto& [image, natural, isMirrored, isTurned] = part;
    int columns = 1, rows = 1;
    if (_sizing == TiledComponentSizingType::REPEAT) {
        columns = std::max(int(std::lround(cell.width / natural.width)), 1);
        rows = std::max(int(std::lround(cell.height / natural.height)), 1);
        image->setTiles(columns, rows);
    }
    image->setScaleX((isMirrored ? -1 : 1) * cell.width / (columns * natural.width));
    image->setScaleY((isTurned ? -1 : 1) * cell.height / (rows * natural.height));
    image->setPosition({isMirrored ? cell.right() : cell.x, isTurned ? cell.bottom() : cell.y});
}

// A side without a part of its own still keeps its room.
double TiledComponent::endsAcross() const {
    const double left = _parts[0].natural.width;
    return left + (_parts[2].image ? _parts[2].natural.width : left);
}

double TiledComponent::endsDown() const {
    const double top = _parts[0].natural.height;
    return top + (_parts[6].image ? _parts[6].natural.height : top);
}

void TiledComponent::setWidth(double width) {
    if (width <= endsAcross()) return Container::setWidth(width);
    resize({width, _size.height});
}

void TiledComponent::setHeight(double height) {
    if (height <= endsDown()) return Container::setHeight(height);
    resize({_size.width, height});
}

}  // namespace kelo

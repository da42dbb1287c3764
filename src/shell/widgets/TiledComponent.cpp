/*
 * Turns the texture ids of a skin into the nine parts of a panel. cellsOf() picks a pattern by
 * which ids are given and which flips are set, and partsOf() follows it cell by cell to load
 * textures and mark them as mirrored or turned over. This happens before the base class is
 * constructed, so it is done by free functions that need nothing from the component.
 */
#include "shell/widgets/TiledComponent.hpp"

namespace kelo {

using namespace rt;

namespace {

// `across` and `down` leave the other direction open; the values with Only need it to be off.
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
    const char* ids;  // x: given; -: missing; ?: either
    Flips flips;
    const char* cells;
};
// The first match wins, so a row with Flips::any has to stay below a more special one with the
// same ids, as with the two for "xxx------".
constexpr Layout LAYOUTS[] = {
    {"xxxxxxxxx", Flips::any, "========="},    {"xxx------", Flips::down, "===   vvv"},
    {"xxx------", Flips::any, "===      "},    {"x--x--x--", Flips::any, "=  =  =  "},
    {"xx-------", Flips::across, "==h      "}, {"xx-------", Flips::downOnly, "=     v  "},
    {"xx-------", Flips::none, "==       "},   {"x?-x-----", Flips::down, "=  =  v  "},
    {"x--------", Flips::across, "= h      "}, {"x--------", Flips::downOnly, "=     v  "},
    {"xx-xx----", Flips::both, "==h==hvvb"},   {"xx-xx----", Flips::acrossOnly, "==h==h   "},
    {"xx-x--xx-", Flips::across, "==h= h==h"}, {"xx-xx-xx-", Flips::across, "==h==h==h"},
};
constexpr const char* CORNERS = "= =  == =";  // the cells of all other skins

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

Panel::Parts partsOf(const CompatibleAssetsManager& assets, const TiledSkin& skin) {
    Panel::Parts parts;
    const char* cells = cellsOf(skin);
    for (int i = 0; i < 9; ++i) {
        const bool isMirrored = cells[i] == 'h' || cells[i] == 'b',
                   isTurned = cells[i] == 'v' || cells[i] == 'b';
        // Finds the source cell: v goes to the top row, h to the left column, b to both. Cell 5 as
        // h takes id 3, cell 7 as v takes id 1, cell 8 as b takes id 0.
        const std::string& id = skin.ids[(isTurned ? 0 : i / 3 * 3) + (isMirrored ? 0 : i % 3)];
        if (cells[i] != ' ' && !id.empty()) parts[i] = {assets.getTexture(id), isMirrored, isTurned};
    }
    return parts;
}

}  // namespace

TiledComponent::TiledComponent(const CompatibleAssetsManager& assets, const TiledSkin& skin, Size size)
    : Panel(partsOf(assets, skin), size,
            skin.sizing == TiledComponentSizingType::REPEAT ? Fill::repeated : Fill::stretched) {
    setColour(skin.tint);
}

}  // namespace kelo

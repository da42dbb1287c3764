#pragma once
#include "runtime/display/Panel.hpp"
#include "shell/widgets/CompatibleAssetsManager.hpp"

namespace kelo {

enum class TiledComponentSizingType { STRETCH, REPEAT };

// The parts of a panel, row by row from the top left. A skin may give one corner, or a corner and an edge: what is
// missing on the right or at the bottom is then the mirrored left or top.
struct TiledSkin {
    std::array<std::string, 9> ids;
    bool flipLeftToRight = false, flipTopToBottom = false;
    TiledComponentSizingType sizing = TiledComponentSizingType::STRETCH;  // of edges and centre
    std::uint32_t tint = 0xFFFFFF;
};

// A panel from the pictures that a skin names.
class TiledComponent final : public rt::Panel {
public:
    TiledComponent(const CompatibleAssetsManager& assets, const TiledSkin& skin, rt::Size size);
};

}  // namespace kelo

#pragma once
#include <array>

#include "runtime/display/Image.hpp"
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

// A panel of any size: corners keep theirs, edges and centre fill the rest.
class TiledComponent final : public rt::Container {
public:
    TiledComponent(const CompatibleAssetsManager& assets, const TiledSkin& skin, rt::Size size);

    void resize(rt::Size size);            // height 0: of its parts
    void setWidth(double width) override;  // a panel that is smaller than its ends shrinks as a whole
    void setHeight(double height) override;

private:
    struct Part {
        rt::Ref<rt::Image> image;
        rt::Size natural;
        bool isMirrored = false, isTurned = false;  // left to right, top to bottom
    };
    void fit(const Part& part, const rt::Rect& cell) const;
    double endsAcross() const;
    double endsDown() const;

    const TiledComponentSizingType _sizing;
    rt::Size _size;
    std::array<Part, 9> _parts;
};

}  // namespace kelo

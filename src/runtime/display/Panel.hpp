#pragma once
#include <array>

#include "runtime/display/Image.hpp"

namespace rt {

// A panel of any size, made of up to nine pictures: corners keep their size, edges and middle fill the rest.
class Panel : public Container {
public:
    struct Part {
        Texture picture = {};                       // none: its place stays empty
        bool isMirrored = false, isTurned = false;  // flipped horizontally, vertically
    };
    using Parts = std::array<Part, 9>;  // row by row from the top left; a strip only has the first row
    enum class Fill { stretched, repeated };

    // Height 0: the height of the parts.
    Panel(const Parts& parts, Size size, Fill fill = Fill::stretched);

    void resize(Size size);
    void setWidth(double width) override;  // below the width of both ends, scales the whole panel
    void setHeight(double height) override;
    void setColour(std::uint32_t rgb);

private:
    struct Piece {
        Ref<Image> image;
        Size natural;
        bool isMirrored = false, isTurned = false;
    };
    void fit(const Piece& piece, const Rect& cell) const;
    bool isStrip() const;       // only one row, which is stretched to the height
    double endsAcross() const;  // width of the left and the right column together
    double endsDown() const;    // height of the upper and the lower row together

    const Fill _fill;
    Size _size;
    std::array<Piece, 9> _pieces;
};

}  // namespace rt

#pragma once
#include <array>

#include "runtime/display/Image.hpp"

namespace rt {

// A panel of any size, made of up to nine pictures: corners keep their size, edges and middle fill the rest.
class Panel : public Container {
public:
    struct Part {
        Texture picture = {};                       // none: its room stays empty
        bool isMirrored = false, isTurned = false;  // left to right, top to bottom
    };
    using Parts = std::array<Part, 9>;  // row by row from the top left; a strip has the first three
    enum class Fill { stretched, repeated };

    // Height 0: that of its parts.
    Panel(const Parts& parts, Size size, Fill fill = Fill::stretched);

    void resize(Size size);
    void setWidth(double width) override;  // a panel that is smaller than its ends shrinks as a whole
    void setHeight(double height) override;
    void setColour(std::uint32_t rgb);

private:
    struct Piece {
        Ref<Image> image;
        Size natural;
        bool isMirrored = false, isTurned = false;
    };
    void fit(const Piece& piece, const Rect& cell) const;
    bool isStrip() const;  // it stretches to its height
    double endsAcross() const;
    double endsDown() const;

    const Fill _fill;
    Size _size;
    std::array<Piece, 9> _pieces;
};

}  // namespace rt

#pragma once
#include <cstdint>
#include <span>
#include <vector>

#include "runtime/display/Geometry.hpp"

// Breaks letters into lines and places the lines in a box. This code only needs the measures of letters, not their
// fonts or pictures.

namespace rt {

enum class Align : std::uint8_t { left, center, right, justify };
enum class VerticalAlign : std::uint8_t { top, center, bottom };

struct Letter {
    char32_t character;
    int run;         // index of its TextRun; not used here
    float advance;   // to the next letter
    float up, down;  // height above and below the base line

    bool isBlank() const { return character == ' '; }
    bool endsLine() const { return character == '\n'; }
};

struct TextLine {
    int first, end;  // indices of letters, without blanks at the end of the line
    bool endsParagraph;
    double width = 0, up = 0, down = 0;  // before scaling
    double blank = 0;                    // added to each blank of a justified line
    Point start = {};                    // where the first letter begins on the base line, in the box
};

struct TextBox {
    Size size;  // may be infinite in a direction; then the text decides
    Align align = Align::center;
    VerticalAlign verticalAlign = VerticalAlign::center;
    bool shrinksText = false;  // scales the text down until it fits
};

struct TextLayout {
    void fill(std::span<const Letter> letters, const TextBox& box);  // the last letter must be a line end

    std::vector<TextLine> lines;  // without those that would begin below the box
    double scale = 1;             // of the letters
    Rect area;                    // of the text, in the box
};

}  // namespace rt

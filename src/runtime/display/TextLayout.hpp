#pragma once
#include <cstdint>
#include <span>
#include <vector>

#include "runtime/display/Geometry.hpp"

// Breaks letters into lines and places these in a box. Knows measures only, nothing of fonts or pictures.

namespace rt {

enum class Align : std::uint8_t { left, center, right, justify };
enum class VerticalAlign : std::uint8_t { top, center, bottom };

struct Letter {
    char32_t character;
    int run;         // of the text; of no interest here
    float advance;   // to the next letter
    float up, down;  // room that it claims above and below the base line

    bool isBlank() const { return character == ' '; }
    bool endsLine() const { return character == '\n'; }
};

struct TextLine {
    int first, end;  // letters, without the blanks at its end
    bool endsParagraph;
    double width = 0, up = 0, down = 0;  // in the measure of the letters
    double blank = 0;                    // added to each blank of a justified line
    Point start = {};                    // of the pen, on the base line, in the box
};

struct TextBox {
    Size size;  // a side may be infinite: the text is as long as it likes, and that side counts as the text's
    Align align = Align::center;
    VerticalAlign verticalAlign = VerticalAlign::center;
    bool shrinksText = false;  // until it fits
};

struct TextLayout {
    void fill(std::span<const Letter> letters, const TextBox& box);  // the last letter ends a line

    std::vector<TextLine> lines;  // without those that would begin below the box
    double scale = 1;             // of the letters
    Rect area;                    // of the text, in the box
};

}  // namespace rt

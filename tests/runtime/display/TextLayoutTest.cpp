/*
 * Fills layouts with letters of made-up sizes, so that the expected breaks, positions and scales
 * can be worked out by hand. letters builds the input without a font, and shown joins the
 * resulting lines with bars for comparison. The tests go from breaking lines to placing them, to
 * leaving out those below the box, and to shrinking the text until it fits.
 */
#include "runtime/display/TextLayout.hpp"

#include <gtest/gtest.h>

#include <limits>

using namespace rt;

namespace {

constexpr double ENDLESS = std::numeric_limits<double>::infinity();

// Letters are 10 wide, and lines are 12 high. Capitals belong to a second run, whose letters are twice as large.
std::vector<Letter> letters(std::string_view text) {
    std::vector<Letter> letters;
    for (char c : text) {
        int run = c >= 'A' && c <= 'Z';
        float scale = run ? 2 : 1;
        letters.push_back({char32_t(c), run, 10 * scale, 9 * scale, 3 * scale});
    }
    // The text ends with a line break of its own, so even an empty text has one letter, which
    // gives its line a height.
    letters.push_back({'\n', 0, 0, 9, 3});
    return letters;
}

// Letters and characters share their indexes, which holds because the texts are plain ASCII. An
// empty first line would leave no bar.
std::string shown(std::string_view text, const TextLayout& layout) {
    std::string result;
    for (const TextLine& line : layout.lines)
        result += (result.empty() ? "" : "|") + std::string(text.substr(line.first, line.end - line.first));
    return result;
}

}  // namespace

TEST(TextLayout, BreaksLines) {
    struct Case {
        const char* text;
        double width;
        const char* lines;
    } cases[] = {
        {"", 50, ""},
        {"one two", ENDLESS, "one two"},
        {"one two", 70, "one two"},
        {"one two", 69, "one|two"},
        {"one  two ", 30, "one|two"},               // blanks may exceed the line
        {"a lengthy word", 40, "a|leng|thy|word"},  // only cut if too long for a line
        {"one\ntwo\n", 100, "one|two|"},
        {"  indented", 100, "  indented"},
        {"abc", 5, "a|b|c"},
        {"to a T", 45, "to a|T"},
    };
    // "one two" takes 7 * 10 = 70, so it breaks at 69. "lengthy" needs 70 in a width of 40 and is
    // cut after four letters.
    for (auto& [text, width, lines] : cases) {
        TextLayout layout;
        layout.fill(letters(text), {{width, ENDLESS}});
        EXPECT_EQ(shown(text, layout), lines) << text << " in " << width;
    }
}

TEST(TextLayout, PlacesLines) {
    struct Case {
        Align align;
        VerticalAlign verticalAlign;
        Point first, second;
    } cases[] = {
        {Align::left, VerticalAlign::top, {0, 9}, {0, 21}},
        {Align::center, VerticalAlign::center, {5, 17}, {35, 29}},
        {Align::right, VerticalAlign::bottom, {10, 25}, {70, 37}},
        {Align::justify, VerticalAlign::top, {0, 9}, {0, 21}},
    };
    // The first line is 70 wide, as " f" would make it 90 in a box of 80. Centred, it starts at
    // (80 - 70) / 2 = 5. The two lines are 24 high, so the first baseline is at (40 - 24) / 2 + 9
    // = 17.
    std::string_view text = "a bc de f";
    for (auto& [align, verticalAlign, first, second] : cases) {
        TextLayout layout;
        layout.fill(letters(text), {{80, 40}, align, verticalAlign});
        ASSERT_EQ(shown(text, layout), "a bc de|f");
        EXPECT_EQ(layout.lines[0].start, first);
        EXPECT_EQ(layout.lines[1].start, second);
        // The 10 points to spare are shared by two blanks. The last line is not stretched.
        EXPECT_EQ(layout.lines[0].blank, align == Align::justify ? 5 : 0);
        EXPECT_EQ(layout.lines[1].blank, 0);
    }
}

TEST(TextLayout, LeavesOutLinesThatBeginBelowTheBox) {
    TextLayout layout;
    // The lines begin at 0, 12 and 24. The third is below 20 and left out, while the second may
    // stick out.
    layout.fill(letters("a b c"), {{10, 20}});
    EXPECT_EQ(layout.lines.size(), 2u);
    // The lines are centred by default: (20 - 24) / 2 = -2.
    EXPECT_EQ(layout.area, (Rect{0, -2, 10, 24}));
    // With no height, even a line that begins at 0 is left out. Filling again replaces the earlier
    // lines.
    layout.fill(letters("a b c"), {{10, 0}});
    EXPECT_TRUE(layout.lines.empty());
}

TEST(TextLayout, ShrinksUntilEverythingFits) {
    struct Case {
        const char* text;
        Size box;
        double scale;
        const char* lines;
    } cases[] = {
        {"one two", {70, 12}, 1, "one two"},
        {"one two", {35, 24}, 1, "one|two"},
        {"one two", {35, 20}, 26. / 32, "one|two"},
        {"one two", {60, 14}, 27. / 32, "one two"},
        {"word", {20, 100}, 16. / 32, "word"},  // never cut
        {"word", {0, 0}, 1. / 32, ""},
    };
    // The scale goes down in steps of 1/32. At 26/32, two lines are 19.5 high and fit into 20, but
    // at 27/32 they would take 20.25. On one line, 70 * 27/32 is 59.1 and fits into 60. The
    // smallest scale is 1/32, even if nothing fits.
    for (auto& [text, box, scale, lines] : cases) {
        TextLayout layout;
        layout.fill(letters(text), {box, Align::left, VerticalAlign::top, true});
        // Multiples of 1/32 are exact in binary, so they can be compared without a tolerance.
        EXPECT_EQ(layout.scale, scale) << text << " in " << box.width << " x " << box.height;
        EXPECT_EQ(shown(text, layout), lines);
    }
}

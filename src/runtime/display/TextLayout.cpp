#include "runtime/display/TextLayout.hpp"

namespace rt {

namespace {

constexpr double SLACK = 0.01;       // for rounding errors, so that a text fits into a box of its own size
constexpr int SHRINKING_STEPS = 32;  // only a few, since each scale needs new pictures of letters

// A line ends before the first word that doesn't fit, or inside a word that is too long for a whole line.
int endOfLine(std::span<const Letter> letters, int first, double width, bool& cutsWord) {
    int word = first;
    double x = 0;
    for (int i = first;; ++i) {
        const Letter& letter = letters[i];
        if (letter.endsLine()) return i;
        x += letter.advance;
        if (letter.isBlank()) word = i + 1;
        if (letter.isBlank() || x <= width + SLACK || i == first) continue;
        if (word > first) return word;
        cutsWord = true;
        return i;
    }
}

TextLine lineOf(std::span<const Letter> letters, int first, int end) {
    TextLine line{first, end, letters[end].endsLine()};
    // At least one letter counts, so that an empty line has a height.
    for (const Letter& letter : letters.subspan(first, std::max(end - first, 1))) {
        line.up = std::max<double>(line.up, letter.up);
        line.down = std::max<double>(line.down, letter.down);
    }
    while (line.end > first && letters[line.end - 1].isBlank()) --line.end;
    for (const Letter& letter : letters.subspan(first, line.end - first)) line.width += letter.advance;
    return line;
}

// Returns false when it had to cut a word.
bool breakLines(std::span<const Letter> letters, double width, std::vector<TextLine>& lines) {
    bool cutsWord = false;
    lines.clear();
    for (int first = 0; first < int(letters.size());) {
        int end = endOfLine(letters, first, width, cutsWord);
        lines.push_back(lineOf(letters, first, end));
        first = lines.back().endsParagraph ? end + 1 : end;
    }
    return !cutsWord;
}

Size sizeOf(const std::vector<TextLine>& lines) {
    Size size;
    for (const TextLine& line : lines) {
        size.width = std::max(size.width, line.width);
        size.height += line.up + line.down;
    }
    return size;
}

// Breaks the lines at the largest scale at which everything fits.
double shrink(std::span<const Letter> letters, Size box, std::vector<TextLine>& lines) {
    auto fits = [&](int steps) {
        double scale = double(steps) / SHRINKING_STEPS;
        if (!breakLines(letters, box.width / scale, lines)) return false;
        Size size = sizeOf(lines);
        return size.width * scale <= box.width + SLACK && size.height * scale <= box.height + SLACK;
    };
    if (fits(SHRINKING_STEPS)) return 1;
    int steps = 0;
    for (int more = SHRINKING_STEPS / 2; more; more /= 2)
        if (fits(steps + more)) steps += more;
    fits(steps = std::max(steps, 1));
    return double(steps) / SHRINKING_STEPS;
}

double share(Align align) {  // of the free width that lies to the left
    return align == Align::center ? 0.5 : align == Align::right ? 1 : 0;
}

double share(VerticalAlign align) {
    return align == VerticalAlign::center ? 0.5 : align == VerticalAlign::bottom ? 1 : 0;
}

void stretch(TextLine& line, std::span<const Letter> letters, double width) {
    auto ofLine = letters.subspan(line.first, line.end - line.first);
    auto blanks = std::count_if(ofLine.begin(), ofLine.end(), [](auto& letter) { return letter.isBlank(); });
    if (!blanks) return;
    line.blank = (width - line.width) / double(blanks);
    line.width = width;
}

}  // namespace

void TextLayout::fill(std::span<const Letter> letters, const TextBox& box) {
    scale = 1;
    if (box.shrinksText)
        scale = shrink(letters, box.size, lines);
    else
        breakLines(letters, box.size.width, lines);

    double height = 0;
    auto end = lines.begin();
    for (; end != lines.end() && height < box.size.height; ++end) height += (end->up + end->down) * scale;
    lines.erase(end, lines.end());

    double width = std::isinf(box.size.width) ? sizeOf(lines).width * scale : box.size.width;
    double y = std::isinf(box.size.height) ? 0 : (box.size.height - height) * share(box.verticalAlign);
    area = {width, y, 0, height};
    for (TextLine& line : lines) {
        if (box.align == Align::justify && !line.endsParagraph) stretch(line, letters, width / scale);
        line.start = {(width - line.width * scale) * share(box.align), y + line.up * scale};
        y += (line.up + line.down) * scale;
        area.x = std::min(area.x, line.start.x);
        area.width = std::max(area.width, line.width * scale);
    }
}

}  // namespace rt

/*
 * Turns styled runs of text into letters, lays these out in lines, and draws them as textured
 * quads. layout() does the first two steps when somebody needs the result, and makeQuads() the
 * last one during draw(). Layouts are in points, while quads are in pixels at _scale, relative to
 * the start of their line. Two marks tell what is stale: _layout.isReady for the layout and
 * _generation for the quads. Every change of text, style or box resets both through changed(), but
 * a new drawing scale only resets the quads.
 */
#include "runtime/display/Text.hpp"

#include <limits>

#include "runtime/display/Renderer.hpp"
#include "runtime/value/String.hpp"
#include "runtime/value/Utf8.hpp"

namespace rt {

namespace {

constexpr double ENDLESS = std::numeric_limits<double>::infinity();
constexpr double UNDERLINE_DEPTH = 0.12, UNDERLINE_WIDTH = 0.06;  // of the font size
constexpr float SMALLEST_SCALE = 1 / 8.f, LARGEST_SCALE = 4;      // of fonts().scale(); the rest is stretched
constexpr double OUTLINE = 0.08, EDGE = 0.06;                     // of the font size
constexpr double SMALLEST_EDGED = 80;  // in points; the edge of smaller letters would fill their gaps
// In pixels. Larger letters begin at whole pixels: nobody would see quarters, and these need many pictures.
constexpr double LARGE_LETTERS = 30;

// Takes the next character of a text. All kinds of line ends become '\n', and tabs become spaces.
char32_t takeLetter(std::string_view& text) {
    char32_t character = takeCharacter(text);
    // "\r\n" gives one letter, so it makes one new line and counts once in the positions of
    // penBefore().
    if (character == '\r' && text.starts_with('\n')) text.remove_prefix(1);
    return character == '\r' ? '\n' : character == '\t' ? ' ' : character;
}

std::uint32_t mixed(std::uint32_t from, std::uint32_t to, double part) {
    // addMetal() asks for parts outside 0 to 1, for the pieces of letters above the capitals or
    // below the baseline.
    part = std::clamp(part, 0., 1.);
    std::uint32_t colour = 0;
    for (int shift : {16, 8, 0}) {
        const int start = int(from >> shift & 0xFF), end = int(to >> shift & 0xFF);
        // Each channel is mixed alone: halfway from 0xFF0000 to 0x0000FF is 0x800080.
        colour |= std::uint32_t(std::lround(start + (end - start) * part)) << shift;
    }
    return colour;
}

}  // namespace

// The run copies _style because `style` has been moved from by then, so _style has to be declared
// before _runs.
Text::Text(Size box, TextStyle style, std::string_view text)
    : _box(box),
      _style(std::move(style)),
      _runs{{std::string(text), _style}},
      _scale(float(fonts().scale())) {}

void Text::changed() {
    _layout.isReady = false;
    _generation = -1;
    Node::changed();
}

void Text::setText(std::string_view text) {
    if (_runs.size() == 1 && _runs.front().text == text && _runs.front().style == _style) return;
    // Also creates the one run when an empty list had been set before.
    _runs.resize(1);
    _runs.front().text = text;
    _runs.front().style = _style;
    changed();
}

void Text::setText(std::vector<TextRun> runs) {
    _runs = std::move(runs);
    changed();
}

std::string Text::text() const {
    std::string text;
    for (const TextRun& run : _runs) text += run.text;
    return text;
}

void Text::setStyle(const TextStyle& style) {
    if (_style == style) return;
    // Runs with a style of their own keep it. Those that had the common style follow the new one.
    for (TextRun& run : _runs)
        if (run.style == _style) run.style = style;
    _style = style;
    changed();
}

void Text::setAutoScale(bool on) {
    if (std::exchange(_autoScale, on) != on) changed();
}

void Text::setAutoSize(AutoSize sides) {
    if (std::exchange(_autoSize, sides) != sides) changed();
}

void Text::setBorder(bool on) {
    if (std::exchange(_border, on) != on) changed();
}

void Text::setWidth(double width) {
    // The width is meant after scaling: 100 at a scale of 2 needs a box of 50. A mirrored text has
    // a negative scale, and with 0 the width is taken as it is.
    double scale = std::abs(scaleX());
    _box.width = scale > 0 ? width / scale : width;
    changed();
}

void Text::setHeight(double height) {
    double scale = std::abs(scaleY());
    _box.height = scale > 0 ? height / scale : height;
    changed();
}

Rect Text::localBounds() const {
    if (_autoSize == AutoSize::none) return {0, 0, _box.width, _box.height};
    const Rect& text = layout().area;
    return {0, 0, _autoSize == AutoSize::vertical ? _box.width : text.width,
            _autoSize == AutoSize::horizontal ? _box.height : text.height};
}

Rect Text::textBounds() const {
    return layout().area;
}

Point Text::penBefore(int character) const {
    const Layout& layout = this->layout();
    if (layout.lines.empty()) return {};
    // Searches backwards for the last line that begins at or before the character. The first line
    // is left out of the search, so it is the result when no other fits, and the iterator can
    // always be read.
    auto line = std::find_if(layout.lines.rbegin(), layout.lines.rend() - 1,
                             [&](const TextLine& line) { return line.first <= character; });
    Point pen = line->start;
    // A position beyond the end gives the pen after the last letter.
    for (int i = line->first; i < std::min(character, int(layout.letters.size())); ++i)
        pen.x += layout.letters[i].advance * layout.scale;
    return pen;
}

const Text::Layout& Text::layout() const {
    if (_layout.isReady) return _layout;
    readLetters();
    bool wide = _autoSize == AutoSize::horizontal || _autoSize == AutoSize::both;
    bool high = _autoSize == AutoSize::vertical || _autoSize == AutoSize::both;
    // A side that follows the text sets no limit to the layout, and localBounds() then takes that
    // side from the laid-out area.
    Size box{wide ? ENDLESS : _box.width, high ? ENDLESS : _box.height};
    _layout.fill(_layout.letters, {box, _style.align, _style.verticalAlign, _autoScale});
    _layout.isReady = true;
    return _layout;
}

void Text::readLetters() const {
    std::vector<Letter>& letters = _layout.letters;
    letters.clear();
    _layout.fonts.clear();
    Letter letter{};
    for (const TextRun& run : _runs) {
        const TextStyle& style = run.style;
        Font* previous = nullptr;
        // One font for each run, even an empty one, because letter.run is the index into both
        // lists.
        Font& family = *_layout.fonts.emplace_back(fonts().find(style.family, style.bold));
        letter.up = float(family.up() * style.size);
        letter.down = float(family.down() * style.size);
        // This copy has to outlive the loop, as `rest` only looks into it.
        const std::string text = style.capitals ? upperCase(run.text) : run.text;
        for (std::string_view rest = text; !rest.empty();) {
            letter.character = takeLetter(rest);
            // Other control characters get no letter, so positions count letters and not the
            // characters of the string.
            if (letter.character < ' ' && !letter.endsLine()) continue;
            Font& font = fonts().having(letter.character, family);
            // Kerning needs two neighbours from the same font, and it changes the advance of the
            // earlier one. A new run begins without a neighbour.
            if (previous == &font)
                letters.back().advance +=
                    float(font.kerning(letters.back().character, letter.character) * style.size);
            letter.advance = float(font.advance(letter.character, style.bold) * style.size);
            letters.push_back(letter);
            previous = &font;
        }
        ++letter.run;
    }
    // The text always ends with a line end, which has the height of the last run even when there
    // are no letters. Its run number is one past the last run, so it must not be used as an index.
    letter.character = '\n';
    letters.push_back(letter);
}

// While the scale changes, the letters are only stretched. When it has stopped changing, they are drawn again at the
// new size. Texts that are too small to read stay stretched.
void Text::followScale(const Matrix& matrix) {
    // The length of the matrix's x axis, in pixels for each point, which a rotation doesn't
    // change.
    const float scale = float(std::hypot(matrix.a, matrix.b));
    const float usual = float(fonts().scale());
    if (scale < SMALLEST_SCALE * usual) return;
    const float sharpest = std::min(scale, LARGEST_SCALE * usual);
    // The scale is remembered before any decision. When it goes from 2 to 3, the first draw
    // stretches the old quads and asks for another frame. The second finds 3 again and takes it.
    const bool rests = std::exchange(_latestScale, scale) == scale;
    if (_scale == sharpest) return;
    if (!rests) return Node::changed();  // the next frame shows whether the scale still changes
    _scale = sharpest;
    _generation = -1;
}

void Text::draw(Renderer& renderer, const Matrix& matrix, double alpha) {
    followScale(matrix);
    const int generation = renderer.pages().generation();
    // The generation was read before the quads are made. If new glyphs change it meanwhile, the
    // next draw() sees a difference and makes them again.
    if (std::exchange(_generation, generation) != generation) makeQuads(renderer.pages());

    // These map the pixels of the quads to those of the target.
    const float a = float(matrix.a) / _scale, b = float(matrix.b) / _scale;
    const float c = float(matrix.c) / _scale, d = float(matrix.d) / _scale;
    // Only then does a pixel of a quad cover exactly one of the target, and rounding the start
    // keeps the letters sharp. Turned or stretched text would jump from pixel to pixel.
    const bool isUpright = a == 1 && b == 0 && c == 0 && d == 1;
    std::uint32_t above = 0, below = 0;
    std::uint32_t upper = vertexColour(above, alpha), lower = upper;
    std::size_t next = 0;
    for (const Row& row : _rows) {
        // Moves on before the row can be skipped, because the next row's quads begin where this
        // one's end.
        const std::size_t first = std::exchange(next, row.end);
        if (matrix.boundsOf(row.area).intersected(renderer.visible()).empty()) continue;
        Point start = matrix * row.start;
        if (isUpright) start = {std::round(start.x), std::round(start.y)};
        for (std::size_t i = first; i < row.end; ++i) {
            const Quad& quad = _quads[i];
            // Neighbouring quads mostly share their colours, so a colour is converted only when it
            // differs from the one before.
            if (quad.above != above) upper = vertexColour(above = quad.above, alpha);
            if (quad.below != below) lower = vertexColour(below = quad.below, alpha);
            float x = float(start.x) + a * quad.x + c * quad.y, y = float(start.y) + b * quad.x + d * quad.y;
            float acrossX = a * quad.width, acrossY = b * quad.width;
            float downX = c * quad.height, downY = d * quad.height;
            Vertex* corner = renderer.quad(*quad.texture);
            corner[0] = {x, y, quad.left, quad.top, upper};
            corner[1] = {x + acrossX, y + acrossY, quad.right, quad.top, upper};
            corner[2] = {x + downX, y + downY, quad.left, quad.bottom, lower};
            corner[3] = {x + acrossX + downX, y + acrossY + downY, quad.right, quad.bottom, lower};
        }
    }
}

void Text::makeQuads(TexturePages& pages) {
    _quads.clear();
    _rows.clear();
    const Layout& layout = this->layout();
    if (_border) addBorder(pages.white());
    for (const TextLine& line : layout.lines) {
        // Each layer covers the whole line before the next one starts, so that the outline of a
        // letter never lies on the face of its neighbour.
        for (Layer layer : {Layer::outline, Layer::lowerOutline, Layer::edge, Layer::face})
            addLetters(line, pages, layer);
        // The area has a margin of one line height on every side: with 8 up and 2 down it begins
        // 18 above the baseline and is 30 high.
        double up = line.up * layout.scale, height = up + line.down * layout.scale;
        _rows.push_back({line.start,
                         {line.start.x - height, line.start.y - up - height,  // letters may reach out of it
                          line.width * layout.scale + 2 * height, 3 * height},
                         _quads.size()});
    }
}

void Text::addLetters(const TextLine& line, TexturePages& pages, Layer layer) {
    // This comparison depends on the order of Layer, where the two outlines have to come first.
    const bool isOutline = layer <= Layer::lowerOutline,
               isLower = layer == Layer::lowerOutline || layer == Layer::edge;
    const double scale = _scale * _layout.scale;
    double pen = 0;
    for (int i = line.first; i < line.end; ++i) {
        const Letter& letter = _layout.letters[i];
        const TextStyle& style = _runs[letter.run].style;
        const double size = style.size * scale;
        // Small letters are placed to a quarter of a pixel: a pen at 10.3 gives 41 quarters, so
        // the glyph starts at 10 and is drawn shifted by 1 quarter. A large letter gets 40, which
        // is 10 without a shift.
        const int quarters = int(size < LARGE_LETTERS ? std::lround(pen * 4) : std::lround(pen) * 4);
        const double start = quarters >> 2;
        // Moves the pen before the letter can be skipped, since letters that are missing in a
        // layer still take their room. Blanks also get the line's extra width.
        pen += (letter.advance + (letter.isBlank() ? line.blank : 0)) * scale;

        const bool hasEdge = style.metal && style.size * _layout.scale >= SMALLEST_EDGED;
        if ((isOutline && !style.outline) || (isLower && !hasEdge)) continue;
        Font& font = fonts().having(letter.character, *_layout.fonts[letter.run]);
        GlyphLook look{size, quarters & 3, style.bold, style.italic, isOutline ? OUTLINE * size : 0};
        Glyph glyph = font.glyph(letter.character, look, pages);
        glyph.x += start;
        // Moves the edge and its outline down below the face, by 6 pixels at a size of 100.
        if (isLower) glyph.y += std::round(EDGE * size);
        // Glyphs without a picture add no quad, but they are still underlined below.
        if (glyph.texture && style.metal && layer == Layer::face)
            addMetal(glyph, *style.metal, (font.up() - font.down()) * size);
        else if (glyph.texture)
            addQuad(glyph, isOutline              ? *style.outline
                           : layer == Layer::edge ? mixed(style.metal->back(), 0, 0.25)
                                                  : style.colour);
        // The next letter starts at or before the rounded end, so the line has no gaps: with the
        // pen at 10.6 this box ends at 11 and the next begins at 10.
        if (style.underline && layer == Layer::face)
            addBox(pages.white(),
                   {start, std::round(size * UNDERLINE_DEPTH), std::round(pen) - start,
                    std::max(std::round(size * UNDERLINE_WIDTH), 1.)},
                   style.colour);
    }
}

void Text::addBorder(const Texture& white) {
    Rect box = localBounds();
    double width = std::round(box.width * _scale), height = std::round(box.height * _scale);
    // At least one pixel wide. All four lines lie inside the box, so the far ones begin one line
    // width before its end.
    double line = std::max(std::round(_scale), 1.f);
    addBox(white, {0, 0, width, line}, _style.colour);
    addBox(white, {0, height - line, width, line}, _style.colour);
    addBox(white, {0, 0, line, height}, _style.colour);
    addBox(white, {width - line, 0, line, height}, _style.colour);
    // The border is a row of its own, starting at the origin. Its area is in points like those of
    // the lines, while its quads are in pixels.
    _rows.push_back({{}, box, _quads.size()});
}

void Text::addBox(const Texture& white, const Rect& box, std::uint32_t colour) {
    addQuad({white.data(), box.x, box.y, box.width, box.height, white.coordinates()}, colour);
}

void Text::addQuad(const Glyph& glyph, std::uint32_t colour) {
    const Rect& part = glyph.coordinates;
    _quads.push_back({glyph.texture, float(glyph.x), float(glyph.y), float(glyph.width), float(glyph.height),
                      float(part.x), float(part.y), float(part.right()), float(part.bottom()), colour,
                      colour});
}

// Adds one quad above the middle of the capitals, and one below.
void Text::addMetal(const Glyph& glyph, const TextMetal& metal, double capitals) {
    // The baseline is at 0 and up is negative, so capitals of 100 have their middle at -50.
    // Rounding lets both parts meet at a whole pixel.
    const double middle = std::round(-capitals / 2), bottom = glyph.y + glyph.height;
    auto add = [&](double from, double to, std::uint32_t first, std::uint32_t last, double start) {
        // A glyph that lies wholly on one side of the middle, such as a comma, gets one quad only.
        if (from >= to) return;
        Glyph part = glyph;
        part.y = from;
        part.height = to - from;
        part.coordinates.height *= part.height / glyph.height;
        // Measured with the height of the whole glyph's coordinates, as those of the part have
        // just been shortened.
        part.coordinates.y += (from - glyph.y) / glyph.height * glyph.coordinates.height;
        addQuad(part, 0);
        // The colours depend on the height above the baseline and not on the glyph, so they run
        // evenly through a line. With capitals of 100, a glyph from -110 to 25 begins at part -0.2
        // and ends at 1.5, which mixed() limits to the pure first and last colours.
        _quads.back().above = mixed(first, last, (from - start) / (capitals / 2));
        _quads.back().below = mixed(first, last, (to - start) / (capitals / 2));
    };
    add(glyph.y, std::min(middle, bottom), metal[0], metal[1], -capitals);
    add(std::max(middle, glyph.y), bottom, metal[2], metal[3], middle);
}

}  // namespace rt

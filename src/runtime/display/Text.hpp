#pragma once
#include <array>
#include <string>
#include <vector>

#include "runtime/display/Fonts.hpp"
#include "runtime/display/Node.hpp"
#include "runtime/display/TextLayout.hpp"

namespace rt {

// The colours of letters that shine like metal, from the top of the capitals down to the base line. The second and
// the third colour meet in the middle. Large letters also get a darker edge below.
using TextMetal = std::array<std::uint32_t, 4>;

struct TextStyle {
    std::string family = "Verdana";
    double size = 12;
    std::uint32_t colour = 0;
    Align align = Align::center;
    VerticalAlign verticalAlign = VerticalAlign::center;
    bool bold = false, italic = false, underline = false;
    bool capitals = false;                      // shows all letters as capitals
    std::optional<std::uint32_t> outline = {};  // draws an outline in this colour
    std::optional<TextMetal> metal = {};        // used instead of `colour`
    bool operator==(const TextStyle&) const = default;
};

struct TextRun {
    std::string text;  // UTF-8
    TextStyle style;   // its alignment is ignored
    bool operator==(const TextRun&) const = default;
};

enum class AutoSize : std::uint8_t { none, horizontal, vertical, both };

// A text in a box. Letters are drawn at their final size and on whole pixels, so that they are sharp, except while
// the text is rotated or its scale changes.
class Text : public Node {
public:
    explicit Text(Size box, TextStyle style = {}, std::string_view text = {});

    void setText(std::string_view text);  // UTF-8
    void setText(std::vector<TextRun> runs);
    std::string text() const;
    void setStyle(const TextStyle& style);
    const TextStyle& style() const { return _style; }

    void setAutoScale(bool on);        // shrinks the text until it fits the box
    void setAutoSize(AutoSize sides);  // the sides of the box that adapt to the text
    void setBorder(bool on);

    void setWidth(double width) override;  // changes the box, not the scale
    void setHeight(double height) override;
    Rect localBounds() const override;     // the box
    Rect textBounds() const;               // the area of the lines in the box
    Point penBefore(int character) const;  // where a character begins, on the base line

protected:
    void draw(Renderer& renderer, const Matrix& matrix, double alpha) override;

private:
    // Computed from the settings when it is needed. Its buffers are used again.
    struct Layout : TextLayout {
        bool isReady = false;
        std::vector<Ref<Font>> fonts;  // one for each run
        std::vector<Letter> letters;
    };
    struct Quad {
        TextureData* texture;
        float x, y, width, height;  // pixels, from the start of the row
        float left, top, right, bottom;
        std::uint32_t above, below;  // colours at the upper and lower edge
    };
    struct Row {
        Point start;
        Rect area;        // its quads lie within it
        std::size_t end;  // index behind its last quad
    };

    enum class Layer { outline, lowerOutline, edge, face };  // the middle two are only for metal

    const Layout& layout() const;
    void readLetters() const;
    void changed();
    void followScale(const Matrix& matrix);
    void makeQuads(TexturePages& pages);
    void addLetters(const TextLine& line, TexturePages& pages, Layer layer);
    void addMetal(const Glyph& glyph, const TextMetal& metal, double capitals);
    void addBorder(const Texture& white);
    void addBox(const Texture& white, const Rect& box, std::uint32_t colour);
    void addQuad(const Glyph& glyph, std::uint32_t colour);

    Size _box;
    TextStyle _style;
    std::vector<TextRun> _runs;
    AutoSize _autoSize = AutoSize::none;
    bool _autoScale = false, _border = false;

    mutable Layout _layout;
    std::vector<Quad> _quads;
    std::vector<Row> _rows;
    int _generation = -1;    // of the pages that hold the glyphs; -1: the quads are out of date
    float _scale;            // of the quads, in pixels per point
    float _latestScale = 0;  // the scale in the last frame
};

}  // namespace rt

#pragma once
#include <array>
#include <string>
#include <vector>

#include "runtime/display/Fonts.hpp"
#include "runtime/display/Node.hpp"
#include "runtime/display/TextLayout.hpp"

namespace rt {

// The colours of shining letters, from the top of the capitals down. The second and third meet in the middle. The
// letters stand out, with a darker edge beneath them.
using TextMetal = std::array<std::uint32_t, 4>;

struct TextStyle {
    std::string family = "Verdana";
    double size = 12;
    std::uint32_t colour = 0;
    Align align = Align::center;
    VerticalAlign verticalAlign = VerticalAlign::center;
    bool bold = false, italic = false, underline = false;
    bool capitals = false;                      // whatever the text's case
    std::optional<std::uint32_t> outline = {};  // in that colour
    std::optional<TextMetal> metal = {};        // instead of the colour
    bool operator==(const TextStyle&) const = default;
};

struct TextRun {
    std::string text;  // UTF-8
    TextStyle style;   // its alignment does not count
    bool operator==(const TextRun&) const = default;
};

enum class AutoSize : std::uint8_t { none, horizontal, vertical, both };

// A text in a box. Letters are drawn at their final size and on whole pixels, unless the text turns or is being scaled.
class Text : public Node {
public:
    explicit Text(Size box, TextStyle style = {}, std::string_view text = {});

    void setText(std::string_view text);  // UTF-8
    void setText(std::vector<TextRun> runs);
    std::string text() const;
    void setStyle(const TextStyle& style);
    const TextStyle& style() const { return _style; }

    void setAutoScale(bool on);        // shrinks the text until it fits the box
    void setAutoSize(AutoSize sides);  // which the box takes from the text
    void setBorder(bool on);

    void setWidth(double width) override;  // of the box, not the scale
    void setHeight(double height) override;
    Rect localBounds() const override;     // the box
    Rect textBounds() const;               // of the lines in it
    Point penBefore(int character) const;  // on the base line

protected:
    void draw(Renderer& renderer, const Matrix& matrix, double alpha) override;

private:
    // What follows from the settings; made when somebody asks, in buffers that stay.
    struct Layout : TextLayout {
        bool isReady = false;
        std::vector<Ref<Font>> fonts;  // of the runs
        std::vector<Letter> letters;
    };
    struct Quad {
        TextureData* texture;
        float x, y, width, height;  // pixels, from the start of the row
        float left, top, right, bottom;
        std::uint32_t above, below;  // the colours at its edges
    };
    struct Row {
        Point start;
        Rect area;        // that its quads may touch
        std::size_t end;  // of its quads
    };

    enum class Layer { outline, lowerOutline, edge, face };  // the middle two of metal alone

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
    int _generation = -1;    // of the pages with the glyphs; -1: the quads are out of date
    float _scale;            // pixels a point of the quads
    float _latestScale = 0;  // at which it was drawn
};

}  // namespace rt

#pragma once
#include <deque>
#include <string_view>
#include <utility>

#include "runtime/display/Painter.hpp"
#include "runtime/display/TexturePages.hpp"

// Turns the scene into draws: quads of one vertex format, joined while they share everything else. They are collected
// and painted together. Seen by the stage, by textures and by the draw functions of nodes only.

namespace rt {

inline std::uint32_t vertexColour(std::uint32_t rgb, double alpha) {
    auto part = [&](int shift) { return std::uint32_t((rgb >> shift & 0xFF) * alpha + 0.5); };
    return part(16) | part(8) << 8 | part(0) << 16 | std::uint32_t(alpha * 255 + 0.5) << 24;
}

using Colours = std::array<std::uint32_t, 4>;  // of the corners, as in vertices
inline Colours evenColours(std::uint32_t rgb, double alpha) {
    std::uint32_t colour = vertexColour(rgb, alpha);
    return {colour, colour, colour, colour};
}

// Nothing in the app or its games calls this yet. It is for blend modes that a file names, and fails on unknown names.
Blend blendNamed(std::string_view name);

class Renderer {
public:
    Renderer();  // in the current context
    ~Renderer();
    Renderer(const Renderer&) = delete;

    // Room for one quad, until the next one: top left, top right, bottom left, bottom right.
    Vertex* quad(TextureData& texture) {
        if (&texture != _texture || _next == _end) beginDraw(texture);
        return std::exchange(_next, _next + 4);
    }

    // A part of a picture on an area of the space that the matrix brings to pixels.
    void draw(TextureData& picture, const Matrix& matrix, const Rect& area, const Rect& coordinates,
              const Colours& colours);

    const Look& look() const { return _look; }
    void setLook(const Look& look);

    // Nested clips intersect. What lies outside visible() need not be drawn.
    void pushClip(const Rect& pixels);
    void popClip();
    const Rect& visible() const { return _clips.back(); }

    // Until popTarget() everything goes into the picture, which shows `area` of the pixels.
    void pushTarget(TextureData& picture, const Rect& area);
    void popTarget(TextureData& picture);  // and whatever an error has left open in it
    void clear(std::uint32_t colour = 0);

    // What is drawn until popLayer() goes into a clear picture of an area, to be drawn once.
    struct Layer {
        std::size_t picture = 0;  // in the pool
        Rect area;
        int width = 0, height = 0;  // of what it takes of the picture
    };
    void pushLayer(const Rect& area, double resolution = 1);  // below 1: smaller and coarser
    Layer popLayer();
    void draw(const Layer& layer);

    void beginFrame(Size pixels, std::uint32_t clearColour);
    bool endFrame(int age);  // of what the window's buffer holds; false: the frame looks like the last one
    void forgetFrames() { _painter.forgetFrames(); }  // the next one is painted as a whole
    int draws() const { return _painter.draws(); }    // of the last frame that looked different

    // Paints what waits for a picture: before one that it shows changes or ends.
    static void finishDrawing();

    TexturePages& pages() { return _pages; }

private:
    struct Open {  // a target, and what holds outside of it
        Target target;
        std::size_t clips = 0;
        Look look = {};
        std::size_t pooled = 0;
    };
    struct Pooled {
        Ref<TextureData> picture;
        bool isTaken = false, wasUsed = false;
    };

    std::size_t countQuads() const { return std::size_t(_next - _drawings[_drawing].vertices.data()) / 4; }
    void beginDraw(TextureData& texture);
    void hide(const Rect& area);
    void open(const Target& target, std::size_t pooled = 0);
    void popTarget();
    std::size_t takePooled(int width, int height);
    void beginDrawing(std::size_t number);
    void beginPass(std::optional<std::uint32_t> clear = {});
    void paint();

    TextureData* _texture = nullptr;  // of the last draw, unless the next quad needs a new one
    Vertex *_next = nullptr, *_end = nullptr;
    std::deque<Drawing> _drawings;  // the frame's, and one for each picture that is being drawn meanwhile
    std::size_t _drawing = 0;
    std::vector<Rect> _clips;
    std::vector<Open> _targets;
    Look _look;

    Painter _painter;
    std::vector<Pooled> _pool;
    TexturePages _pages;
};

}  // namespace rt

#pragma once
#include <deque>
#include <string_view>
#include <utility>

#include "runtime/display/Painter.hpp"
#include "runtime/display/TexturePages.hpp"

// Collects what the scene draws, as quads. Successive quads with the same texture, clip and look are joined into one
// draw. The painter then paints everything at once. Only the stage, textures and draw functions of nodes use this.

namespace rt {

inline std::uint32_t vertexColour(std::uint32_t rgb, double alpha) {
    auto part = [&](int shift) { return std::uint32_t((rgb >> shift & 0xFF) * alpha + 0.5); };
    return part(16) | part(8) << 8 | part(0) << 16 | std::uint32_t(alpha * 255 + 0.5) << 24;
}

using Colours = std::array<std::uint32_t, 4>;  // of the corners, in the format of Vertex::colour
inline Colours evenColours(std::uint32_t rgb, double alpha) {
    std::uint32_t colour = vertexColour(rgb, alpha);
    return {colour, colour, colour, colour};
}

// Nothing in the app or its games calls this yet. It is for blend modes that a file names, and fails on unknown names.
Blend blendNamed(std::string_view name);

class Renderer {
public:
    Renderer();  // uses the current OpenGL context
    ~Renderer();
    Renderer(const Renderer&) = delete;

    // Adds a quad and returns its vertices, which must be filled before the next call: top left, top right, bottom
    // left, bottom right.
    Vertex* quad(TextureData& texture) {
        if (&texture != _texture || _next == _end) beginDraw(texture);
        return std::exchange(_next, _next + 4);
    }

    // Draws a part of a picture into an area. The matrix maps the space of that area to pixels.
    void draw(TextureData& picture, const Matrix& matrix, const Rect& area, const Rect& coordinates,
              const Colours& colours);

    const Look& look() const { return _look; }
    void setLook(const Look& look);

    // Nested clips are intersected. Nothing needs to be drawn outside of visible().
    void pushClip(const Rect& pixels);
    void popClip();
    const Rect& visible() const { return _clips.back(); }

    // Until popTarget(), everything is drawn into `picture`, which shows `area` of the scene.
    void pushTarget(TextureData& picture, const Rect& area);
    void popTarget(TextureData& picture);  // also closes what an error has left open in it
    void clear(std::uint32_t colour = 0);

    // Until popLayer(), everything is drawn into a layer: a transparent picture of `area`, which can be drawn once.
    struct Layer {
        std::size_t picture = 0;  // index in the pool
        Rect area;
        int width = 0, height = 0;  // of the part of the picture that it uses
    };
    void pushLayer(const Rect& area, double resolution = 1);  // below 1: smaller and coarser
    Layer popLayer();
    void draw(const Layer& layer);

    void beginFrame(Size pixels, std::uint32_t clearColour);
    bool endFrame(int age);  // of the window's buffer; false: the frame looks like the last one
    void forgetFrames() { _painter.forgetFrames(); }  // the next one is painted as a whole
    int draws() const { return _painter.draws(); }    // in the last frame that has changed something

    // Paints what has been collected for a picture. Called before a texture changes or closes that may be used in it.
    static void finishDrawing();

    TexturePages& pages() { return _pages; }

private:
    struct Open {  // an open target, and the state to restore after it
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

    TextureData* _texture = nullptr;  // of the last draw; null: the next quad begins a new draw
    Vertex *_next = nullptr, *_end = nullptr;
    std::deque<Drawing> _drawings;  // first the frame, then the pictures that are drawn in between
    std::size_t _drawing = 0;
    std::vector<Rect> _clips;
    std::vector<Open> _targets;
    Look _look;

    Painter _painter;
    std::vector<Pooled> _pool;
    TexturePages _pages;
};

}  // namespace rt

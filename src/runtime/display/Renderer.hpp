#pragma once
#include <array>
#include <cstdint>
#include <string_view>
#include <utility>
#include <vector>

#include "runtime/display/Geometry.hpp"
#include "runtime/display/TexturePages.hpp"

// Turns the scene into draws: quads of one vertex format, joined while they share everything else. They are collected
// and go to the GPU together. Seen by the stage, by textures and by the draw functions of nodes only.

namespace rt {

struct Vertex {
    float x, y;            // pixels of the target
    float u, v;            // of the texture, 0 to 1
    std::uint32_t colour;  // red in the lowest byte, multiplied by its alpha
};

inline std::uint32_t vertexColour(std::uint32_t rgb, double alpha) {
    auto part = [&](int shift) { return std::uint32_t((rgb >> shift & 0xFF) * alpha + 0.5); };
    return part(16) | part(8) << 8 | part(0) << 16 | std::uint32_t(alpha * 255 + 0.5) << 24;
}

using Colours = std::array<std::uint32_t, 4>;  // of the corners, as in vertices
inline Colours evenColours(std::uint32_t rgb, double alpha) {
    std::uint32_t colour = vertexColour(rgb, alpha);
    return {colour, colour, colour, colour};
}

enum class Blend : std::uint8_t { normal, erase, mask, none };
Blend blendNamed(std::string_view name);  // fails on unknown names

// How quads are drawn, apart from their texture.
struct Look {
    enum class Shader : std::uint8_t { plain, colours, blur };

    Blend blend = Blend::normal;
    Shader shader = Shader::plain;
    std::array<float, 20> values{};  // for the shader
    bool operator==(const Look&) const = default;
};

class Renderer {
public:
    Renderer();  // in the current context
    ~Renderer();
    Renderer(const Renderer&) = delete;

    // Room for one quad: top left, top right, bottom left, bottom right.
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
    void popTarget(const TextureData& picture);  // and whatever an error has left open in it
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
    void endFrame();
    int draws() const { return _drawsOfLastFrame; }

    // Draws what waits: before a picture changes or ends.
    static void finishDrawing();

    TexturePages& pages() { return _pages; }

private:
    struct Draw {
        unsigned texture = 0;
        std::size_t first = 0;  // quad
        Rect clip;
        Look look;
    };
    struct Target {
        const TextureData* picture = nullptr;  // none: the window
        unsigned texture = 0;
        Rect area;
        int width = 0, height = 0;  // pixels for that area
        std::size_t outerClips = 0;
        Look outerLook;
        std::size_t pooled = 0;
    };
    struct Program {
        unsigned id;
        int projection, values;
    };
    struct Pooled {
        Ref<TextureData> picture;
        bool isTaken = false, wasUsed = false;
    };

    void beginDraw(TextureData& texture);
    void flush();
    void open(const Target& target);
    std::size_t takePooled(int width, int height);
    void popTarget();
    void bindTarget();
    void apply(const Draw& draw, const Draw* previous);
    void setScissor(const Rect& area);

    TextureData* _texture = nullptr;  // of the last draw, unless the next quad needs a new one
    Vertex *_next, *_end;
    std::vector<Vertex> _vertices;
    std::vector<Draw> _waiting;
    std::vector<Rect> _clips;
    std::vector<Target> _targets;
    Look _look;

    std::array<Program, 3> _programs;  // in the order of Look::Shader
    unsigned _arrays = 0, _buffers[2] = {}, _framebuffer = 0;
    int _window = 0;  // the framebuffer that the system shows
    std::vector<Pooled> _pool;
    TexturePages _pages;
    int _draws = 0, _drawsOfLastFrame = 0;
};

}  // namespace rt

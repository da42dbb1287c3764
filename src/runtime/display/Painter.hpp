#pragma once
#include <array>
#include <cstdint>
#include <optional>
#include <vector>

#include "runtime/display/Changes.hpp"
#include "runtime/display/Texture.hpp"

namespace rt {

struct Vertex {
    float x, y;            // pixels of the target
    float u, v;            // place in the texture, 0 to 1
    std::uint32_t colour;  // red in the lowest byte, multiplied by its alpha
};

enum class Blend : std::uint8_t { normal, erase, mask, none };

// How quads are drawn, apart from their texture.
struct Look {
    enum class Shader : std::uint8_t { plain, colours, blur };

    Blend blend = Blend::normal;
    Shader shader = Shader::plain;
    std::array<float, 20> values{};  // parameters of the shader
    bool operator==(const Look&) const = default;
};

struct Target {
    const TextureData* picture = nullptr;  // null: the screen
    unsigned texture = 0;
    Rect area;                  // the part of the scene that it shows
    int width = 0, height = 0;  // of that area in the target's own pixels
    Rect onScreen = {};         // for a layer: where it will be drawn on the screen
};

// Everything that has been drawn and waits to be painted by the GPU.
struct Drawing {
    struct Draw {  // quads with the same texture, clip and look
        TextureData* texture;
        std::size_t first;  // index of its first quad
        Rect clip;
        Look look;
        Rect hidden = {};  // the draw hides everything that was drawn here before
        Rect area = {};    // of all its quads; computed by the painter
    };
    struct Pass {  // draws that go into the same target, one after the other
        Target target;
        std::size_t first;                        // index of its first draw
        std::optional<std::uint32_t> clear = {};  // first fills the target with this colour
    };

    std::size_t endOf(const Draw& draw) const { return &draw == &draws.back() ? quads : (&draw + 1)->first; }
    std::size_t endOf(const Pass& pass) const {
        return &pass == &passes.back() ? draws.size() : (&pass + 1)->first;
    }

    std::vector<Vertex> vertices;  // more than are in use; see `quads`
    std::size_t quads = 0;
    std::vector<Draw> draws;
    std::vector<Pass> passes;
};

// Paints drawings by the GPU. When it paints a frame, it only paints the areas that have changed.
class Painter {
public:
    Painter();  // uses the current OpenGL context
    ~Painter();
    Painter(const Painter&) = delete;

    void paint(const Drawing& drawing);
    // Paints a frame into the window's buffer; see Window::bufferAge(). False: it looks like the last frame.
    bool show(Drawing& frame, int age);
    void forgetFrames() { _changes.forget(); }
    int draws() const { return _draws; }  // in the last frame that has changed something

private:
    struct Program {
        unsigned id;
        int projection, values;
    };
    struct State {  // the current settings of the GPU
        unsigned texture = 0;
        Rect clip;
        const Look* look = nullptr;
    };

    void watch(Drawing& frame);
    void upload(const Drawing& drawing);
    void paint(const Drawing& drawing, const Rect* part);
    void bind(const Target& target);
    void clear(const Target& target, std::uint32_t colour, const Rect& area);
    void apply(const State& next, const State& known, const Target& target);
    void paintQuads(std::size_t first, std::size_t end);

    std::array<Program, 3> _programs;  // in the order of Look::Shader
    unsigned _arrays = 0, _buffers[2] = {}, _framebuffer = 0;
    int _window = 0;          // the framebuffer of the window
    std::size_t _origin = 0;  // the quad at which the vertex arrays begin

    Changes _changes;
    int _draws = 0;
};

}  // namespace rt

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
    float u, v;            // of the texture, 0 to 1
    std::uint32_t colour;  // red in the lowest byte, multiplied by its alpha
};

enum class Blend : std::uint8_t { normal, erase, mask, none };

// How quads are drawn, apart from their texture.
struct Look {
    enum class Shader : std::uint8_t { plain, colours, blur };

    Blend blend = Blend::normal;
    Shader shader = Shader::plain;
    std::array<float, 20> values{};  // for the shader
    bool operator==(const Look&) const = default;
};

struct Target {
    const TextureData* picture = nullptr;  // none: the screen
    unsigned texture = 0;
    Rect area;                  // of the pixels that it shows
    int width = 0, height = 0;  // of its own pixels for that area
    Rect onScreen = {};         // where a layer will lie
};

// What waits to be painted.
struct Drawing {
    struct Draw {  // quads that share everything
        TextureData* texture;
        std::size_t first;  // quad
        Rect clip;
        Look look;
        Rect hidden = {};  // nothing drawn there before can be seen any more
        Rect area = {};    // of the quads, once the painter has looked
    };
    struct Pass {  // draws into one target, until another has its turn
        Target target;
        std::size_t first;                        // draw
        std::optional<std::uint32_t> clear = {};  // to this colour, before anything is drawn
    };

    std::size_t endOf(const Draw& draw) const { return &draw == &draws.back() ? quads : (&draw + 1)->first; }
    std::size_t endOf(const Pass& pass) const {
        return &pass == &passes.back() ? draws.size() : (&pass + 1)->first;
    }

    std::vector<Vertex> vertices;  // with room for more
    std::size_t quads = 0;
    std::vector<Draw> draws;
    std::vector<Pass> passes;
};

// Brings drawings to the GPU. Of a frame it paints only those areas in which it differs from what is there.
class Painter {
public:
    Painter();  // in the current context
    ~Painter();
    Painter(const Painter&) = delete;

    void paint(const Drawing& drawing);
    bool show(Drawing& frame,
              int age);  // in a window's buffer of that age; false: it looks like the last one
    void forgetFrames() { _changes.forget(); }
    int draws() const { return _draws; }  // of the last frame that looked different

private:
    struct Program {
        unsigned id;
        int projection, values;
    };
    struct State {  // what the GPU has been told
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
    int _window = 0;          // the framebuffer that the system shows
    std::size_t _origin = 0;  // the quad that the vertex arrays begin with

    Changes _changes;
    int _draws = 0;
};

}  // namespace rt

#pragma once
#include <array>
#include <cstdint>
#include <string_view>
#include <utility>
#include <vector>

#include "runtime/display/Geometry.hpp"
#include "runtime/display/TexturePages.hpp"

// Turns the scene into draws: quads of one vertex format, joined while they share everything else. Seen by the stage,
// by textures and by the draw functions of nodes only.

namespace rt {

struct Vertex {
    float x, y;            // pixels of the target
    float u, v;            // of the texture, 0 to 1; past that it repeats
    std::uint32_t colour;  // red in the lowest byte, multiplied by its alpha
};

enum class Blend : std::uint8_t { normal, erase, mask, none };
Blend blendNamed(std::string_view name);  // fails on unknown names

// Red, green, blue and alpha from the same and 1, on plain colours.
using ColourMatrix = std::array<std::array<float, 5>, 4>;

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

    // Nested clips intersect. What lies outside visible() need not be drawn.
    void pushClip(const Rect& pixels);
    void popClip();
    const Rect& visible() const { return _clips.back(); }

    TexturePages& pages() { return _pages; }
    int draws() const { return _draws; }  // of the last frame

private:
    void beginDraw(TextureData& texture);

    TextureData* _texture = nullptr;
    Vertex *_next = nullptr, *_end = nullptr;
    std::vector<Rect> _clips;
    TexturePages _pages;
    int _draws = 0;
};

}  // namespace rt

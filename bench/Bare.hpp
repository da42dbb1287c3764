/*
 * Draws a captured list of quads with bare OpenGL calls, so that a scene's frame can be timed
 * against it. compareWithBare() reads the vertices of the scene's last frame back from the GPU,
 * splits them into runs, builds a Bare from both and times the two by turns. Each contestant has a
 * context of its own, so select() has to come before frame(), and remember() has to run while the
 * contestant's context is current.
 */
#pragma once
#include <GLES3/gl3.h>
#include <SDL.h>

#include <vector>

#include "Compare.hpp"
#include "runtime/display/Picture.hpp"
#include "runtime/display/Renderer.hpp"

// The yardstick for scenes: the same quads, drawn by plain OpenGL without anything around them.

namespace bench {

using namespace rt;

constexpr int TARGET = 64, PICTURE = 4;  // pixels per side
constexpr Size PHONE{TARGET, 36};        // a target with a phone's proportions

// Quads that share a texture. The last texture is large, like the one that holds the letters.
struct Run {
    // `first` and `count` are in quads. A run {1, 10, 5} starts at byte 120 of the indices and
    // draws 30 of them.
    int texture, first, count;
};

// Alpha is 200 like the colours, so the picture is translucent and blending has real work to do.
inline Pixels picture(int side) {
    return {side, side, PixelFormat::rgba8888, Bytes(std::size_t(side) * side * 4, 200)};
}

inline void check(bool isGood) {
    if (!isGood) fail(0, SDL_GetError());
}

// ---- The programs to compare. frame() returns when its frame is finished.

class Contestant {
public:
    virtual ~Contestant() = default;
    void select() { SDL_GL_MakeCurrent(_window, _context); }
    virtual void frame(int number) = 0;

protected:
    // Takes whatever is current at this moment, so it has to follow the creation of the context
    // and precede the first select().
    void remember() {
        _window = SDL_GL_GetCurrentWindow();
        _context = SDL_GL_GetCurrentContext();
    }
    static SDL_Window* open() {
        SDL_Window* window = SDL_CreateWindow("", 0, 0, TARGET, TARGET, SDL_WINDOW_OPENGL);
        check(window);
        return window;
    }

private:
    SDL_Window* _window = nullptr;
    SDL_GLContext _context = nullptr;
};

class Bare final : public Contestant {
public:
    // Sets up all state once and leaves it bound in this context. frame() relies on that and only
    // uploads and draws.
    Bare(std::vector<Vertex> vertices, std::vector<Run> runs, int side = PICTURE)
        : _vertices(std::move(vertices)), _runs(std::move(runs)) {
        check(SDL_GL_CreateContext(open()));
        remember();
        unsigned program = glCreateProgram();
        for (auto [kind, source] :
             {std::pair(GL_VERTEX_SHADER, VERTEX_SHADER), {GL_FRAGMENT_SHADER, FRAGMENT_SHADER}}) {
            unsigned shader = glCreateShader(kind);
            glShaderSource(shader, 1, &source, nullptr);
            glCompileShader(shader);
            glAttachShader(program, shader);
        }
        glLinkProgram(program);
        glUseProgram(program);

        int last = 0;
        // The highest texture number decides how many are made. Without runs `last` stays 0, so
        // there is still one texture and back() is valid.
        for (const Run& run : _runs) last = std::max(last, run.texture);
        _textures.resize(last + 1);
        glGenTextures(int(_textures.size()), _textures.data());
        for (unsigned& texture : _textures) {
            Pixels pixels = picture(&texture == &_textures.back() ? 1024 : side);
            glBindTexture(GL_TEXTURE_2D, texture);
            glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, pixels.width, pixels.height, 0, GL_RGBA,
                         GL_UNSIGNED_BYTE, pixels.bytes.data());
            // The default filter expects mipmaps, which are not made here. Without this line the
            // texture would be incomplete and sampled as black.
            glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
        }

        // Two triangles per quad share an edge: the second quad gets 4, 5, 6, 6, 5, 7. Indices of
        // 16 bits reach 16384 quads at most.
        std::vector<std::uint16_t> indices;
        for (std::size_t first = 0; first < _vertices.size(); first += 4)
            for (int corner : {0, 1, 2, 2, 1, 3}) indices.push_back(std::uint16_t(first + corner));
        unsigned arrays, buffers[2];
        glGenVertexArrays(1, &arrays);
        // The vertex array records the index buffer and the attributes, so it has to be bound
        // before them.
        glBindVertexArray(arrays);
        glGenBuffers(2, buffers);
        glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, buffers[0]);
        glBufferData(GL_ELEMENT_ARRAY_BUFFER, indices.size() * 2, indices.data(), GL_STATIC_DRAW);
        // Each glVertexAttribPointer() call takes the buffer bound here, and frame() uploads to
        // the same binding.
        glBindBuffer(GL_ARRAY_BUFFER, buffers[1]);
        for (int i = 0; i < 3; ++i) glEnableVertexAttribArray(i);
        glVertexAttribPointer(0, 2, GL_FLOAT, false, sizeof(Vertex), nullptr);
        glVertexAttribPointer(1, 2, GL_FLOAT, false, sizeof(Vertex),
                              reinterpret_cast<void*>(offsetof(Vertex, u)));
        glVertexAttribPointer(2, 4, GL_UNSIGNED_BYTE, true, sizeof(Vertex),
                              reinterpret_cast<void*>(offsetof(Vertex, colour)));
        glEnable(GL_BLEND);
        // Colours count as already multiplied by alpha, so the source is added unscaled.
        glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    }

    void frame(int) override {
        glClear(GL_COLOR_BUFFER_BIT);
        // Replaces the whole storage, so the driver need not wait for earlier draws from the old
        // one.
        glBufferData(GL_ARRAY_BUFFER, _vertices.size() * sizeof(Vertex), _vertices.data(), GL_STREAM_DRAW);
        for (const Run& run : _runs) {
            glBindTexture(GL_TEXTURE_2D, _textures[run.texture]);
            glDrawElements(GL_TRIANGLES, run.count * 6, GL_UNSIGNED_SHORT,
                           reinterpret_cast<void*>(run.first * 12L));
        }
        SDL_GL_SwapWindow(SDL_GL_GetCurrentWindow());
        // Waits until the GPU has finished, so that no work slips out of the measured time.
        glFinish();
    }

private:
    // Dividing by 32, half of TARGET, maps 0..64 to -1..1: 16 becomes -0.5. It has to change along
    // with TARGET.
    static constexpr const char* VERTEX_SHADER = R"(#version 300 es
        layout(location = 0) in vec2 position;
        layout(location = 1) in vec2 coordinates;
        layout(location = 2) in vec4 colour;
        out vec2 at;
        out vec4 tint;
        void main() {
            at = coordinates;
            tint = colour;
            gl_Position = vec4(position / 32.0 - 1.0, 0, 1);
        })";
    static constexpr const char* FRAGMENT_SHADER = R"(#version 300 es
        precision mediump float;
        uniform sampler2D picture;
        in vec2 at;
        in vec4 tint;
        out vec4 result;
        void main() { result = texture(picture, at) * tint; })";

    std::vector<Vertex> _vertices;
    std::vector<Run> _runs;
    std::vector<unsigned> _textures;
};

// Reads the last frame's vertices back from the GPU.
inline std::vector<Vertex> verticesOfFrame() {
    // Asks the buffer bound in the current context, so the scene must leave its vertex buffer
    // bound after drawing. An empty buffer cannot be mapped and ends in the failure below.
    int size = 0;
    glGetBufferParameteriv(GL_ARRAY_BUFFER, GL_BUFFER_SIZE, &size);
    auto* first = static_cast<const Vertex*>(glMapBufferRange(GL_ARRAY_BUFFER, 0, size, GL_MAP_READ_BIT));
    if (!first) fail(0, "nothing was drawn");
    std::vector<Vertex> vertices(first, first + std::size_t(size) / sizeof(Vertex));
    glUnmapBuffer(GL_ARRAY_BUFFER);
    return vertices;
}

// Compares a scene, whose OpenGL context must be current, with plain OpenGL that draws the quads of the scene's last
// frame. These are split into the same number of draws, each with a texture of its own. The textures are about as
// large as the scene's (`side`), because the driver is slower with large ones.
inline void compareWithBare(const char* name, Contestant& scene, int draws, int side) {
    // Has to happen before Bare is built, whose constructor makes another context current.
    const std::vector<Vertex> vertices = verticesOfFrame();
    const int quads = int(vertices.size() / 4);
    std::printf("  %d quads in %d draws\n", quads, draws);
    std::vector<Run> runs;
    for (int i = 0; i < draws; ++i) {
        // Each run ends where the next begins, so rounding loses no quad: 10 quads in 3 draws give
        // runs of 3, 3 and 4.
        const int first = quads * i / draws;
        runs.push_back({i, first, quads * (i + 1) / draws - first});
    }
    Bare bare(vertices, runs, side);
    int number = 0;
    auto draw = [&](Contestant& contestant) {
        return [&] {
            contestant.select();
            contestant.frame(++number);
        };
    };
    compare<ThreadClock>(name, draw(scene), draw(bare), 20, 500);
}

}  // namespace bench

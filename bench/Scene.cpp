// The scene on a busy screen, where every picture and every text moves in every frame, against the same quads with
// nothing around them: as bare OpenGL, and through SDL's renderer. The target is small, for the driver's painting would
// hide the rest.
#include <GLES3/gl3.h>
#include <malloc.h>
#include <SDL.h>

#include "Compare.hpp"
#include "machine/DesktopWindow.hpp"
#include "runtime/display/Fonts.hpp"
#include "runtime/display/Image.hpp"
#include "runtime/display/Renderer.hpp"
#include "runtime/display/Stage.hpp"
#include "runtime/display/Text.hpp"
#include "runtime/file/File.hpp"

using namespace rt;

namespace {

constexpr int TARGET = 64, PICTURE = 4;  // pixels a side
constexpr std::string_view LETTERS = "0123456789";

struct Screen {
    int rows;  // each holds its share of images, then of texts
    int images, textures, texts, letters;

    template <class F, class G>
    void visit(F onImage, G onText) const {
        for (int row = 0, image = 0, text = 0; row < rows; ++row) {
            for (; image * rows < (row + 1) * images; ++image) onImage(image * textures / images);
            for (; text * rows < (row + 1) * texts; ++text) onText();
        }
    }
};
constexpr Screen LOBBY{12, 300, 60, 25, 10}, TABLE{50, 300, 50, 100, 7};

// Quads that share a texture. The last texture is that of the letters.
struct Run {
    int texture, first, count;
};

std::vector<Run> runsOf(const Screen& screen) {
    std::vector<Run> runs;
    int quads = 0;
    auto add = [&](int texture, int count) {
        if (runs.empty() || runs.back().texture != texture) runs.push_back({texture, quads, 0});
        runs.back().count += count;
        quads += count;
    };
    screen.visit([&](int texture) { add(texture, 1); }, [&] { add(screen.textures, screen.letters); });
    return runs;
}

Pixels picture(int side) {
    return {side, side, PixelFormat::rgba8888, Bytes(std::size_t(side) * side * 4, 200)};
}

void check(bool isGood) {
    if (!isGood) fail(0, SDL_GetError());
}

// ---- Who draws. Each frame is finished when the call returns.

class Contestant {
public:
    virtual ~Contestant() = default;
    void select() { SDL_GL_MakeCurrent(_window, _context); }
    virtual void frame(int number) = 0;

protected:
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

class Scene final : public Contestant {
public:
    explicit Scene(const Screen& screen)
        : _window(make<DesktopWindow>(DesktopWindow::Look{"", {TARGET, TARGET}, true})) {
        remember();
        _stage = make<Stage>(*_window);
        _fonts.add("Verdana",
                   Font::ofOutlines(*file::read(Path("/usr/share/fonts/truetype/lato/Lato-Regular.ttf"))));
        std::vector<Texture> textures;
        for (int i = 0; i < screen.textures; ++i)
            textures.push_back(Texture::ofPixels([] { return picture(PICTURE); }));
        screen.visit(
            [&](int texture) { add(make<Image>(textures[texture])); },
            [&] {
                add(make<Text>(Size{50, 10}, TextStyle{.size = 6}, LETTERS.substr(0, screen.letters)));
            });
        _stage->start();
    }

    ~Scene() override {
        select();
        _stage->close();
    }

    void frame(int number) override {
        int index = 0;
        for (Node* node : _nodes) {
            node->setPosition({double((index * 7 + number) % 50), double((index * 13 + number) % 50)});
            ++index;
        }
        _stage->frame(1. / 60);
        glFinish();
    }

    int draws() const { return _stage->renderer().draws(); }
    std::vector<Vertex> vertices(int quads) const {  // of the last frame, as they went to the GPU
        std::size_t size = quads * 4 * sizeof(Vertex);
        auto* first = static_cast<const Vertex*>(
            glMapBufferRange(GL_ARRAY_BUFFER, 0, GLsizeiptr(size), GL_MAP_READ_BIT));
        if (!first) fail(0, "the scene has drawn fewer quads");
        std::vector<Vertex> vertices(first, first + quads * 4);
        glUnmapBuffer(GL_ARRAY_BUFFER);
        return vertices;
    }

private:
    void add(Ref<Node> node) { _nodes.push_back(_stage->root().add(node).get()); }

    Loop _loop{Loop::Clock::byHand};
    Fonts _fonts;
    Ref<DesktopWindow> _window;
    Ref<Stage> _stage;
    std::vector<Node*> _nodes;
};

class Bare final : public Contestant {
public:
    Bare(const Screen& screen, std::vector<Vertex> vertices)
        : _vertices(std::move(vertices)), _runs(runsOf(screen)) {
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

        _textures.resize(screen.textures + 1);
        glGenTextures(int(_textures.size()), _textures.data());
        for (unsigned& texture : _textures) {
            Pixels pixels = picture(&texture == &_textures.back() ? 1024 : PICTURE);
            glBindTexture(GL_TEXTURE_2D, texture);
            glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, pixels.width, pixels.height, 0, GL_RGBA,
                         GL_UNSIGNED_BYTE, pixels.bytes.data());
            glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
        }

        std::vector<std::uint16_t> indices;
        for (std::size_t first = 0; first < _vertices.size(); first += 4)
            for (int corner : {0, 1, 2, 2, 1, 3}) indices.push_back(std::uint16_t(first + corner));
        unsigned arrays, buffers[2];
        glGenVertexArrays(1, &arrays);
        glBindVertexArray(arrays);
        glGenBuffers(2, buffers);
        glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, buffers[0]);
        glBufferData(GL_ELEMENT_ARRAY_BUFFER, indices.size() * 2, indices.data(), GL_STATIC_DRAW);
        glBindBuffer(GL_ARRAY_BUFFER, buffers[1]);
        for (int i = 0; i < 3; ++i) glEnableVertexAttribArray(i);
        glVertexAttribPointer(0, 2, GL_FLOAT, false, sizeof(Vertex), nullptr);
        glVertexAttribPointer(1, 2, GL_FLOAT, false, sizeof(Vertex),
                              reinterpret_cast<void*>(offsetof(Vertex, u)));
        glVertexAttribPointer(2, 4, GL_UNSIGNED_BYTE, true, sizeof(Vertex),
                              reinterpret_cast<void*>(offsetof(Vertex, colour)));
        glEnable(GL_BLEND);
        glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    }

    void frame(int) override {
        glClear(GL_COLOR_BUFFER_BIT);
        glBufferData(GL_ARRAY_BUFFER, _vertices.size() * sizeof(Vertex), _vertices.data(), GL_STREAM_DRAW);
        for (const Run& run : _runs) {
            glBindTexture(GL_TEXTURE_2D, _textures[run.texture]);
            glDrawElements(GL_TRIANGLES, run.count * 6, GL_UNSIGNED_SHORT,
                           reinterpret_cast<void*>(run.first * 12L));
        }
        SDL_GL_SwapWindow(SDL_GL_GetCurrentWindow());
        glFinish();
    }

private:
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

class Sdl final : public Contestant {
public:
    Sdl(const Screen& screen, const std::vector<Vertex>& vertices) : _runs(runsOf(screen)) {
        SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 16);  // what SDL's own programs get
        SDL_SetHint(SDL_HINT_RENDER_DRIVER, "opengles2");
        SDL_SetHint(SDL_HINT_RENDER_BATCHING, "1");
        _renderer = SDL_CreateRenderer(open(), -1, SDL_RENDERER_ACCELERATED);
        check(_renderer);
        SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 0);
        SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
        for (int i = 0; i <= screen.textures; ++i) {
            Pixels pixels = picture(i == screen.textures ? 1024 : PICTURE);
            SDL_Texture* texture = SDL_CreateTexture(_renderer, SDL_PIXELFORMAT_ABGR8888,
                                                     SDL_TEXTUREACCESS_STATIC, pixels.width, pixels.height);
            check(texture && !SDL_UpdateTexture(texture, nullptr, pixels.bytes.data(), pixels.width * 4));
            SDL_SetTextureBlendMode(texture, SDL_BLENDMODE_BLEND);
            _textures.push_back(texture);
        }
        for (const Vertex& vertex : vertices)
            _vertices.push_back({{vertex.x, vertex.y}, {255, 255, 255, 255}, {vertex.u, vertex.v}});
        for (std::size_t first = 0; first < vertices.size(); first += 4)
            for (int corner : {0, 1, 2, 2, 1, 3}) _indices.push_back(corner + int(first));
        remember();
    }

    void frame(int) override {
        SDL_RenderClear(_renderer);
        for (const Run& run : _runs)
            SDL_RenderGeometry(_renderer, _textures[run.texture], &_vertices[run.first * 4], run.count * 4,
                               _indices.data(), run.count * 6);
        SDL_RenderPresent(_renderer);
        glFinish();
    }

private:
    SDL_Renderer* _renderer;
    std::vector<SDL_Texture*> _textures;
    std::vector<SDL_Vertex> _vertices;
    std::vector<int> _indices;
    std::vector<Run> _runs;
};

void compare(const std::string& name, const Screen& screen) {
    Scene scene(screen);
    scene.frame(0);
    scene.frame(0);
    std::vector<Run> runs = runsOf(screen);
    if (scene.draws() != int(runs.size()))
        fail(0, "the scene took " + std::to_string(scene.draws()) + " draws, not " +
                    std::to_string(runs.size()));
    std::vector<Vertex> vertices = scene.vertices(runs.back().first + runs.back().count);
    Bare bare(screen, vertices);
    Sdl sdl(screen, vertices);

    int frame = 0;
    auto draw = [&](Contestant& contestant) {
        return [&] {
            contestant.select();
            contestant.frame(++frame);
        };
    };
    bench::compare((name + " vs bare").c_str(), draw(scene), draw(bare), 20);
    bench::compare((name + " vs sdl").c_str(), draw(scene), draw(sdl), 20);
}

}  // namespace

int main() {
    setenv("LP_NUM_THREADS", "0", true);  // the software driver paints on this thread, which is less noisy
    mallopt(M_TRIM_THRESHOLD, 64 << 20);  // and keeps its memory, as in an app that has loaded its pictures
    compare("lobby", LOBBY);
    compare("table", TABLE);
}

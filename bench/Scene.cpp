// Measures the scene on a busy screen, where every picture and every text moves in every frame. It is compared with
// the same quads in plain OpenGL and in SDL's renderer. The target is small, because the driver's painting would hide
// all other costs.
#include <malloc.h>

#include "Bare.hpp"
#include "Compare.hpp"
#include "desktop/DesktopWindow.hpp"
#include "runtime/display/Fonts.hpp"
#include "runtime/display/Image.hpp"
#include "runtime/display/Stage.hpp"
#include "runtime/display/Text.hpp"
#include "runtime/file/File.hpp"

using namespace rt;
using namespace bench;

namespace {

constexpr std::string_view LETTERS = "0123456789";

// Describes a screen by numbers. The scene and its yardsticks both walk it through visit(), so
// they agree on the order of quads and textures.
struct Screen {
    int rows;  // each has its share of the images, followed by its share of the texts
    int images, textures, texts, letters;

    // The counters run on across rows, and comparing products spreads uneven counts without losing
    // any: 25 texts in 12 rows give 3 in the first row and 2 in each other. Neighbouring images
    // share a texture: with 300 images and 60 textures, images 0 to 4 use texture 0.
    template <class F, class G>
    void visit(F onImage, G onText) const {
        for (int row = 0, image = 0, text = 0; row < rows; ++row) {
            for (; image * rows < (row + 1) * images; ++image) onImage(image * textures / images);
            for (; text * rows < (row + 1) * texts; ++text) onText();
        }
    }
};
constexpr Screen LOBBY{12, 300, 60, 25, 10}, TABLE{50, 300, 50, 100, 7};

// Works out the draws a scene should need, by merging neighbouring quads with the same texture.
// Letters are one quad each and use the number after the last image texture. A lobby row has 5
// image textures and one stretch of texts, so LOBBY comes to 72 runs.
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

class Scene final : public Contestant {
public:
    // The window is made before the body starts, so remember() finds its context current.
    explicit Scene(const Screen& screen)
        : _window(make<DesktopWindow>(DesktopWindow::Look{"", {TARGET, TARGET}, true})) {
        remember();
        _stage = make<Stage>(*_window);
        _fonts.add("Verdana",
                   Font::ofOutlines(*file::read(Path("/usr/share/fonts/truetype/lato/Lato-Regular.ttf"))));
        std::vector<Texture> textures;
        for (int i = 0; i < screen.textures; ++i)
            textures.push_back(Texture::ofPixels([] { return picture(PICTURE); }));
        // Nodes are added in the order of visit(), which is the order that runsOf() counts on.
        screen.visit(
            [&](int texture) { add(make<Image>(textures[texture])); },
            [&] {
                add(make<Text>(Size{50, 10}, TextStyle{.size = 6}, LETTERS.substr(0, screen.letters)));
            });
        _stage->start();
    }

    // Another contestant may have drawn last, so the scene's own context has to be current again
    // before the stage closes.
    ~Scene() override {
        select();
        _stage->close();
    }

    void frame(int number) override {
        int index = 0;
        for (Node* node : _nodes) {
            // Every node moves by one unit per frame and wraps at 50. Node 8 in frame 1 is at (57
            // % 50, 105 % 50) = (7, 5).
            node->setPosition({double((index * 7 + number) % 50), double((index * 13 + number) % 50)});
            ++index;
        }
        _stage->frame(1_s / 60);
        glFinish();
    }

    int draws() const { return _stage->renderer().draws(); }

private:
    void add(Ref<Node> node) { _nodes.push_back(_stage->root().add(node).get()); }

    // Comes first so that it outlives the stage and the window.
    Loop _loop{Loop::Clock::byHand};
    Fonts _fonts;
    Ref<DesktopWindow> _window;
    Ref<Stage> _stage;
    std::vector<Node*> _nodes;
};

class Sdl final : public Contestant {
public:
    Sdl(const Screen& screen, const std::vector<Vertex>& vertices) : _runs(runsOf(screen)) {
        SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 16);  // SDL's default
        SDL_SetHint(SDL_HINT_RENDER_DRIVER, "opengles2");
        // Needed because SDL leaves batching off by default when a driver is chosen by name.
        SDL_SetHint(SDL_HINT_RENDER_BATCHING, "1");
        _renderer = SDL_CreateRenderer(open(), -1, SDL_RENDERER_ACCELERATED);
        check(_renderer);
        // These attributes are global and apply to windows made later. The next screen's scene and
        // Bare need version 3 again, after SDL's renderer has asked for version 2.
        SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 0);
        SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
        // Makes one texture more than the images need: the large one, under the number that
        // runsOf() gives to letters.
        for (int i = 0; i <= screen.textures; ++i) {
            Pixels pixels = picture(i == screen.textures ? 1024 : PICTURE);
            SDL_Texture* texture = SDL_CreateTexture(_renderer, SDL_PIXELFORMAT_ABGR8888,
                                                     SDL_TEXTUREACCESS_STATIC, pixels.width, pixels.height);
            // SDL_UpdateTexture() returns 0 on success, hence the negation. Its last argument is
            // the length of a row in bytes.
            check(texture && !SDL_UpdateTexture(texture, nullptr, pixels.bytes.data(), pixels.width * 4));
            SDL_SetTextureBlendMode(texture, SDL_BLENDMODE_BLEND);
            _textures.push_back(texture);
        }
        // Only position and texture coordinates are taken over. The colour is white for every
        // vertex.
        for (const Vertex& vertex : vertices)
            _vertices.push_back({{vertex.x, vertex.y}, {255, 255, 255, 255}, {vertex.u, vertex.v}});
        for (std::size_t first = 0; first < vertices.size(); first += 4)
            for (int corner : {0, 1, 2, 2, 1, 3}) _indices.push_back(corner + int(first));
        remember();
    }

    void frame(int) override {
        SDL_RenderClear(_renderer);
        // The vertex pointer already starts at the run's first quad, so the indices count from 0
        // in each run and the start of `_indices` serves them all.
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

// Checks that the scene drew what runsOf() predicts before timing anything, since a different
// number of draws or quads would make the comparison meaningless.
void compare(const std::string& name, const Screen& screen) {
    Scene scene(screen);
    scene.frame(0);
    scene.frame(0);
    std::vector<Run> runs = runsOf(screen);
    if (scene.draws() != int(runs.size()))
        fail(0, "the scene took " + std::to_string(scene.draws()) + " draws, not " +
                    std::to_string(runs.size()));
    // Read while the scene's context is still current. Building Bare and Sdl changes that.
    std::vector<Vertex> vertices = verticesOfFrame();
    // The end of the last run is the total number of quads, with four vertices each.
    if (int(vertices.size()) != 4 * (runs.back().first + runs.back().count))
        fail(0, "the scene has drawn " + std::to_string(vertices.size() / 4) + " quads");
    Bare bare(vertices, runs);
    Sdl sdl(screen, vertices);

    // All contestants share this counter, so the scene gets a new number, and thus new positions,
    // in each of its frames.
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
    // Free memory at the top of the heap goes back to the system only beyond 64 MiB.
    mallopt(M_TRIM_THRESHOLD, 64 << 20);  // keeps freed memory, as in an app that has loaded its pictures
    compare("lobby", LOBBY);
    compare("table", TABLE);
}

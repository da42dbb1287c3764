#include "runtime/display/Renderer.hpp"

#include <GLES3/gl3.h>

#include <cstddef>

#include "runtime/display/Stage.hpp"

namespace rt {

namespace {

constexpr std::size_t QUADS = 4096;  // at most, in one upload
constexpr int POOL_STEP = 64;        // pixels: a mask that grows seldom needs a new picture

constexpr const char* VERTEX_SHADER = R"(#version 300 es
uniform vec4 projection;
layout(location = 0) in vec2 position;
layout(location = 1) in vec2 coordinates;
layout(location = 2) in vec4 colour;
out highp vec2 at;
out lowp vec4 tint;
void main() {
    at = coordinates;
    tint = colour;
    gl_Position = vec4(position * projection.xy + projection.zw, 0, 1);
})";

constexpr const char* PLAIN = R"(#version 300 es
uniform lowp sampler2D picture;
in highp vec2 at;
in lowp vec4 tint;
out lowp vec4 result;
void main() {
    result = texture(picture, at) * tint;
})";

// The matrix works on plain colours.
constexpr const char* COLOURS = R"(#version 300 es
precision mediump float;
uniform lowp sampler2D picture;
uniform vec4 values[5];
in highp vec2 at;
in lowp vec4 tint;
out lowp vec4 result;
void main() {
    vec4 c = texture(picture, at) * tint;
    if (c.a > 0.0) c.rgb /= c.a;
    c = clamp(values[0] * c.r + values[1] * c.g + values[2] * c.b + values[3] * c.a + values[4], 0.0, 1.0);
    result = vec4(c.rgb * c.a, c.a);
})";

// Along one line: values[0] is the step to the next pixel and how many there are on each side.
constexpr const char* BLUR = R"(#version 300 es
precision highp float;
uniform lowp sampler2D picture;
uniform vec4 values[5];
in vec2 at;
in lowp vec4 tint;
out lowp vec4 result;
void main() {
    vec2 next = values[0].xy / vec2(textureSize(picture, 0));
    vec4 sum = texture(picture, at);
    float weights = 1.0;
    for (float i = 1.0; i <= values[0].z; ++i) {
        float part = i / (values[0].z + 1.0);
        float weight = exp(-4.5 * part * part);
        sum += (texture(picture, at + next * i) + texture(picture, at - next * i)) * weight;
        weights += 2.0 * weight;
    }
    result = sum / weights * tint;
})";

constexpr const char* FRAGMENT_SHADERS[] = {PLAIN, COLOURS, BLUR};  // in the order of Look::Shader

struct BlendFactors {
    GLenum source, target;
};
constexpr BlendFactors BLENDS[] = {
    // in the order of Blend
    {GL_ONE, GL_ONE_MINUS_SRC_ALPHA},
    {GL_ZERO, GL_ONE_MINUS_SRC_ALPHA},
    {GL_ZERO, GL_SRC_ALPHA},
    {GL_ONE, GL_ZERO},
};

Renderer* s_renderer = nullptr;

unsigned compile(GLenum kind, const char* source) {
    unsigned shader = glCreateShader(kind);
    glShaderSource(shader, 1, &source, nullptr);
    glCompileShader(shader);
    return shader;
}

unsigned link(const char* fragmentShader) {
    unsigned program = glCreateProgram();
    for (unsigned shader :
         {compile(GL_VERTEX_SHADER, VERTEX_SHADER), compile(GL_FRAGMENT_SHADER, fragmentShader)}) {
        glAttachShader(program, shader);
        glDeleteShader(shader);
    }
    glLinkProgram(program);
    int isLinked;
    glGetProgramiv(program, GL_LINK_STATUS, &isLinked);
    if (isLinked) return program;
    char why[500] = "";
    glGetProgramInfoLog(program, sizeof why, nullptr, why);
    fail(0, std::string("the GPU refuses a shader: ") + why);
}

void addAttribute(unsigned index, int count, GLenum type, std::size_t offset) {
    glEnableVertexAttribArray(index);
    glVertexAttribPointer(index, count, type, type == GL_UNSIGNED_BYTE, sizeof(Vertex),
                          reinterpret_cast<void*>(offset));
}

Rect wholePixels(const Rect& area) {  // the nearest, so that areas side by side stay so
    double left = std::round(area.x), top = std::round(area.y);
    return {left, top, std::round(area.right()) - left, std::round(area.bottom()) - top};
}

}  // namespace

Blend blendNamed(std::string_view name) {
    constexpr std::pair<std::string_view, Blend> NAMES[] = {
        {"normal", Blend::normal}, {"erase", Blend::erase}, {"maskinverted", Blend::erase},
        {"mask", Blend::mask},     {"none", Blend::none},
    };
    for (auto& [known, blend] : NAMES)
        if (known == name) return blend;
    fail(0, "unknown blend mode " + std::string(name));
}

Renderer::Renderer() : _vertices(QUADS * 4), _clips{{}}, _targets(1) {
    _next = _vertices.data();
    _end = _next + _vertices.size();
    for (std::size_t i = 0; i < _programs.size(); ++i) {
        unsigned id = link(FRAGMENT_SHADERS[i]);
        _programs[i] = {id, glGetUniformLocation(id, "projection"), glGetUniformLocation(id, "values")};
    }

    std::vector<std::uint16_t> indices;
    indices.reserve(QUADS * 6);
    for (std::size_t quad = 0; quad < QUADS; ++quad)
        for (int corner : {0, 1, 2, 2, 1, 3}) indices.push_back(std::uint16_t(quad * 4 + corner));
    glGenVertexArrays(1, &_arrays);
    glGenBuffers(2, _buffers);
    glBindVertexArray(_arrays);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, _buffers[0]);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, indices.size() * sizeof indices[0], indices.data(), GL_STATIC_DRAW);
    glBindBuffer(GL_ARRAY_BUFFER, _buffers[1]);
    addAttribute(0, 2, GL_FLOAT, offsetof(Vertex, x));
    addAttribute(1, 2, GL_FLOAT, offsetof(Vertex, u));
    addAttribute(2, 4, GL_UNSIGNED_BYTE, offsetof(Vertex, colour));

    glGetIntegerv(GL_FRAMEBUFFER_BINDING, &_window);
    glGenFramebuffers(1, &_framebuffer);
    glEnable(GL_BLEND);
    glEnable(GL_SCISSOR_TEST);
    s_renderer = this;
}

Renderer::~Renderer() {
    s_renderer = nullptr;
    glDeleteFramebuffers(1, &_framebuffer);
    glDeleteBuffers(2, _buffers);
    glDeleteVertexArrays(1, &_arrays);
    for (const Program& program : _programs) glDeleteProgram(program.id);
}

void Renderer::finishDrawing() {
    if (s_renderer) s_renderer->flush();
}

// ---- What follows is drawn how and where

void Renderer::setLook(const Look& look) {
    _look = look;
    _texture = nullptr;
}

void Renderer::pushClip(const Rect& pixels) {
    _clips.push_back(visible().intersected(wholePixels(pixels)));
    _texture = nullptr;
}

void Renderer::popClip() {
    _clips.pop_back();
    _texture = nullptr;
}

void Renderer::pushTarget(TextureData& picture, const Rect& area) {
    open({&picture, picture.handle(), area, picture.width(), picture.height()});
}

void Renderer::popTarget(const TextureData& picture) {
    while (_targets.back().picture != &picture) popTarget();
    popTarget();
    Stage::redraw();
}

void Renderer::open(const Target& target) {
    flush();
    _targets.push_back(target);
    _targets.back().outerClips = _clips.size();
    _targets.back().outerLook = std::exchange(_look, {});
    _clips.push_back(target.area);
    bindTarget();
}

void Renderer::popTarget() {
    flush();
    _look = _targets.back().outerLook;
    _clips.resize(_targets.back().outerClips);
    _targets.pop_back();
    bindTarget();
}

void Renderer::bindTarget() {
    const Target& target = _targets.back();
    glBindFramebuffer(GL_FRAMEBUFFER, target.picture ? _framebuffer : _window);
    if (target.picture)
        glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, target.texture, 0);
    glViewport(0, 0, target.width, target.height);
}

void Renderer::clear(std::uint32_t colour) {
    flush();
    auto part = [&](int shift) { return float(colour >> shift & 0xFF) / 255; };
    glClearColor(part(0), part(8), part(16), part(24));
    glDisable(GL_SCISSOR_TEST);
    glClear(GL_COLOR_BUFFER_BIT);
    glEnable(GL_SCISSOR_TEST);
}

// ---- Layers

void Renderer::pushLayer(const Rect& wanted, double resolution) {
    const double left = std::floor(wanted.x), top = std::floor(wanted.y);
    const Rect area{left, top, std::ceil(wanted.right()) - left, std::ceil(wanted.bottom()) - top};
    auto pixels = [&](double length) { return std::max(int(std::ceil(length * resolution)), 1); };
    const int width = pixels(area.width), height = pixels(area.height);
    std::size_t pooled = takePooled((width + POOL_STEP - 1) / POOL_STEP * POOL_STEP,
                                    (height + POOL_STEP - 1) / POOL_STEP * POOL_STEP);
    TextureData& picture = *_pool[pooled].picture;
    open({&picture, picture.handle(), area, width, height});
    _targets.back().pooled = pooled;
    clear();
}

std::size_t Renderer::takePooled(int width, int height) {
    auto found = std::find_if(_pool.begin(), _pool.end(), [&](const Pooled& pooled) {
        return !pooled.isTaken && pooled.picture->width() == width && pooled.picture->height() == height;
    });
    if (found == _pool.end()) {
        Inside app(nullptr);
        found = _pool.insert(found, {make<TextureData>(width, height)});
    }
    found->isTaken = found->wasUsed = true;
    return std::size_t(found - _pool.begin());
}

Renderer::Layer Renderer::popLayer() {
    const Target& target = _targets.back();
    Layer layer{target.pooled, target.area, target.width, target.height};
    popTarget();
    return layer;
}

void Renderer::draw(const Layer& layer) {
    Pooled& pooled = _pool[layer.picture];
    TextureData& picture = *pooled.picture;
    Rect part{0, 0, double(layer.width) / picture.width(), double(layer.height) / picture.height()};
    draw(picture, {}, layer.area, part, evenColours(0xFFFFFF, 1));
    pooled.isTaken = false;
}

// ---- Drawing

void Renderer::beginFrame(Size pixels, std::uint32_t clearColour) {
    _waiting.clear();  // nothing of a frame that failed half-way
    _pages.makeRoom();
    _next = _vertices.data();
    _texture = nullptr;
    _look = {};
    _draws = 0;
    Rect area{0, 0, pixels.width, pixels.height};
    _clips.assign(1, area);
    _targets.assign(1, {nullptr, 0, area, int(pixels.width), int(pixels.height)});
    bindTarget();
    clear(clearColour);
}

void Renderer::endFrame() {
    flush();
    _drawsOfLastFrame = _draws;
    std::erase_if(_pool, [](const Pooled& pooled) { return !pooled.wasUsed; });
    for (Pooled& pooled : _pool) pooled.isTaken = pooled.wasUsed = false;
}

void Renderer::draw(TextureData& picture, const Matrix& matrix, const Rect& area, const Rect& coordinates,
                    const Colours& colours) {
    const Point start = matrix * Point{area.x, area.y};
    const double acrossX = matrix.a * area.width, acrossY = matrix.b * area.width;
    const double downX = matrix.c * area.height, downY = matrix.d * area.height;
    const Rect& shown = visible();
    if (start.x + std::min(acrossX, 0.) + std::min(downX, 0.) >= shown.right()) return;
    if (start.x + std::max(acrossX, 0.) + std::max(downX, 0.) <= shown.x) return;
    if (start.y + std::min(acrossY, 0.) + std::min(downY, 0.) >= shown.bottom()) return;
    if (start.y + std::max(acrossY, 0.) + std::max(downY, 0.) <= shown.y) return;

    const float x = float(start.x), y = float(start.y);
    const float rightX = float(start.x + acrossX), rightY = float(start.y + acrossY);
    const float left = float(coordinates.x), top = float(coordinates.y);
    const float right = float(coordinates.right()), bottom = float(coordinates.bottom());
    Vertex* corner = quad(picture);
    corner[0] = {x, y, left, top, colours[0]};
    corner[1] = {rightX, rightY, right, top, colours[1]};
    corner[2] = {float(start.x + downX), float(start.y + downY), left, bottom, colours[2]};
    corner[3] = {float(start.x + acrossX + downX), float(start.y + acrossY + downY), right, bottom,
                 colours[3]};
}

void Renderer::beginDraw(TextureData& texture) {
    unsigned handle = texture.handle();  // which may draw, to fill it
    if (_next == _end) flush();
    Draw draw{handle, std::size_t(_next - _vertices.data()) / 4, visible(), _look};
    const Draw* last = _waiting.empty() ? nullptr : &_waiting.back();
    if (!last || last->texture != handle || last->clip != draw.clip || last->look != draw.look)
        _waiting.push_back(draw);
    _texture = &texture;
}

void Renderer::flush() {
    _texture = nullptr;
    if (_waiting.empty()) return;
    const std::size_t count = std::size_t(std::exchange(_next, _vertices.data()) - _vertices.data()) / 4;
    glBufferData(GL_ARRAY_BUFFER, count * 4 * sizeof(Vertex), _vertices.data(), GL_STREAM_DRAW);
    const Draw* previous = nullptr;
    for (std::size_t i = 0; i < _waiting.size(); ++i) {
        const Draw& draw = _waiting[i];
        std::size_t end = i + 1 < _waiting.size() ? _waiting[i + 1].first : count;
        if (!draw.texture || draw.clip.empty() || draw.first == end) continue;
        apply(draw, std::exchange(previous, &draw));
        glDrawRangeElements(GL_TRIANGLES, GLuint(draw.first * 4), GLuint(end * 4 - 1),
                            GLsizei((end - draw.first) * 6), GL_UNSIGNED_SHORT,
                            reinterpret_cast<void*>(draw.first * 6 * sizeof(std::uint16_t)));
        ++_draws;
    }
    _waiting.clear();
}

// Tells the GPU what differs from the previous draw; without one, everything.
void Renderer::apply(const Draw& draw, const Draw* previous) {
    const Look& look = draw.look;
    if (!previous || previous->texture != draw.texture) glBindTexture(GL_TEXTURE_2D, draw.texture);
    if (!previous || previous->clip != draw.clip) setScissor(draw.clip);
    if (!previous || previous->look.blend != look.blend)
        glBlendFunc(BLENDS[int(look.blend)].source, BLENDS[int(look.blend)].target);

    const Program& program = _programs[int(look.shader)];
    const bool isNewShader = !previous || previous->look.shader != look.shader;
    if (isNewShader) {
        const Target& target = _targets.back();
        const Rect& area = target.area;
        float x = float(2 / area.width), y = float(2 / area.height);
        if (!target.picture) y = -y;  // the window's rows are counted from below
        glUseProgram(program.id);
        glUniform4f(program.projection, x, y, float(-1 - area.x * x),
                    float((target.picture ? -1 : 1) - area.y * y));
    }
    if (look.shader != Look::Shader::plain && (isNewShader || previous->look.values != look.values))
        glUniform4fv(program.values, 5, look.values.data());
}

void Renderer::setScissor(const Rect& area) {
    const Target& target = _targets.back();
    double x = area.x - target.area.x;
    double y = target.picture ? area.y - target.area.y : target.area.bottom() - area.bottom();
    double across = target.width / target.area.width, down = target.height / target.area.height;
    auto pixels = [](double length) { return int(std::lround(length)); };
    glScissor(pixels(x * across), pixels(y * down), pixels(area.width * across), pixels(area.height * down));
}

}  // namespace rt

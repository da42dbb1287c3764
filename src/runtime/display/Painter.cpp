#include "runtime/display/Painter.hpp"

#include <GLES3/gl3.h>

#include <cstddef>
#include <cstring>

namespace rt {

namespace {

constexpr std::size_t QUADS = 4096;  // the most in one draw call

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

// The matrix is for colours that are not multiplied by alpha, so the shader converts them before and after.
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

// Blurs in one direction. values[0] contains the step to the next pixel, and the number of steps to each side.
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

// Lets the vertex arrays begin at this quad.
void readFrom(std::size_t quad) {
    auto read = [&](unsigned index, int count, GLenum type, std::size_t offset) {
        glVertexAttribPointer(index, count, type, type == GL_UNSIGNED_BYTE, sizeof(Vertex),
                              reinterpret_cast<void*>(quad * 4 * sizeof(Vertex) + offset));
    };
    read(0, 2, GL_FLOAT, offsetof(Vertex, x));
    read(1, 2, GL_FLOAT, offsetof(Vertex, u));
    read(2, 4, GL_UNSIGNED_BYTE, offsetof(Vertex, colour));
}

void setScissor(const Target& target, const Rect& area) {
    double x = area.x - target.area.x;
    double y = target.picture ? area.y - target.area.y : target.area.bottom() - area.bottom();
    double across = target.width / target.area.width, down = target.height / target.area.height;
    auto pixels = [](double length) { return int(std::lround(length)); };
    glScissor(pixels(x * across), pixels(y * down), pixels(area.width * across), pixels(area.height * down));
}

Rect boundsOf(const Vertex* corners) {
    auto [left, right] = std::minmax({corners[0].x, corners[1].x, corners[2].x, corners[3].x});
    auto [top, bottom] = std::minmax({corners[0].y, corners[1].y, corners[2].y, corners[3].y});
    return {left, top, right - left, bottom - top};
}

template <std::size_t SIZE>
std::uint64_t sumOf(const void* bytes, std::uint64_t sum) {
    std::uint64_t words[SIZE / sizeof sum];
    std::memcpy(words, bytes, sizeof words);
    for (std::uint64_t word : words) sum = Changes::sum(sum, word);
    return sum;
}

std::uint64_t sumOf(const Drawing::Draw& draw) {
    std::uint64_t sum = sumOf<sizeof draw.clip>(&draw.clip, draw.texture->version());
    sum = Changes::sum(sum, std::uint64_t(draw.look.blend) << 8 | std::uint64_t(draw.look.shader));
    return draw.look.shader == Look::Shader::plain ? sum
                                                   : sumOf<sizeof draw.look.values>(&draw.look.values, sum);
}

// The index of the last draw that hides everything before it in this area, or 0.
std::size_t firstSeen(const Drawing& drawing, const Rect& area) {
    for (std::size_t i = drawing.draws.size(); i-- > 1;) {
        const Rect& hidden = drawing.draws[i].hidden;
        if (!hidden.empty() && hidden.intersected(area) == area) return i;
    }
    return 0;
}

}  // namespace

Painter::Painter() {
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
    for (unsigned attribute : {0, 1, 2}) glEnableVertexAttribArray(attribute);
    readFrom(0);

    glGetIntegerv(GL_FRAMEBUFFER_BINDING, &_window);
    glGenFramebuffers(1, &_framebuffer);
    glEnable(GL_BLEND);
    glEnable(GL_SCISSOR_TEST);
}

Painter::~Painter() {
    glDeleteFramebuffers(1, &_framebuffer);
    glDeleteBuffers(2, _buffers);
    glDeleteVertexArrays(1, &_arrays);
    for (const Program& program : _programs) glDeleteProgram(program.id);
}

// ---- Frames

bool Painter::show(Drawing& frame, int age) {
    const Rect& screen = frame.passes.front().target.area;
    if (_changes.begin({screen.width, screen.height})) watch(frame);
    const std::vector<Rect>& areas = _changes.end(age);
    if (areas.empty()) return false;
    _draws = 0;
    upload(frame);
    const bool isWhole = areas.front() == screen;
    for (const Rect& area : areas) paint(frame, isWhole ? nullptr : &area);
    bind(frame.passes.front().target);
    return true;
}

// Tells _changes what is drawn where. The content of a layer counts where the layer itself is drawn.
void Painter::watch(Drawing& frame) {
    std::uint64_t layer = 0;
    for (const Drawing::Pass& pass : frame.passes) {
        const bool isLayer = pass.target.picture;
        if (pass.clear && !isLayer) _changes.add(pass.target.area, *pass.clear);
        for (std::size_t i = pass.first; i < frame.endOf(pass); ++i) {
            Drawing::Draw& draw = frame.draws[i];
            const std::uint64_t how = sumOf(draw);
            for (std::size_t quad = draw.first; quad < frame.endOf(draw); ++quad) {
                const Vertex* corners = &frame.vertices[quad * 4];
                const std::uint64_t sum = sumOf<4 * sizeof(Vertex)>(corners, how);
                if (isLayer) {
                    layer = Changes::sum(layer, sum);
                    continue;
                }
                const Rect area = boundsOf(corners).intersected(draw.clip);
                if (area.empty()) continue;
                _changes.add(area, Changes::sum(sum, std::exchange(layer, 0)));
                draw.area = draw.area.empty() ? area : draw.area.united(area);
            }
        }
    }
}

// ---- Painting

void Painter::paint(const Drawing& drawing) {
    upload(drawing);
    paint(drawing, nullptr);
}

void Painter::upload(const Drawing& drawing) {
    glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(drawing.quads * 4 * sizeof(Vertex)), drawing.vertices.data(),
                 GL_STREAM_DRAW);
}

// Paints everything, or only what is visible in a part of the screen.
void Painter::paint(const Drawing& drawing, const Rect* part) {
    const std::size_t seen = firstSeen(drawing, part ? *part : drawing.passes.front().target.area);
    for (const Drawing::Pass& pass : drawing.passes) {
        const std::size_t end = drawing.endOf(pass);
        const bool isOnScreen = !pass.target.picture;
        if (pass.first == end && !pass.clear) continue;
        if (seen && end <= seen) continue;
        if (part && !isOnScreen && pass.target.onScreen.intersected(*part).empty()) continue;

        bind(pass.target);
        // Clearing only a part is slow in some drivers, so skip it when a draw hides the cleared area.
        const bool isHidden = part && seen > pass.first;
        if (pass.clear && !isHidden)
            clear(pass.target, *pass.clear, part && isOnScreen ? *part : pass.target.area);
        State known;
        for (std::size_t i = std::max(pass.first, seen); i < end; ++i) {
            const Drawing::Draw& draw = drawing.draws[i];
            State next{draw.texture->handle(), draw.clip, &draw.look};
            if (part && isOnScreen) {
                if (draw.area.intersected(*part).empty()) continue;
                next.clip = draw.clip.intersected(*part);
            }
            if (!next.texture || next.clip.empty() || draw.first == drawing.endOf(draw)) continue;
            apply(next, known, pass.target);
            known = next;
            paintQuads(draw.first, drawing.endOf(draw));
        }
    }
}

void Painter::bind(const Target& target) {
    glBindFramebuffer(GL_FRAMEBUFFER, target.picture ? _framebuffer : GLuint(_window));
    if (target.picture)
        glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, target.texture, 0);
    glViewport(0, 0, target.width, target.height);
}

void Painter::clear(const Target& target, std::uint32_t colour, const Rect& area) {
    auto part = [&](int shift) { return float(colour >> shift & 0xFF) / 255; };
    glClearColor(part(0), part(8), part(16), part(24));
    if (target.picture)  // all of it, because smoothing reads pixels beyond the area
        glScissor(0, 0, target.picture->width(), target.picture->height());
    else
        setScissor(target, area);
    glClear(GL_COLOR_BUFFER_BIT);
}

// Sends the settings of a draw to the GPU: those that differ from the previous draw, or all for the first one.
void Painter::apply(const State& next, const State& known, const Target& target) {
    const Look &look = *next.look, *former = known.look;
    if (!former || known.texture != next.texture) glBindTexture(GL_TEXTURE_2D, next.texture);
    if (!former || known.clip != next.clip) setScissor(target, next.clip);
    if (!former || former->blend != look.blend)
        glBlendFunc(BLENDS[int(look.blend)].source, BLENDS[int(look.blend)].target);

    const Program& program = _programs[std::size_t(look.shader)];
    const bool isNewShader = !former || former->shader != look.shader;
    if (isNewShader) {
        const Rect& area = target.area;
        float x = float(2 / area.width), y = float(2 / area.height);
        if (!target.picture) y = -y;  // the window's rows are counted from below
        glUseProgram(program.id);
        glUniform4f(program.projection, x, y, float(-1 - area.x * x),
                    float((target.picture ? -1 : 1) - area.y * y));
    }
    if (look.shader != Look::Shader::plain && (isNewShader || former->values != look.values))
        glUniform4fv(program.values, 5, look.values.data());
}

void Painter::paintQuads(std::size_t first, std::size_t end) {
    while (first < end) {
        const std::size_t origin = first / QUADS * QUADS, last = std::min(end, origin + QUADS);
        if (std::exchange(_origin, origin) != origin) readFrom(origin);
        glDrawRangeElements(GL_TRIANGLES, GLuint((first - origin) * 4), GLuint((last - origin) * 4 - 1),
                            GLsizei((last - first) * 6), GL_UNSIGNED_SHORT,
                            reinterpret_cast<void*>((first - origin) * 6 * sizeof(std::uint16_t)));
        ++_draws;
        first = last;
    }
}

}  // namespace rt

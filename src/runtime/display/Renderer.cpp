/*
 * Records quads as vertices, draws and passes, and gives them to the painter. Drawing 0 is the
 * frame, from beginFrame() to endFrame(); each picture opened by pushTarget() records into the
 * next drawing, which is painted when it closes. Layers stay in the current drawing as passes with
 * a pooled picture as their target. _next and _end point into the vertices of the current drawing,
 * and setting _texture to null sends the next quad through beginDraw(), which decides whether a
 * new draw is needed. Targets and clips are stacks, so they must be closed in reverse order.
 */
#include "runtime/display/Renderer.hpp"

#include "runtime/display/Stage.hpp"

namespace rt {

namespace {

constexpr std::size_t QUADS_AT_FIRST = 1024;
// Sizes of layers are rounded up to this many pixels, so that a growing mask seldom needs a new picture.
constexpr int POOL_STEP = 64;

Renderer* s_renderer = nullptr;

Rect wholePixels(const Rect& area) {  // rounded, so that adjacent areas stay adjacent
    // Rounds the edges and not the size: areas from 0 to 10.4 and from 10.4 to 20 become 0 to 10
    // and 10 to 20, without a gap.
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

// Starts with one clip and one target, so that visible() and _targets.back() have something to
// return before the first frame.
Renderer::Renderer() : _clips{{}}, _targets(1) {
    beginDrawing(0);
    s_renderer = this;
}

Renderer::~Renderer() {
    s_renderer = nullptr;
}

// ---- The look, clip and target of what is drawn next

void Renderer::setLook(const Look& look) {
    _look = look;
    // Quads can no longer be appended unchecked. If the look turns out to be the same after all,
    // beginDraw() still joins them.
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

void Renderer::finishDrawing() {
    // The frame itself, drawing 0, is not painted here.
    if (s_renderer && s_renderer->_drawing > 0) s_renderer->paint();
}

void Renderer::pushTarget(TextureData& picture, const Rect& area) {
    const unsigned texture = picture.handle();  // comes first, since it may draw to fill the picture
    // Must be noted before beginDrawing() moves _next to other vertices; popTarget() continues
    // from this count.
    _drawings[_drawing].quads = countQuads();
    beginDrawing(_drawing + 1);
    open({&picture, texture, area, picture.width(), picture.height()});
}

void Renderer::popTarget(TextureData& picture) {
    while (_targets.back().target.picture != &picture) popTarget();
    // Has to happen while the picture is still the current target, as the pass that paint() opens
    // afterwards refers to it.
    paint();
    popTarget();
    // The outer drawing continues in the pass it was in. Its vertices are untouched, since the
    // picture had its own.
    Drawing& outer = _drawings[--_drawing];
    _next = &outer.vertices[outer.quads * 4];
    _end = outer.vertices.data() + outer.vertices.size();
    picture.changed();
}

void Renderer::beginDrawing(std::size_t number) {
    _drawing = number;
    // Drawings are kept for reuse, with vertices as large as they have grown. A number may be at
    // most one beyond the existing ones.
    if (number == _drawings.size()) _drawings.emplace_back().vertices.resize(QUADS_AT_FIRST * 4);
    Drawing& drawing = _drawings[number];
    drawing.draws.clear();
    drawing.passes.clear();
    _next = drawing.vertices.data();
    _end = _next + drawing.vertices.size();
    _texture = nullptr;
}

void Renderer::paint() {
    _drawings[_drawing].quads = countQuads();
    _painter.paint(_drawings[_drawing]);
    // Recording starts again for the same target. The new pass doesn't clear, so what has just
    // been painted stays, and beginDraw() finds the open pass it relies on.
    beginDrawing(_drawing);
    beginPass();
}

void Renderer::open(const Target& target, std::size_t pooled) {
    // Remembers the number of clips before adding its own and puts the current look aside. The
    // content starts with the default look and the whole area, whatever was set outside.
    _targets.push_back({target, _clips.size(), std::exchange(_look, {}), pooled});
    _clips.push_back(target.area);
    beginPass();
}

void Renderer::popTarget() {
    _look = _targets.back().look;
    _clips.resize(_targets.back().clips);
    _targets.pop_back();
    beginPass();
}

void Renderer::clear(std::uint32_t colour) {
    beginPass(colour);
}

void Renderer::beginPass(std::optional<std::uint32_t> clear) {
    Drawing& drawing = _drawings[_drawing];
    // The pass begins at the current number of draws. Even without a change of target, clearing
    // takes a new pass, because the colour belongs to the pass.
    drawing.passes.push_back({_targets.back().target, drawing.draws.size(), clear});
    _texture = nullptr;
}

// ---- Layers

void Renderer::pushLayer(const Rect& wanted, double resolution) {
    const double left = std::floor(wanted.x), top = std::floor(wanted.y);
    // Rounded outwards, so that nothing is cut off: 10.3 to 20.2 becomes 10 to 21. At a resolution
    // of 0.5, these 11 units take 6 pixels.
    const Rect area{left, top, std::ceil(wanted.right()) - left, std::ceil(wanted.bottom()) - top};
    const Target& outer = _targets.back().target;
    auto pixels = [&](double length) { return std::max(int(std::ceil(length * resolution)), 1); };
    const int width = pixels(area.width), height = pixels(area.height);
    // Rounds up to a multiple of 64: 100 becomes 163 / 64 * 64 = 128.
    std::size_t pooled = takePooled((width + POOL_STEP - 1) / POOL_STEP * POOL_STEP,
                                    (height + POOL_STEP - 1) / POOL_STEP * POOL_STEP);
    TextureData& picture = *_pool[pooled].picture;
    // A layer inside another one reaches the screen through the outer one, so it takes over the
    // place of that.
    open({&picture, picture.handle(), area, width, height, outer.picture ? outer.onScreen : area}, pooled);
    // A picture from the pool can still show an earlier layer.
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
    // An index stays valid when the pool grows while layers are open; a pointer to the entry would
    // not.
    return std::size_t(found - _pool.begin());
}

Renderer::Layer Renderer::popLayer() {
    const Target& target = _targets.back().target;
    // Copied before popTarget() removes the entry that `target` refers to. The picture stays taken
    // until the layer is drawn.
    Layer layer{_targets.back().pooled, target.area, target.width, target.height};
    popTarget();
    return layer;
}

void Renderer::draw(const Layer& layer) {
    Pooled& pooled = _pool[layer.picture];
    TextureData& picture = *pooled.picture;
    // The layer fills only the top left of its picture: 100 of 128 pixels end at 0.78125.
    Rect part{0, 0, double(layer.width) / picture.width(), double(layer.height) / picture.height()};
    draw(picture, {}, layer.area, part, evenColours(0xFFFFFF, 1));
    // Free again although it isn't painted yet: a later layer that takes it starts with a pass of
    // its own, after the one that has just used the picture.
    pooled.isTaken = false;
}

// ---- Drawing

void Renderer::beginFrame(Size pixels, std::uint32_t clearColour) {
    _pages.makeRoom();
    const Rect area{0, 0, pixels.width, pixels.height};
    // Look, clips and targets are reset completely, so that nothing left open by a failed frame
    // carries over.
    _look = {};
    _clips.assign(1, area);
    _targets.assign(1, {{nullptr, 0, area, int(pixels.width), int(pixels.height)}});
    beginDrawing(0);  // drops the rest of a frame that has failed
    clear(clearColour);
}

bool Renderer::endFrame(int age) {
    _drawings[0].quads = countQuads();
    const bool isNew = _painter.show(_drawings[0], age);
    // Pictures that no layer took since the last frame ended are given up. This shifts the
    // indices, so a Layer must not be kept beyond its frame.
    std::erase_if(_pool, [](const Pooled& pooled) { return !pooled.wasUsed; });
    for (Pooled& pooled : _pool) pooled.isTaken = pooled.wasUsed = false;
    return isNew;
}

void Renderer::draw(TextureData& picture, const Matrix& matrix, const Rect& area, const Rect& coordinates,
                    const Colours& colours) {
    // The corners are the start plus the edges across and down. Adding just the negative or
    // positive edges gives the bounds, also for turned areas: start 50, across -30 and down 10
    // span 20 to 60. Quads entirely outside the clip are not recorded.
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

    // Only an opaque picture, drawn straight to the screen with the default look, can hide what
    // lies below. Upright and solid are needed too, as a turned quad doesn't fill its bounds and a
    // translucent one lets the background through.
    if (!picture.isOpaque() || _targets.size() > 1 || _look != Look()) return;
    const bool isUpright = matrix.b == 0 && matrix.c == 0;
    const bool isSolid =
        std::all_of(colours.begin(), colours.end(), [](auto colour) { return colour >> 24 == 255; });
    if (isUpright && isSolid) hide({start.x, start.y, acrossX, downY});
}

// Notes that the last draw hides everything before it in this area. Only the largest such area of a draw is kept.
void Renderer::hide(const Rect& area) {
    // Rounded inwards, since pixels covered in part don't hide anything: 10.3 to 20.8 becomes 11
    // to 20.
    const double left = std::ceil(area.x), top = std::ceil(area.y);
    const Rect whole{left, top, std::floor(area.right()) - left, std::floor(area.bottom()) - top};
    const Rect seen = whole.intersected(visible());
    Rect& hidden = _drawings[0].draws.back().hidden;
    if (seen.width * seen.height > hidden.width * hidden.height) hidden = seen;
}

void Renderer::beginDraw(TextureData& texture) {
    texture.handle();  // comes first, since it may draw to fill the picture
    Drawing& drawing = _drawings[_drawing];
    if (_next == _end) {
        // The vertices are full, so their number doubles. Resizing may move them, so both pointers
        // are set anew, with _next at the first new vertex.
        const std::size_t used = drawing.vertices.size();
        drawing.vertices.resize(used * 2);
        _next = &drawing.vertices[used];
        _end = drawing.vertices.data() + drawing.vertices.size();
    }
    // The last draw may belong to an earlier pass with another target, and must not be extended
    // then.
    const bool isFirst = drawing.draws.size() == drawing.passes.back().first;
    const Drawing::Draw* last = isFirst ? nullptr : &drawing.draws.back();
    // This is also reached when just the space ran out or a clip was set and removed again; the
    // quads then still join the last draw.
    if (!last || last->texture != &texture || last->clip != visible() || last->look != _look)
        drawing.draws.push_back({&texture, countQuads(), visible(), _look});
    _texture = &texture;
}

}  // namespace rt

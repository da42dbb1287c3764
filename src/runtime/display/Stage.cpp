/*
 * Connects a window with the two node trees, the touches and the renderer, and decides when a
 * frame is needed. The loop asks isWaiting() and calls frame(), which delivers touches, dispatches
 * sigFrame and draws if redraw() has been called since the last drawing. While the stage is
 * stopped, only the top tree is drawn. After a lost GPU context, the renderer is built anew and
 * the textures are restored.
 */
#include "runtime/display/Stage.hpp"

#include <GLES3/gl3.h>

#include "runtime/app/Window.hpp"
#include "runtime/display/Renderer.hpp"

namespace rt {

namespace {

Stage* s_stage = nullptr;
// Begins as true, so that the first frame is drawn. It is static because redraw() needs no stage.
bool s_isOutOfDate = true;

Touch::Phase phaseOf(Pointer::Phase phase) {
    switch (phase) {
        case Pointer::Phase::hover: return Touch::Phase::hover;
        case Pointer::Phase::down: return Touch::Phase::began;
        case Pointer::Phase::moved: return Touch::Phase::moved;
        case Pointer::Phase::up: return Touch::Phase::ended;
    }
    return Touch::Phase::hover;
}

}  // namespace

// Valid from the constructor until the end of onClose().
Stage& stage() {
    return *s_stage;
}

Stage::Stage(Window& window)
    : _window(window),
      _renderer(std::make_unique<Renderer>()),
      _root(make<Container>()),
      _top(make<Container>()),
      _touches(std::make_unique<Touches>(*_root, *_top)) {
    s_stage = this;
}

Stage::~Stage() = default;

void Stage::init() {
    _root->changeStage(true);
    _top->changeStage(true);
    _window.sigPointer.add(this, [this](const Pointer& pointer) {
        _touches->report(pointer.id, phaseOf(pointer.phase), pointer.position);
    });
    _window.sigFocusLost.add(this, [this] { _touches->cancelAll(); });
    _window.sigResized.add(this, [this] {
        _renderer->forgetFrames();
        redraw();
        sigResized.dispatch();
    });
    _window.sigExposed.add(this, [this] {
        _renderer->forgetFrames();
        redraw();
    });
    _window.sigContextLost.add(this, &Stage::loseContext);
    loop().show(this);
}

void Stage::onClose() {
    // Frames end first, and s_stage is cleared last, so that nodes can still use stage() while
    // they close.
    loop().show(nullptr);
    _root->close();
    _top->close();
    _renderer.reset();
    TextureData::loseAll();  // the GPU context ends with the window
    s_stage = nullptr;
}

Size Stage::size() const {
    return _window.size();
}

Rect Stage::keyboardRect() const {
    return _window.keyboardRect();
}

void Stage::start() {
    // A second start() must not move _started, which limits the time given to sigFrame.
    if (std::exchange(_running, true)) return;
    _started = loop().runMs();
    redraw();
    _renderer->forgetFrames();
}

void Stage::stop() {
    if (!std::exchange(_running, false)) return;
    redraw();
    _touches->cancelAll();
}

void Stage::setClearColour(std::uint32_t rgb) {
    _clearColour = rgb;
    redraw();
}

void Stage::redraw() {
    s_isOutOfDate = true;
}

bool Stage::isWaiting() const {
    return s_isOutOfDate || (_running && (!sigFrame.empty() || _touches->areWaiting()));
}

void Stage::frame(Ms elapsed) {
    // A listener may close the stage and drop the last reference to it. This one keeps it alive
    // until closed() has been asked.
    Ref<Stage> held(this);
    if (_running) {
        _touches->deliver();
        // After a pause of 5 seconds, a frame 10 ms after start() gets 10 ms and not the whole
        // pause.
        sigFrame.dispatchBy([](auto&& call) { loop().guarded(call); },
                            std::min(elapsed, loop().runMs() - _started));
    }
    // The flag is cleared before drawing, so a node that calls for a redraw while it is drawn gets
    // another frame.
    if (closed() || !std::exchange(s_isOutOfDate, false)) return;
    if (!_running && _top->children().empty()) return;
    loop().guarded([this] {
        if (draw()) _window.present();
    });
}

bool Stage::draw() {
    _renderer->beginFrame(size(), vertexColour(_clearColour, 1));
    if (_running) _root->render(*_renderer, {}, 1);
    _top->render(*_renderer, {}, 1);
    return _renderer->endFrame(_window.bufferAge());
}

Pixels Stage::picture() {
    _renderer->forgetFrames();
    draw();
    _renderer->forgetFrames();  // this drawing was not shown to the player
    Pixels pixels{int(size().width), int(size().height)};
    const std::size_t row = std::size_t(pixels.width) * 4;
    pixels.bytes.resize(row * pixels.height);
    glReadPixels(0, 0, pixels.width, pixels.height, GL_RGBA, GL_UNSIGNED_BYTE, pixels.bytes.data());
    // OpenGL gives the lowest row first, so the rows are swapped from both ends inwards. With an
    // odd height the middle one stays.
    for (int top = 0, bottom = pixels.height - 1; top < bottom; ++top, --bottom)
        std::swap_ranges(&pixels.bytes[top * row], &pixels.bytes[top * row] + row,
                         &pixels.bytes[bottom * row]);
    return pixels;
}

void Stage::loseContext() {
    // References from renderer() end here. The new renderer exists before the textures are
    // restored, and listeners of sigRestored find both ready.
    _renderer.reset();
    TextureData::loseAll();
    _renderer = std::make_unique<Renderer>();
    TextureData::restoreAll();
    redraw();
    sigRestored.dispatch();
}

}  // namespace rt

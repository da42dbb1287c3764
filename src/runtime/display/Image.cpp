/*
 * Draws tinted, tiled pictures or plain boxes, and plays sequences of pictures on top of that. A
 * clip subscribes to the stage's frame signal only while it plays and is on the stage. Each signal
 * adds to the elapsed time, which advance() turns into steps through the frames, and setFrame()
 * then hands the new picture to the image part. The direction in use is kept apart from the chosen
 * one, because yoyo changes it at the ends.
 */
#include "runtime/display/Image.hpp"

#include "runtime/display/Renderer.hpp"
#include "runtime/display/Stage.hpp"

namespace rt {

namespace {
constexpr Ms ROUNDING = 0.001_ms;  // an error of this size must not delay a frame
}

// ---- Image

Image::Image(Texture texture) : _texture(std::move(texture)) {
    setColour(0xFFFFFF);
}

Image::Image(Size box, std::uint32_t rgb) : _box(box), _isBox(true) {
    setColour(rgb);
}

void Image::setTexture(const Texture& texture) {
    // A box goes on even with an equal texture, because it has to turn into a picture.
    if (!_isBox && _texture == texture) return;
    _texture = texture;
    _isBox = false;
    changed();
}

void Image::setColour(std::uint32_t rgb) {
    _corners.fill({rgb, 1});
    _isEven = true;
    changed();
}

void Image::setCorner(Corner corner, std::uint32_t rgb, double alpha) {
    _corners[int(corner)] = {rgb, std::clamp(alpha, 0., 1.)};
    _isEven = false;
    changed();
}

void Image::setTiles(int columns, int rows) {
    // Negative counts become 0, which draws nothing and makes the bounds empty.
    change(_columns, std::max(columns, 0));
    change(_rows, std::max(rows, 0));
}

Rect Image::localBounds() const {
    const Size& size = _isBox ? _box : _texture.size();
    return {0, 0, size.width * _columns, size.height * _rows};
}

void Image::draw(Renderer& renderer, const Matrix& matrix, double alpha) {
    const Texture& texture = _isBox ? renderer.pages().white() : _texture;
    if (!texture.data()) return;
    const Size& size = _isBox ? _box : texture.size();
    // Tiles are placed at steps of the full size, while the quad covers just the texture's area
    // within each step.
    const Rect area = _isBox ? Rect{0, 0, _box.width, _box.height} : texture.area();
    const Rect& whole = texture.coordinates();
    // _part is a fraction of the texture's own coordinates. If these start at x = 0.5 with width
    // 0.25, a part with x = 0.5 and width 0.5 starts at 0.625 and is 0.125 wide.
    const Rect part{whole.x + _part.x * whole.width, whole.y + _part.y * whole.height,
                    _part.width * whole.width, _part.height * whole.height};
    Colours colours = evenColours(_corners[0].rgb, _corners[0].alpha * alpha);
    if (!_isEven)
        for (int i = 1; i < 4; ++i) colours[i] = vertexColour(_corners[i].rgb, _corners[i].alpha * alpha);

    for (int row = 0; row < _rows; ++row)
        for (int column = 0; column < _columns; ++column)
            renderer.draw(*texture.data(), matrix,
                          {area.x + column * size.width, area.y + row * size.height, area.width, area.height},
                          part, colours);
}

// ---- Clip

Clip::Clip(std::vector<Texture> frames, double framesPerSecond)
    : Image(frames.at(0)), _frames(std::move(frames)), _times(_frames.size()) {
    setFrameTime(framesPerSecond > 0 ? 1_s / framesPerSecond : 0_s);
}

void Clip::init() {
    sigAdded.add(this, &Clip::follow);
    sigRemoved.add(this, &Clip::follow);
}

// Listens to frames only while there is something to do.
void Clip::follow() {
    // Runs after each change of _playing or of the stage. The id in _listening prevents a second
    // subscription, and it is reset to 0 so that a later start can subscribe again.
    bool isMoving = _playing && onStage();
    if (isMoving && !_listening) _listening = stage().sigFrame.add(this, &Clip::advance);
    if (!isMoving) end(std::exchange(_listening, 0));
}

void Clip::play() {
    _playing = true;
    _elapsed = {};
    follow();
}

void Clip::pause() {
    _playing = false;
    follow();
}

void Clip::stop() {
    pause();
    setFrame(0);
}

void Clip::setYoyo(bool yoyo) {
    _yoyo = yoyo;
    // Yoyo may have left the clip running the other way, so the direction chosen with
    // setReversed() is restored.
    if (!yoyo) _backwards = _reversed;
}

void Clip::setReversed(bool reversed) {
    _reversed = _backwards = reversed;
    if (!_playing) setFrame(reversed ? _frames.size() - 1 : 0);
}

void Clip::setFrameTime(Ms time) {
    std::fill(_times.begin(), _times.end(), time);
}

void Clip::setFrameTime(std::size_t frame, Ms time) {
    _times.at(frame) = time;
}

void Clip::setFrame(std::size_t frame) {
    if (frame >= _frames.size()) return;
    _frame = frame;
    if (std::find(_keyFrames.begin(), _keyFrames.end(), frame) != _keyFrames.end())
        sigKeyFrame.dispatch(frame);
    setTexture(_frames[frame]);
}

void Clip::advance(Ms elapsed) {
    _elapsed += elapsed;
    const std::size_t last = _frames.size() - 1;
    std::size_t frame = _frame;
    bool isOver = false;
    // A frame time of 0 is never due, which makes the clip stand still and keeps the loop below
    // from running on without using up time.
    auto isDue = [&] { return _times[frame] > 0_ms && _elapsed + ROUNDING >= _times[frame]; };
    // Takes several steps after a long frame: with 100 ms per picture, 250 ms lead from frame 0 to
    // frame 2 and leave 50 ms. It stops at an end, where the mode decides what follows.
    while (isDue() && !isOver) {
        _elapsed -= _times[frame];
        isOver = frame == (_backwards ? 0 : last);
        if (!isOver) frame += _backwards ? -1 : 1;
    }
    if (!isOver) {
        if (frame != _frame) setFrame(frame);
        return;
    }

    // Drops whole frame times that are left over, so a long delay does not cause a burst of
    // rounds: 250 ms at 100 ms per picture become 50 ms. This must come before frame changes, as
    // it uses the end frame's time.
    if (isDue()) _elapsed = std::fmod(_elapsed / _times[frame], 1) * _times[frame];
    // Yoyo stays on the end picture for one more frame time and then turns round. A plain loop
    // jumps to the opposite end: with last = 3, frame 3 becomes 0, and 0 becomes 3 when running
    // backwards.
    if (_loop && _yoyo)
        _backwards = !_backwards;
    else if (_loop)
        frame = last - frame;
    else
        stop();
    setFrame(frame);
    sigFinished.dispatch();
}

}  // namespace rt

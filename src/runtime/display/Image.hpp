#pragma once
#include <array>
#include <cstdint>
#include <vector>

#include "runtime/display/Node.hpp"
#include "runtime/display/Texture.hpp"

namespace rt {

enum class Corner { topLeft, topRight, bottomLeft, bottomRight };

// A picture or a solid box. It can be tinted and repeated.
class Image : public Node {
public:
    explicit Image(Texture texture);
    explicit Image(Size box, std::uint32_t rgb = 0xFFFFFF);

    void setTexture(const Texture& texture);  // keeps the scale; the size is then that of the new picture
    const Texture& texture() const { return _texture; }

    void setColour(std::uint32_t rgb);  // tints all corners; white leaves the picture unchanged
    void setCorner(Corner corner, std::uint32_t rgb, double alpha = 1);
    std::uint32_t colour(Corner corner = Corner::topLeft) const { return _corners[int(corner)].rgb; }

    void setTiles(int columns, int rows);                           // repeats the whole picture
    void setCoordinates(const Rect& part) { change(_part, part); }  // {0, 0, 1, 1}: the whole picture
    Rect localBounds() const override;

protected:
    void draw(Renderer&, const Matrix&, double alpha) override;

private:
    struct Tint {
        std::uint32_t rgb;
        double alpha;
    };
    Texture _texture;
    Size _box;
    std::array<Tint, 4> _corners;
    Rect _part{0, 0, 1, 1};
    int _columns = 1, _rows = 1;
    bool _isBox = false, _isEven = true;
};

// An animation that shows one picture after the other. It only moves while it is on the stage. A new clip plays at
// once, in a loop.
class Clip : public Image {
public:
    explicit Clip(std::vector<Texture> frames, double framesPerSecond = 12);
    void init() override;

    void play();  // goes on from the current frame
    void pause();
    void stop();  // back to the first frame
    bool playing() const { return _playing; }

    void setLoop(bool loop) { _loop = loop; }
    bool loop() const { return _loop; }
    void setYoyo(bool yoyo);  // in a loop, changes the direction at each end
    bool yoyo() const { return _yoyo; }
    void setReversed(bool reversed);
    bool reversed() const { return _reversed; }

    void setFrameTime(Ms time);                     // for all frames; 0: stands still
    void setFrameTime(std::size_t frame, Ms time);  // for one frame
    void setFrame(std::size_t frame);               // ignored when there is no such frame
    std::size_t frame() const { return _frame; }

    // Nothing in the app or its games uses these yet. They tell when an animation reaches certain pictures.
    std::size_t frameCount() const { return _frames.size(); }
    void setKeyFrames(std::vector<std::size_t> frames) { _keyFrames = std::move(frames); }
    const std::vector<std::size_t>& keyFrames() const { return _keyFrames; }

    Signal<std::size_t> sigKeyFrame;  // before a key frame is shown, but not when it is skipped
    Signal<> sigFinished;             // the clip has reached an end, also in each round of a loop

private:
    void follow();
    void advance(Ms elapsed);

    std::vector<Texture> _frames;
    std::vector<Ms> _times;
    std::vector<std::size_t> _keyFrames;
    std::size_t _frame = 0;
    Ms _elapsed{};
    Id _listening = 0;
    bool _playing = true, _loop = true, _yoyo = false, _reversed = false, _backwards = false;
};

}  // namespace rt

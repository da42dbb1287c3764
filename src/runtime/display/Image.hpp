#pragma once
#include <array>
#include <cstdint>
#include <vector>

#include "runtime/display/Node.hpp"
#include "runtime/display/Texture.hpp"

namespace rt {

enum class Corner { topLeft, topRight, bottomLeft, bottomRight };

// A picture, or a solid box; tinted, tiled or repeated on request.
class Image : public Node {
public:
    explicit Image(Texture texture);
    explicit Image(Size box, std::uint32_t rgb = 0xFFFFFF);

    void setTexture(const Texture& texture);  // keeps the scale factors and takes the new picture's size
    const Texture& texture() const { return _texture; }

    void setColour(std::uint32_t rgb);  // of all corners; white leaves the picture unchanged
    void setCorner(Corner corner, std::uint32_t rgb, double alpha = 1);
    std::uint32_t colour(Corner corner = Corner::topLeft) const { return _corners[int(corner)].rgb; }

    void setTiles(int columns, int rows);                           // whole pictures side by side
    void setCoordinates(const Rect& part) { change(_part, part); }  // what it shows, in sizes of the picture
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

// Steps through pictures while it plays and is on the stage. Starts playing, in a loop.
class Clip : public Image {
public:
    explicit Clip(std::vector<Texture> frames, double framesPerSecond = 12);
    void init() override;

    void play();  // on from the frame shown
    void pause();
    void stop();  // back to the first frame
    bool playing() const { return _playing; }

    void setLoop(bool loop) { _loop = loop; }
    bool loop() const { return _loop; }
    void setYoyo(bool yoyo);  // in a loop: turns round at each end
    bool yoyo() const { return _yoyo; }
    void setReversed(bool reversed);
    bool reversed() const { return _reversed; }

    void setFrameTime(Ms time);                     // of all frames; 0: stands still
    void setFrameTime(std::size_t frame, Ms time);  // of one
    void setFrame(std::size_t frame);               // one that does not exist changes nothing
    std::size_t frame() const { return _frame; }

    // Nothing in the app or its games uses these yet. They tell when an animation reaches certain pictures.
    std::size_t frameCount() const { return _frames.size(); }
    void setKeyFrames(std::vector<std::size_t> frames) { _keyFrames = std::move(frames); }
    const std::vector<std::size_t>& keyFrames() const { return _keyFrames; }

    Signal<std::size_t> sigKeyFrame;  // before it shows; frames that are skipped do not report
    Signal<> sigFinished;             // an end was passed: also at each turn of a loop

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

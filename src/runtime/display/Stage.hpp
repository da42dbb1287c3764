#pragma once
#include <cstdint>
#include <memory>

#include "runtime/display/Texture.hpp"
#include "runtime/display/Touches.hpp"
#include "runtime/loop/Loop.hpp"

// The whole drawing area, in device pixels. Each frame delivers the touches, dispatches sigFrame, and then draws if
// anything has changed. An error in one listener is reported and doesn't stop the others.

namespace rt {

class Renderer;
class Window;

class Stage : public Object, public Loop::Screen {
public:
    explicit Stage(Window& window);
    ~Stage() override;
    void init() override;

    Container& root() { return *_root; }
    Container& top() { return *_top; }  // drawn above root(), also while the stage is stopped
    Size size() const;

    void start();
    void stop();  // root() is not drawn, sigFrame pauses, and all touches are cancelled
    bool running() const { return _running; }
    void setClearColour(std::uint32_t rgb);

    Touches& touches() { return *_touches; }  // they get the window's input
    Rect keyboardRect() const;                // empty when closed
    Pixels picture();                         // a screenshot, for tests and the tour
    void loseContext();                       // restores all pictures after the GPU has lost them
    Renderer& renderer() { return *_renderer; }
    Window& window() { return _window; }

    Signal<Ms> sigFrame;  // with the time since the last frame, without the time spent stopped
    Signal<> sigResized;
    Signal<> sigRestored;  // all pictures are back after the GPU had lost them

    // Lets the next frame be drawn. Nodes and pictures call this themselves when they change.
    static void redraw();

    bool isWaiting() const override;
    void frame(Ms elapsed) override;

protected:
    void onClose() override;

private:
    bool draw();

    Window& _window;
    std::unique_ptr<Renderer> _renderer;
    Ref<Container> _root, _top;
    std::unique_ptr<Touches> _touches;
    std::uint32_t _clearColour = 0;
    Ms _started{};
    bool _running = false;
};

Stage& stage();

}  // namespace rt

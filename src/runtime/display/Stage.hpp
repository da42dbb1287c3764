#pragma once
#include <cstdint>
#include <memory>

#include "runtime/display/Texture.hpp"
#include "runtime/display/Touches.hpp"
#include "runtime/loop/Loop.hpp"

// The whole drawing area, in device pixels. A frame hands out touches, then sigFrame, then draws if anything has
// changed; each listener is guarded by itself.

namespace rt {

class Renderer;
class Window;

class Stage : public Object, public Loop::Screen {
public:
    explicit Stage(Window& window);
    ~Stage() override;
    void init() override;

    Container& root() { return *_root; }
    Container& top() { return *_top; }  // drawn above the scene, also while that is stopped
    Size size() const;

    void start();  // clears and shows one blank frame first
    void stop();   // the scene is not drawn, its time stands still, pressed touches end as cancelled
    bool running() const { return _running; }
    void setClearColour(std::uint32_t rgb);

    Touches& touches() { return *_touches; }  // the window reports to them
    Rect keyboardRect() const;                // empty when closed
    Pixels picture();                         // what is shown, for tests and the tour
    void loseContext();                       // all pictures come back; tests play it
    Renderer& renderer() { return *_renderer; }
    Window& window() { return _window; }

    Signal<Ms> sigFrame;  // the time since the last one; leaves out the time spent stopped
    Signal<> sigResized;
    Signal<> sigRestored;  // the GPU had lost everything, and all pictures are back

    // What is shown is out of date. Nodes and pictures say so by themselves.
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

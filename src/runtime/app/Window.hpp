#pragma once
#include <memory>
#include <string>

#include "runtime/display/Geometry.hpp"
#include "runtime/signal/Signal.hpp"

// The drawing area that the system gives, with an OpenGL ES 3 context that is current from then on. What
// happens to it arrives through its signals as plain records, early in a turn; a test dispatches them itself.

namespace rt {

// A finger, or the mouse as finger 0, in pixels of the window.
struct Pointer {
    enum class Phase { hover, down, moved, up };
    int id = 0;
    Phase phase = Phase::hover;
    Point position;
};

enum class Key { enter, backspace, erase, left, right, home, end };

class Window : public Object {
public:
    struct Look {
        std::string title = {};
        Size size;
        bool offscreen = false;  // needs no display
    };
    explicit Window(const Look& look);  // throws when the system gives none
    ~Window() override;

    Size size() const;  // in pixels
    void present();     // shows what was drawn
    void minimise();

    enum class Cursor { arrow, hand };
    void setCursor(Cursor cursor);

    void startTextInput(const Rect& field);  // input methods open beside the field
    void stopTextInput();
    Rect keyboardRect() const { return _keyboard; }  // of the soft keyboard, empty while closed
    void setKeyboardRect(const Rect& rect);          // for whoever shows one

    Signal<Pointer> sigPointer;
    Signal<> sigFocusLost;             // releases may not be reported
    Signal<Key> sigKey;                // held keys repeat
    Signal<std::string> sigText;       // typed or pasted
    Signal<std::string> sigComposing;  // the unfinished text of an input method; empty when it is over
    Signal<> sigKeyboard;              // opened, moved or closed
    Signal<> sigResized;
    Signal<> sigContextLost;  // a new one is current, with nothing in it

private:
    struct Handles;
    std::unique_ptr<Handles> _handles;
    Rect _keyboard;
};

}  // namespace rt

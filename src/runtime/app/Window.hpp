#pragma once
#include <string>

#include "runtime/display/Geometry.hpp"
#include "runtime/signal/Signal.hpp"

// The window that the app draws in. Its OpenGL ES 3 context is current as long as it exists. Input and changes of the
// window arrive through its signals at the start of a turn. Tests dispatch these signals themselves.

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
    virtual Size size() const = 0;  // in pixels
    virtual void present() = 0;     // shows what has been drawn

    // How many frames ago the content of the buffer to draw in was shown. 0: its content is undefined.
    virtual int bufferAge() const = 0;

    enum class Cursor { arrow, hand };
    virtual void setCursor(Cursor cursor) = 0;

    virtual void startTextInput(const Rect& field) = 0;  // an input method opens beside `field`
    virtual void stopTextInput() = 0;
    Rect keyboardRect() const { return _keyboard; }  // of the on-screen keyboard; empty: closed
    void setKeyboardRect(const Rect& rect) {         // called by platforms that have one
        if (std::exchange(_keyboard, rect) != rect) sigKeyboard.dispatch();
    }

    Signal<Pointer> sigPointer;
    Signal<> sigFocusLost;             // the release of a finger or key may now go unreported
    Signal<Key> sigKey;                // held keys repeat
    Signal<std::string> sigText;       // typed or pasted
    Signal<std::string> sigComposing;  // the unfinished text of an input method; empty: none any more
    Signal<> sigKeyboard;              // opened, moved or closed
    Signal<> sigResized;
    Signal<> sigExposed;      // the content was lost and must be drawn again
    Signal<> sigContextLost;  // a new, empty OpenGL context is current

private:
    Rect _keyboard;
};

}  // namespace rt

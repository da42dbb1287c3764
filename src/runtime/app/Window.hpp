#pragma once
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
    virtual Size size() const = 0;  // in pixels
    virtual void present() = 0;     // shows what was drawn

    // The buffer to draw in still holds what was shown so many frames ago; 0: nobody knows.
    virtual int bufferAge() const = 0;

    enum class Cursor { arrow, hand };
    virtual void setCursor(Cursor cursor) = 0;

    virtual void startTextInput(const Rect& field) = 0;  // input methods open beside the field
    virtual void stopTextInput() = 0;
    Rect keyboardRect() const { return _keyboard; }  // of the soft keyboard, empty while closed
    void setKeyboardRect(const Rect& rect) {         // for whoever shows one
        if (std::exchange(_keyboard, rect) != rect) sigKeyboard.dispatch();
    }

    Signal<Pointer> sigPointer;
    Signal<> sigFocusLost;             // releases may not be reported
    Signal<Key> sigKey;                // held keys repeat
    Signal<std::string> sigText;       // typed or pasted
    Signal<std::string> sigComposing;  // the unfinished text of an input method; empty when it is over
    Signal<> sigKeyboard;              // opened, moved or closed
    Signal<> sigResized;
    Signal<> sigExposed;      // the system has lost what was shown
    Signal<> sigContextLost;  // a new one is current, with nothing in it

private:
    Rect _keyboard;
};

}  // namespace rt

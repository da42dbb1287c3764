#pragma once
#include "runtime/display/Text.hpp"
#include "runtime/display/Touch.hpp"
#include "runtime/loop/Loop.hpp"
#include "runtime/object/Secret.hpp"

namespace rt {

class Image;
enum class Key;

enum class SoftKeyboard { plain, email };  // for devices with an on-screen keyboard
enum class ReturnKey { next, done };

// A field in which the player edits one line of text. It reads the window's text events, also those of input methods.
// A tap on the field gives it the focus, and a tap elsewhere takes the focus away.
class TextInput : public Container {
public:
    explicit TextInput(Size box, TextStyle style = {});
    void init() override;

    void setText(std::string_view text);
    const std::string& text() const { return _text.reveal(); }

    void setBackground(Ref<Node> background);                       // stretched to the box
    void setTextArea(const Rect& area);                             // inside the box
    void setPrompt(std::string_view text, const TextStyle& style);  // shows while there is no text
    void setMasked(bool masked);                                    // shows dots instead of letters
    void setKeyboard(SoftKeyboard keyboard) { _keyboard = keyboard; }
    SoftKeyboard keyboard() const { return _keyboard; }
    void setReturnKey(ReturnKey key) { _returnKey = key; }

    void focus();
    void unfocus();
    bool isFocused() const;

    Signal<> sigChanged;  // typed, pasted or set; a listener may call setText()
    Signal<> sigFocusIn, sigFocusOut;
    Signal<> sigKeyboardOpened, sigKeyboardClosed;
    Signal<> sigNext;  // the return key was pressed and is set to ReturnKey::next

protected:
    void onClose() override;

private:
    void insert(const std::string& text);
    void press(Key key);
    void compose(const std::string& text);
    void replace(std::size_t begin, std::size_t end, std::string_view with);
    void moveCaret(std::size_t to);
    void placeCaret(Point tap);
    void watchTouches(TouchEvent& event);
    void watchKeyboard();
    std::size_t caret() const;  // position in bytes
    std::string visible(std::string_view text) const;
    void show();
    void blink();

    const Size _box;
    TextStyle _style;
    Secret _text, _composing;  // any text may be a password
    std::size_t _behind = 0;   // bytes behind the caret; still right when the text before it has changed
    Ref<Node> _background;
    Ref<Container> _area;
    Ref<Text> _shown, _prompt;
    Ref<Image> _caret;
    Ref<PointerTracker> _tap;
    Timer _blinking;
    SoftKeyboard _keyboard = SoftKeyboard::plain;
    ReturnKey _returnKey = ReturnKey::done;
    bool _masked = false, _keyboardIsOpen = false, _tappedElsewhere = false;
};

}  // namespace rt

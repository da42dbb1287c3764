/*
 * Edits one line of UTF-8 text and draws it with its prompt, caret and unfinished input. While the
 * field has the focus, the window's signals lead to insert(), compose() and press(). Edits pass
 * through replace() to setText(), which stores the text, calls show() and then tells the
 * listeners. show() works out the whole look again from the text, the composed text, the mask and
 * the caret, so code that changes one of these must call it afterwards. s_focused is shared by all
 * fields and lets one of them at a time have the focus.
 */
#include "runtime/display/TextInput.hpp"

#include <sodium.h>

#include "runtime/app/Window.hpp"
#include "runtime/display/Image.hpp"
#include "runtime/display/Stage.hpp"

namespace rt {

namespace {

constexpr double CARET_WIDTH = 2;
constexpr std::string_view DOT = "\u2022";

TextInput* s_focused = nullptr;

// A temporary text. It is wiped from memory at the end, because it may be a password.
struct Draft : std::string {
    ~Draft() { sodium_memzero(data(), size()); }
};

// The second and later bytes of a UTF-8 character have the top bits 10. For example, é is C3 A9,
// and A9 & C0 gives 80.
bool isInsideCharacter(char byte) {
    return (byte & 0xC0) == 0x80;
}

int countCharacters(std::string_view text) {
    return int(text.size() - std::count_if(text.begin(), text.end(), isInsideCharacter));
}

// Start of the character that ends at a byte position, or that contains it. At 0 it stays 0.
std::size_t before(std::string_view text, std::size_t at) {
    if (at) --at;
    while (at && isInsideCharacter(text[at])) --at;
    return at;
}

std::size_t after(std::string_view text, std::size_t at) {
    if (at < text.size()) ++at;
    while (at < text.size() && isInsideCharacter(text[at])) ++at;
    return at;
}

// Left alignment makes the text begin at x = 0, which the scrolling in show() counts on.
TextStyle onOneLine(TextStyle style) {
    style.align = Align::left;
    style.verticalAlign = VerticalAlign::center;
    return style;
}

}  // namespace

TextInput::TextInput(Size box, TextStyle style)
    : _box(box), _style(onOneLine(std::move(style))), _blinking(this, 500_ms, 0, &TextInput::blink) {}

void TextInput::init() {
    setBackground(make<Image>(_box));
    _background->setAlpha(0);  // invisible, but it can be tapped
    _area = add(make<Container>());
    _prompt = _area->add(make<Text>(_box, _style));
    _shown = _area->add(make<Text>(_box, _style));
    _shown->setAutoSize(AutoSize::horizontal);
    _caret = _area->add(make<Image>(Size{CARET_WIDTH, _style.size * 1.2}, _style.colour));
    _caret->setVisible(false);
    // Ends in show(), so the area, both texts and the caret must exist by now.
    setTextArea({0, 0, _box.width, _box.height});

    _tap = make<PointerTracker>(*this);
    takeEachTap();
    _tap->sigReleased.add(this, &TextInput::placeCaret);
    sigRemoved.add(this, &TextInput::unfocus);
    stage().window().sigKeyboard.add(this, &TextInput::watchKeyboard);
}

void TextInput::onClose() {
    // Comes first so that s_focused doesn't keep pointing to a closed field, on which the next
    // focus() would call unfocus().
    unfocus();
    Container::onClose();
}

void TextInput::setText(std::string_view text) {
    Draft line;
    line.reserve(text.size());  // a growing string would leave copies in memory
    // The parameter is unsigned because bytes of non-ASCII letters could be negative as char and
    // would be dropped together with the control characters.
    std::copy_if(text.begin(), text.end(), std::back_inserter(line), [](std::uint8_t c) { return c >= ' '; });
    // This also ends the recursion when a listener of sigChanged sets the text again.
    if (line == _text.reveal()) return;
    _text = Secret(line);
    show();
    sigChanged.dispatch();
}

void TextInput::setBackground(Ref<Node> background) {
    if (_background) remove(*_background);
    _background = std::move(background);
    _background->setWidth(_box.width);
    _background->setHeight(_box.height);
    addAt(*_background, 0);
}

void TextInput::setTextArea(const Rect& area) {
    _area->setPosition({area.x, area.y});
    // show() reads the width of this clip, so it has to be set before.
    _area->setClip(Rect{0, 0, area.width, area.height});
    for (auto& text : {_prompt, _shown}) {
        text->setWidth(area.width);
        text->setHeight(area.height);
    }
    _caret->setY((area.height - _caret->height()) / 2);
    show();
}

void TextInput::setPrompt(std::string_view text, const TextStyle& style) {
    _prompt->setStyle(onOneLine(style));
    _prompt->setText(text);
}

void TextInput::setMasked(bool masked) {
    _masked = masked;
    show();
}

bool TextInput::isFocused() const {
    return s_focused == this;
}

void TextInput::focus() {
    if (isFocused()) return;
    Rect place = matrixToStage().boundsOf({0, 0, _box.width, _box.height});
    // The other field stops the window's text input, so this must happen before it is started for
    // this field.
    if (s_focused) s_focused->unfocus();
    s_focused = this;
    _tappedElsewhere = false;

    Window& window = stage().window();
    window.startTextInput(place);
    window.sigText.add(this, &TextInput::insert);
    window.sigComposing.add(this, &TextInput::compose);
    window.sigKey.add(this, &TextInput::press);
    stage().root().sigTouch.add(this, &TextInput::watchTouches);
    show();
    sigFocusIn.dispatch();
    watchKeyboard();
}

void TextInput::unfocus() {
    if (!isFocused()) return;
    // Cleared first, so that a nested call returns at once and show() hides the caret.
    s_focused = nullptr;
    Window& window = stage().window();
    window.stopTextInput();
    window.sigText.remove(this, &TextInput::insert);
    window.sigComposing.remove(this, &TextInput::compose);
    window.sigKey.remove(this, &TextInput::press);
    stage().root().sigTouch.remove(this, &TextInput::watchTouches);
    _composing = {};
    show();
    sigFocusOut.dispatch();
    watchKeyboard();
}

// ---- Editing

std::size_t TextInput::caret() const {
    const std::string& text = _text.reveal();
    std::size_t at = text.size() - std::min(_behind, text.size());
    return at < text.size() && isInsideCharacter(text[at]) ? before(text, at) : at;
}

void TextInput::replace(std::size_t begin, std::size_t end, std::string_view with) {
    const std::string& old = _text.reveal();
    Draft text;
    text.reserve(old.size() + with.size());
    text.append(old, 0, begin).append(with).append(old, end);
    // Must be set before setText(), which replaces the string behind `old` and draws the caret.
    // Putting "xy" in place of the b in "abcd" gives "axycd" with 2 bytes behind the caret, so it
    // stands after the y.
    _behind = old.size() - end;
    setText(text);
}

void TextInput::insert(const std::string& text) {
    _composing = {};
    replace(caret(), caret(), text);
}

void TextInput::compose(const std::string& text) {
    _composing = Secret(text);
    show();
}

void TextInput::press(Key key) {
    const std::string& text = _text.reveal();
    const std::size_t caret = this->caret();
    if (!_composing.empty()) return;  // the input method handles the key
    switch (key) {
        case Key::enter: return _returnKey == ReturnKey::next ? sigNext.dispatch() : unfocus();
        // At the start of the text this replaces nothing, and setText() returns without a signal.
        // The same holds for erase at the end.
        case Key::backspace: return replace(before(text, caret), caret, "");
        case Key::erase: return replace(caret, after(text, caret), "");
        case Key::left: return moveCaret(before(text, caret));
        case Key::right: return moveCaret(after(text, caret));
        case Key::home: return moveCaret(0);
        case Key::end: return moveCaret(text.size());
    }
}

void TextInput::moveCaret(std::size_t to) {
    _behind = _text.reveal().size() - to;
    show();
}

void TextInput::placeCaret(Point tap) {
    // Focusing can change the text or its position through show() and listeners, so both are read
    // afterwards.
    focus();
    const std::string& text = _text.reveal();
    const double x = tap.x - _area->x() - _shown->x();
    std::size_t at = 0;
    // Finds the first character whose middle lies to the right of the tap. With letters beginning
    // at 0, 10 and 20, a tap at 12 is past the middle 5 but before 15, so the caret goes before
    // the second letter. The index also fits masked text, which has one dot for each character.
    for (int i = 0; at < text.size(); ++i, at = after(text, at))
        if (x < (_shown->penBefore(i).x + _shown->penBefore(i + 1).x) / 2) break;
    moveCaret(at);
}

void TextInput::watchTouches(TouchEvent& event) {
    for (const Touch& touch : event.touches) {
        if (touch.target->isWithin(*this)) continue;
        if (touch.phase == Touch::Phase::began) _tappedElsewhere = true;
        // A touch that began before the field got the focus doesn't take it away when it ends.
        if (touch.phase == Touch::Phase::ended && _tappedElsewhere) return unfocus();
    }
}

void TextInput::watchKeyboard() {
    // Also called when the focus changes, because the keyboard may stay open while the focus moves
    // to another field.
    bool isOpen = isFocused() && !stage().keyboardRect().empty();
    if (std::exchange(_keyboardIsOpen, isOpen) != isOpen)
        (isOpen ? sigKeyboardOpened : sigKeyboardClosed).dispatch();
}

// ---- Looks

std::string TextInput::visible(std::string_view text) const {
    if (!_masked) return std::string(text);
    std::string dots;
    for (int i = countCharacters(text); i; --i) dots += DOT;
    return dots;
}

void TextInput::show() {
    const std::string_view text = _text.reveal(), left = text.substr(0, caret());
    _prompt->setVisible(text.empty() && _composing.empty());
    if (_composing.empty()) {
        _shown->setText(visible(text));
    } else {
        TextStyle unfinished = _style;
        unfinished.underline = true;
        _shown->setText({{visible(left), _style},
                         {visible(_composing.reveal()), unfinished},
                         {visible(text.substr(left.size())), _style}});
    }

    // A text that is too long moves so that the caret stays in sight.
    const int composed = countCharacters(_composing.reveal());
    const double end = _shown->penBefore(countCharacters(text) + composed).x;
    const double pen = _shown->penBefore(countCharacters(left) + composed).x;
    const double room = _area->clip()->width - CARET_WIDTH;
    // With room 100 and both end and pen at 150, x goes from 0 to -50 and the caret stands at 100.
    // If the caret then moves to 20, x becomes -20 and the caret stands at the left edge. The
    // first line also closes a gap at the right after text was deleted.
    double x = std::clamp(_shown->x(), std::min(room - end, 0.), 0.);
    x = std::min(std::max(x, -pen), room - pen);
    _shown->setX(x);
    _caret->setX(x + pen);

    // Starting the timer anew keeps the caret visible right after an edit or a move.
    _blinking.stop();
    _caret->setVisible(isFocused());
    if (isFocused()) _blinking.start();
}

void TextInput::blink() {
    _caret->setVisible(!_caret->visible());
}

}  // namespace rt

/*
 * Runs a button as a small state machine over up to five faces. A pointer tracker reports touches;
 * the handlers keep the flags for enabled, selected and pressed, and show() turns the resulting
 * state into a visible face or a substitute effect. Faces, decoration, label and icon all sit in
 * one inner container, so they sink, shrink and fade together while the button itself stays in
 * place.
 */
#include "shell/widgets/CompatibleButton.hpp"

#include "runtime/app/Window.hpp"
#include "runtime/display/Image.hpp"
#include "runtime/display/Mask.hpp"
#include "runtime/display/RenderTexture.hpp"
#include "runtime/display/Stage.hpp"
#include "runtime/sound/Sound.hpp"

namespace kelo {

using namespace rt;

namespace {
constexpr double LABEL_HEIGHT = 0.8, LABEL_MARGIN = 0.05;  // of the button's height and width
}

// The size is read from the idle face, so that face must exist, and _faces must stay declared
// before _size. Later changes of a face don't alter the size.
CompatibleButton::CompatibleButton(Faces faces, const Feedback& feedback)
    : feedback(feedback),
      _faces(std::move(faces)),
      _size{_faces[up]->width(), _faces[up]->height()},
      _content(add(make<Container>())) {
    for (const Ref<Node>& face : _faces)
        if (face) _content->add(*face);
    // With its pivot in the middle, the content shrinks towards its centre.
    _content->setPivot({_size.width / 2, _size.height / 2});
    show(up);
}

// The tracker goes on while the button is disabled, so that it never misses the end of a touch.
void CompatibleButton::init() {
    _tracker = make<PointerTracker>(*this);
    _tracker->sigOver.add(this, &CompatibleButton::hover);
    _tracker->sigOut.add(this, &CompatibleButton::leave);
    _tracker->sigPressed.add(this, &CompatibleButton::press);
    _tracker->sigReleased.add(this, &CompatibleButton::release);
    _tracker->sigReleasedOutside.add(this, &CompatibleButton::leave);
    // A button that is taken off while pressed or pointed at must not keep that state or the hand
    // cursor.
    sigRemoved.add(this, &CompatibleButton::leave);
}

// ---- Its look

// Faces stay where they are: a finger that lies on one would lose the button with it.
void CompatibleButton::show(State state) {
    // The face to try next, by state. A selected button without its own face tries down, then
    // over, then up. The up face ends every chain.
    constexpr State INSTEAD[] = {up, up, over, up, down};
    State face = state;
    while (!_faces[face]) face = INSTEAD[face];
    for (int i = 0; i < STATES; ++i)
        if (_faces[i]) _faces[i]->setVisible(i == face);

    // The effect replaces a missing down face only. With a face of its own for down, the content
    // keeps its scale and place.
    const bool yields = state == down && face != down;
    _content->setScale(yields ? feedback.scaleWhenDown : 1);
    _content->setPosition({_size.width / 2, _size.height / 2 + (yields ? feedback.moveWhenDown : 0)});
    _content->setAlpha(state == disabled && face != disabled ? feedback.alphaWhenDisabled : 1);
}

void CompatibleButton::showHand(bool isPointedAt) {
    // The stage is asked for only when the cursor really changes.
    if (std::exchange(_hasHand, isPointedAt) != isPointedAt)
        stage().window().setCursor(isPointedAt ? Window::Cursor::hand : Window::Cursor::arrow);
}

void CompatibleButton::setEnabled(bool enabled) {
    if (std::exchange(_isEnabled, enabled) == enabled) return;
    // Also drops a press that is under way, so a touch that began before the switch can't end in a
    // click.
    leave();
}

void CompatibleButton::setSelected(bool selected) {
    if (std::exchange(_isSelected, selected) == selected) return;
    rest();
}

// ---- Touches

void CompatibleButton::hover() {
    if (!_isEnabled) return;
    showHand(true);
    // A selected button keeps its look under the pointer, but still gets the hand.
    if (!_isSelected) show(over);
}

void CompatibleButton::press() {
    if (!_isEnabled) return;
    _isPressed = true;
    show(down);
}

void CompatibleButton::release() {
    // A press that leave() has cancelled doesn't click, even if the finger comes back before it
    // lifts.
    if (!std::exchange(_isPressed, false)) return;
    rest();
    if (_sound) _sound->play();
    // Comes last, since a listener may disable or close the button.
    sigClick.dispatch();
}

void CompatibleButton::leave() {
    _isPressed = false;
    showHand(false);
    rest();
}

void CompatibleButton::setClickSound(Ref<Sound> sound) {
    _sound = std::move(sound);
}

// ---- Label and icon

Text& CompatibleButton::label() {
    if (!_label) {
        // On a button 100 high the label is 80 high and starts at 10.
        _label = _content->add(make<Text>(Size{_size.width, LABEL_HEIGHT * _size.height}));
        _label->setY((_size.height - _label->height()) / 2);
        _label->setAutoScale(true);
        _label->setTouchable(false);
        placeLabel();
    }
    return *_label;
}

void CompatibleButton::placeLabel() {
    if (!_label) return;
    // On a button 200 wide, an icon 30 wide at the left with a gap of 15 ends at 45. The label
    // then runs from 45 to 190, the right margin being 10.
    const double margin = LABEL_MARGIN * _size.width;
    double left = margin, right = _size.width - margin;
    if (_icon) {
        if (_iconSide == Align::center)
            fail(0, "This component can't handle text AND a centrally aligned icon. Not that clever.");
        const Rect icon = _icon->bounds();
        (_iconSide == Align::left ? left : right) = _iconSide == Align::left ? icon.right() : icon.x;
    }
    _label->setX(left);
    _label->setWidth(right - left);
}

void CompatibleButton::setText(std::string_view text, const TextStyle& style) {
    TextStyle centred = style;
    centred.align = Align::center;
    centred.verticalAlign = VerticalAlign::center;
    label().setStyle(centred);
    label().setText(text);
}

void CompatibleButton::setText(std::string_view text) {
    label().setText(text);
}

void CompatibleButton::setIcon(Ref<Node> icon, Align side, double gap) {
    // A new icon replaces the old one, which is closed for good.
    if (_icon) _icon->close();
    _icon = _content->add(std::move(icon));
    _icon->setTouchable(false);
    _iconSide = side;
    const double room = _size.width - _icon->width();
    // With 170 left beside the icon and a gap of 15, x is 15 at the left, 155 at the right and 85
    // in the middle, where the gap doesn't count.
    const double x = side == Align::left ? gap : side == Align::right ? room - gap : room / 2;
    _icon->setPosition({std::floor(x), std::floor((_size.height - _icon->height()) / 2)});
    // Needed here as well as in label(), since text and icon may be set in either order.
    placeLabel();
}

void CompatibleButton::addToFace(Container& decoration) {
    // The faces were added first, so their number is the index just above them. A later decoration
    // goes beneath an earlier one.
    const std::size_t faces = STATES - std::count(_faces.begin(), _faces.end(), nullptr);
    _content->addAt(decoration, faces);
    decoration.setTouchable(false);
    decoration.setMask(make<Mask>(make<Image>(snapShot())));
}

Texture CompatibleButton::snapShot() const {
    auto picture = make<RenderTexture>(_size);
    picture->compose([picture = picture.get(), face = _faces[up]] {
        // The idle face may be hidden at this moment, so it is shown for the drawing and then put
        // back as it was.
        const bool wasVisible = face->visible();
        face->setVisible(true);
        picture->draw(*face);
        face->setVisible(wasVisible);
    });
    return picture->texture();
}

}  // namespace kelo

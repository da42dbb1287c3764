/*
 * Turns pointer signals into a button's look and its click. All parts lie in _content: the faces
 * at the bottom, decorations above them, and _marks with label and icon on top, so they can be
 * moved and scaled together. The tracker's signals set _isPressed and _hasHand, and show() then
 * picks one visible face or makes up for a missing one with scale, shade and alpha. placeLabel()
 * gives the label the room that the icon leaves.
 */
#include "runtime/display/Button.hpp"

#include "runtime/app/Window.hpp"
#include "runtime/display/Effect.hpp"
#include "runtime/display/Image.hpp"
#include "runtime/display/Layout.hpp"
#include "runtime/display/Mask.hpp"
#include "runtime/display/RenderTexture.hpp"
#include "runtime/display/Stage.hpp"
#include "runtime/sound/Sound.hpp"

namespace rt {

namespace {
constexpr double LABEL_HEIGHT = 0.8, LABEL_MARGIN = 0.05;  // of the button's height and width
}

static Ref<Effect> shade(double depth) {
    ColourMatrix matrix{};
    for (int part = 0; part < 3; ++part) matrix[part][part] = 1 - depth;
    matrix[3][3] = 1;
    return make<ColourEffect>(matrix);
}

Button::Button(Faces faces, const Feedback& feedback)
    : feedback(feedback),
      _faces(std::move(faces)),
      _size{_faces[up]->width(), _faces[up]->height()},
      _labelArea{LABEL_MARGIN * _size.width, (1 - LABEL_HEIGHT) / 2 * _size.height,
                 (1 - 2 * LABEL_MARGIN) * _size.width, LABEL_HEIGHT * _size.height},
      _content(add(make<Container>())) {
    for (const Ref<Node>& face : _faces)
        if (face) _content->add(*face);
    _marks = _content->add(make<Container>());
    // With the pivot in the middle, a pressed button shrinks towards its centre; show() sets the
    // matching position.
    _content->setPivot({_size.width / 2, _size.height / 2});
    show(up);
}

Button::Faces Button::facesOf(const Pictures& pictures) {
    Faces faces;
    for (int state = 0; state < STATES; ++state)
        if (pictures[state]) faces[state] = make<Image>(pictures[state]);
    return faces;
}

// The tracker goes on while the button is disabled, so that it never misses the end of a touch.
void Button::init() {
    _tracker = make<PointerTracker>(*this);
    _tracker->sigOver.add(this, &Button::hover);
    _tracker->sigOut.add(this, &Button::leave);
    _tracker->sigPressed.add(this, &Button::press);
    _tracker->sigReleased.add(this, &Button::release);
    _tracker->sigReleasedOutside.add(this, &Button::leave);
    sigRemoved.add(this, &Button::leave);
}

// ---- Its look

void Button::setFaces(Faces faces) {
    std::swap(_faces, faces);
    for (const Ref<Node>& face : faces)
        if (face) face->close();
    // Going backwards and inserting at 0 leaves the faces in the order of State, with `up` lowest,
    // all below the decorations and _marks.
    for (int state = STATES; state-- > 0;)
        if (_faces[state]) _content->addAt(*_faces[state], 0);
    _isPressed ? show(down) : showUntouched();
}

void Button::show(State state) {
    // The substitute for each state, followed until a face exists. A selected and disabled button
    // with only `up` goes from disabled to selected, down and up. Without the check for
    // _faces[selected], down and selected could lead to each other forever. `up` leads to itself,
    // so it must have a face.
    const State INSTEAD[] = {up, up, _isSelected && _faces[selected] ? selected : up,
                             _isSelected ? selected : up, down};
    State face = state;
    while (!_faces[face]) face = INSTEAD[face];
    for (int i = 0; i < STATES; ++i)
        if (_faces[i]) _faces[i]->setVisible(i == face);

    const bool yields = state == down && face != down;
    _content->setScale(yields ? feedback.scaleWhenDown : 1);
    _content->setPosition({_size.width / 2, _size.height / 2 + (yields ? feedback.moveWhenDown : 0)});
    _content->setEffect(yields && feedback.shadeWhenDown > 0 ? shade(feedback.shadeWhenDown) : nullptr);
    // This also applies when a selected button without a face for it borrows the one for `down`.
    _marks->setY(face == down ? feedback.moveWhenDown : 0);
    _content->setAlpha(state == disabled && face != disabled ? feedback.alphaWhenDisabled : 1);
}

void Button::showHand(bool isPointedAt) {
    // Acts only on a change, so leave() doesn't touch the window if the button was never pointed
    // at.
    if (std::exchange(_hasHand, isPointedAt) != isPointedAt)
        stage().window().setCursor(isPointedAt ? Window::Cursor::hand : Window::Cursor::arrow);
}

void Button::setEnabled(bool enabled) {
    if (std::exchange(_isEnabled, enabled) == enabled) return;
    leave();
}

void Button::setSelected(bool selected) {
    if (std::exchange(_isSelected, selected) == selected) return;
    showUntouched();
}

// ---- Touches

// Hits the button itself and not its face, because the face may change during a touch.
Node* Button::hit(Point local) {
    return Node::hit(local);
}

void Button::hover() {
    if (!_isEnabled) return;
    showHand(true);
    if (!_isSelected) show(over);
}

void Button::press() {
    if (!_isEnabled) return;
    _isPressed = true;
    show(down);
}

void Button::release() {
    // If the press was ended in between, for example by setEnabled(false), the release is no
    // click.
    if (!std::exchange(_isPressed, false)) return;
    showUntouched();
    if (_sound) _sound->play();
    sigClick.dispatch();
}

void Button::leave() {
    _isPressed = false;
    showHand(false);
    showUntouched();
}

void Button::setClickSound(Ref<Sound> sound) {
    _sound = std::move(sound);
}

// ---- Label and icon

Text& Button::label() {
    if (!_label) {
        _label = _marks->add(make<Text>(Size()));
        _label->setAutoScale(true);
        _label->setTouchable(false);
        placeLabel();
    }
    return *_label;
}

void Button::placeLabel() {
    if (!_label) return;
    double left = _labelArea.x, right = _labelArea.right();
    if (_icon) {
        if (_iconSide == Align::center)
            fail(0, "This component can't handle text AND a centrally aligned icon. Not that clever.");
        // On a button 200 wide, the default area goes from 10 to 190. A left icon from 15 to 55
        // leaves 55 to 190, so the label is 135 wide.
        const Rect icon = _icon->bounds();
        (_iconSide == Align::left ? left : right) = _iconSide == Align::left ? icon.right() : icon.x;
    }
    _label->setPosition({left, _labelArea.y});
    _label->setWidth(right - left);
    _label->setHeight(_labelArea.height);
}

// Moves only the label. An icon keeps its place, because setIcon() reads the area just once, when
// called.
void Button::setLabelArea(const Rect& area) {
    _labelArea = area;
    placeLabel();
}

void Button::setText(std::string_view text, const TextStyle& style) {
    TextStyle centred = style;
    centred.align = Align::center;
    centred.verticalAlign = VerticalAlign::center;
    label().setStyle(centred);
    label().setText(text);
}

void Button::setText(std::string_view text) {
    label().setText(text);
}

void Button::setIcon(Ref<Node> icon, Align side, double gap) {
    if (_icon) _icon->close();
    _icon = _marks->add(std::move(icon));
    _icon->setTouchable(false);
    _iconSide = side;
    // Settles the height for every side; an icon on the left or right then gets another x.
    centre(*_icon, {0, _labelArea.y, _size.width, _labelArea.height});
    if (side != Align::center)
        _icon->setX(std::floor(side == Align::left ? gap : _size.width - _icon->width() - gap));
    placeLabel();
}

void Button::addToFace(Container& decoration) {
    // The number of faces is also the index just above them. With only `up` and `down` it is 2,
    // which puts the decoration below _marks.
    const std::size_t faces = STATES - std::count(_faces.begin(), _faces.end(), nullptr);
    _content->addAt(decoration, faces);
    decoration.setTouchable(false);
    decoration.setMask(make<Mask>(make<Image>(snapShot())));
}

Texture Button::snapShot() const {
    // Leaves out the dark parts: the edge, the side below and the shadow.
    static constexpr std::array<double, 5> RED{1}, GREEN{0, 1}, BLUE{0, 0, 1}, LIT{4, 4, 4, 0, -2.4};
    auto picture = make<RenderTexture>(_size);
    picture->compose([picture = picture.get(), face = _faces[up]] {
        const bool wasVisible = face->visible();
        face->setVisible(true);
        // The new alpha is 4 * (red + green + blue) - 2.4, so it is 0 at a sum of 0.6 and reaches
        // 1 at 0.85.
        face->setEffect(make<ColourEffect>(ColourMatrix{RED, GREEN, BLUE, LIT}));
        picture->draw(*face);
        face->setEffect(nullptr);
        face->setVisible(wasVisible);
    });
    return picture->texture();
}

}  // namespace rt

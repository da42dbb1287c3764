/*
 * A button that shows one face for its state and turns pointer events into clicks. The tracker
 * made in init() reports the pointer, and the handlers pass the state to show(), which alone picks
 * the face and applies the feedback. setEnabled() and setSelected() store their flag before they
 * call rest(). The functions at the end build the faces from single textures or from tiled skins.
 */
#include "viewabstraction/CompatibleButton.hpp"

namespace kelo {

using namespace rt;

// The idle face is required: its size becomes the button's. It is read from _faces, not from the
// moved parameter, so _faces has to be declared before _size.
CompatibleButton::CompatibleButton(Faces faces, const Feedback& feedback)
    : feedback(feedback),
      _faces(std::move(faces)),
      _size{_faces[up]->width(), _faces[up]->height()},
      _content(add(make<Container>())) {
    for (const Ref<Node>& face : _faces)
        if (face) _content->add(*face);
    // The pivot in the middle makes the content shrink towards its centre; show() therefore
    // positions it at half the size.
    _content->setPivot({_size.width / 2, _size.height / 2});
    show(up);
}

void CompatibleButton::init() {
    _tracker = make<PointerTracker>(*this);
    _tracker->sigOver.add(this, [this] {
        if (!_isSelected) show(over);
    });
    _tracker->sigOut.add(this, &CompatibleButton::rest);
    _tracker->sigPressed.add(this, &CompatibleButton::press);
    _tracker->sigReleasedOutside.add(this, &CompatibleButton::rest);
    _tracker->sigReleased.add(this, &CompatibleButton::release);
}

// A state without a face of its own shows the idle one, changed by the feedback. Faces stay where they are: a finger
// that lies on one would lose the button with it.
void CompatibleButton::show(State state) {
    // With only idle and pressed faces, `selected` shows the pressed one, while `over` and
    // `disabled` show the idle one.
    State face = _faces[state] ? state : state == selected && _faces[down] ? down : up;
    for (int i = 0; i < STATES; ++i)
        if (_faces[i]) _faces[i]->setVisible(i == face);
    // Sinking replaces a missing pressed face, so a button that has one neither shrinks nor moves.
    // At a height of 40 and a move of 3, y goes from 20 to 23.
    bool sinks = state == down && !_faces[down];
    _content->setScale(sinks ? feedback.scaleWhenDown : 1);
    _content->setPosition({_size.width / 2, _size.height / 2 + (sinks ? feedback.moveWhenDown : 0)});
    _content->setAlpha(state == disabled && !_faces[disabled] ? feedback.alphaWhenDisabled : 1);
}

void CompatibleButton::press() {
    show(down);
}

void CompatibleButton::release() {
    // Before the dispatch, so that it can't undo a look that a click listener sets.
    rest();
    if (_sound) _sound->play();
    sigClick.dispatch();
}

void CompatibleButton::setEnabled(bool enabled) {
    if (_isEnabled == enabled) return;
    _isEnabled = enabled;
    // The tracker exists only after init(), so a change of state can't come earlier.
    _tracker->setEnabled(enabled);
    rest();
}

void CompatibleButton::setSelected(bool selected) {
    if (_isSelected == selected) return;
    _isSelected = selected;
    rest();
}

// Made on first use. It lies in _content to move with the face, and ignores touches so that they
// reach the button.
Text& CompatibleButton::label() {
    if (!_label) {
        _label = _content->add(make<Text>(_size));
        _label->setAutoScale(true);
        _label->setTouchable(false);
    }
    return *_label;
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

// `gap` is the distance from the left edge; without it the icon is centred. In a width of 100, an
// icon 31 wide goes to 34, as 34.5 is rounded down.
void CompatibleButton::setIcon(Ref<Node> icon, std::optional<double> gap) {
    if (_icon) _icon->close();
    _icon = _content->add(std::move(icon));
    _icon->setTouchable(false);
    _icon->setPosition({std::floor(gap.value_or((_size.width - _icon->width()) / 2)),
                        std::floor((_size.height - _icon->height()) / 2)});
}

// ---- Kinds

Ref<CompatibleButton> textureButton(const CompatibleAssetsManager& assets, const ButtonTextures& textures) {
    CompatibleButton::Faces faces;
    // The position in the list is the index of the face, so the list must keep the order of the
    // states.
    int state = 0;
    for (const std::string* id :
         {&textures.up, &textures.over, &textures.down, &textures.disabled, &textures.selected}) {
        if (!id->empty()) faces[state] = make<Image>(assets.getTexture(*id));
        ++state;
    }
    return make<CompatibleButton>(std::move(faces), CompatibleButton::Feedback{});
}

Ref<CompatibleButton> scalableButton(const CompatibleAssetsManager& assets, const ButtonSkins& skins,
                                     double width) {
    CompatibleButton::Faces faces;
    for (int state = 0; state < CompatibleButton::STATES; ++state) {
        if (skins.leftSkinIDs[state].empty()) continue;
        // Left and centre fill the first two cells. When flipped, the third stays empty and
        // TiledComponent mirrors the left part into it.
        TiledSkin skin{.ids = {skins.leftSkinIDs[state], skins.centreSkinIDs[state]},
                       .flipLeftToRight = skins.flipLeftToRight};
        if (!skins.flipLeftToRight) skin.ids[2] = skins.rightSkinIDs[state];
        faces[state] = make<TiledComponent>(assets, std::move(skin), Size{width, 0});
    }
    return make<CompatibleButton>(
        std::move(faces),
        CompatibleButton::Feedback{.scaleWhenDown = 1, .moveWhenDown = 3, .alphaWhenDisabled = 1});
}

}  // namespace kelo

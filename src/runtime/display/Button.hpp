#pragma once
#include <array>

#include "runtime/display/Text.hpp"
#include "runtime/display/Touch.hpp"

namespace rt {

class Sound;

// A button of any look. By itself it changes nothing but that: what a tap does is its owner's affair. A press shows
// until the finger has left, or the touch is cancelled; only a release on the button is a click.
class Button : public Container {
public:
    enum State { up, over, down, disabled, selected, STATES };
    using Faces = std::array<Ref<Node>, STATES>;  // only the first is needed
    using Pictures = std::array<Texture, STATES>;

    // How it shows what it has no face for. Pressed, it shrinks round its middle, or sinks and gets darker; on a face that sinks by
    // itself, label and icon go with it.
    struct Feedback {
        double scaleWhenDown = 0.9, moveWhenDown = 0, shadeWhenDown = 0, alphaWhenDisabled = 0.5;
    };

    Button(Faces faces, const Feedback& feedback);
    explicit Button(const Pictures& faces) : Button(facesOf(faces), {}) {}
    void init() override;

    Signal<> sigClick;  // pressed and released on it; its look is back by then

    bool enabled() const { return _isEnabled; }
    void setEnabled(bool enabled);
    bool isSelected() const { return _isSelected; }
    virtual void setSelected(bool selected);
    void setClickSound(Ref<Sound> sound);
    bool hasFace(State state) const { return _faces[state] != nullptr; }
    void setFaces(Faces faces);  // it keeps its size
    void setFaces(const Pictures& faces) { setFaces(facesOf(faces)); }

    Node* hit(Point local) override;

    // Shrinks until it fits the room that the icon leaves.
    void setText(std::string_view text, const TextStyle& style);  // always in the middle of that
    void setText(std::string_view text);
    std::string text() const { return _label ? _label->text() : ""; }
    Text& label();                        // made on first use
    void setLabelArea(const Rect& area);  // by default nearly all of it

    // At a side it keeps the gap to the edge, and the label moves over; in the middle there is no room for a label.
    void setIcon(Ref<Node> icon, Align side = Align::center, double gap = 15);

    // Something that moves over the face, such as a sheen: cut to its shape, beneath icon and label.
    void addToFace(Container& decoration);

    Feedback feedback;

private:
    static Faces facesOf(const Pictures& pictures);
    void show(State state);
    void rest() { show(!_isEnabled ? disabled : _isSelected ? selected : up); }
    void hover();
    void press();
    void release();
    void leave();
    void showHand(bool isPointedAt);
    void placeLabel();
    Texture snapShot() const;  // of the idle face alone

    Faces _faces;
    const Size _size;
    Rect _labelArea;
    Ref<Container> _content;  // what moves under the finger
    Ref<Container> _marks;    // label and icon
    Ref<PointerTracker> _tracker;
    Ref<Text> _label;
    Ref<Node> _icon;
    Align _iconSide = Align::center;
    Ref<Sound> _sound;
    bool _isEnabled = true, _isSelected = false, _isPressed = false, _hasHand = false;
};

}  // namespace rt

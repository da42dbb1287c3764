#pragma once
#include <array>

#include "runtime/display/Text.hpp"
#include "runtime/display/Touch.hpp"

namespace rt {

class Sound;

// A button. By itself it only changes its look; its owner listens to sigClick. The button looks pressed until the
// finger leaves it or the touch is cancelled. Only a release on the button is a click.
class Button : public Container {
public:
    enum State { up, over, down, disabled, selected, STATES };
    using Faces = std::array<Ref<Node>, STATES>;  // only `up` is required
    using Pictures = std::array<Texture, STATES>;

    // How the button shows states that have no face of their own. When pressed, it shrinks, or moves down and gets
    // darker. If there is a face for `down`, only the label and the icon move down.
    struct Feedback {
        double scaleWhenDown = 0.9, moveWhenDown = 0, shadeWhenDown = 0, alphaWhenDisabled = 0.5;
    };

    Button(Faces faces, const Feedback& feedback);
    explicit Button(const Pictures& faces) : Button(facesOf(faces), {}) {}
    void init() override;

    Signal<> sigClick;  // pressed and released on the button, which looks normal again by then

    bool enabled() const { return _isEnabled; }
    void setEnabled(bool enabled);
    bool isSelected() const { return _isSelected; }
    virtual void setSelected(bool selected);
    void setClickSound(Ref<Sound> sound);  // nothing calls it yet: mediators play the sounds
    bool hasFace(State state) const { return _faces[state] != nullptr; }
    void setFaces(Faces faces);  // the button keeps its size
    void setFaces(const Pictures& faces) { setFaces(facesOf(faces)); }

    Node* hit(Point local) override;

    // The text shrinks until it fits into the label area, beside the icon.
    void setText(std::string_view text, const TextStyle& style);  // always centred
    void setText(std::string_view text);
    std::string text() const { return _label ? _label->text() : ""; }
    Text& label();                        // created on first use
    void setLabelArea(const Rect& area);  // by default nearly the whole button

    // An icon on the left or right keeps the gap to the edge, and the label gets the remaining room. A button with an
    // icon in the center can't have a label.
    void setIcon(Ref<Node> icon, Align side = Align::center, double gap = 15);

    // Adds something that moves over the face, such as a sheen. It is cut to the shape of the face and lies below the
    // icon and the label.
    void addToFace(Container& decoration);

    Feedback feedback;

private:
    static Faces facesOf(const Pictures& pictures);
    void show(State state);
    void showUntouched() { show(!_isEnabled ? disabled : _isSelected ? selected : up); }
    void hover();
    void press();
    void release();
    void leave();
    void showHand(bool isPointedAt);
    void placeLabel();
    Texture snapShot() const;  // the bright parts of the face for `up`

    Faces _faces;
    const Size _size;
    Rect _labelArea;
    Ref<Container> _content;  // everything that moves when pressed
    Ref<Container> _marks;    // label and icon
    Ref<PointerTracker> _tracker;
    Ref<Text> _label;
    Ref<Node> _icon;
    Align _iconSide = Align::center;
    Ref<Sound> _sound;
    bool _isEnabled = true, _isSelected = false, _isPressed = false, _hasHand = false;
};

}  // namespace rt

#pragma once
#include <array>

#include "runtime/display/Text.hpp"
#include "runtime/display/Touch.hpp"

namespace rt {
class Sound;
}

namespace kelo {

// A button of any look. By itself it changes nothing but that: what a tap does is its owner's affair.
class CompatibleButton : public rt::Container {
public:
    enum State { up, over, down, disabled, selected, STATES };
    using Faces = std::array<rt::Ref<rt::Node>, STATES>;  // only the first is needed

    // How it shows what it has no face for. Pressed, it shrinks round its middle or sinks a little.
    struct Feedback {
        double scaleWhenDown = 0.9, moveWhenDown = 0, alphaWhenDisabled = 0.5;
    };

    CompatibleButton(Faces faces, const Feedback& feedback);
    void init() override;

    rt::Signal<> sigClick;  // pressed and released on it; its look is back by then

    bool enabled() const { return _isEnabled; }
    void setEnabled(bool enabled);
    bool isSelected() const { return _isSelected; }
    void setSelected(bool selected);
    void setClickSound(rt::Ref<rt::Sound> sound);

    // Shrinks until it fits the room that the icon leaves.
    void setText(std::string_view text, const rt::TextStyle& style);  // always in the middle of that
    void setText(std::string_view text);
    std::string text() const { return _label ? _label->text() : ""; }
    rt::Text& label();  // made on first use

    // At a side it keeps the gap to the edge, and the label moves over; in the middle there is no room for a label.
    void setIcon(rt::Ref<rt::Node> icon, rt::Align side = rt::Align::center, double gap = 15);

    // Something that moves over the face, such as a sheen: cut to its shape, beneath icon and label.
    void addToFace(rt::Container& decoration);

    Feedback feedback;

private:
    void show(State state);
    void rest() { show(_isSelected ? selected : _isEnabled ? up : disabled); }
    void hover();
    void press();
    void release();
    void leave();
    void showHand(bool isPointedAt);
    void placeLabel();
    rt::Texture snapShot() const;  // of the idle face alone

    const Faces _faces;
    const rt::Size _size;
    rt::Ref<rt::Container> _content;  // what moves under the finger
    rt::Ref<rt::PointerTracker> _tracker;
    rt::Ref<rt::Text> _label;
    rt::Ref<rt::Node> _icon;
    rt::Align _iconSide = rt::Align::center;
    rt::Ref<rt::Sound> _sound;
    bool _isEnabled = true, _isSelected = false, _isPressed = false, _hasHand = false;
};

}  // namespace kelo

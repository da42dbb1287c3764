/*
 * An image with two states that keeps a texture for each; a tap flips it and is reported, while
 * setOn() changes it silently.
 */
#pragma once
#include "runtime/display/Image.hpp"
#include "runtime/display/Touch.hpp"

namespace rt {

class CheckBox : public Image {
public:
    CheckBox(Texture off, Texture on, bool isOn = false);
    void init() override;

    void setOn(bool isOn);  // without sigToggled
    bool isOn() const { return _isOn; }

    Signal<bool> sigToggled;  // by a tap

private:
    void toggle();

    Texture _off, _on;
    bool _isOn;
    Ref<PointerTracker> _pointer;
};

}  // namespace rt

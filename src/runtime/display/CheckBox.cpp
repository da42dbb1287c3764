/*
 * Swaps two textures on a tap: toggle() changes the state through setOn() before it dispatches, so
 * listeners find isOn() already up to date.
 */
#include "runtime/display/CheckBox.hpp"

namespace rt {

CheckBox::CheckBox(Texture off, Texture on, bool isOn)
    : Image(isOn ? on : off), _off(std::move(off)), _on(std::move(on)), _isOn(isOn) {}

void CheckBox::init() {
    _pointer = make<PointerTracker>(*this);
    _pointer->sigReleased.add(this, &CheckBox::toggle);
}

void CheckBox::setOn(bool isOn) {
    _isOn = isOn;
    setTexture(isOn ? _on : _off);
}

void CheckBox::toggle() {
    setOn(!_isOn);
    sigToggled.dispatch(_isOn);
}

}  // namespace rt

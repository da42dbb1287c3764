/*
 * Two controls that keep a choice in the state of their buttons: a toggle in the selected flag, a
 * tab bar in which tab is disabled. Both can change without telling listeners, through setOn() or
 * setFocusTab() with notify off, while a tap changes them and dispatches.
 */
#include "shell/widgets/Toggles.hpp"

namespace kelo {

using namespace rt;

// ---- A toggle

ToggleButtonComponent::ToggleButtonComponent(const CompatibleAssetsManager& assets,
                                             const std::string& offTexture, const std::string& onTexture,
                                             bool isOn)
    : BaseComponent(assets), _button(add(getButton({.up = offTexture, .selected = onTexture}))) {
    _button->setSelected(isOn);
}

void ToggleButtonComponent::init() {
    _button->sigClick.add(this, [this] {
        setOn(!on());
        signalToggle.dispatch(on());
    });
}

void ToggleButtonComponent::setOn(bool isOn) {
    if (on() == isOn) return;
    _button->setSelected(isOn);
    // Ends disable(), but only on a real change: the return above leaves the button locked if the
    // state is the same.
    _button->setTouchable(true);
    changed();
}

// ---- Tabs

void CompatibleToggleTabBarViewComponent::setTabButtons(Tabs tabs) {
    removeAll();
    // A tab that stays, as after removeTabButton(), would otherwise answer each tap twice.
    for (Id click : std::exchange(_clicks, {})) end(click);
    _tabs = std::move(tabs);
    // Makes the first tab count as new below, even if it had the focus before.
    _focus = nullptr;
    double x = 0;
    for (const Ref<CompatibleButton>& tab : _tabs) {
        add(*tab);
        tab->setEnabled(true);
        tab->setX(x);
        x = std::trunc(x + tab->width() + _padding);
        _clicks.push_back(
            tab->sigClick.add(this, [this, tab = tab.get()] { setFocusTab(Ref<CompatibleButton>(tab)); }));
    }
    if (!_tabs.empty()) setFocusTab(_tabs[0], false);
}

void CompatibleToggleTabBarViewComponent::removeTabButton(const CompatibleButton& tab) {
    Tabs rest = _tabs;
    std::erase_if(rest, [&](const Ref<CompatibleButton>& known) { return known == &tab; });
    setTabButtons(std::move(rest));
}

void CompatibleToggleTabBarViewComponent::setFocusTab(const Ref<CompatibleButton>& tab, bool notify) {
    if (tab == _focus) return;
    // A tab that can't get the focus leaves it where it is, but is still dispatched.
    if (std::find(_unfocusable.begin(), _unfocusable.end(), tab) == _unfocusable.end()) {
        if (_focus) _focus->setEnabled(true);
        _focus = tab;
        _focus->setEnabled(false);
    }
    if (notify) sigFocusButtonChanged.dispatch(tab);
}

}  // namespace kelo

#include "shell/widgets/Toggles.hpp"

namespace kelo {

using namespace rt;

// ---- A toggle

ToggleButtonComponent::ToggleButtonComponent(const CompatibleAssetsManager& assets,
                                             const std::string& offTexture, const std::string& onTexture,
                                             bool isOn)
    : BaseComponent(assets),
      _off(add(getButton({offTexture}))),
      _on(add(getButton({onTexture}))),
      _isOn(isOn) {
    show();
}

void ToggleButtonComponent::init() {
    for (const Ref<CompatibleButton>& button : {_off, _on})
        button->sigClick.add(this, [this] {
            setOn(!_isOn);
            signalToggle.dispatch(_isOn);
        });
}

void ToggleButtonComponent::show() {
    _off->setVisible(!_isOn);
    _on->setVisible(_isOn);
    shown().setTouchable(true);
}

void ToggleButtonComponent::setOn(bool isOn) {
    if (_isOn == isOn) return;
    _isOn = isOn;
    show();
    changed();
}

void ToggleButtonComponent::disable() {
    shown().setTouchable(false);
}

// ---- Tabs

void CompatibleToggleTabBarViewComponent::setTabButtons(Tabs tabs) {
    removeAll();
    for (Id click : std::exchange(_clicks, {})) end(click);
    _tabs = std::move(tabs);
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
    if (std::find(_unfocusable.begin(), _unfocusable.end(), tab) == _unfocusable.end()) {
        if (_focus) _focus->setEnabled(true);
        _focus = tab;
        _focus->setEnabled(false);
    }
    if (notify) sigFocusButtonChanged.dispatch(tab);
}

}  // namespace kelo

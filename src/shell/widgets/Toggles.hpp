#pragma once
#include "shell/widgets/BaseComponent.hpp"

namespace kelo {

// A button with two pictures, one for each state. A tap changes the state.
class ToggleButtonComponent : public BaseComponent {
public:
    ToggleButtonComponent(const CompatibleAssetsManager& assets, const std::string& offTexture,
                          const std::string& onTexture, bool isOn = false);
    void init() override;

    bool on() const { return _button->isSelected(); }
    void setOn(bool isOn);                            // doesn't dispatch signalToggle
    void disable() { _button->setTouchable(false); }  // ignores taps until setOn() changes the state

    rt::Signal<bool> signalToggle;  // the new state, after a tap

protected:
    virtual void changed() {}

    const rt::Ref<CompatibleButton> _button;
};

// Tabs side by side. The tab in focus is disabled, and its disabled look marks it.
class CompatibleToggleTabBarViewComponent final : public rt::Container {
public:
    using Tabs = std::vector<rt::Ref<CompatibleButton>>;

    void setPaddingX(double padding) { _padding = padding; }
    void setTabButtons(Tabs tabs);  // the first one gets the focus
    const Tabs& getTabButtons() const { return _tabs; }
    // Nothing in the app calls these yet. They are for tabs that come and go, and for those that only open something.
    void removeTabButton(const CompatibleButton& tab);
    void setTabsThatCannotFocus(Tabs tabs) { _unfocusable = std::move(tabs); }

    void setFocusTab(const rt::Ref<CompatibleButton>& tab, bool notify = true);
    const rt::Ref<CompatibleButton>& focusButton() const { return _focus; }

    // With the tapped tab, even if that one can't get the focus.
    rt::Signal<rt::Ref<CompatibleButton>> sigFocusButtonChanged;

private:
    Tabs _tabs, _unfocusable;
    rt::Ref<CompatibleButton> _focus;
    std::vector<rt::Id> _clicks;
    double _padding = 0;
};

}  // namespace kelo

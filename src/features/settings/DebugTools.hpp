#pragma once
#include <deque>

#include "shell/widgets/Toggles.hpp"

// For testers, where the configuration asks for it: a small button opens the last lines of the log and a few switches.

namespace kelo {

class DebugToolsView final : public BaseComponent {
public:
    DebugToolsView(const CompatibleAssetsManager& assets, const rt::Rect& area)
        : BaseComponent(assets), _area(area) {}
    void init() override;

    void writeLine(std::string_view line);
    rt::Ref<ToggleButtonComponent> addSwitch(const std::string& label, bool isOn);

private:
    void toggle();
    void showLines();

    const rt::Rect _area;  // of the screen
    rt::Ref<rt::Container> _window;
    rt::Ref<rt::Text> _log;
    std::deque<std::string> _lines;
    double _switchY = 0;
};

class DebugToolsMediator final : public rt::Mediator {
public:
    explicit DebugToolsMediator(rt::Ref<DebugToolsView> view);
    void onRegister() override;
    void onRemove() override;

private:
    void write(const std::string& line) { _view->writeLine(line); }

    const rt::Ref<DebugToolsView> _view;
    rt::Ref<class LogTarget> _target;
};

bool hasDebugTools(const rt::Core& core);

}  // namespace kelo

#pragma once
#include <deque>

#include "shell/widgets/Toggles.hpp"

// Tools for testers, shown only where the configuration asks for them and never in production: drawing statistics,
// the version of the running slot, and a button that opens the latest log lines and a few switches.

namespace kelo {

class DebugToolsView final : public BaseComponent {
public:
    DebugToolsView(const CompatibleAssetsManager& assets, const rt::Rect& area, bool showsLog)
        : BaseComponent(assets), _area(area), _showsLog(showsLog) {}
    void init() override;

    void toggle();  // opens or closes the window
    void writeLine(std::string_view line);
    std::string log() const;  // newest line first
    rt::Ref<rt::Text> addLine(const std::string& line, double indent = 0);
    rt::Ref<ToggleButtonComponent> addSwitch(const std::string& label, bool isOn);
    rt::Ref<CompatibleButton> addButton(const std::string& label);

private:
    void showLines();

    const rt::Rect _area;  // the screen's area
    const bool _showsLog;
    rt::Ref<rt::Container> _window;
    rt::Ref<rt::Text> _log;
    std::deque<std::string> _lines;
    double _toolY = 120;  // where the next tool goes; the running slot's versions stand above
};

class DebugToolsMediator final : public rt::Mediator {
public:
    explicit DebugToolsMediator(rt::Ref<DebugToolsView> view);
    void onRegister() override;
    void onRemove() override;

private:
    void write(const std::string& line) { _view->writeLine(line); }
    void addTools();
    void clearCache();

    const rt::Ref<DebugToolsView> _view;
    rt::Ref<class LogTarget> _target;
};

// Adds the tools to `screens`, which is scaled to the device, and to `top`, which isn't and covers all else.
void addDebugTools(rt::Core& core, rt::Container& screens, rt::Container& top);

}  // namespace kelo

#pragma once
#include <deque>

#include "shell/widgets/Toggles.hpp"

// For testers, where the configuration asks for it and never in a release: how the app draws, which slot runs, and a small
// button that opens the last lines of the log and a few tools.

namespace kelo {

class DebugToolsView final : public BaseComponent {
public:
    DebugToolsView(const CompatibleAssetsManager& assets, const rt::Rect& area, bool showsLog)
        : BaseComponent(assets), _area(area), _showsLog(showsLog) {}
    void init() override;

    void toggle();  // opens and closes them
    void writeLine(std::string_view line);
    std::string log() const;  // the last line first
    rt::Ref<rt::Text> addLine(const std::string& line, double indent = 0);
    rt::Ref<ToggleButtonComponent> addSwitch(const std::string& label, bool isOn);
    rt::Ref<CompatibleButton> addButton(const std::string& label);

private:
    void showLines();

    const rt::Rect _area;  // of the screen
    const bool _showsLog;
    rt::Ref<rt::Container> _window;
    rt::Ref<rt::Text> _log;
    std::deque<std::string> _lines;
    double _toolY = 120;  // of the next one; what is known of a running slot stands above them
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

// Some belong to the screens, which are scaled, and some above everything else.
void addDebugTools(rt::Core& core, rt::Container& screens, rt::Container& top);

}  // namespace kelo

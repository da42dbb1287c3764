#include "features/settings/DebugTools.hpp"

#include "common/logger/Targets.hpp"
#include "runtime/display/Image.hpp"
#include "services/network/MobileSessionProxy.hpp"
#include "shell/app/CommonControls.hpp"
#include "texture_ids.hpp"

namespace kelo {

using namespace rt;

// ---- The view

void DebugToolsView::init() {
    constexpr double MARGIN = 12, FONT = 15, SWITCHES = 300, DARKNESS = 0.85;
    constexpr int BUTTON = 72;
    _window = add(make<Container>());
    _window->setPosition({_area.x, _area.y});
    auto ground = _window->add(make<Image>(Size{_area.width, _area.height}, 0));
    ground->setAlpha(DARKNESS);
    TextStyle style{
        .size = FONT, .colour = 0xFFFFFF, .align = Align::left, .verticalAlign = VerticalAlign::top};
    style.family = FontNames::ARIAL;
    _log =
        _window->add(make<Text>(Size{_area.width - SWITCHES - 3 * MARGIN, _area.height - 2 * MARGIN}, style));
    _log->setPosition({MARGIN, MARGIN});
    _log->name = "log";
    _window->setVisible(false);

    ButtonStyle buttonStyle = CommonButtons().coinsTiny;
    buttonStyle.totalWidth = BUTTON;
    auto button = add(getScalableButton(buttonStyle, "LOG"));
    button->setPosition({_area.x, _area.bottom() - button->height()});
    button->sigClick.add(this, &DebugToolsView::toggle);
}

void DebugToolsView::toggle() {
    _window->setVisible(!_window->visible());
    showLines();
}

void DebugToolsView::writeLine(std::string_view line) {
    constexpr std::size_t LINES = 30;
    _lines.emplace_back(line);
    if (_lines.size() > LINES) _lines.pop_front();
    showLines();
}

void DebugToolsView::showLines() {
    if (!_window->visible()) return;
    std::string text;
    for (auto line = _lines.rbegin(); line != _lines.rend(); ++line)
        text += *line + "\n";  // the last one first
    _log->setText(text);
}

Ref<ToggleButtonComponent> DebugToolsView::addSwitch(const std::string& label, bool isOn) {
    constexpr double X = 300, MARGIN = 12, ROW = 64, LABEL = 220;
    const TextStyle style{.family = FontNames::ARIAL, .size = 18, .colour = 0xFFFFFF, .align = Align::left};
    auto text = _window->add(make<Text>(Size{LABEL, ROW}, style, label));
    auto toggle = _window->add(make<ToggleButtonComponent>(_assets, TextureId::POPUP_GFX_TICK_UNSELECTED,
                                                           TextureId::POPUP_GFX_TICK_SELECTED, isOn));
    toggle->name = label;
    toggle->setX(_area.width - X);
    text->setPosition({toggle->x() + toggle->width() + MARGIN, _switchY});
    centreY(*toggle, text->bounds());
    _switchY += ROW;
    return toggle;
}

// ---- Its mediator

DebugToolsMediator::DebugToolsMediator(Ref<DebugToolsView> view)
    : Mediator("DebugToolsMediator"), _view(std::move(view)) {
    on(NotesLogTarget::WRITE_LINE, &DebugToolsMediator::write);
}

void DebugToolsMediator::onRegister() {
    auto& session = core().proxy<MobileSessionProxy>();
    _view->addSwitch("No advertisements", session.disableAds())
        ->signalToggle.add(this, [&session](bool isOn) { session.setDisableAds(isOn); });
    _view->addSwitch("Web machines from the server", session.loadRemoteTessel())
        ->signalToggle.add(this, [&session](bool isOn) { session.setLoadRemoteTessel(isOn); });
    _target = make<MvcLogTarget>(Ref<Core>(&core()));
    Log::addTarget(_target);
}

void DebugToolsMediator::onRemove() {
    Log::removeTarget(*_target);
}

bool hasDebugTools(const Core& core) {
    auto& session = core.proxy<MobileSessionProxy>();
    return !session.isProduction() && session.getExternalParam("debugLoggingPanel") == "true";
}

}  // namespace kelo

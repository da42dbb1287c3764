/*
 * Gives testers a look into the running app. addDebugTools() decides from the session what is
 * created: nothing in production, statistics and slot details in a debug session, and the tools
 * window in a debug session or where a parameter asks for the log. Log lines reach the window as
 * notifications through its mediator; the view keeps the latest ones and draws them only while the
 * window is open. A second mediator shows the slot's details from the moment a slot is initialised
 * until it is unloaded.
 */
#include "features/settings/DebugTools.hpp"

#include "common/logger/Targets.hpp"
#include "common/notes/LobbyNotes.hpp"
#include "common/notes/OverlayNotes.hpp"
#include "features/slot/ActiveSlotModuleProxy.hpp"
#include "runtime/app/App.hpp"
#include "runtime/display/Image.hpp"
#include "runtime/display/Stage.hpp"
#include "runtime/display/Statistics.hpp"
#include "runtime/file/File.hpp"
#include "services/loads/AppFiles.hpp"
#include "services/network/MobileSessionProxy.hpp"
#include "shell/screen/AssetsManagerProxy.hpp"
#include "shell/screen/CommonControls.hpp"
#include "shell/screen/DebugInfo.hpp"
#include "shell/screen/ViewUtils.hpp"
#include "texture_ids.hpp"

namespace kelo {

using namespace rt;

// ---- The view

static constexpr double TOOLS = 300, ROW = 64;  // the tools' width at the right edge, and the height of each

// Must run before addLine(), addSwitch() and addButton(), which put their parts into the window
// created here.
void DebugToolsView::init() {
    constexpr double MARGIN = 12, FONT = 15, DARKNESS = 0.85;
    constexpr int BUTTON = 72;
    _window = add(make<Container>());
    _window->setPosition({_area.x, _area.y});
    auto ground = _window->add(make<Image>(Size{_area.width, _area.height}, 0));
    ground->setAlpha(DARKNESS);
    TextStyle style{
        .size = FONT, .colour = 0xFFFFFF, .align = Align::left, .verticalAlign = VerticalAlign::top};
    style.family = FontNames::ARIAL;
    // Leaves the tools' column free. In an area 1024 wide the text gets 1024 - 300 - 36 = 688, so
    // it ends at 700, and the tools begin at 724.
    _log = _window->add(make<Text>(Size{_area.width - TOOLS - 3 * MARGIN, _area.height - 2 * MARGIN}, style));
    _log->setPosition({MARGIN, MARGIN});
    _log->name = "log";
    // A hidden log still collects its lines, so they can be copied even where they aren't
    // displayed.
    _log->setVisible(_showsLog);
    _window->setVisible(false);

    ButtonStyle buttonStyle = CommonButtons().coinsTiny;
    buttonStyle.totalWidth = BUTTON;
    buttonStyle.font->size = FONT;
    // Added to the view and not to the window, so that it stays visible while the window is closed
    // and can open it.
    auto button = add(getScalableButton(buttonStyle, _showsLog ? "LOG" : "DEBUG"));
    button->setPosition({_area.x, _area.bottom() - button->height()});
    button->sigClick.add(this, &DebugToolsView::toggle);
}

// The visibility has to change first, because showLines() does nothing for a closed window. On
// opening, this brings in the lines that arrived in the meantime.
void DebugToolsView::toggle() {
    _window->setVisible(!_window->visible());
    showLines();
}

void DebugToolsView::writeLine(std::string_view line) {
    constexpr std::size_t LINES = 30;
    // Stores a copy, since the view that was passed in needn't outlive the call. The 31st line
    // pushes out the oldest.
    _lines.emplace_back(line);
    if (_lines.size() > LINES) _lines.pop_front();
    showLines();
}

void DebugToolsView::showLines() {
    // Building and laying out the text for each line would be wasted while nobody sees it.
    if (_window->visible()) _log->setText(log());
}

// Each line ends with a break, the last one too: after "A" and then "B" the result is "B\nA\n".
std::string DebugToolsView::log() const {
    std::string text;
    for (auto line = _lines.rbegin(); line != _lines.rend(); ++line) text += *line + "\n";
    return text;
}

// Takes the next row and moves _toolY on by ROW. The tools of a debug session thus stand at 120
// for the version, 184 and 248 for the switches, and 312 and 376 for the buttons.
Ref<Text> DebugToolsView::addLine(const std::string& line, double indent) {
    constexpr double WIDTH = 220;
    const TextStyle style{.family = FontNames::ARIAL, .size = 18, .colour = 0xFFFFFF, .align = Align::left};
    auto text = _window->add(make<Text>(Size{WIDTH, ROW}, style, line));
    text->setPosition({_area.width - TOOLS + indent, _toolY});
    _toolY += ROW;
    return text;
}

// The label takes the row through addLine(), so _toolY must not be moved again here. The tick goes
// into the 58 units that the label leaves free on its left.
Ref<ToggleButtonComponent> DebugToolsView::addSwitch(const std::string& label, bool isOn) {
    constexpr double WIDTH = 58;
    auto text = addLine(label, WIDTH);
    auto toggle = _window->add(make<ToggleButtonComponent>(_assets, TextureId::POPUP_GFX_TICK_UNSELECTED,
                                                           TextureId::POPUP_GFX_TICK_SELECTED, isOn));
    toggle->name = label;
    toggle->setX(_area.width - TOOLS);
    centreY(*toggle, text->bounds());
    return toggle;
}

Ref<CompatibleButton> DebugToolsView::addButton(const std::string& label) {
    auto button = _window->add(getScalableButton(CommonButtons().coinsSmall, label));
    button->setPosition({_area.width - TOOLS, _toolY});
    _toolY += ROW;
    return button;
}

// ---- Its mediator

DebugToolsMediator::DebugToolsMediator(Ref<DebugToolsView> view)
    : Mediator("DebugToolsMediator"), _view(std::move(view)) {
    on(NotesLogTarget::WRITE_LINE, &DebugToolsMediator::write);
}

// The switches and buttons belong to debug sessions, but the log target is added in any case. It
// is kept in a field so that onRemove() can take the same target out of Log, which is shared by
// the whole app.
void DebugToolsMediator::onRegister() {
    if (core().proxy<MobileSessionProxy>().isDebug()) addTools();
    _target = make<MvcLogTarget>(Ref<Core>(&core()));
    Log::addTarget(_target);
}

void DebugToolsMediator::onRemove() {
    Log::removeTarget(*_target);
}

// The switches write straight to the session. Their handlers hold a reference to the core's proxy,
// which therefore has to outlive this mediator.
void DebugToolsMediator::addTools() {
    auto& session = core().proxy<MobileSessionProxy>();
    _view->addLine("v" + session.appVersion.version());
    _view->addSwitch("No advertisements", session.disableAds())
        ->signalToggle.add(this, [&session](bool isOn) { session.setDisableAds(isOn); });
    _view->addSwitch("Web machines from the server", session.loadRemoteTessel())
        ->signalToggle.add(this, [&session](bool isOn) { session.setLoadRemoteTessel(isOn); });
    _view->addButton("COPY LOG")->sigClick.add(this, [this] { app().setClipboard(_view->log()); });
    _view->addButton("CLEAR CACHE")->sigClick.add(this, &DebugToolsMediator::clearCache);
}

void DebugToolsMediator::clearCache() {
    for (const Path& folder : {lobbyIconFolder(), slotsDirectory(), tesselRootDirectory()})
        file::removeTree(folder);
    // The button for this lies inside the window, so the window is open at this point and toggle()
    // can only close it.
    _view->toggle();  // closes the window, which would cover the message
    send(NotesShowSlotsOverlay::SHOW_FATAL_ERROR_OVERLAY,
         "You need to restart the application after clearing the cache");
}

// ---- Details of the running slot

namespace {

// Keeps the details hidden until a slot is initialised, and hides them again when it is unloaded.
class DebugInfoMediator final : public Mediator {
public:
    explicit DebugInfoMediator(Ref<DebugInfoView> view)
        : Mediator("DebugInfoMediator"), _view(std::move(view)) {
        hide();
        on(NotesSlots::ACTIVE_SLOT_INITIALISED, &DebugInfoMediator::show);
        on(NotesSlots::ACTIVE_SLOT_UNLOADED, &DebugInfoMediator::hide);
    }

private:
    // Runs only when a slot has been initialised, and so takes the active slot and its model as
    // present without checking.
    void show() {
        const IMobileSlotModel& slot = *core().proxy<MobileActiveSlotModuleProxy>().activeSlot()->slotModel;
        const std::string address = core().proxy<MobileSessionProxy>().getExternalParam("appAddress");
        _view->updatePlatformURL(address);
        _view->updateSlot(slot.id(), slot.version(), slot.assetsVersion());
        _view->setVisible(true);
    }
    void hide() { _view->setVisible(false); }

    const Ref<DebugInfoView> _view;
};

}  // namespace

void addDebugTools(Core& core, Container& screens, Container& top) {
    const auto& session = core.proxy<MobileSessionProxy>();
    const bool showsLog = session.getExternalParam("debugLoggingPanel") == "true";
    // Comes before all other choices, so in production even the parameter for the log has no
    // effect.
    if (session.isProduction()) return;
    if (session.isDebug()) {
        constexpr double BELOW_LOBBY_BAR = 86, BELOW_GAME_BAR = 66;
        auto statistics = top.add(make<Container>());
        statistics->add(make<Image>(Size{100, 14}, 0));
        statistics->add(make<Statistics>())->setX(4);
        // `top` isn't scaled, so distances measured on the screens have to be converted: at a
        // scale of 2, the 86 below the lobby's bar become 172.
        statistics->setY(BELOW_LOBBY_BAR * screens.scaleY());
        // Lets taps through to what lies underneath.
        statistics->setTouchable(false);
        auto info = top.add(make<DebugInfoView>());
        info->setPosition({stage().size().width - info->width(), BELOW_GAME_BAR * screens.scaleY()});
        core.add(make<DebugInfoMediator>(info));
    }
    // With the parameter alone, outside a debug session, the window shows just the log: addTools()
    // is left out by the mediator.
    if (session.isDebug() || showsLog)
        core.add(make<DebugToolsMediator>(
            screens.add(make<DebugToolsView>(*core.proxy<MobileAssetsManagerProxy>().assetManager,
                                             GpuUtils::getStageBounds(screens), showsLog))));
}

}  // namespace kelo

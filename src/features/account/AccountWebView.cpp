#include "features/account/AccountWebView.hpp"

#include "common/logger/Log.hpp"
#include "common/utils/Dates.hpp"
#include "runtime/display/Image.hpp"
#include "runtime/display/Stage.hpp"
#include "runtime/object/Log.hpp"
#include "shell/skin/FontStyle.hpp"
#include "shell/widgets/BaseComponent.hpp"

namespace kelo {

using rt::make;

// ---- What a page says

rt::Secret HollinLoginPaths::parseEncodedPayloadFromSuccessResponse(const MobileURI& address) {
    constexpr std::string_view PREFIX = "PAYLOAD=";
    const std::string_view said = address.fragment;
    return said.starts_with(PREFIX) ? rt::Secret(said.substr(PREFIX.size())) : rt::Secret();
}

// ---- The log

void HollinLoginWebLog::init() {
    constexpr double MARGIN = 50, FONT = 24, BUTTON = 40, GAP = 5;
    const rt::Size stage = rt::stage().size(), size{stage.width - MARGIN, stage.height};
    _page = add(make<rt::Container>());
    _page->add(make<rt::Image>(size));
    _text = _page->add(make<rt::Text>(size, rt::TextStyle{.family = FontNames::ARIAL,
                                                          .size = FONT,
                                                          .align = rt::Align::left,
                                                          .verticalAlign = rt::VerticalAlign::top}));
    _text->setBorder(true);
    setOpen(false);

    auto addButton = [&, y = 0.](const char* label, std::uint32_t colour, auto tapped) mutable {
        auto button = add(make<rt::Image>(rt::Size{BUTTON, BUTTON}, colour));
        button->name = label;
        button->setPosition({stage.width - BUTTON, y});
        onTap(*button, this, tapped);
        y += BUTTON + GAP;
    };
    addButton("log", 0xFF0000, [this] { sigOpen.dispatch(); });
    addButton("up", 0, [this] { scroll(-1); });
    addButton("down", 0, [this] { scroll(1); });
}

void HollinLoginWebLog::addLog(const std::string& line) {
    constexpr std::size_t MOST = 200;
    constexpr int IN_SIGHT = 5;
    _lines.push_back("--> " + line);
    if (_lines.size() > MOST) _lines.pop_front();
    _first = std::max(0, int(_lines.size()) - IN_SIGHT);
    scroll(0);
}

void HollinLoginWebLog::scroll(int lines) {
    _first = std::clamp(_first + lines, 0, std::max(0, int(_lines.size()) - 1));
    std::string text;
    for (std::size_t i = std::size_t(_first); i < _lines.size(); ++i) text += _lines[i] + "\n";
    _text->setText(text);
}

// ---- The page

HollinLoginNativeWebView::HollinLoginNativeWebView(Ref<ToolsInterface> tools, bool hasDebugTools)
    : _tools(std::move(tools)), _log(hasDebugTools ? make<HollinLoginWebLog>() : nullptr) {
    if (_log) _log->sigOpen.add(this, &HollinLoginNativeWebView::openLog);
}

void HollinLoginNativeWebView::load(const std::string& address, const rt::Rect& area) {
    constexpr double GAP = 10;
    _visible = _hidden = area;
    _hidden.y -= area.height + GAP;
    _view = _tools->webOpenHollinLoginView(address, HollinLoginPaths::SCHEME, _hidden, bool(_log));
    if (!_view) return;
    _view->events.add(NativeWebViewEvent::ON_MONITORED_SCHEME, this, &HollinLoginNativeWebView::pageSaid);
    if (_log) rt::stage().top().add(*_log);
    log("**** Loading new web view instance [" + DateUtils::createISO8601Date(DateUtils::now()) + "] ****");
}

void HollinLoginNativeWebView::show() {
    moveTo(_visible);
    if (_log) _log->setOpen(false);
}

void HollinLoginNativeWebView::moveTo(const rt::Rect& area) {
    if (_view) _view->setViewPort(area);
}

void HollinLoginNativeWebView::openLog() {
    hide();
    _log->setOpen(true);
}

void HollinLoginNativeWebView::log(const std::string& line) {
    logger<HollinLoginNativeWebView>().debug(line);
    if (_log) _log->addLog(line);
}

void HollinLoginNativeWebView::pageSaid(NativeWebViewEvent& event) {
    const MobileURI address(event.data);
    if (_log && address.path == HollinLoginPaths::PATH_OPEN_DEBUG) openLog();
    // The fragment is left out of the log, because it may hold the player's tokens.
    log("onMonitoredScheme: " + rt::quoted(event.data.substr(0, event.data.find('#'))));
    if (address.scheme != HollinLoginPaths::SCHEME) return;
    event.preventDefault();
    event.stop();
    sigLocationChange.dispatch(address);
}

void HollinLoginNativeWebView::destroy() {
    if (auto view = std::exchange(_view, nullptr)) _tools->webCloseView(view);
    if (_log) _log->leave();
}

}  // namespace kelo

#include "features/account/AccountWebView.hpp"

#include "common/logger/Log.hpp"

namespace kelo {

rt::Secret HollinLoginPaths::parseEncodedPayloadFromSuccessResponse(const MobileURI& address) {
    constexpr std::string_view PREFIX = "PAYLOAD=";
    const std::string_view said = address.fragment;
    return said.starts_with(PREFIX) ? rt::Secret(said.substr(PREFIX.size())) : rt::Secret();
}

void HollinLoginNativeWebView::load(const std::string& address, const rt::Rect& area) {
    constexpr double GAP = 10;
    _visible = _hidden = area;
    _hidden.y -= area.height + GAP;
    _view = _tools->webOpenHollinLoginView(address, HollinLoginPaths::SCHEME, _hidden, _hasDebugTools);
    if (_view)
        _view->events.add(NativeWebViewEvent::ON_MONITORED_SCHEME, this, &HollinLoginNativeWebView::pageSaid);
}

void HollinLoginNativeWebView::pageSaid(NativeWebViewEvent& event) {
    const MobileURI address(event.data);
    // The fragment may hold what signs the player in.
    logger<HollinLoginNativeWebView>().debug("The page says " + event.data.substr(0, event.data.find('#')));
    if (_hasDebugTools && address.path == HollinLoginPaths::PATH_OPEN_DEBUG) hide();
    if (address.scheme != HollinLoginPaths::SCHEME) return;
    event.preventDefault();
    event.stop();
    sigLocationChange.dispatch(address);
}

void HollinLoginNativeWebView::destroy() {
    if (auto view = std::exchange(_view, nullptr)) _tools->webCloseView(view);
}

}  // namespace kelo

#pragma once
#include "common/utils/Addresses.hpp"
#include "services/native/ToolsInterface.hpp"

namespace kelo {

// Addresses by which the account service's pages talk to the app.
namespace HollinLoginPaths {
inline constexpr const char *SCHEME = "client", *CLOSE = "client://action/login/close",
                            *SUCCESS = "client://action/login/success/",
                            *FACEBOOK = "client://action/login/fb", *PATH_OPEN_DEBUG = "/debug/open";
// Still encoded; nothing when the address brings none.
rt::Secret parseEncodedPayloadFromSuccessResponse(const MobileURI& address);
}  // namespace HollinLoginPaths

// Lays a page of the account service over the app. The page loads out of sight, above the screen.
class HollinLoginNativeWebView final : public rt::Object {
public:
    // With debug tools a page may step aside, so that testers see the app's log.
    HollinLoginNativeWebView(Ref<ToolsInterface> tools, bool hasDebugTools)
        : _tools(std::move(tools)), _hasDebugTools(hasDebugTools) {}

    void load(const std::string& address, const rt::Rect& area);
    void show() { _view->setViewPort(_visible); }
    void hide() { _view->setViewPort(_hidden); }
    bool isShowing() const { return _view && _view->getViewPort() == _visible; }
    bool isBackEnabled() const { return _view->getIsHistoryBackEnabled(); }
    void goBack() { _view->historyBack(); }
    void destroy();  // another page may be loaded then

    rt::Signal<MobileURI> sigLocationChange;  // what the page says

protected:
    void onClose() override { destroy(); }

private:
    void pageSaid(NativeWebViewEvent& event);

    const Ref<ToolsInterface> _tools;
    const bool _hasDebugTools;
    Ref<NativeWebView> _view;  // none without a page, or on a device without tools
    rt::Rect _visible, _hidden;
};

}  // namespace kelo

#pragma once
#include <deque>

#include "common/utils/Addresses.hpp"
#include "runtime/display/Text.hpp"
#include "services/native/ToolsInterface.hpp"

namespace kelo {

// Addresses by which the account service's pages talk to the app.
namespace HollinLoginPaths {
inline constexpr const char *SCHEME = "client", *CLOSE = "client://action/login/close",
                            *SUCCESS = "client://action/login/success/",
                            *FACEBOOK = "client://action/login/fb", *DEBUG = "client://debug",
                            *PATH_OPEN_DEBUG = "/debug/open";
// Still encoded; nothing when the address brings none.
rt::Secret parseEncodedPayloadFromSuccessResponse(const MobileURI& address);
}  // namespace HollinLoginPaths

// What a page has said, for testers. It lies above the whole app and shows its buttons only, until somebody asks for it.
class HollinLoginWebLog final : public rt::Container {
public:
    void init() override;
    void addLog(const std::string& line);
    void setOpen(bool isOpen) { _page->setVisible(isOpen); }

    rt::Signal<> sigOpen;  // its button was tapped

private:
    void scroll(int lines);

    rt::Ref<rt::Container> _page;
    rt::Ref<rt::Text> _text;
    std::deque<std::string> _lines;
    int _first = 0;  // that is shown
};

// Lays a page of the account service over the app. The page loads out of sight, above the screen. The app doesn't use it:
// players sign in on its own screens. It is there for an operator whose accounts are managed on web pages alone.
class HollinLoginNativeWebView final : public rt::Object {
public:
    HollinLoginNativeWebView(Ref<ToolsInterface> tools, bool hasDebugTools);

    void load(const std::string& address, const rt::Rect& area);
    void show();
    void hide() { moveTo(_hidden); }
    bool isShowing() const { return _view && _view->getViewPort() == _visible; }
    bool isBackEnabled() const { return _view && _view->getIsHistoryBackEnabled(); }
    void goBack() {
        if (_view) _view->historyBack();
    }
    void destroy();  // another page may be loaded then

    rt::Signal<MobileURI> sigLocationChange;  // what the page says

protected:
    void onClose() override { destroy(); }

private:
    void pageSaid(NativeWebViewEvent& event);
    void moveTo(const rt::Rect& area);
    void openLog();
    void log(const std::string& line);

    const Ref<ToolsInterface> _tools;
    const Ref<HollinLoginWebLog> _log;  // with debug tools only
    Ref<NativeWebView> _view;           // none without a page, or on a device without tools
    rt::Rect _visible, _hidden;
};

}  // namespace kelo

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
// The payload is still encoded. It is empty when the address has none.
rt::Secret parseEncodedPayloadFromSuccessResponse(const MobileURI& address);
}  // namespace HollinLoginPaths

// A log for testers of what a page has told the app. It lies above the whole app, but only its buttons are visible
// until it is opened.
class HollinLoginWebLog final : public rt::Container {
public:
    void init() override;
    void addLog(const std::string& line);
    void setOpen(bool isOpen) { _page->setVisible(isOpen); }

    rt::Signal<> sigOpen;  // the button that opens the log was tapped

private:
    void scroll(int lines);

    rt::Ref<rt::Container> _page;
    rt::Ref<rt::Text> _text;
    std::deque<std::string> _lines;
    int _first = 0;  // index of the first line that is shown
};

// Lays a web page of the account service over the app. The page loads out of sight, above the screen. The app doesn't
// use this class, since players sign in on its own screens. Operators whose accounts are managed on web pages need it.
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
    void destroy();  // another page may be loaded afterwards

    rt::Signal<MobileURI> sigLocationChange;  // an address by which the page talks to the app

protected:
    void onClose() override { destroy(); }

private:
    void pageSaid(NativeWebViewEvent& event);
    void moveTo(const rt::Rect& area);
    void openLog();
    void log(const std::string& line);

    const Ref<ToolsInterface> _tools;
    const Ref<HollinLoginWebLog> _log;  // with debug tools only
    Ref<NativeWebView> _view;           // null without a page, or on a device without web views
    rt::Rect _visible, _hidden;
};

}  // namespace kelo

#pragma once
#include "common/contracts/Envelope.hpp"
#include "runtime/display/Geometry.hpp"
#include "runtime/native/NativeContext.hpp"

namespace kelo {

struct NativeWebViewEvent : rt::Event {
    static constexpr std::string_view ON_PAGE_STARTED = "WebViewEventLevels.onPageStarted",
                                      ON_PAGE_FINISHED = "WebViewEventLevels.onPageFinished",
                                      ON_PAGE_ERROR = "WebViewEventLevels.onError",
                                      ON_MONITORED_SCHEME = "WebViewEventLevels.onMonitoredScheme";

    NativeWebViewEvent(std::string type, std::string data) : Event(std::move(type)), data(std::move(data)) {}

    const std::string data;  // the address, or the text of the error
};

// A browser that the device shows above the app. ToolsInterface opens and closes it. It keeps its page when it is
// moved off the screen. The page sends a message by opening an address of the monitored scheme, which becomes
// ON_MONITORED_SCHEME.
class NativeWebView final : public rt::Object {
public:
    NativeWebView(Ref<rt::NativeContext> context, const std::string& url);
    void init() override;

    // An address "javascript:..." runs a script in the page.
    void loadUrl(const std::string& url) { _context->call("web.load.url", {url}); }
    std::string getUrl() const { return _context->call("web.get.url").printed(); }
    void setViewPort(const rt::Rect& viewPort);
    rt::Rect getViewPort() const;
    bool getIsHistoryBackEnabled() const { return _context->call("web.get.isbackenabled").truthy(); }
    void historyBack() { _context->call("web.back"); }

    rt::Events events;

protected:
    void onClose() override { _context = nullptr; }

private:
    void hear(rt::StatusEvent& status);
    bool showsOwnPage() const;

    Ref<rt::NativeContext> _context;
    const std::string _origin;  // messages of pages from elsewhere are ignored
};

Value toValue(const rt::Rect& rect);

}  // namespace kelo

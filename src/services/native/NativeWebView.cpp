#include "services/native/NativeWebView.hpp"

#include "common/logger/Log.hpp"
#include "runtime/net/Address.hpp"

namespace kelo {

namespace {

std::string originOf(const std::string& url) {
    auto address = rt::http::Address::read(url);
    return address ? address->origin() : std::string();
}

}  // namespace

NativeWebView::NativeWebView(Ref<rt::NativeContext> context, const std::string& url)
    : _context(std::move(context)), _origin(originOf(url)) {}

void NativeWebView::init() {
    constexpr int BEFORE_THE_TOOLS = std::numeric_limits<std::int32_t>::max();
    _context->events.add(rt::StatusEvent::STATUS, this, &NativeWebView::hear, BEFORE_THE_TOOLS);
}

void NativeWebView::setViewPort(const rt::Rect& viewPort) {
    _context->call("web.set.viewport", {toValue(viewPort)});
}

rt::Rect NativeWebView::getViewPort() const {
    const Value rect = _context->call("web.get.viewport");
    auto side = [&](const char* name) { return rt::memberOf(rect, name).toReal(); };
    return {side("x"), side("y"), side("width"), side("height")};
}

bool NativeWebView::showsOwnPage() const {
    return originOf(getUrl()) == _origin;
}

void NativeWebView::hear(rt::StatusEvent& status) {
    if (status.level.find("WebViewEventLevels") == status.level.npos) return;
    status.stop();
    if (status.level == NativeWebViewEvent::ON_MONITORED_SCHEME && !showsOwnPage())
        return logger<NativeWebView>().warning("Not heard: " + originOf(getUrl()));
    auto event = rt::make<NativeWebViewEvent>(status.level, status.code);
    event->target = this;
    events.dispatch(*event);
}

Value toValue(const rt::Rect& rect) {
    return Value::map({{"x", rect.x}, {"y", rect.y}, {"width", rect.width}, {"height", rect.height}});
}

}  // namespace kelo

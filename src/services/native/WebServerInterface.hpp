#pragma once
#include "runtime/core/Core.hpp"
#include "services/native/NativeExtension.hpp"

namespace kelo {

// The device's own web server, which hands the pages of a slot to the web view.
class WebServerInterface final : public NativeExtension {
public:
    WebServerInterface() : NativeExtension("com.hollin.android.webserver.ext") {}

    bool startWebserver(const std::string& serverRoot) {  // false: no page will load
        call("webserver.start", {serverRoot});
        return isRunning();
    }
    void stopWebserver() { call("webserver.stop"); }
    bool isRunning() const { return isTrue("webserver.is.running"); }
};

class WebServerExtProxy : public rt::Proxy {
public:
    static constexpr std::string_view NAME = "WebServerExtProxy";
    const Ref<WebServerInterface> serverInterface = rt::make<WebServerInterface>();
};

}  // namespace kelo

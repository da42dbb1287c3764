#include "runtime/app/App.hpp"

#include "runtime/loop/Loop.hpp"
#include "runtime/object/Log.hpp"

namespace rt {

namespace {

App* s_app = nullptr;

constexpr std::string_view SCHEMES[] = {"http:", "https:", "mailto:", "market:", "amzn:"};

// Dispatches a signal. An error in one listener must not keep the others from saving their data.
void tell(Signal<>& signal) {
    signal.dispatchBy([](auto&& call) {
        try {
            call();
        } catch (...) { Loop::reportUncaught(); }
    });
}

}  // namespace

// At 160 dots per inch the phone would count as a tablet.
const DeviceProfile DeviceProfile::PHONE{{1136, 640}, 320};
const DeviceProfile DeviceProfile::LONG_PHONE{{1600, 720}, 320};
const DeviceProfile DeviceProfile::TABLET{{1024, 768}, 160};

App& app() {
    return *s_app;
}

App::App(DeviceProfile device) : device(std::move(device)) {
    s_app = this;
}

App::~App() {
    if (s_app == this) s_app = nullptr;
}

void App::activate() {
    if (std::exchange(_active, true)) return;
    _returned = loop().runMs();
    tell(sigActivate);
}

void App::deactivate() {
    if (!std::exchange(_active, false)) return;
    tell(sigDeactivate);
    tell(sigSave);
}

void App::exit() {
    if (std::exchange(_exiting, true)) return;
    tell(sigExiting);
    tell(sigSave);
    loop().quit();
}

void App::giveUp(const std::string& message) {
    if (std::exchange(_hasFailed, true)) return;
    log(Level::critical, "App", message);
    alert(message);
    exit();
}

void App::back() {
    if (backAbove) return backAbove();
    auto event = make<Event>("back");
    sigBack.dispatch(*event);
    if (!event->prevented()) leaveForeground();
}

void App::openAddress(const std::string& address) {
    bool allowed = std::any_of(std::begin(SCHEMES), std::end(SCHEMES),
                               [&](auto scheme) { return address.starts_with(scheme); });
    if (allowed) return launch(address);
    log(Level::warning, "App", "Not an address to open: " + quoted(address));
}

}  // namespace rt

#pragma once
#include "runtime/core/Core.hpp"
#include "services/native/NativeExtension.hpp"

namespace kelo {

// Looks for newer test builds and for stored crash reports.
class HockeyAppInterface final : public NativeExtension {
public:
    HockeyAppInterface() : NativeExtension("com.hollin.android.hockeyapp.ext") {}

    bool checkForUpdates(const std::string& appId) { return isTrue("hockey.check.updates", {appId}); }
    bool checkForCrashes(const std::string& appId) { return isTrue("hockey.check.crashes", {appId}); }
    bool disposeOnExit() { return isTrue("hockey.dispose"); }
};

// Does nothing until initialiseHockeyApp() has been called.
class HockeyAppExtProxy : public rt::Proxy {
public:
    static constexpr std::string_view NAME = "HockeyAppExtProxy";

    void initialiseHockeyApp(std::string appId) {
        _appId = std::move(appId);
        _kit = rt::make<HockeyAppInterface>();
    }
    void checkForUpdates() {
        if (_kit) _kit->checkForUpdates(_appId);
    }
    void checkForCrashes() {
        if (_kit) _kit->checkForCrashes(_appId);
    }
    void disable() {
        if (_kit) _kit->disposeOnExit();
    }

private:
    std::string _appId;
    Ref<HockeyAppInterface> _kit;
};

}  // namespace kelo

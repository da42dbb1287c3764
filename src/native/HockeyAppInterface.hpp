#pragma once
#include "native/NativeExtension.hpp"

namespace kelo {

// Newer test builds and stored crash reports.
class HockeyAppInterface final : public NativeExtension {
public:
    HockeyAppInterface() : NativeExtension("com.hollin.android.hockeyapp.ext") {}

    bool checkForUpdates(const std::string& appId) { return isTrue("hockey.check.updates", {appId}); }
    bool checkForCrashes(const std::string& appId) { return isTrue("hockey.check.crashes", {appId}); }
    bool disposeOnExit() { return isTrue("hockey.dispose"); }
};

}  // namespace kelo

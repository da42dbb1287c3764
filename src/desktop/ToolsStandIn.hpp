#pragma once
#include <optional>

#include "runtime/native/NativeContext.hpp"
#include "runtime/store/Settings.hpp"

namespace rt {

// Imitates the device's tools. They claim to be those of an Android phone with Google Play, because the app doesn't
// start with other stores. The functions for files and pictures do real work. The others return fixed values or do
// nothing, until somebody replaces them.
class ToolsStandIn final : public NativeHalf {
public:
    ToolsStandIn();

    // How the app was launched and installed, as members of the records that the app reads. Absent: nothing is known.
    Value launched, installed;

    // The web view shows nothing. It only records what the app does with it.
    struct WebView {
        std::string origin;  // of the first page; pages of any other origin are refused
        std::string monitoredScheme;
        Value viewPort;                         // a rectangle
        std::vector<std::string> visited = {};  // the last one is shown
        std::vector<std::string> scripts = {};
    };
    std::optional<WebView> webView;
    void navigate(const std::string& address);  // as when the player taps a link in the page

private:
    void addFacts();
    void addFiles();
    void addHandOffs();
    void addWebView();
    template <class Job>
    void later(const Status& failure, Job job);

    Ref<Settings> _preferences;
};

}  // namespace rt

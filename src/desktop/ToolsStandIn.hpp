#pragma once
#include <optional>

#include "runtime/native/NativeContext.hpp"
#include "runtime/store/Settings.hpp"

namespace rt {

// The device's tools. They pose as an Android phone with Google Play, since other stores stop the start-up. Files and
// pictures are real work; the rest tells or does nothing until somebody replaces it.
class ToolsStandIn final : public NativeHalf {
public:
    ToolsStandIn();

    Value launched, installed;  // how the app came to run: members of the records that tell it, or absent

    // The web view shows nothing, but keeps what it is asked for.
    struct WebView {
        std::string origin;  // of the page it was opened with; no other one may load
        std::string monitoredScheme;
        Value viewPort;                         // a rectangle
        std::vector<std::string> visited = {};  // the last one is shown
        std::vector<std::string> scripts = {};
    };
    std::optional<WebView> webView;
    void navigate(const std::string& address);  // as the page in it does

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

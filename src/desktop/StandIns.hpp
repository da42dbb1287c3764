#pragma once
#include "desktop/PageServer.hpp"
#include "desktop/SocialStandIn.hpp"
#include "desktop/StoreStandIn.hpp"
#include "desktop/ToolsStandIn.hpp"

namespace rt {

// The native extensions of a desktop computer. Tests may replace any of their functions to imitate a certain device.
struct StandIns {
    explicit StandIns(const std::string& server = "http://localhost:8090", int pagePort = 8080);

    Ref<ToolsStandIn> tools = make<ToolsStandIn>();
    Ref<StoreStandIn> store;
    Ref<SocialStandIn> social;
    Ref<PageServer> pages;
    Ref<NativeHalf> advertisers, analytics, crashes;  // never show or report anything
};

}  // namespace rt

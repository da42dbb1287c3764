#pragma once
#include "desktop/PageServer.hpp"
#include "desktop/SocialStandIn.hpp"
#include "desktop/StoreStandIn.hpp"
#include "desktop/ToolsStandIn.hpp"

namespace rt {

// The extensions of this machine. Whoever holds them may change how each function answers: a test, to play a device.
struct StandIns {
    explicit StandIns(const std::string& server = "http://localhost:8090", int pagePort = 8080);

    Ref<ToolsStandIn> tools = make<ToolsStandIn>();
    Ref<StoreStandIn> store;
    Ref<SocialStandIn> social;
    Ref<PageServer> pages;
    Ref<NativeHalf> advertisers, analytics, crashes;  // have no advertisement, and tell nobody anything
};

}  // namespace rt

#pragma once
#include "runtime/display/Text.hpp"

namespace kelo {

// Tells testers which build of a slot runs, and against which servers. Touches pass through it.
class DebugInfoView final : public rt::Container {
public:
    DebugInfoView();

    // The last part of the address that has more than two letters is shown as the servers' name.
    void updatePlatformURL(std::string_view address);
    void updateSlot(std::string_view id, std::string_view version, std::string_view skinAssetVersion);

private:
    std::string _environment;
    rt::Ref<rt::Text> _text;
};

}  // namespace kelo

#pragma once
#include "desktop/DesktopApp.hpp"
#include "desktop/StandIns.hpp"
#include "runtime/display/Fonts.hpp"
#include "runtime/display/Stage.hpp"
#include "runtime/file/Folders.hpp"
#include "runtime/net/Network.hpp"
#include "runtime/sound/Sound.hpp"

namespace kelo {

rt::Path besideProgram(std::string_view name);

// The computer that the app runs on, posing as a phone or a tablet. What a phone's port replaces.
struct Desktop {
    struct Options {
        rt::DeviceProfile device = rt::DeviceProfile::PHONE;
        bool offscreen = false;
        std::string server = "http://localhost:8090";
        rt::Path install = besideProgram("package");
        rt::Path files = {};    // where the app keeps its files; empty: where the user's programs do
        bool isSecond = false;  // another player of the social network, with files of its own
    };
    explicit Desktop(const Options& options);
    ~Desktop();

    rt::Loop loop;
    rt::http::Network network{loop};
    rt::Folders folders;
    rt::Fonts fonts;
    rt::Mixer mixer;
    rt::Ref<rt::DesktopWindow> window;
    rt::Ref<rt::Stage> stage;
    rt::Ref<rt::DesktopApp> app;
    rt::StandIns extensions;
};

}  // namespace kelo

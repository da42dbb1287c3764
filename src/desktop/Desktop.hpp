#pragma once
#include "desktop/DesktopApp.hpp"
#include "desktop/StandIns.hpp"
#include "runtime/display/Fonts.hpp"
#include "runtime/display/Stage.hpp"
#include "runtime/file/Folders.hpp"
#include "runtime/net/Network.hpp"
#include "runtime/sound/Sound.hpp"

namespace kelo {

rt::Path besideProgram(std::string_view name);  // in the folder of the running program

// A desktop computer that imitates a phone or a tablet. A port to real phones replaces it.
struct Desktop {
    struct Options {
        rt::DeviceProfile device = rt::DeviceProfile::PHONE;
        bool offscreen = false;
        std::string server = "http://localhost:8090";
        rt::Path install = besideProgram("package");
        rt::Path files = {};    // folder for the app's files; empty: the usual ones of the user
        bool isSecond = false;  // a second app beside the first, with its own player and files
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

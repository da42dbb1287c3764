#pragma once
#include <chrono>
#include <optional>

#include "desktop/Desktop.hpp"
#include "runtime/display/Picture.hpp"
#include "server/OperatorServer.hpp"
#include "shell/screen/ViewState.hpp"

// Somebody with a phone or a tablet, who sees the whole app and taps on it. It runs offscreen, in real time and against
// a server of its own. Each sight that was waited for is told with the time it took, and leaves a picture.

class Journey {
    static constexpr rt::Ms PATIENCE = 20_s, SETTLING = 600_ms;  // until movements have ended

public:
    struct Equipment {
        std::string name;
        rt::DeviceProfile device;
        rt::Path files;      // where the device keeps them
        std::string shots;   // the folder for pictures; empty: none
        int friendsPort{0};  // of the server of a journey that is under way; this one is by a friend
    };
    explicit Journey(Equipment equipment);
    ~Journey() { quitApp(); }

    void startApp();
    void quitApp();

    void awaitScreen(kelo::GameState state, const std::string& sight);
    void await(const std::string& nameOrText, const std::string& sight, rt::Ms settling = SETTLING);
    void awaitGrown(const std::string& text, const std::string& sight);  // to almost its full size
    void awaitSight(const std::string& sight, const std::function<bool()>& isThere,
                    rt::Ms patience = PATIENCE, rt::Ms settling = SETTLING);
    void tap(std::string_view nameOrText);                       // a button: once it can be pressed
    void type(std::string_view field, const std::string& text);  // behind what is there
    void showKeyboard(bool isShown);                             // the device's, over half of the screen
    void flick(double way);                  // across the middle of the screen, in parts of its width
    void seek(std::string_view nameOrText);  // to the right

    kelo::server::OperatorServer server{{}};

private:
    bool isInReach(const rt::Node& node) const;
    void run(rt::Ms atMost, const std::function<bool()>& isOver);
    void takePicture(const std::string& sight);
    void savePictures();

    const Equipment _with;
    int _port = 0;  // the same for each start
    std::optional<kelo::Desktop> _desktop;
    bool _isFirstStart = true;
    std::chrono::steady_clock::time_point _began;
    std::vector<std::pair<std::string, rt::Pixels>> _pictures;  // by sight, not yet saved
};

rt::Value withServer(const rt::Value& settings, int port);  // the app's, but for a server on this port

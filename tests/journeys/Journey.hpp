#pragma once
#include <chrono>
#include <optional>

#include "desktop/Desktop.hpp"
#include "runtime/display/Picture.hpp"
#include "server/OperatorServer.hpp"
#include "shell/screen/ViewState.hpp"

// Plays the whole app on a phone or a tablet, as a player would. The app runs offscreen, in real time and with a
// server of its own. Whenever the journey has waited for something to appear, it prints the time that this took, and
// saves a picture.

class Journey {
    static constexpr rt::Ms PATIENCE = 20_s, SETTLING = 600_ms;  // SETTLING: until animations have ended

public:
    struct Equipment {
        std::string name;
        rt::DeviceProfile device;
        rt::Path files;     // the folder of the device's files
        std::string shots;  // the folder for pictures; empty: none
        // If this journey is played by the friend of another journey: the port of that journey's server.
        int friendsPort{0};
    };
    explicit Journey(Equipment equipment);
    ~Journey() { quitApp(); }

    void startApp();
    void quitApp();

    void awaitScreen(kelo::GameState state, const std::string& sight);
    void await(const std::string& nameOrText, const std::string& sight, rt::Ms settling = SETTLING);
    // Until the text has almost its full size.
    void awaitGrown(const std::string& text, const std::string& sight);
    void awaitSight(const std::string& sight, const std::function<bool()>& isThere,
                    rt::Ms patience = PATIENCE, rt::Ms settling = SETTLING);
    void tap(std::string_view nameOrText);                       // waits until a button can be pressed
    void type(std::string_view field, const std::string& text);  // appends to the field's text
    void showKeyboard(bool isShown);                             // covers about half of the screen
    void flick(double way);                                      // `way` is in parts of the screen's width
    void seek(std::string_view nameOrText);                      // scrolls to the right until it is visible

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
    std::vector<std::pair<std::string, rt::Pixels>> _pictures;  // with their names, not yet saved
};

// The app's settings, but with a server on this port.
rt::Value withServer(const rt::Value& settings, int port);

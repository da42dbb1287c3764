#pragma once
#include <string>

#include "runtime/display/Geometry.hpp"
#include "runtime/signal/Events.hpp"
#include "runtime/signal/Signal.hpp"
#include "runtime/value/Ms.hpp"

namespace rt {

// The device that the app runs on, or the one that a computer imitates. Its size and density decide whether the app
// uses the phone layout or the tablet layout.
struct DeviceProfile {
    Size size;  // of the full screen, in pixels
    int dotsPerInch;
    std::string manufacturer = "Android", system = "Linux";

    static const DeviceProfile PHONE, LONG_PHONE, TABLET;
};

// The app's connection to the operating system. It tells when the app enters or leaves the foreground, and offers
// services such as the clipboard. Each platform derives its own class from it, and so do tests.
class App : public Object {
public:
    explicit App(DeviceProfile device);
    ~App() override;

    const DeviceProfile device;

    Signal<> sigActivate;    // back in the foreground
    Signal<> sigDeactivate;  // into the background; the system may then suspend the process at any time
    Signal<> sigExiting;
    Signal<> sigSave;        // after sigDeactivate and sigExiting: data that isn't saved now may be lost
    Signal<Event&> sigBack;  // the Back key; unless a listener prevents it, the app leaves the foreground
    Callback<> backAbove;    // gets the key instead, while the system shows something over the app

    bool isActive() const { return _active; }  // in the foreground
    void exit();                               // at the end of this turn
    void giveUp(const std::string& message);   // shows a message box of the system and exits as failed
    bool hasFailed() const { return _hasFailed; }
    // Whether the device may have cut off what began at `time`, by loop().runMs(), as it does in the background.
    bool wasAwaySince(Ms time) const { return !_active || _returned > time; }

    void openAddress(const std::string& address);  // web, mail and store addresses only
    virtual void keepAwake(bool awake) = 0;
    enum class Orientation { automatic, rotatedLeft, rotatedRight };
    virtual void setOrientation(Orientation orientation) = 0;
    virtual std::string clipboard() const = 0;
    virtual void setClipboard(const std::string& text) = 0;

    // Called by the platform.
    void activate();
    void deactivate();
    void back();

protected:
    virtual void alert(const std::string& message) = 0;
    virtual void launch(const std::string& address) = 0;
    virtual void leaveForeground() = 0;

private:
    bool _active = true, _exiting = false, _hasFailed = false;
    Ms _returned{};
};

App& app();

}  // namespace rt

#pragma once
#include <string>

#include "runtime/display/Geometry.hpp"
#include "runtime/signal/Events.hpp"
#include "runtime/signal/Signal.hpp"

namespace rt {

// What the machine poses as. Size and density together decide between the phone's and the tablet's layout.
struct DeviceProfile {
    Size size;  // of the full screen, in pixels
    int dotsPerInch;
    std::string manufacturer = "Android", system = "Linux";

    static const DeviceProfile PHONE, TABLET;
};

// The app among others on its device: when it comes and goes, and what it may ask for. The platform stands
// behind it, or a test.
class App : public Object {
public:
    explicit App(DeviceProfile device);
    ~App() override;

    const DeviceProfile device;

    Signal<> sigActivate;    // back in the foreground
    Signal<> sigDeactivate;  // in the background; the process may stand still once everybody has heard
    Signal<> sigExiting;
    Signal<> sigSave;        // after both of the latter: what is not stored now may be lost
    Signal<Event&> sigBack;  // the Back key; unless prevented, the app leaves the foreground

    void exit();                              // at the end of this turn
    void giveUp(const std::string& message);  // tells it without the scene, and exits as failed
    bool hasFailed() const { return _hasFailed; }

    void openAddress(const std::string& address);  // in the browser, mail or store app; refuses other schemes
    virtual void keepAwake(bool awake) = 0;
    enum class Orientation { automatic, rotatedLeft, rotatedRight };
    virtual void setOrientation(Orientation orientation) = 0;
    virtual std::string clipboard() const = 0;
    virtual void setClipboard(const std::string& text) = 0;

    // For the platform.
    void activate();
    void deactivate();
    void back();

protected:
    virtual void alert(const std::string& message) = 0;
    virtual void launch(const std::string& address) = 0;
    virtual void leaveForeground() = 0;

private:
    bool _active = true, _exiting = false, _hasFailed = false;
};

App& app();

}  // namespace rt

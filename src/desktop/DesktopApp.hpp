#pragma once
#include "desktop/DesktopWindow.hpp"
#include "runtime/app/App.hpp"

namespace rt {

// The App of a desktop computer. It reads the window's events at the start of each turn. Minimising the window sends
// the app to the background, restoring the window brings it back, and Escape is the Back key.
class DesktopApp final : public App {
public:
    DesktopApp(DeviceProfile device, Ref<DesktopWindow> window);
    void init() override;

    void keepAwake(bool awake) override;
    void setOrientation(Orientation orientation) override;
    std::string clipboard() const override;
    void setClipboard(const std::string& text) override;

    std::string storePage;  // the web page that opens instead of a phone's store

protected:
    void onClose() override;
    void alert(const std::string& message) override;
    void launch(const std::string& address) override;
    void leaveForeground() override;

private:
    void readEvents();

    Ref<DesktopWindow> _window;
    bool _keepsAwake = false;
};

}  // namespace rt

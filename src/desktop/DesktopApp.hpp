#pragma once
#include "desktop/DesktopWindow.hpp"
#include "runtime/app/App.hpp"

namespace rt {

// The app on a desktop: reads the window system's events at the start of each turn. Minimising and restoring
// the window stand for background and foreground, Escape for the Back key.
class DesktopApp final : public App {
public:
    DesktopApp(DeviceProfile device, Ref<DesktopWindow> window);
    void init() override;

    void keepAwake(bool awake) override;
    void setOrientation(Orientation orientation) override;
    std::string clipboard() const override;
    void setClipboard(const std::string& text) override;

    std::string storePage;  // in place of the store that a phone would open

protected:
    void onClose() override;
    void alert(const std::string& message) override;
    void launch(const std::string& address) override;
    void leaveForeground() override;

private:
    void readEvents();

    Ref<DesktopWindow> _window;
};

}  // namespace rt

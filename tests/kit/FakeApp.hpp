#pragma once
#include <string>
#include <vector>

#include "runtime/app/App.hpp"

namespace kit {

inline const rt::DeviceProfile APPLE{{1136, 640}, 320, "iOS"};

// Stands in for the device's services to the app, and records what the app asks for.
class FakeApp final : public rt::App {
public:
    explicit FakeApp(rt::DeviceProfile device = rt::DeviceProfile::PHONE) : App(std::move(device)) {}

    void keepAwake(bool awake) override { isKeptAwake = awake; }
    void setOrientation(Orientation wanted) override { orientation = wanted; }
    std::string clipboard() const override { return copied; }
    void setClipboard(const std::string& text) override { copied = text; }

    std::vector<std::string> opened;  // addresses
    std::vector<std::string> alerts;
    std::string copied;
    Orientation orientation = Orientation::automatic;
    bool isKeptAwake = false, hasLeft = false;

protected:
    void alert(const std::string& message) override { alerts.push_back(message); }
    void launch(const std::string& address) override { opened.push_back(address); }
    void leaveForeground() override { hasLeft = true; }
};

}  // namespace kit

#pragma once
#include "common/utils/Timeout.hpp"
#include "services/native/ToolsInterface.hpp"

namespace kelo {

enum class SignalType { UNKNOWN, WIFI, GSM };

struct SignalStrength {
    static constexpr int MIN_STRENGTH = 0, MAX_STRENGTH = 4;
    static SignalStrength fromNxToolsEvent(const NxToolsEvent& event);

    int strength = MIN_STRENGTH;
    SignalType signalType = SignalType::UNKNOWN;
    bool isOnline() const { return strength > MIN_STRENGTH; }
};

struct NotesToolsExt {
    static constexpr rt::Note<SignalStrength> SIGNAL_STRENGTH_CHANGED{
        "NotesToolsExt::SIGNAL_STRENGTH_CHANGED"};
};

// Gives access to the device's tools. Announces the strength of the network: at once when there is one, and five
// seconds after it was lost.
class ToolsExtProxy : public rt::Proxy {
public:
    static constexpr std::string_view NAME = "ToolsExtProxy";
    void onRegister() override;

    const Ref<ToolsInterface> tools = rt::make<ToolsInterface>();
    std::string deviceDescription() const;  // for reports of errors

    // Nothing in the app asks for these yet: it hears of the signal, and DeviceProxy knows the system.
    const SignalStrength& lastSignalStrength() const { return _lastSignal; }
    bool isAndroidDevice() const;

private:
    template <class Request>
    void track(NxToolsEvent& event);
    void onSignalStrength(NxToolsEvent& event);
    void announceSignal() { send(NotesToolsExt::SIGNAL_STRENGTH_CHANGED, _lastSignal); }

    SignalStrength _lastSignal;
    Ref<Timeout> _loss;  // runs after the network was lost
};

}  // namespace kelo

#pragma once
#include "runtime/core/Core.hpp"
#include "services/native/ToolsExtProxy.hpp"

namespace kelo {

enum class BootstrapState { NOT_BOOTSTRAPPING, LOGIN_BOOTSTRAP, ACTIVATION_BOOTSTRAP };

enum class PurchaseState {
    NONE,
    INVOKING_NATIVE_PAYMENT,
    PROCESSING_PURCHASE_AFTER_PAYMENT,
    PROCESSING_PURCHASE_DELAYED
};

// Why the app went to the background.
enum class DeactivatedState { NONE, FACEBOOK_PERMISSIONS, INTERSTITIAL_AD };

// What many commands ask before they act: is the app in front, does a bootstrap or a purchase run, is there a network.
// It tells the lobby when the app comes, goes or meets an error that nobody caught.
class ApplicationStatusProxy : public rt::Proxy {
public:
    static constexpr std::string_view NAME = "ApplicationStatusProxy";
    void onRegister() override;

    void initActivationMonitoring();
    void startUncaughtErrorMonitoring();
    // Some come back while their lock screen still lies above the app: it returns when that has gone.
    void monitorKindleLockedState();
    bool isInForeground() const { return _isInForeground; }  // says the device; isActive follows

    BootstrapState bootstrapState() const { return _bootstrapState; }
    void setBootstrapState(BootstrapState state);  // announced even when it stays the same, like the next
    rt::Signal<> sigLoginBegins;                   // which ends what waits for an earlier one
    PurchaseState purchaseState() const { return _purchaseState; }
    void setPurchaseState(PurchaseState state);
    bool isIdle() const {  // neither of them goes on
        return _bootstrapState == BootstrapState::NOT_BOOTSTRAPPING && _purchaseState == PurchaseState::NONE;
    }

    rt::Ms lastProfileSyncronizationTime() const { return _lastSynchronisation; }  // by the run's clock
    void storeLastProfileSyncronizationTime();

    bool isActive = true;
    bool retryingFailedFacebookLogin = false;
    DeactivatedState deactivatedState = DeactivatedState::NONE;
    SignalStrength signalStrength{SignalStrength::MAX_STRENGTH};  // until a reading says otherwise
    Date lastAndroidBackButtonTime{rt::wallMs()};

private:
    void activated();
    void deactivated();
    void announce(const rt::Note<>& note, const char* logLine);

    BootstrapState _bootstrapState = BootstrapState::NOT_BOOTSTRAPPING;
    PurchaseState _purchaseState = PurchaseState::NONE;
    rt::Ms _lastSynchronisation{};
    bool _isInForeground = true;
    rt::Id _lockPoll = 0;
};

}  // namespace kelo

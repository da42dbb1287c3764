#pragma once
#include "runtime/app/App.hpp"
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

// The state of the app, which many commands check before they act: is it in the foreground, is a bootstrap or a
// purchase running, is there a network? It also announces uncaught errors, and when the app is activated,
// deactivated or exits.
class ApplicationStatusProxy : public rt::Proxy {
public:
    static constexpr std::string_view NAME = "ApplicationStatusProxy";
    void onRegister() override;

    void initActivationMonitoring();
    void startUncaughtErrorMonitoring();
    // Some Kindle devices activate the app while they still show their lock screen. This announces the activation
    // again once the device is unlocked.
    void monitorKindleLockedState();
    bool isInForeground() const { return rt::app().isActive(); }  // isActive follows later

    BootstrapState bootstrapState() const { return _bootstrapState; }
    void setBootstrapState(BootstrapState state);  // always announced, as is the purchase state
    rt::Signal<> sigLoginBegins;                   // tells everything that waits for an earlier login to stop
    PurchaseState purchaseState() const { return _purchaseState; }
    void setPurchaseState(PurchaseState state);
    bool isIdle() const {  // neither a bootstrap nor a purchase is running
        return _bootstrapState == BootstrapState::NOT_BOOTSTRAPPING && _purchaseState == PurchaseState::NONE;
    }

    rt::Ms lastProfileSyncronizationTime() const { return _lastSynchronisation; }  // by rt::loop().turnMs()
    void storeLastProfileSyncronizationTime();

    bool isActive = true;
    bool retryingFailedFacebookLogin = false;
    DeactivatedState deactivatedState = DeactivatedState::NONE;
    DeactivatedState coveredBy = DeactivatedState::NONE;  // what is open now and may lead out of the app
    SignalStrength signalStrength{SignalStrength::MAX_STRENGTH};  // until the device reports it
    Date lastAndroidBackButtonTime{rt::wallMs()};

private:
    void activated();
    void deactivated();
    void announce(const rt::Note<>& note, const char* logLine);

    BootstrapState _bootstrapState = BootstrapState::NOT_BOOTSTRAPPING;
    PurchaseState _purchaseState = PurchaseState::NONE;
    rt::Ms _lastSynchronisation{};
    rt::Id _lockPoll = 0;
};

}  // namespace kelo

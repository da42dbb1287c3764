#pragma once
#include "services/native/NativeExtension.hpp"

namespace kelo {

class GoogleAnalyticsInterface final : public NativeExtension {
public:
    GoogleAnalyticsInterface() : NativeExtension("com.hollin.android.googleanalytics.ext") {}

    void startTracker(const std::string& trackingId) { call("analytics.google.start", {trackingId}); }
    void stopTracker() { call("analytics.google.stop"); }
    void send(std::vector<Value> event) { call("analytics.google.send.event", std::move(event)); }
};

// Sends events only between start() and stop(), that is while the app is in the foreground, and drops all others.
// All calls of the extension are here, also those that nothing in the app makes yet.
class GoogleAnalyticsExtProxy : public rt::Proxy {
public:
    static constexpr std::string_view NAME = "GoogleAnalyticsExtProxy";

    void setGoogleAnalyticsId(const std::string& id) { _trackingId = id; }
    bool initialised() const { return !_trackingId.isNone(); }
    void start();
    void stop();

    void sendScreenView(const std::string& screenName) { send({"SCREEN_VIEW", screenName}); }
    void sendTransaction(const std::string& transactionId, const std::string& affiliation,
                         const std::string& revenue, const std::string& tax, const std::string& shippingCost,
                         const std::string& currencyCode) {
        send({"TRANSACTION", transactionId, affiliation, revenue, tax, shippingCost, currencyCode});
    }
    void sendItemPurchase(const std::string& transactionId, const std::string& name, const std::string& sku,
                          const std::string& category, const std::string& price, const std::string& quantity,
                          const std::string& currencyCode) {
        send({"ITEM_PURCHASE", transactionId, name, sku, category, price, quantity, currencyCode});
    }
    void sendTiming(const std::string& category, const std::string& duration, const std::string& name,
                    const String& label = {}) {
        send({"TIMER_EVENT", category, duration, name, label});
    }
    void sendSessionOpening(const std::string& screenResolution, const std::string& appInstallerName) {
        send({"SESSION_OPENING", screenResolution, appInstallerName});
    }
    void sendSessionClosing() { send({"SESSION_CLOSING"}); }

private:
    void send(std::vector<Value> event) {
        if (_started) _analytics->send(std::move(event));
    }

    Ref<GoogleAnalyticsInterface> _analytics = rt::make<GoogleAnalyticsInterface>();
    String _trackingId;
    bool _started = false;
};

}  // namespace kelo

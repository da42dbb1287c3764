#include "services/native/GoogleAnalytics.hpp"

#include "common/logger/Log.hpp"

namespace kelo {

void GoogleAnalyticsExtProxy::start() {
    if (!initialised())
        return logger<GoogleAnalyticsExtProxy>().warning(
            "Ignoring GoogleAnalyticsExtProxy.start() as GoogleAnalyticsInterface has not been initialised "
            "via GoogleAnalyticsExtProxy.setGoogleAnalyticsId");
    if (!std::exchange(_started, true)) _analytics->startTracker(_trackingId);
}

void GoogleAnalyticsExtProxy::stop() {
    if (std::exchange(_started, false)) _analytics->stopTracker();
}

}  // namespace kelo

#include "desktop/StandIns.hpp"

namespace rt {

StandIns::StandIns(const std::string& server, int pagePort)
    : store(make<StoreStandIn>(server)),
      social(make<SocialStandIn>(server)),
      pages(make<PageServer>(pagePort)),
      advertisers(make<NativeHalf>("com.hollin.android.advertisers")),
      analytics(make<NativeHalf>("com.hollin.android.googleanalytics.ext")),
      crashes(make<NativeHalf>("com.hollin.android.hockeyapp.ext")) {
    for (const char* function : {"applovin.start", "chartboost.start"})
        advertisers->answer(function, "com.hollin.android.advertisers.RESULT_SUCCESS");
    for (const char* function : {"applovin.show.interstitial", "chartboost.show.interstitial"})
        advertisers->answer(function, "com.hollin.android.advertisers.RESULT_ERROR_AD_NOT_READY_FOR_DISPLAY");
    advertisers->answer("back.button", false);

    for (const char* function : {"analytics.google.start", "analytics.google.stop",
                                 "analytics.google.send.event", "analytics.google.uncaught_exception.npe"})
        analytics->answer(function);
    for (const char* function : {"hockey.check.updates", "hockey.check.crashes", "hockey.dispose"})
        crashes->answer(function, false);
}

}  // namespace rt

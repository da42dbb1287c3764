#pragma once
#include "common/utils/Enumeration.hpp"
#include "services/native/NativeExtension.hpp"

namespace kelo {

enum class ChartBoostOrientation { AUTO, LANDSCAPE, LANDSCAPE_REVERSED, PORTRAIT, PORTRAIT_REVERSED };
constexpr auto textsOf(ChartBoostOrientation) {
    return Texts{"auto", "landscape", "landscape_reversed", "portrait", "portrait_reversed"};
}

// Full-screen advertisements of two advertising networks. Any result but RESULT_SUCCESS is a failure.
class AdvertisersInterface final : public NativeExtension {
public:
    static constexpr std::string_view
        INTERSTITIAL_CLOSED = "com.hollin.android.advertisers.InterstitialClosed",  // the one event
        RESULT_SUCCESS = "com.hollin.android.advertisers.RESULT_SUCCESS",
        RESULT_ERROR_CONTEXT_IS_NOT_INSTANTIATED =
            "com.hollin.android.advertisers.RESULT_ERROR_CONTEXT_IS_NOT_INSTANTIATED";

    AdvertisersInterface() : NativeExtension("com.hollin.android.advertisers") {}

    std::string initialiseAppLovin() { return result("applovin.start"); }
    std::string showAppLovinInterstitial() { return result("applovin.show.interstitial"); }
    std::string initialiseChartboost(const std::string& appId, const std::string& appSignature,
                                     ChartBoostOrientation orientation) {
        return result("chartboost.start", {appId, appSignature, valueOf(orientation)});
    }
    std::string showChartboostInterstitial() { return result("chartboost.show.interstitial"); }
    bool handleBackButton() { return isTrue("back.button"); }  // true: an advertisement took the key

private:
    std::string result(std::string_view function, std::vector<Value> arguments = {}) {
        Value code = call(function, std::move(arguments));
        return _context ? code.printed() : std::string(RESULT_ERROR_CONTEXT_IS_NOT_INSTANTIATED);
    }
    Ref<rt::Event> eventOf(const rt::StatusEvent& status) const override {
        return status.level == INTERSTITIAL_CLOSED ? rt::make<rt::Event>(status.level) : nullptr;
    }
};

}  // namespace kelo

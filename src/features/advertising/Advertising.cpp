#include "features/advertising/Advertising.hpp"

#include "common/contracts/GameData.hpp"
#include "common/notes/PlayerNotes.hpp"
#include "common/utils/Random.hpp"
#include "features/payments/ProcessedPurchases.hpp"
#include "features/slot/ActiveSlotModuleProxy.hpp"
#include "model/app/ApplicationStatus.hpp"
#include "model/app/DeviceProxy.hpp"
#include "model/player/GameSpecification.hpp"
#include "model/player/PlayerProfileProxy.hpp"
#include "services/network/MobileSessionProxy.hpp"

namespace kelo {

// ---- The networks

void AdvertisersProxy::onRegister() {
    _advertisers->events.add(AdvertisersInterface::INTERSTITIAL_CLOSED, this, &AdvertisersProxy::closed);
}

void AdvertisersProxy::choosePartner(const AppLovinSpecificationVO& limits) {
    const auto& device = core().proxy<DeviceProxy>();
    if (_partner != Partner::NONE || device.os == DeviceOS::IOS) return;
    const auto& session = core().proxy<MobileSessionProxy>();
    const bool isAmazon = device.paymentPlatform == Q9PaymentPlatform::AMAZON_APP_STORE;
    const rt::String id = session.getExternalParam(isAmazon ? "chartboostId" : "chartboostGooglePlayId"),
                     signature = session.getExternalParam(isAmazon ? "chartboostSignature"
                                                                   : "chartboostGooglePlaySignature");
    const int ofAppLovin = std::max(limits.AppLovinDisplaysPerSession, 0),
              ofChartboost = id.empty() ? 0 : std::max(limits.ChartboostDisplaysPerSession, 0);
    if (ofAppLovin + ofChartboost == 0) return;
    if (randomRange(1, ofAppLovin + ofChartboost) <= ofAppLovin) {
        _partner = Partner::APP_LOVIN;
        _remaining = ofAppLovin;
        _advertisers->initialiseAppLovin();
    } else {
        _partner = Partner::CHARTBOOST;
        _remaining = ofChartboost;
        _advertisers->initialiseChartboost(
            id, signature,
            isAmazon ? ChartBoostOrientation::LANDSCAPE_REVERSED : ChartBoostOrientation::AUTO);
    }
}

bool AdvertisersProxy::show() {
    const std::string result = _partner == Partner::CHARTBOOST ? _advertisers->showChartboostInterstitial()
                                                               : _advertisers->showAppLovinInterstitial();
    if (result != AdvertisersInterface::RESULT_SUCCESS) return false;
    --_remaining;
    return _isShowing = true;
}

void AdvertisersProxy::closed(rt::Event&) {
    _isShowing = false;
    core().proxy<ApplicationStatusProxy>().coveredBy = DeactivatedState::NONE;
}

// ---- When advertisements are shown

static bool isAdvertisingOn(const MobileSessionProxy& session) {
    return session.getExternalParam("advertisingEnabled") == "true" && !session.disableAds();
}

void InitAdvertisersCommand::run() {
    if (isAdvertisingOn(core().proxy<MobileSessionProxy>()))
        core().proxy<AdvertisersProxy>().choosePartner(
            *core().proxy<MobileGameSpecificationProxy>().getAppLovinSpecification());
}

bool AdvertisersProxy::isWanted() const {
    if (!isAdvertisingOn(core().proxy<MobileSessionProxy>()) || _remaining <= 0 ||
        !core().proxy<ApplicationStatusProxy>().isActive ||
        core().proxy<MobileActiveSlotModuleProxy>().isActiveSlot())
        return false;
    const auto limits = core().proxy<MobileGameSpecificationProxy>().getAppLovinSpecification();
    auto& player = core().proxy<PlayerProfileProxy>();
    const int away = limits->AppLovinDaysSinceLastPlayed;
    if (player.playerProfile()->NumberOfDeposits >= limits->AppLovinNumberOfDeposits ||
        (away > 0 && player.daysSinceLastPlayed() >= away))
        return false;
    const int level = limits->AppLovinLevel, days = limits->AppLovinDaysSinceInstall;
    return level > 0 && days > 0 &&
           (int(player.playerProfile()->Level) >= level || player.daysSinceProfileCreated() > days);
}

// An advertisement sends the app to the background, perhaps before show() returns, so the state is set first.
void AdvertisersProxy::showIfWanted() {
    if (!isWanted()) return;
    auto& status = core().proxy<ApplicationStatusProxy>();
    status.coveredBy = DeactivatedState::INTERSTITIAL_AD;
    if (!show()) status.coveredBy = DeactivatedState::NONE;
}

void CheckForInterstitialDisplayCommand::run() {
    core().proxy<AdvertisersProxy>().showIfWanted();
}

void CheckForInterstitialAfterPaymentCommand::run(Ref<PaymentsClosedModel> visit) {
    if (!visit->purchaseResponse && visit->opener == PaymentsOpener::NOT_ENOUGH_COINS)
        core().proxy<AdvertisersProxy>().showIfWanted();
}

}  // namespace kelo

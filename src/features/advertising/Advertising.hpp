#pragma once
#include "runtime/core/Core.hpp"
#include "services/native/AdvertisersInterface.hpp"

// Advertisements that fill the screen when a player leaves a machine, if the operator wants them at all. Those who have
// paid see none.

namespace kelo {

struct AppLovinSpecificationVO;
class PaymentsClosedModel;

class AdvertisersProxy : public rt::Proxy {
public:
    static constexpr std::string_view NAME = "AdvertisersProxy";
    void onRegister() override;

    // One network serves the whole run: by chance, and by how many advertisements each may show.
    void choosePartner(const AppLovinSpecificationVO& limits);
    void showIfWanted();

    bool isShowingInterstitial() const { return _isShowing; }
    bool handleBackButton() {
        return _advertisers->handleBackButton();
    }  // true: an advertisement took the key

private:
    enum class Partner { NONE, APP_LOVIN, CHARTBOOST };
    bool isWanted() const;
    bool show();  // false: the network has none
    void closed(rt::Event&) { _isShowing = false; }

    const Ref<AdvertisersInterface> _advertisers = rt::make<AdvertisersInterface>();
    Partner _partner = Partner::NONE;
    int _remaining = 0;
    bool _isShowing = false;
};

class InitAdvertisersCommand : public rt::Simple<> {
    void run() override;
};

class CheckForInterstitialDisplayCommand : public rt::Simple<> {
    void run() override;
};

// For a player who ran out of coins and has bought none.
class CheckForInterstitialAfterPaymentCommand : public rt::Simple<Ref<PaymentsClosedModel>> {
    void run(Ref<PaymentsClosedModel> visit) override;
};

}  // namespace kelo

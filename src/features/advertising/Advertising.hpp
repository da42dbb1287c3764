#pragma once
#include "runtime/core/Core.hpp"
#include "services/native/AdvertisersInterface.hpp"

// Advertisements that fill the screen when a player leaves a machine, if the operator wants them at all. Players who
// have bought something often enough see none.

namespace kelo {

struct AppLovinSpecificationVO;
class PaymentsClosedModel;

class AdvertisersProxy : public rt::Proxy {
public:
    static constexpr std::string_view NAME = "AdvertisersProxy";
    void onRegister() override;

    // Picks one advertising network for the whole run, at random. The more advertisements a network may show, the more
    // likely it is picked.
    void choosePartner(const AppLovinSpecificationVO& limits);
    void showIfWanted();

    bool isShowingInterstitial() const { return _isShowing; }
    // Returns true if an advertisement has handled the key.
    bool handleBackButton() { return _advertisers->handleBackButton(); }

private:
    enum class Partner { NONE, APP_LOVIN, CHARTBOOST };
    bool isWanted() const;
    bool show();  // returns false if the network has none to show
    void closed(rt::Event&);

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

// Shows one to a player who ran out of coins and has left the store without buying any.
class CheckForInterstitialAfterPaymentCommand : public rt::Simple<Ref<PaymentsClosedModel>> {
    void run(Ref<PaymentsClosedModel> visit) override;
};

}  // namespace kelo

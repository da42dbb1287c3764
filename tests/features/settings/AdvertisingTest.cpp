#include "features/advertising/Advertising.hpp"

#include "common/notes/LobbyNotes.hpp"
#include "features/payments/ProcessedPurchases.hpp"
#include "kit/WholeApp.hpp"
#include "model/app/ApplicationStatus.hpp"
#include "model/player/GameSpecification.hpp"
#include "model/player/PlayerProfileProxy.hpp"
#include "services/native/Calls.hpp"

using namespace kelo;

namespace {

constexpr const char* SHOW = "applovin.show.interstitial";

struct Advertising : kit::WholeApp {
    Advertising() {
        settings.set("advertisingEnabled", "true");
        reachLobby();
        limits = lobby().proxy<MobileGameSpecificationProxy>().getAppLovinSpecification();
        limits->AppLovinLevel = limits->AppLovinDaysSinceInstall = limits->AppLovinNumberOfDeposits = 1;
        limits->AppLovinDisplaysPerSession = 2;
        lobby().proxy<AdvertisersProxy>().choosePartner(*limits);
    }
    bool comesAfterSlot() {
        auto calls = rt::make<kit::Calls>(*world.native.advertisers);
        lobby().send(NotesSlots::ACTIVE_SLOT_UNLOADED);
        return calls->take().starts_with(SHOW);
    }
    DeactivatedState leave() {
        app->deactivate();
        const auto reason = lobby().proxy<ApplicationStatusProxy>().deactivatedState;
        app->activate();
        world.run(1_s);
        return reason;
    }

    Ref<AppLovinSpecificationVO> limits;
};

}  // namespace

TEST_P(Advertising, ComesToThoseWhomTheOperatorNames) {
    EXPECT_TRUE(comesAfterSlot());
    EXPECT_EQ(leave(), DeactivatedState::NONE) << "there was none to show";
    for (int AppLovinSpecificationVO::*limit :
         {&AppLovinSpecificationVO::AppLovinLevel, &AppLovinSpecificationVO::AppLovinDaysSinceInstall,
          &AppLovinSpecificationVO::AppLovinNumberOfDeposits}) {
        const int before = std::exchange((*limits).*limit, 0);
        EXPECT_FALSE(comesAfterSlot());
        (*limits).*limit = before;
    }
    lobby().proxy<PlayerProfileProxy>().playerProfile()->NumberOfDeposits = 1;
    EXPECT_FALSE(comesAfterSlot()) << "who pays is left alone";
}

TEST_P(Advertising, ComesToThoseWhoLeaveTheStoreWithoutTheCoinsTheyLack) {
    auto bought = rt::make<IPurchaseResponse>();
    for (const auto& [opener, purchase, isShown] :
         {std::tuple{PaymentsOpener::NOT_ENOUGH_COINS, Ref<IPurchaseResponse>(), true},
          {PaymentsOpener::NOT_ENOUGH_COINS, bought, false},
          {PaymentsOpener::DEFAULT, Ref<IPurchaseResponse>(), false}}) {
        auto calls = rt::make<kit::Calls>(*world.native.advertisers);
        lobby().send(NotesPayment::PAYMENT_OFFERS_CLOSED, rt::make<PaymentsClosedModel>(opener, purchase));
        EXPECT_EQ(calls->take().starts_with(SHOW), isShown);
    }
}

TEST_P(Advertising, CoversTheAppAndTakesTheBackKeyUntilItIsClosed) {
    world.native.advertisers->answer(SHOW, std::string(AdvertisersInterface::RESULT_SUCCESS));
    auto& advertisers = lobby().proxy<AdvertisersProxy>();
    for (int times = 2; times; --times) {
        EXPECT_TRUE(comesAfterSlot());
        EXPECT_TRUE(advertisers.isShowingInterstitial());
        EXPECT_EQ(leave(), DeactivatedState::INTERSTITIAL_AD);
        world.native.advertisers->answer("back.button", true);
        app->back();
        EXPECT_FALSE(app->hasLeft);
        world.native.advertisers->answer("back.button", false);
        world.native.advertisers->status(std::string(AdvertisersInterface::INTERSTITIAL_CLOSED), "");
        world.run(500_ms);
        EXPECT_FALSE(advertisers.isShowingInterstitial());
        EXPECT_EQ(leave(), DeactivatedState::NONE);
    }
    EXPECT_FALSE(comesAfterSlot()) << "two are enough for one run";
}

INSTANTIATE_TEST_SUITE_P(Phone, Advertising, testing::Values(DeviceLayout::PHONE));

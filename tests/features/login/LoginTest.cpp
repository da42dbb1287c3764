#include "common/notes/ApplicationNotes.hpp"
#include "common/notes/LoginNotes.hpp"
#include "common/notes/OverlayNotes.hpp"
#include "features/payments/StorePurchase.hpp"
#include "features/Register.hpp"
#include "kit/Screen.hpp"
#include "kit/Witness.hpp"
#include "model/app/ApplicationStatus.hpp"
#include "model/app/CachedData.hpp"
#include "model/app/DeviceProxy.hpp"
#include "model/app/LaunchInfo.hpp"
#include "model/awards/BonusAllocation.hpp"
#include "model/machines/LoadManager.hpp"
#include "model/machines/MetaDataProxy.hpp"
#include "model/offers/OfferLoads.hpp"
#include "model/player/Balance.hpp"
#include "model/player/LevelProgress.hpp"
#include "model/player/VipProxy.hpp"
#include "services/console/ConsoleProxy.hpp"
#include "services/network/AMFServiceProxy.hpp"
#include "services/network/FakeConnection.hpp"
#include "services/network/MobileSessionProxy.hpp"
#include "services/network/ServiceDelegateFactory.hpp"
#include "services/platform/PlatformDetails.hpp"
#include "shell/growl/GrowlProxy.hpp"
#include "shell/overlay/OverlayProxy.hpp"
#include "shell/screen/GpuProxy.hpp"
#include "shell/sound/Sounds.hpp"

using namespace kelo;
using rt::make;

namespace {

struct Console final : FakeConnection {
    void initialisePlatformAPI(Ref<BaseMobilePlatformDetails> given) override { details = given; }
    bool isNewUser() const override { return false; }

    void answerSession(bool isGranted) {
        auto request = requests.back();
        if (isGranted)
            request->internalResponse(make<SessionVO>());
        else
            request->internalFailure(make<Q9Error>(1u, "Refused"));
    }
    Ref<BaseMobilePlatformDetails> details;
};

struct LoginTest : testing::Test {
    LoginTest() {
        connection->parameters = Value::map({{"guestAppId", "app"}, {"guestApiKey", "key"}});
        registerLogin(core);
        core.add(make<DeviceProxy>());
        core.add(make<GpuProxy>());
        core.add(make<ApplicationStatusProxy>());
        core.add(make<ConsoleProxy>(connection));
        core.add(make<ToolsExtProxy>());
        core.add(make<MobileCachedDataProxy>());
        core.add(make<mvcplugins::PlatformProxy>(connection));
        core.add(make<MobileSessionProxy>(connection));
        core.add(make<BalanceProxy>());
        core.add(make<MetaDataProxy>());
        core.add(make<CacheableLoadManagerProxy>());
        core.add(make<SoundManagerProxy>());
        core.add(make<BonusAllocationProxy>());
        core.add(make<PaymentsProxy>());
        core.add(make<PurchaseProxy>());
        core.add(make<LevelProgressProxy>());
        core.add(make<VipProxy>());
        core.add(make<LaunchInfoProxy>());
        core.add(make<OverlayProxy>());
        core.add(make<GrowlProxy>());
        core.proxy<DeviceProxy>().paymentPlatform = Q9PaymentPlatform::GOOGLE_PLAY;
        witness->hear(NotesViewState::SET_LOGIN_SCREEN_LOADING, "loading")
            .hear(NotesViewState::GO_TO_LOGIN_SCREEN, "login-screen")
            .hear(NotesGuest::GUEST_LOGIN_COMPLETE, "signed-in")
            .hear(NotesApplication::BOOTSTRAP_APPLICATION, "bootstrap")
            .hear(NotesFacebook::FACEBOOK_LOGIN, "facebook")
            .hear(NotesHollin::HOLLIN_AUTHENTICATE, "account")
            .hear(NotesShowSlotsOverlay::SHOW_NO_SIGNAL_OVERLAY, "offline");
        core.add(witness);
    }
    void tellPlatformReady() { connection->tell(Q9GameEvent::PLATFORM_READY, true); }
    MobileCachedDataProxy& settings() { return core.proxy<MobileCachedDataProxy>(); }
    BootstrapState bootstrapState() { return core.proxy<ApplicationStatusProxy>().bootstrapState(); }

    kit::World world;
    Ref<Console> connection = make<Console>();
    rt::Core& core = rt::Core::get("lobby");
    Ref<kit::Witness> witness = make<kit::Witness>();
};

}  // namespace

TEST_F(LoginTest, AGuestComesIn) {
    auto& launch = core.proxy<LaunchInfoProxy>();
    launch.utm.source = "friend";
    launch.stashTuneAdvertiserLaunchInfo("app://open");
    core.send(NotesGuest::GUEST_LOGIN);
    EXPECT_EQ(witness->take(), "loading ");
    EXPECT_EQ(bootstrapState(), BootstrapState::LOGIN_BOOTSTRAP);
    EXPECT_EQ(connection->details->apiKey, "key") << "the common one, since this store has none of its own";
    EXPECT_FALSE(connection->details->deviceId.empty());
    EXPECT_EQ(connection->details->advertiserId, connection->details->deviceId);
    EXPECT_EQ(connection->details->utmSource, "friend");

    tellPlatformReady();
    EXPECT_EQ(witness->take(), "signed-in ");
    EXPECT_EQ(launch.getTuneAdvertiserLaunchInfo(), "app://open");
    EXPECT_TRUE(launch.hasUtmData()) << "another attempt may be needed";
    connection->answerSession(true);
    EXPECT_EQ(witness->take(), "bootstrap ");
    EXPECT_TRUE(launch.getTuneAdvertiserLaunchInfo().isNone());
    EXPECT_FALSE(launch.hasUtmData()) << "it counts once";
    EXPECT_EQ(settings().retrieve(CachedSetting::LAST_SUCCESSFUL_LOGIN_PLATFORM_TYPE), "0");
}

TEST_F(LoginTest, WhatInterruptsALoginEndsItForGood) {
    struct Case {
        const char* what;
        std::function<void()> happens;
    };
    for (const auto& [what, happens] :
         {Case{"an error", [this] { connection->tell(Q9GameEvent::ERROR, false); }},
          {"a logout", [this] { core.send(NotesGuest::GUEST_LOGOUT); }},
          {"another login", [] {}},
          {"another, while the session opens", [this] { tellPlatformReady(); }}}) {
        core.send(NotesGuest::GUEST_LOGIN);
        happens();
        core.send(NotesGuest::GUEST_LOGIN);
        connection->requests.clear();
        witness->take();
        tellPlatformReady();
        EXPECT_EQ(connection->requests.size(), 1u) << what;
        EXPECT_EQ(witness->take(), "signed-in ") << what;
        connection->answerSession(false);
        EXPECT_EQ(witness->take(), "") << "there is no bootstrap without a session";
        connection->requests.clear();
    }
}

TEST_F(LoginTest, ALogoutLeavesNothingOfThePlayer) {
    core.send(NotesGuest::GUEST_LOGIN);
    tellPlatformReady();
    connection->answerSession(true);
    connection->signIn();
    core.send(NotesAMFService::SESSION_REFRESHED, connection->player);
    auto sessionOfCalls = [this] {
        return core.service<ServiceDelegateFactory>()
            ->gameEvent()
            .getPlayerCoins()
            ->request.as<BaseRequest>()
            ->Session;
    };
    EXPECT_TRUE(sessionOfCalls());
    connection->requests.clear();
    witness->take();

    core.send(NotesGuest::GUEST_LOGOUT);
    EXPECT_EQ(witness->take(), "login-screen ");
    EXPECT_FALSE(connection->player);
    EXPECT_FALSE(sessionOfCalls());
    EXPECT_EQ(bootstrapState(), BootstrapState::NOT_BOOTSTRAPPING);
    EXPECT_EQ(settings().retrieve(CachedSetting::CURRENT_LOGIN_PLATFORM_TYPE), "0");
}

TEST_F(LoginTest, SignsInAgainWhoCameByAnAccount) {
    struct Case {
        const char *platform, *oldFlag, *login;
    };
    for (auto [platform, oldFlag, login] : {Case{"1", "", "facebook "},
                                            {"2", "", "account "},
                                            {"2x", "", "account "},
                                            {"0", "true", ""},
                                            {"x", "true", ""},
                                            {" ", "true", "facebook "},
                                            {"", "true", "facebook "},
                                            {"", "TRUE", ""},
                                            {"", "", ""}}) {
        settings().store(CachedSetting::CURRENT_LOGIN_PLATFORM_TYPE, platform);
        settings().store(CachedSetting::FACEBOOK_USER_DEP2, oldFlag);
        core.send(NotesApplication::CHECK_FOR_AUTO_LOGIN);
        EXPECT_EQ(witness->take(), login) << platform << ", " << oldFlag;
    }
}

TEST_F(LoginTest, ALostNetworkIsToldOnceThePlayerCanSeeIt) {
    auto& status = core.proxy<ApplicationStatusProxy>();
    auto loseNetwork = [this] {
        core.send(NotesToolsExt::SIGNAL_STRENGTH_CHANGED, {});
        return witness->take();
    };
    EXPECT_EQ(loseNetwork(), "") << "there are no pictures yet";
    EXPECT_FALSE(status.signalStrength.isOnline());

    kit::Screen screen(world);
    auto& gpu = core.proxy<GpuProxy>();
    gpu.initialiseAssetManager(make<rt::Assets>(), {});
    gpu.startGpu();
    while (!gpu.assetManagerReady()) world.run(20_ms);
    EXPECT_EQ(loseNetwork(), "offline ");
    status.isActive = false;
    EXPECT_EQ(loseNetwork(), "") << "it is in the background";
}

#include "services/console/DiscoveryRequest.hpp"

#include "ConsoleTest.hpp"
#include "runtime/record/Types.hpp"
#include "services/console/Analytics.hpp"

using namespace kelo;

namespace {

class Platform final : public IPlatformAPI {
public:
    Platform(Ref<BaseMobilePlatformDetails> details, ViralActions requests)
        : IPlatformAPI(std::move(details)), _requests(std::move(requests)) {
        _currentUser = make<Q9PlatformCurrentUserVO>();
        _currentUser->platformProfileId = "user";
        _currentUser->tokenForBusiness = "business";
        _currentUser->gender = Q9GenderType::FEMALE;
    }
    void initialise(const Value&, rt::Callback<Ref<Q9Error>> ready) override { ready({}); }
    void getTokenForBusiness(Done<String> done) override { done("business", {}); }
    void getAppRequests(Done<ViralActions> done) override { done(_requests, {}); }

private:
    ViralActions _requests;
};

struct DiscoveryRequestTest : ConsoleTest {
    template <class Details>
    Ref<Details> details(Q9PlatformType type) {
        auto details = make<Details>();
        details->platformType = type;
        details->paymentPlatform = Q9PaymentPlatform::GOOGLE_PLAY;
        details->applicationId = "app";
        details->apiKey = "key";
        details->deviceId = "device";
        details->guestModePlatformProfileId = "device";
        details->mobileDevice = "Desk, \"Phone\"";
        details->deviceToken = "push";
        details->toolsInterface = make<ToolsInterface>();
        return details;
    }
    Ref<SimpleDiscoveryRequest> requestFor(const Ref<BaseMobilePlatformDetails>& details,
                                           ViralActions appRequests = {}) {
        auto& platform = console::core().proxy<console::PlatformProxy>();
        platform.initialise(make<Platform>(details, std::move(appRequests)));
        return makeDiscoveryRequest(platform, "2.14.0");
    }
    static Ref<Q9ViralActionVO> appRequest(const char* id, Q9ViralActionStatus status) {
        auto request = make<Q9ViralActionVO>();
        request->requestId = id;
        request->senderPlatformId = "friend";
        request->status = status;
        request->type = Q9ViralChannelType::GIFT;
        return request;
    }
};

std::string fieldsOf(const Ref<SimpleDiscoveryRequest>& request, std::initializer_list<const char*> names) {
    const rt::Type& type = rt::types().of(*request);
    std::string text = type.alias + ":";
    for (const char* name : names)
        text += type.find(name) ? " " + type.get(*request, name).printed() : " none";
    return text;
}

}  // namespace

TEST_F(DiscoveryRequestTest, EachLoginSendsWhatProvesThePlayer) {
    auto facebook = [this](Q9PlatformType type) {
        auto login = details<FacebookMobilePlatformDetails>(type);
        login->accessToken = Secret("token");
        return login;
    };
    auto account = [this](Q9PlatformType type) {
        auto login = details<HollinMobilePlatformDetails>(type);
        login->jws = Secret("signed");
        login->userId = "501";
        return login;
    };
    const struct {
        Ref<BaseMobilePlatformDetails> login;
        const char* fields;
    } cases[] = {
        {facebook(Q9PlatformType::FACEBOOK_ANDROID_GOOGLE_PLAY),
         "AndroidDiscoveryRequest: user key F device business v2.4 Desk Phone push none none none"},
        {facebook(Q9PlatformType::FACEBOOK_IOS),
         "IosDiscoveryRequest: user key F null business v2.4 none none Desk Phone push none"},
        {account(Q9PlatformType::HOLLIN_ANDROID_AMAZON),
         "HollinAndroidDiscoveryRequest: 501 key F device null null Desk Phone push none none [secret]"},
        {account(Q9PlatformType::HOLLIN_IOS),
         "HollinIosDiscoveryRequest: 501 key F device null null none none Desk Phone push [secret]"},
    };
    for (auto& [login, fields] : cases)
        EXPECT_EQ(
            fieldsOf(requestFor(login), {"PlatformProfileId", "PortalId", "Sex", "GuestModePlatformProfileId",
                                         "TokenForBusiness", "ClientFacebookGraphVersion", "DeviceType",
                                         "DeviceRegistrationId", "MobileDevice", "DeviceToken", "Jws"}),
            fields);
    world.native.tools->answer("misc.build.constants", "30");
    EXPECT_EQ(
        fieldsOf(requestFor(details<GuestMobilePlatformDetails>(Q9PlatformType::GUEST_ANDROID_GOOGLE_PLAY)),
                 {"DeviceId", "GuestModePlatformProfileId", "DeviceBrand", "OperatingSystem",
                  "ClientBuildVersion"}),
        "AndroidDiscoveryRequest: device null Unknown Linux_AND-30 2.14.0");
}

TEST_F(DiscoveryRequestTest, TheFirstOneSaysWhoSentThePlayer) {
    using Launch = std::map<std::string, std::string>;
    ViralActions gift{appRequest("1", Q9ViralActionStatus::OPEN),
                      appRequest("2", Q9ViralActionStatus::CONVERTED)};
    const struct {
        Launch launch;
        ViralActions appRequests;
        const char* fields;  // the tags, the referrer and the partner
    } cases[] = {
        {{}, {}, "null null null null null"},
        {{{"keloref", ""}, {"ref", "x"}}, {}, "null null null  null"},
        {{{"ref", "x"}, {"kelo_vir2", "y"}}, {}, "null null null x null"},
        {{{"partnerid", ""}, {"ogid", "7"}}, {}, "null null null null "},
        {{{"partnerid", "p"}, {"kelo_st2", "two"}}, gift, "null two null null p"},
        {{{"ogid", "7"}}, gift, "UNDIRECTED OPEN_GIFT 7 null null"},
        {{{"kelo_utt", "8"}}, {}, "UNDIRECTED OPEN_GIFT null null null"},
        {{}, gift, "DIRECTED GIFT friend _GIFT null"},
        {{{"fb_source", "feed"}}, {}, "UNDIRECTED fb_source feed null null"},
    };
    for (auto& [launch, appRequests, fields] : cases) {
        auto login = details<GuestMobilePlatformDetails>(Q9PlatformType::GUEST_ANDROID_GOOGLE_PLAY);
        login->launchInfo = launch;
        EXPECT_EQ(fieldsOf(requestFor(login, appRequests),
                           {"AcquisitionTag1", "AcquisitionTag2", "AcquisitionTag3", "KeloRef", "PartnerId"}),
                  std::string("AndroidDiscoveryRequest: ") + fields);
        EXPECT_FALSE(login->launchInfo) << "told once";
    }
}

TEST_F(DiscoveryRequestTest, ReportsEachAppRequestWithItsState) {
    auto login = details<GuestMobilePlatformDetails>(Q9PlatformType::GUEST_ANDROID_GOOGLE_PLAY);
    login->launchInfo = {{"ogid", "gift"}, {"kelo_utt", "other"}};
    auto request = requestFor(
        login, {appRequest("1", Q9ViralActionStatus::OPEN), appRequest("2", Q9ViralActionStatus::CLEARED)});
    std::string actions;
    for (auto& action : request->ViralActions) actions += action->Key + "=" + action->Value + " ";
    EXPECT_EQ(actions, "1=1 2=4 gift=3 ");
}

TEST_F(DiscoveryRequestTest, TracksTheRequestsThatBroughtThePlayer) {
    server.onCall("TrackSessionEvents", [this](const Value& request) {
        for (auto& event : request.as<TrackSessionEventsRequest>()->Events)
            for (const String& label : event->Labels) done += label + " ";
        return Value(refusal(0));
    });
    signIn("ada");
    requestFor(details<GuestMobilePlatformDetails>(Q9PlatformType::GUEST_ANDROID_GOOGLE_PLAY),
               {appRequest("1", Q9ViralActionStatus::OPEN), appRequest("2", Q9ViralActionStatus::CONVERTED)});
    for (const char* isTracking : {"false", "true"}) {
        settings.set("keloConsoleTracking", isTracking);
        connection->refreshGetAppRequests();
        world.run(50_ms);
    }
    EXPECT_EQ(done, "2 Slots|Android|friend Slots|Android|user ");
}

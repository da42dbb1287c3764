#include "common/notes/ApplicationNotes.hpp"
#include "common/notes/PlayerNotes.hpp"
#include "features/payments/ProcessedPurchases.hpp"
#include "features/Register.hpp"
#include "kit/Witness.hpp"
#include "model/app/ApplicationStatus.hpp"
#include "model/player/Balance.hpp"
#include "model/player/GameSpecification.hpp"
#include "model/player/LevelProgress.hpp"
#include "model/player/PlayerProfileProxy.hpp"
#include "model/Register.hpp"
#include "services/console/ConsoleTest.hpp"
#include "services/network/AMFServiceProxy.hpp"
#include "services/network/CrashReports.hpp"
#include "services/network/ServiceDelegateFactory.hpp"

using namespace kelo;

namespace {

constexpr rt::Ms HOUR = 3600_s, DAY = 24 * HOUR;

class Ended : public rt::Simple<> {
    void run() override { s_ended = true; }

public:
    static inline bool s_ended;
};
constexpr rt::Note<> LOAD{"load"};
class Sequence : public rt::AsyncMacro {
    void init() override { steps<MobileLoadPlayerProfileCommand, Ended>(); }
};

struct PlayerProfileTest : ConsoleTest {
    PlayerProfileTest() {
        witness
            ->hear(NotesApplication::PLAYER_PROFILE_LOADED,
                   [](const Ref<PlayerProfile>& profile) { return "loaded " + profile->CorvaneProfileId; })
            .hear(NotesApplication::NON_FATAL_ERROR,
                  [](const std::any& error) { return std::any_cast<Ref<Q9Error>>(error)->toString(); });
        core.add(witness);
        core.add(make<ConsoleProxy>(connection));
        core.add(make<AMFServiceProxy>(connection));
        core.add(make<PlayerProfileProxy>());
        core.add(make<MobileGameSpecificationProxy>());
        core.add(make<LevelProgressProxy>());
        core.add(make<BalanceProxy>());
        core.add(make<PurchaseSearch>(nullptr));
        core.add(make<ApplicationStatusProxy>());
        registerModel(core);
        registerProfile(core);
        core.bind<Sequence>(LOAD);
        Ended::s_ended = false;
    }
    static Ref<SlotsPlayerProfileResult> result(Date now = {1e9_s}) {
        auto result = make<SlotsPlayerProfileResult>();
        result->Status = "Success";
        result->Now = now;
        auto profile = make<SlotsPlayerProfile>();
        profile->CorvaneProfileId = "ada";
        profile->ThirdPartyId = "tp-1";
        result->Profile = profile;
        return result;
    }
    void answer(std::vector<Ref<BaseResponse>> answers) {  // the last answer is repeated
        server.onCall("GetPlayerProfile", [this, answers](const Value&) -> Value {
            return answers[std::min(std::size_t(calls++), answers.size() - 1)];
        });
    }
    rt::Core& core = rt::Core::get("lobby");
    PlayerProfileProxy& profile() { return core.proxy<PlayerProfileProxy>(); }
    Ref<kit::Witness> witness = make<kit::Witness>();
    int calls = 0;
};

}  // namespace

TEST_F(PlayerProfileTest, FollowsTheServersClock) {
    const Date now{1e9_s};
    EXPECT_THROW(profile().daysSinceProfileCreated(), rt::Error);
    profile().setPlayerProfileResult(result(now));
    auto player = profile().playerProfile();
    world.run(60_s);
    EXPECT_EQ(profile().calculateTimeUntilNextAllocation(HOUR), 0_s) << "never claimed";
    for (auto [ago, expected] : {std::pair{HOUR / 2, HOUR / 2 - 60005_ms}, {HOUR, 0_s}}) {
        player->LastAllocation = now - ago;
        EXPECT_NEAR(profile().calculateTimeUntilNextAllocation(HOUR) / 1_ms, expected / 1_ms, 0.01);
    }
    for (auto [ago, days] : {std::pair{DAY - 1_ms, 0}, {DAY + 1_ms, 1}, {10.5 * DAY, 10}}) {
        player->Created = profile().serverNow() - ago;
        EXPECT_EQ(profile().daysSinceProfileCreated(), days) << ago / DAY;
    }
    for (const rt::Ms by : {-HOUR, 9 * DAY}) {
        world.loop.jumpWallClock(by);
        EXPECT_EQ(profile().serverNow(), now + 60_s) << "the device's clock was changed";
    }
}

// A device's next guest has the former one's profile id.
TEST_F(PlayerProfileTest, ANewGuestHasNoneOfTheFormerOnesMachines) {
    for (const auto& [player, machines] : {std::pair{"tp-1", 0u}, {"tp-1", 1u}, {"tp-2", 0u}}) {
        auto loaded = result();
        loaded->Profile->ThirdPartyId = player;
        profile().setPlayerProfileResult(loaded);
        EXPECT_EQ(profile().unlockedSlots().size(), machines) << player;
        profile().unlockedSlots() = std::vector<rt::String>{"starowl"};  // bought since
    }
}

TEST_F(PlayerProfileTest, IsLoadedAgainAfterARefusal) {
    signIn("ada");
    SentryService::start({.dns = rt::Secret("https://key:secret@host/1"), .domain = "d", .globalTags = {}});
    auto empty = make<SlotsPlayerProfileResult>();
    empty->Status = "Success";
    answer({refusal(5), empty, result()});
    core.send(LOAD);
    world.run(1500_ms);
    EXPECT_FALSE(Ended::s_ended);
    world.run(1500_ms);
    EXPECT_TRUE(Ended::s_ended);
    EXPECT_EQ(calls, 3);
    EXPECT_EQ(witness->take(), "loaded ada ");
    EXPECT_EQ(SentryService::instance->sentrySetupVO.globalTags.back().value, "Slots|Android|tp-1")
        << "whoever knows a device id can sign in as its guest";
    SentryService::instance = nullptr;
}

TEST_F(PlayerProfileTest, AFailureIsToldAndEndsTheSequence) {
    struct Case {
        bool isSilent;
        int calls;
        const char* told;
    };
    signIn("ada");
    for (auto [isSilent, expectedCalls, told] :
         {Case{false, 4, "gave up after 3 retries. ErrorCode: 5"},
          {true, 1, "gave up after 0 retries. ErrorCode: 9103 Message: GetPlayerProfile timeout"}}) {
        calls = 0;
        answer({refusal(5)});
        if (isSilent) server.staySilent("/Lobby");
        core.send(LOAD);
        world.run(60_s);
        EXPECT_EQ(calls, expectedCalls);
        const std::string heard = witness->take();
        EXPECT_NE(heard.find(told), std::string::npos) << heard;
        EXPECT_FALSE(Ended::s_ended);
    }
}

TEST_F(PlayerProfileTest, ALogoutEndsTheLoadForGood) {
    answer({refusal(5), result()});
    signIn("ada");
    core.send(LOAD);
    world.run(500_ms);
    logOut();
    signIn("ben");
    world.run(10_s);
    EXPECT_EQ(calls, 1);
    EXPECT_EQ(witness->take(), "");
}

TEST_F(PlayerProfileTest, TheServerIsRightWhenASpinContradictsTheSpecification) {
    auto specification = make<GameSpecificationVO>();
    for (unsigned level : {1, 2, 3}) {
        auto record = make<LevelVO>();
        record->Level = level;
        record->RequiredXp = 1000 * (level - 1);
        specification->Levels.push_back(record);
    }
    core.proxy<MobileGameSpecificationProxy>().setGameSpecification(specification);
    auto reloaded = result();
    auto profile = reloaded->Profile.as<SlotsPlayerProfile>();
    profile->Level = 2;
    profile->Xp = 1100;
    profile->Coins = 700;
    answer({reloaded});
    signIn("ada");

    auto spin = make<GameProgressEventResult>();
    spin->NewXp = 1100;  // doesn't mention the new level
    core.send(NotesGameState::UPDATE_PLAYER_LEVEL_PROGRESS_AFTER_SPIN, spin);
    EXPECT_FALSE(core.proxy<LevelProgressProxy>().levelProgress());
    world.run(1_s);
    EXPECT_EQ(core.proxy<LevelProgressProxy>().levelProgress()->currentLevel, 2);
    EXPECT_EQ(core.proxy<BalanceProxy>().balance(), 700);
}

TEST_F(PlayerProfileTest, TheServerIsAskedForTheCoins) {
    signIn("ada");
    core.proxy<AMFServiceProxy>().connect("https://server/Slots/amf");
    core.provide(make<ServiceDelegateFactory>(connection->session(), 1));
    Ref<BaseResponse> given = refusal(5);
    server.onCall("GetPlayerCoins", [&](const Value&) -> Value { return ++calls, given; });
    auto balanceAfter = [&](rt::Ms time) {
        world.run(time);
        return core.proxy<BalanceProxy>().balance();
    };
    core.send(NotesBalance::GET_BALANCE_FROM_SERVER);
    EXPECT_EQ(balanceAfter(20_s), 0);
    EXPECT_EQ(calls, 4) << "it is asked again";

    auto coins = make<GetPlayerCoinsResult>();
    coins->Status = "Success";
    coins->Coins = 900;
    given = coins;
    world.server.delay("/Slots/amf", 2_s, 2);
    core.send(NotesBalance::GET_BALANCE_FROM_SERVER);
    EXPECT_EQ(balanceAfter(1_s), 0);
    core.send(NotesBalance::UPDATE_BALANCE, 500.);
    EXPECT_EQ(balanceAfter(2_s), 500) << "the answer may be older";
    EXPECT_EQ(balanceAfter(2_s), 900) << "this one isn't";

    coins->Coins = {};
    calls = 0;
    core.send(NotesBalance::GET_BALANCE_FROM_SERVER);
    EXPECT_EQ(balanceAfter(20_s), 900);
    EXPECT_EQ(calls, 4) << "an answer without coins is a failure, too";
}

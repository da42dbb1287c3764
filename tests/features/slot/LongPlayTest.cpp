#include <deque>
#include <random>

#include "common/notes/PlayerNotes.hpp"
#include "common/utils/Numbers.hpp"
#include "features/profile/BalanceView.hpp"
#include "kit/Search.hpp"
#include "kit/Witness.hpp"
#include "model/awards/Achievements.hpp"
#include "model/offers/OfferLoads.hpp"
#include "runtime/amf/Envelope.hpp"
#include "runtime/display/Button.hpp"
#include "runtime/value/Number.hpp"
#include "shell/overlay/BaseSlotsOverlay.hpp"
#include "shell/overlay/OverlayProxy.hpp"
#include "SlotInTheApp.hpp"

using namespace kelo;

namespace {

using Answer = kit::FakeServer::Answer;

int setting(const char* name, int standard) {
    const char* text = std::getenv(name);
    return text ? std::atoi(text) : standard;
}

// Simulates a player who taps at random, and an unreliable connection to the server. Both depend on one random seed.
struct LongPlay : SlotInTheApp {
    struct Choice {
        const char* name;
        int weight;
        std::function<void()> happens;
    };

    // `screens` are results that would be rare otherwise.
    explicit LongPlay(const std::string& slot = "canyonrush",
                      std::vector<std::vector<std::string>> screens =
                          {{"S S S A K", "A K Q J T", "A K Q J T", "A K Q J T"},
                           {"P1 W W W P1", "A K Q J T", "A K Q J T", "A K Q J T"},
                           {"A K Q J T", "A K Q J T", "A K Q J T", "A K Q J T"}})
        : SlotInTheApp(slot), screens(std::move(screens)) {
        random.seed(std::uint64_t(seed));
        rules->options.state = rt::folders().temp / "players.db";
        restartServer();
    }

    std::uint64_t draw(std::uint64_t below) { return random() % below; }
    void choose(const std::vector<Choice>& choices) {
        int all = 0;
        for (const Choice& choice : choices) all += choice.weight;
        int drawn = int(draw(std::uint64_t(all)));
        for (const Choice& choice : choices)
            if ((drawn -= choice.weight) < 0) {
                if (*choice.name) note(choice.name);
                return choice.happens ? choice.happens() : void();
            }
    }

    // ---- The report of a failure

    void note(const std::string& event) {
        constexpr std::size_t KEPT = 40;
        events.push_back(std::to_string(std::int64_t(world.loop.runMs() / 1_ms)) + " " + event);
        if (events.size() > KEPT) events.pop_front();
    }
    std::string story() const {
        std::string text = "SEED=" + std::to_string(seed) + ", spin " + std::to_string(spin) + ", after\n";
        for (const std::string& event : events) text += "  " + event + "\n";
        return text;
    }

    // ---- The server and the connection to it

    // All that it remembers is what it has stored.
    void restartServer() {
        const auto options = rules->options;
        rules->state.begin();
        rules->state.keep();  // what earn() has changed
        rules->state.end();
        rules = nullptr;
        rt::Object::freeClosed();
        rules = rt::make<kelo::server::Operator>(options);
        rules->seed(random());
    }

    void playTricks() {
        witness->hear(NotesBalance::BALANCE_UPDATED, [this](double coins) {
            note("= " + formatCoins(coins));
            recordCoins();
            EXPECT_LE(coins, highest) << "too many coins are shown, " << story();
            return "";
        });
        lobby().add(witness);
        world.server.on("/Slots/amf", [this](auto& request) { return serve(request); });
    }
    Answer serve(const rt::http::Request& request) {
        const std::string operation = rt::amf::readMessage(request.body).target;
        world.server.mend();
        world.server.delay("/Slots/amf", (20 + draw(300)) * 1_ms);
        Answer answer;
        auto carryOut = [&] {
            answer = kit::answerBy(*rules, request);
            recordCoins();
        };
        auto delay = [&](std::uint64_t from, std::uint64_t to) {
            carryOut();
            world.server.mend();
            world.server.delay("/Slots/amf", (from + draw(to - from)) * 1_ms);
        };
        note("? " + operation);
        choose({{"", 1000, carryOut},
                {"< late", 40, [&] { delay(500, 8000); }},
                {"< very late", 4, [&] { delay(20'000, 40'000); }},
                {"< lost on the way there", 12,
                 [&] {
                     world.server.mend();
                     world.server.refuse("/Slots/amf");
                 }},
                {"< lost on the way back", 12,
                 [&] {
                     carryOut();
                     world.server.mend();
                     world.server.cutShort("/Slots/amf");
                 }},
                {"< asked twice", 12,
                 [&] {
                     carryOut();
                     if (answer.body.find("Refused as asked") != answer.body.npos) return;
                     const double coins = player().Coins;
                     carryOut();
                     EXPECT_EQ(player().Coins, coins) << "a repeat is carried out again, " << story();
                 }},
                {"< damaged", 3,
                 [&] {
                     carryOut();
                     answer.body.resize(draw(answer.body.size()));
                 }},
                {"< damaged within", 3,
                 [&] {
                     carryOut();
                     if (auto at = answer.body.find("<SpinResult>"); at != answer.body.npos)
                         answer.body[at] = '>';
                 }},
                {"< refused", 8, [&] {
                     constexpr int CODES[] = {1, 1003, 7200, 7300, 7301};
                     rules->failNext(operation, CODES[draw(std::size(CODES))],
                                     operation == "MetadataGameEvent" ? int(1 + draw(3)) : 1);
                     carryOut();
                 }}});
        if (answer.body.find("do not mix") != answer.body.npos)
            ADD_FAILURE() << "free spins and paid ones are mixed up, " << story();
        return answer;
    }

    // What is shown may lag behind the server while answers are on their way, but it is never more than the server has had.
    void recordCoins() { highest = std::max(highest, double(player().Coins)); }

    // ---- The player

    // Lets time pass without drawing any frames. Touches don't need them either.
    void pass(rt::Ms time) {
        screen.root().setVisible(false);
        world.run(time);
        screen.root().setVisible(true);
    }
    void touch(rt::Point at) {
        auto& touches = screen.stage->touches();
        touches.report(1, rt::Touch::Phase::began, at);
        touches.report(1, rt::Touch::Phase::ended, at);
        touches.deliver();
    }
    bool press(std::string_view name) {
        const auto button = dynamic_cast<rt::Button*>(screen.find(name));
        if (!button || !button->enabled()) return false;
        touch(kit::middleOf(*button));
        return true;
    }
    void touchReels() { touch({screen.stage->size().width / 2, screen.stage->size().height / 2}); }
    bool canSpin() {
        for (const char* name : {"spin", "free spin"})
            if (auto* button = dynamic_cast<rt::Button*>(screen.find(name)); button && button->enabled())
                return true;
        return false;
    }
    void leaveApp(rt::Ms time) {
        app->deactivate();
        if (draw(2)) pass(draw(3000) * 1_ms);
        world.loop.sleep(time);
        app->activate();
    }
    void earn(double coins) {  // coins from outside the slot
        player().Coins = player().Coins + coins;
        recordCoins();
        lobby().send(NotesBalance::UPDATE_BALANCE, player().Coins);
    }
    void buy() {
        if (const auto offer = lobby().proxy<PaymentsProxy>().coinOffer(); offer && !offer->options().empty())
            lobby().send(NotesPayment::MAKE_PAYMENT, offer->options()[draw(offer->options().size())]);
    }

    void prepare() {
        if (player().Coins < 400'000) earn(20'000'000);
        choose({{"", 60, {}},
                {"bets more", 10, [&] { press("more coins"); }},
                {"looks at the pays", 3,
                 [&] {
                     press("paytable");
                     pass(draw(1500) * 1_ms);
                     while (lobby().proxy<OverlayProxy>().isShowingOverlay()) readPopUp();
                     pass(1_s);
                     app->back();
                 }},
                {"has won elsewhere", 2, [&] { earn(1'000'000); }},
                {"buys coins", 2, [&] { buy(); }}});
        choose({{"", 90, {}},
                {"draws a rare screen", 10, [&] { rules->forceScreen(screens[draw(screens.size())]); }}});
    }
    void spinNow() {
        choose({{"presses spin", 60, [&] { press("spin") || press("free spin"); }},
                {"touches the reels", 20, [&] { touchReels(); }},
                {"bets all", 3, [&] { press("bet max") || press("free spin"); }},
                {"presses auto", 10, [&] { press("auto spin") || press("spin"); }},
                {"presses twice", 5, [&] {
                     press("spin") || press("free spin");
                     press("spin") || press("free spin");
                 }}});
    }
    void disturb() {
        choose({{"", 1000, {}},
                {"the server restarts", 12,
                 [&] {
                     pass(draw(2500) * 1_ms);
                     restartServer();
                 }},
                {"touches the reels", 150,
                 [&] {
                     pass(draw(2500) * 1_ms);
                     touchReels();
                 }},
                {"leaves the slot", 5,
                 [&] {
                     pass(draw(2500) * 1_ms);
                     app->back();
                 }},
                {"leaves the slot and comes back at once", 4,
                 [&] {
                     pass(draw(2500) * 1_ms);
                     app->back();
                     if (isIn(GameState::LOBBY)) select();
                 }},
                {"leaves the app", 12,
                 [&] {
                     pass(draw(2500) * 1_ms);
                     leaveApp(draw(20'000) * 1_ms);
                 }},
                {"leaves the app for long", 5,
                 [&] {
                     pass(draw(2500) * 1_ms);
                     leaveApp(121_s + draw(100'000) * 1_ms);
                 }},
                {"wins elsewhere", 12,
                 [&] {
                     pass(draw(2500) * 1_ms);
                     earn(500'000);
                 }},
                {"buys coins", 10, [&] {
                     pass(draw(2500) * 1_ms);
                     buy();
                 }}});
    }

    // ---- Between two spins

    void readPopUp() {
        const auto shown = lobby().proxy<OverlayProxy>().activeOverlay();
        note("reads " + std::string(shown->name()));
        if (draw(2) || !(press("COLLECT") || press("OK"))) app->back();
        pass(500_ms);
        if (lobby().proxy<OverlayProxy>().activeOverlay() == shown && !press("OK")) app->back();
    }
    // Whether the reels are at rest and the next spin is possible. If not, this reads a pop-up, or leads back to the
    // slot if it has ended.
    bool isAtRest() {
        if (lobby().proxy<OverlayProxy>().isShowingOverlay()) return readPopUp(), false;
        if (screen.find("close paytable"))
            return app->back(), false;  // a pop-up has come before the Back key
        if (isIn(GameState::LOGIN)) return note("signs in"), screen.tap("guest"), false;
        if (isIn(GameState::LOBBY)) return note("comes back"), select(), false;
        return slots().performedHandshake() && canSpin();
    }
    std::string differences() {
        std::string text;
        auto compare = [&](const char* what, double shown, double real) {
            if (shown != real)
                text +=
                    std::string(what) + " " + rt::numberText(shown) + " for " + rt::numberText(real) + "; ";
        };
        compare("coins", coins(), player().Coins);
        compare("XP", xp(), player().Xp);
        compare("level", lobby().proxy<LevelProgressProxy>().levelProgress()->currentLevel, player().Level);
        auto* balance = dynamic_cast<BalanceViewMediator*>(lobby().mediator(BalanceViewMediator::NAME));
        if (!balance || !kit::find(*balance->view(), formatCoins(player().Coins)))
            text += "the bar shows other coins; ";
        const auto& badges = lobby().proxy<AchievementsProxy>().achievementsMap();
        for (unsigned i = 0; i < player().PlayerAchievements.size(); ++i)
            if (const auto badge = badges->getAchievementByIndex(i))
                compare(badge->id().c_str(), badge->timesAchieved, player().PlayerAchievements[i]);
        bool hasRound = false;
        for (const auto& round : rules->player().rounds) hasRound = hasRound || round->slot == slot;
        if (hasRound != bool(screen.find("free spin")))
            text += hasRound ? "free spins are lost; " : "free spins too many; ";
        return text;
    }
    void awaitRest() {
        constexpr rt::Ms PATIENCE = 400_s, STEP = 250_ms;  // a round of automatic free spins may be long
        std::string wrong = "no rest";
        for (rt::Ms past{}; past < PATIENCE; past += STEP) {
            pass(STEP);
            if (!isAtRest()) continue;
            wrong = differences();
            if (wrong.empty()) return void(highest = player().Coins);
        }
        FAIL() << wrong << ", " << story();
    }

    void playOn(int spins) {
        download();
        play();
        playTricks();
        for (; spin < spins && !HasFailure(); ++spin) {
            prepare();
            spinNow();
            disturb();
            awaitRest();
        }
    }

    const std::vector<std::vector<std::string>> screens;
    // The test runs in several parts. The name of each suite begins with the number of the part, which gives it its
    // own seed.
    const int part = std::atoi(testing::UnitTest::GetInstance()->current_test_info()->test_suite_name());
    const int seed = setting("SEED", 2 * part - isPhone);
    std::mt19937_64 random;
    std::deque<std::string> events;
    const rt::Ref<kit::Witness> witness = rt::make<kit::Witness>();
    int spin = 0;
    double highest = 0;  // balance of the server since the last rest
};

struct LongPlayOfClassic : LongPlay {
    LongPlayOfClassic() : LongPlay("pocketsevens", {LOSING, {3, "HERO HERO WILD WILD HERO"}}) {}
};

}  // namespace

TEST_P(LongPlay, KeepsCoinsAndLevelsInStepWithTheServer) {
    playOn(setting("SPINS", 375));
}
TEST_P(LongPlayOfClassic, KeepsCoinsAndLevelsInStepWithTheServer) {
    playOn(setting("SPINS", 500));  // this game has no free spins, the source of most faults
}

INSTANTIATE_TEST_SUITE_P(1, LongPlay, kit::LAYOUTS, kit::nameOfLayout);
INSTANTIATE_TEST_SUITE_P(2, LongPlay, kit::LAYOUTS, kit::nameOfLayout);
INSTANTIATE_TEST_SUITE_P(3, LongPlay, kit::LAYOUTS, kit::nameOfLayout);
INSTANTIATE_TEST_SUITE_P(4, LongPlay, kit::LAYOUTS, kit::nameOfLayout);
INSTANTIATE_TEST_SUITE_P(1, LongPlayOfClassic, kit::LAYOUTS, kit::nameOfLayout);

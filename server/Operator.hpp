#pragma once
#include <deque>
#include <functional>
#include <map>
#include <optional>
#include <random>

#include "common/contracts/Game.hpp"
#include "common/utils/Dates.hpp"
#include "runtime/file/Path.hpp"
#include "runtime/record/Types.hpp"
#include "server/SampleData.hpp"
#include "server/State.hpp"

// The operator answers the requests of the app. Its rules are grouped by topic, with a source for each. It has no
// sockets, so tests can call it directly. A rule changes the records that it finds in the state. Before an answer is
// sent, either all changes of its request are stored or none.

namespace kelo::server {

struct Request {
    bool isPost = false, isDelete = false;
    std::string address;  // path and query
    std::string host = "localhost";
    std::string callId = {};
    rt::Bytes body = {};
    std::optional<std::string> worked = {};  // the result of Answer::work, if there was any
};

struct Answer {
    int status = 200;
    rt::Bytes body = {};
    std::string type = "application/json";
    std::optional<rt::Path> file = {};  // sent instead of the body
    // If this is set, there is no answer yet. The function hashes a password, which takes as long as hundreds of spins,
    // but uses no records. The caller runs it on another thread and repeats the request with its result in `worked`.
    std::function<std::string()> work = {};
};

struct Refusal {  // thrown by a rule; its changes are undone
    int code;
    std::string text;
    Ref<BaseResponse> result = {};  // instead of the call's usual result
};

constexpr int dayOf(Date date) {  // in days since 1970
    return int(date.ms / DateUtils::MILLISECONDS_IN_A_DAY);
}

rt::Path builtFiles();  // the folder of the files that the build has put beside this program

class Operator : public rt::Object {
public:
    struct Options {
        std::optional<rt::Path> state = {};  // the database's file; nullopt: only in memory
        rt::Path files = builtFiles();       // the folder behind /static/
        int bytesPerSecond = 0;              // the download speed of these files; 0: unlimited
        std::uint64_t seed = 1;
        bool isDebug = false;         // every machine is open, and players may choose a spin's result
        bool welcomesPlayers = true;  // shows new players a welcome screen
        bool doublesBonus = false;    // doubles the timed bonus
        // Bytes for hashing a password: more makes guessing harder and tests slower.
        std::size_t hashMemory = 64 << 20;
    };
    explicit Operator(Options options);

    Answer answer(Request request);  // also runs the answer's `work` and reads its file
    Answer answerOrWork(const Request& request);

    // For tests
    void seed(std::uint64_t seed) { _random.seed(seed); }
    // Returns the time since 1970.
    void setClock(std::function<rt::Ms()> clock) { _clock = std::move(clock); }
    // Sets the rows of the next spin from the top, such as "J K T P1 P3", and the first random numbers that it draws.
    void forceScreen(std::vector<std::string> rows, std::deque<std::uint64_t> draws = {});
    void failNext(std::string operation, int code, int times = 1);
    void expireSessions();
    // The player with this id, or the newest one. Throws if there is none. A record that is found between two
    // requests stays valid as long as the operator, and what a test changes in it takes effect.
    Player& player(std::string_view profileId = {});
    void setStatus(bool online, std::string offlineMessage = {}, std::string minimumVersion = "0.0.0");

    // For the rules. A rule that takes a constant operator changes nothing, so nothing is stored after it.
    using Names = std::initializer_list<const char*>;
    template <class Asked, class Given>
    void onCall(Names names, Ref<Given> (*rule)(Operator&, Player&, const Asked&)) {
        addCall<Asked, Given>({.needsPlayer = true}, names, rule);
    }
    template <class Asked, class Given>
    void onCall(Names names, Ref<Given> (*rule)(const Operator&, const Player&, const Asked&)) {
        addCall<Asked, Given>({.needsPlayer = true, .changes = false}, names, rule);
    }
    template <class Asked, class Given>  // for callers without a session
    void onOpenCall(Names names, Ref<Given> (*rule)(Operator&, const Asked&)) {
        addCall<Asked, Given>({}, names, rule);
    }
    template <class Asked, class Given>
    void onOpenCall(Names names, Ref<Given> (*rule)(const Operator&, const Asked&)) {
        addCall<Asked, Given>({.changes = false}, names, rule);
    }
    // The page with the first matching prefix answers.
    void onPage(const char* prefix, Answer (*page)(Operator&, const Request&)) {
        _pages.push_back({prefix, page, true});
    }
    void onPage(const char* prefix, Answer (*page)(const Operator&, const Request&)) {
        _pages.push_back({prefix, page, false});
    }

    Date now() const { return {_clock()}; }
    int today() const { return dayOf(now()); }
    std::uint64_t random(std::uint64_t below) { return random(_random, below); }
    // A generator of its own, so that bonuses don't change the spins that a seed leads to.
    std::uint64_t bonusRandom(std::uint64_t below) { return random(_bonusRandom, below); }
    Ref<Player> find(std::string_view profileId) const;
    Ref<SessionVO> openSession(const Player& player);

    Options options;
    Ref<GameSpecificationVO> specification;
    State state;
    std::string host;  // the host name that the current request was sent to
    Value status;
    struct Forced {
        std::vector<std::string> rows;
        std::deque<std::uint64_t> draws;
    };
    std::optional<Forced> forced;  // for the next spin

private:
    struct Call {
        bool needsPlayer = false, changes = true;
        std::function<Ref<BaseResponse>(Operator&, Player*, const Value&)> rule = {};
        std::function<Ref<BaseResponse>()> refused = {};
    };
    struct Page {
        std::string_view prefix;
        std::function<Answer(Operator&, const Request&)> answer;
        bool changes;
    };
    struct Trouble {
        std::string operation;
        int code, times;
    };

    template <class Asked, class Given, class Rule>
    void addCall(Call call, Names names, Rule rule) {
        call.rule = [rule](Operator& self, Player* player, const Value& argument) -> Ref<BaseResponse> {
            auto asked = argument.as<Asked>();
            // Some arguments arrive without a class.
            if (!asked) rt::fill(*(asked = rt::make<Asked>()), argument);
            refuseLongLists(*asked);
            if constexpr (std::is_invocable_v<Rule, Operator&, Player&, const Asked&>)
                return rule(self, *player, *asked);
            else
                return rule(self, *asked);
        };
        call.refused = []() -> Ref<BaseResponse> { return rt::make<Given>(); };
        for (const char* name : names) _calls.emplace(name, call);
    }

    static void refuseLongLists(const rt::Object& asked);
    Answer answerWithin(const Request& request);
    Answer answerCall(const Request& request);
    Ref<BaseResponse> carryOut(const std::string& operation, const Call& call, const Value& argument,
                               const Ref<Player>& player);
    Ref<Player> playerOf(const Value& argument) const;
    int troubleWith(const std::string& operation);
    static std::uint64_t random(std::mt19937_64& generator, std::uint64_t below);

    std::map<std::string, Call, std::less<>> _calls;
    std::vector<Page> _pages;
    std::vector<Trouble> _troubles;
    std::function<rt::Ms()> _clock;
    std::mt19937_64 _random, _bonusRandom;
};

Answer page(const Value& document);
Value parsed(rt::ByteView json);  // absent if the document is damaged
Ref<KeyValue> keyValue(std::string_view key, std::string_view value);
rt::String parameter(const Request& request, std::string_view name);
// The player named by a content request, or null.
Ref<Player> asking(const Operator& self, const Request& request);

std::string fingerprint(rt::ByteView secret);  // a hash that may be stored
// The account's id; throws if there is none.
std::string accountOf(const Operator& self, std::string_view jws);
const Friend* userOf(std::string_view token);  // the user of the social network, or null
Answer staticFile(const Operator& self, const std::string& name);
std::string portraitOf(const Operator& self, std::string_view userId);  // the picture's address

inline constexpr std::string_view NETWORK = "Facebook";  // the social network's name as a platform

std::string profileId(std::string_view platform, std::string_view platformId);
Ref<Player> newPlayer(Operator& self, std::string_view platform, const std::string& platformId);
double multiplierOf(const Operator& self, const Player& player);  // of the tier and of plus mode

void addCoins(SlotsPlayerProfile& profile, double coins);
bool wins(const Award& award, int& count, double amount);  // adds to the count; true once, at the goal
void count(SlotsPlayerProfile& profile, Count what, double amount = 1, std::string_view machine = {});
// Some answers can't announce a new award, so what the player does in these calls is only counted here, before the next
// answer that can.
void countUntold(Player& player);
// Gives the player a present, which the next answer with the player's profile announces. The type is "coins", "chips"
// or "mergebonus" (in hundredths of a coin), "vippoints", or "gameskin|" and a machine's id.
void give(const Operator& self, Player& player, const std::string& type, double amount,
          std::string_view message);
void checkSpecification(const BaseSlotsRequest& request, Ref<BaseResponse> result = {});
bool isOnTop(const Operator& self, const Player& player);  // whether the player leads the world's leaderboard
int dailySpinsRemaining(const Operator& self, const Player& player);
Ref<SentGifteeGroup> gifteesToday(const Operator& self, const Player& player);

// Each of these binds the calls and pages of one topic.
void addSignIn(Operator& self);
void addAccounts(Operator& self);
void addProfile(Operator& self);
void addContent(Operator& self);
void addTracking(Operator& self);
void addSlots(Operator& self);
void addBonuses(Operator& self);
void addStore(Operator& self);
void addSocial(Operator& self);
void addGraph(Operator& self);

}  // namespace kelo::server

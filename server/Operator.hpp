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

// The operator: answers requests by the rules of its flows, each in a source of its own. It knows no sockets, so a test
// may ask it directly. What a request changes is kept whole before its answer leaves, or not at all: a rule changes the
// records that it finds in the state.

namespace kelo::server {

struct Request {
    bool isPost = false, isDelete = false;
    std::string address;  // path and query
    std::string host = "localhost";
    std::string callId = {};
    rt::Bytes body = {};
    std::optional<std::string> worked = {};  // what the work has given that the answer takes
};

struct Answer {
    int status = 200;
    rt::Bytes body = {};
    std::string type = "application/json";
    std::optional<rt::Path> file = {};  // in place of the body
    // No answer yet: this takes as long as hundreds of spins, but knows no records. Whoever has asked does it on a thread
    // of their own and asks again with what it gives.
    std::function<std::string()> work = {};
};

struct Refusal {  // thrown by a rule; what it has changed is taken back
    int code;
    std::string text;
    Ref<BaseResponse> result = {};  // in place of the call's usual one
};

constexpr int dayOf(Date date) {  // since 1970
    return int(date.ms / DateUtils::MILLISECONDS_IN_A_DAY);
}

rt::Path builtFiles();  // those that the build has left beside this program

class Operator : public rt::Object {
public:
    struct Options {
        std::optional<rt::Path> state = {};  // a file; none: it forgets everything in the end
        rt::Path files = builtFiles();       // the folder behind /static/
        int bytesPerSecond = 0;              // of these files; 0: as fast as it goes
        std::uint64_t seed = 1;
        bool isDebug = false;               // players may say what a spin shows, on every machine
        bool welcomesPlayers = true;        // new ones, with a screen of their own
        bool doublesBonus = false;          // the timed one
        std::size_t hashMemory = 64 << 20;  // of a password: what makes guessing dear, and tests slow
    };
    explicit Operator(Options options);

    Answer answer(Request request);  // does the work that it takes and reads its file
    Answer answerOrWork(const Request& request);

    // For tests
    void seed(std::uint64_t seed) { _random.seed(seed); }
    void setClock(std::function<rt::Ms()> clock) { _clock = std::move(clock); }  // since 1970
    // The next spin's rows, "J K T P1 P3", from the top, and what chance gives it first.
    void forceScreen(std::vector<std::string> rows, std::deque<std::uint64_t> draws = {});
    void failNext(std::string operation, int code, int times = 1);
    void expireSessions();
    // The newest unless one is named; throws when there is none. Records stay as long as the operator when they are
    // found between requests, and what a test changes in them counts.
    Player& player(std::string_view profileId = {});
    void setStatus(bool online, std::string offlineMessage = {}, std::string minimumVersion = "0.0.0");

    // For the rules. One that takes a constant operator changes nothing, so nothing is kept after it.
    using Names = std::initializer_list<const char*>;
    template <class Asked, class Given>
    void onCall(Names names, Ref<Given> (*rule)(Operator&, Player&, const Asked&)) {
        addCall<Asked, Given>({.needsPlayer = true}, names, rule);
    }
    template <class Asked, class Given>
    void onCall(Names names, Ref<Given> (*rule)(const Operator&, const Player&, const Asked&)) {
        addCall<Asked, Given>({.needsPlayer = true, .changes = false}, names, rule);
    }
    template <class Asked, class Given>  // by anybody
    void onOpenCall(Names names, Ref<Given> (*rule)(Operator&, const Asked&)) {
        addCall<Asked, Given>({}, names, rule);
    }
    template <class Asked, class Given>
    void onOpenCall(Names names, Ref<Given> (*rule)(const Operator&, const Asked&)) {
        addCall<Asked, Given>({.changes = false}, names, rule);
    }
    // The first prefix that fits answers.
    void onPage(const char* prefix, Answer (*page)(Operator&, const Request&)) {
        _pages.push_back({prefix, page, true});
    }
    void onPage(const char* prefix, Answer (*page)(const Operator&, const Request&)) {
        _pages.push_back({prefix, page, false});
    }

    Date now() const { return {_clock()}; }
    int today() const { return dayOf(now()); }
    std::uint64_t random(std::uint64_t below) { return random(_random, below); }
    // Never shifts a spin.
    std::uint64_t bonusRandom(std::uint64_t below) { return random(_bonusRandom, below); }
    Ref<Player> find(std::string_view profileId) const;
    Ref<SessionVO> openSession(const Player& player);

    Options options;
    Ref<GameSpecificationVO> specification;
    State state;
    std::string host;  // by which the request at hand reached this server
    Value status;
    struct Forced {
        std::vector<std::string> rows;
        std::deque<std::uint64_t> draws;
    };
    std::optional<Forced> forced;  // the next spin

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
            if (!asked) rt::fill(*(asked = rt::make<Asked>()), argument);  // some arrive without a class
            if constexpr (std::is_invocable_v<Rule, Operator&, Player&, const Asked&>)
                return rule(self, *player, *asked);
            else
                return rule(self, *asked);
        };
        call.refused = []() -> Ref<BaseResponse> { return rt::make<Given>(); };
        for (const char* name : names) _calls.emplace(name, call);
    }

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
Value parsed(rt::ByteView json);  // absent when it is damaged
Ref<KeyValue> keyValue(std::string_view key, std::string_view value);
rt::String parameter(const Request& request, std::string_view name);
Ref<Player> asking(const Operator& self, const Request& request);  // whom a content request names, if anybody

std::string fingerprint(rt::ByteView secret);                       // which may be stored
std::string accountOf(const Operator& self, std::string_view jws);  // its id; throws when there is none
const Friend* userOf(std::string_view token);                       // of the social network, if anybody
Answer staticFile(const Operator& self, const std::string& name);
std::string portraitOf(const Operator& self, std::string_view userId);  // its address

inline constexpr std::string_view NETWORK = "Facebook";  // the platform of its users

std::string profileId(std::string_view platform, std::string_view platformId);
Ref<Player> newPlayer(Operator& self, std::string_view platform, const std::string& platformId);
double multiplierOf(const Operator& self, const Player& player);  // of the tier and of plus mode

void addCoins(SlotsPlayerProfile& profile, double coins);
void count(SlotsPlayerProfile& profile, Count what, double amount = 1, std::string_view machine = {});
// Credits what the operator gives, and lets the next profile answer announce it: "coins", "chips" and "mergebonus" in
// hundredths, "vippoints", or "gameskin|" and a machine.
void give(const Operator& self, Player& player, const std::string& type, double amount,
          std::string_view message);
void checkSpecification(const BaseSlotsRequest& request, Ref<BaseResponse> result = {});
bool isOnTop(const Operator& self, const Player& player);  // of all who play
int dailySpinsRemaining(const Operator& self, const Player& player);
Ref<SentGifteeGroup> gifteesToday(const Operator& self, const Player& player);

// Each flow binds its calls and pages.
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

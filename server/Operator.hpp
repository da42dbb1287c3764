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
// may ask it directly.

namespace kelo::server {

struct Request {
    bool isPost = false, isDelete = false;
    std::string address;  // path and query
    std::string host = "localhost";
    std::string callId = {};
    rt::Bytes body = {};
};

struct Answer {
    int status = 200;
    rt::Bytes body = {};
    std::string type = "application/json";
};

struct Refusal {  // thrown by a rule that has changed nothing yet
    int code;
    std::string text;
    Ref<BaseResponse> result = {};  // in place of the call's usual one
};

constexpr int dayOf(Date date) {  // since 1970
    return int(date.ms / DateUtils::MILLISECONDS_IN_A_DAY);
}

class Operator : public rt::Object {
public:
    struct Options {
        std::optional<rt::Path> state = {};  // a file; none: it forgets everything
        std::optional<rt::Path> files = {};  // the folder behind /static/
        std::uint64_t seed = 1;
    };
    explicit Operator(Options options);

    Answer answer(const Request& request);

    // For tests
    void seed(std::uint64_t seed) { _random.seed(seed); }
    void setClock(std::function<double()> clock) { _clock = std::move(clock); }  // milliseconds since 1970
    void forceScreen(std::vector<std::string> rows,
                     std::vector<int> multipliers = {});  // "J K T P1 P3", from the top
    void failNext(std::string operation, int code, int times = 1);
    void expireSessions();
    Player& player(std::string_view profileId);  // throws when there is none
    void setStatus(bool online, std::string offlineMessage = {}, std::string minimumVersion = "0.0.0");

    // For the rules
    template <class Asked, class Given>
    void onCall(std::initializer_list<const char*> names,
                Ref<Given> (*rule)(Operator&, Player&, const Asked&)) {
        addCall<Asked, Given>(
            names,
            [rule](Operator& self, Player* player, const Asked& asked) { return rule(self, *player, asked); },
            true);
    }
    template <class Asked, class Given>
    void onOpenCall(std::initializer_list<const char*> names, Ref<Given> (*rule)(Operator&, const Asked&)) {
        addCall<Asked, Given>(
            names, [rule](Operator& self, Player*, const Asked& asked) { return rule(self, asked); }, false);
    }
    using Page = Answer (*)(Operator&, const Request&);
    // The first prefix that fits answers.
    void onPage(const char* prefix, Page page) { _pages.emplace_back(prefix, page); }

    Date now() const { return {_clock()}; }
    int today() const { return dayOf(now()); }
    std::uint64_t random(std::uint64_t below) { return random(_random, below); }
    // Never shifts a spin.
    std::uint64_t bonusRandom(std::uint64_t below) { return random(_bonusRandom, below); }
    int nextNumber() { return ++state->lastNumber; }
    Ref<Player> find(std::string_view profileId) const;
    Ref<SessionVO> openSession(const Player& player);

    const Options options;
    Ref<GameSpecificationVO> specification;
    Ref<State> state;
    std::string host;  // by which the request at hand reached this server
    Value status;
    struct Forced {
        std::vector<std::string> rows;
        std::vector<int> multipliers;
    };
    std::optional<Forced> forced;  // the next spin

private:
    struct Call {
        bool needsPlayer;
        std::function<Ref<BaseResponse>(Operator&, Player*, const Value&)> rule;
        std::function<Ref<BaseResponse>()> refused;
    };
    struct Trouble {
        std::string operation;
        int code, times;
    };
    using Stored = std::deque<std::pair<std::string, rt::Bytes>>;

    template <class Asked, class Given, class Rule>
    void addCall(std::initializer_list<const char*> names, Rule rule, bool needsPlayer) {
        Call call{needsPlayer,
                  [rule](Operator& self, Player* player, const Value& argument) -> Ref<BaseResponse> {
                      auto asked = argument.as<Asked>();
                      if (!asked)
                          rt::fill(*(asked = rt::make<Asked>()), argument);  // some arrive without a class
                      return rule(self, player, *asked);
                  },
                  []() -> Ref<BaseResponse> { return rt::make<Given>(); }};
        for (const char* name : names) _calls.emplace(name, call);
    }

    Answer answerCall(const Request& request);
    Ref<BaseResponse> carryOut(const std::string& operation, const Call& call, const Value& argument,
                               const Ref<Player>& player);
    Ref<Player> playerOf(const Value& argument) const;
    int troubleWith(const std::string& operation);
    void load();
    void save();
    static std::uint64_t random(std::mt19937_64& generator, std::uint64_t below);

    std::map<std::string, Call, std::less<>> _calls;
    std::vector<std::pair<std::string_view, Page>> _pages;
    std::vector<Trouble> _troubles;
    std::map<std::string, Stored> _stored;  // the last answers by player, for calls that are repeated
    std::string _saved;
    std::function<double()> _clock;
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

std::string profileId(std::string_view platform, std::string_view platformId);
Ref<Player> newPlayer(Operator& self, std::string_view platform, const std::string& platformId);
double multiplierOf(const Operator& self, const Player& player);  // of the tier and of plus mode

void addCoins(SlotsPlayerProfile& profile, double coins);
void checkSpecification(const BaseSlotsRequest& request, Ref<BaseResponse> result = {});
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

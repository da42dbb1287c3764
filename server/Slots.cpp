#include "runtime/object/Log.hpp"
#include "runtime/value/Number.hpp"
#include "server/Operator.hpp"
#include "server/Rules.hpp"

// The events of a running slot. A refused event changes nothing. All others are stored before their answer is sent.

namespace kelo::server {

namespace {

constexpr int OLD_SPECIFICATION = 7102, BALANCE_TOO_LOW = 7200, EVENT_REFUSED = 7300, SPIN_REFUSED = 7301;
constexpr double XP_PER_SPIN = 1000;  // at most, or each spin at a high stake would bring a level

struct Event {
    std::map<std::string, std::string> parameters;
    std::string operator[](const char* key) const {
        auto found = parameters.find(key);
        return found == parameters.end() ? "" : found->second;
    }
};

Ref<GameEventResult> emptyResult(bool isSpin) {
    auto result = isSpin ? rt::make<SpinEventResult>() : rt::make<GameEventResult>();
    result->RawResponse = "";
    return result;
}

Refusal spinRefusal(int code, const char* text) {
    return {code, text, emptyResult(true)};
}

// The player's record of this machine, or null.
template <class Record>
Ref<Record> recordOf(const List<Record>& records, const std::string& slot) {
    for (const Ref<Record>& record : records)
        if (record->slot == slot) return record;
    return {};
}

Round roundIn(const Ref<FreeSpins>& stored) {
    return stored ? Round{stored->remaining, stored->won, stored->played, stored->multiplier, stored->kept}
                  : Round{};
}

// Adds XP and returns the details of a new level, or null. Nobody loses a level because the levels need more XP now. If
// they need less, a spin may bring several, each with its bonus.
Ref<LevelUpDetailsVO> addXp(SlotsPlayerProfile& profile, double xp) {
    profile.Xp = profile.Xp + xp;
    unsigned level = levelAt(profile.Xp);
    if (level <= profile.Level) return {};
    auto details = rt::make<LevelUpDetailsVO>();
    details->OldLevel = profile.Level;
    details->NewLevel = level;
    while (profile.Level < level) details->BonusCoins = details->BonusCoins + levelBonus(++profile.Level);
    addCoins(profile, details->BonusCoins);
    return details;
}

struct Play {  // one spin, checked and ready to go
    std::string slot;
    const Rules& rules;
    Ref<FreeSpins> round;  // null for a paid spin
    double stake;
    std::optional<Screen> screen;  // nullopt: drawn at random
};

// Counts the feats that are the same on all machines, and those that only this game knows.
void countFeats(SlotsPlayerProfile& profile, const Play& play, const Spin& spin) {
    constexpr double BIG_WIN = 10, HUGE_WIN = 20, GIANT_WIN = 50;  // in stakes
    constexpr int MANY_SPINS = 15, MANY_WINS = 4, STREAK = 5;
    const double won = spin.gross() / play.stake;
    const Ref<FreeSpins>& round = play.round;
    for (auto [feat, isDone] :
         {std::pair{Count::freeSpinRounds, !round && spin.spinsAdded},
          {Count::moreFreeSpins, round && spin.spinsAdded},
          {Count::longRounds, !round && spin.spinsAdded >= MANY_SPINS},
          {Count::richRounds, round && !round->remaining && round->won >= HUGE_WIN * play.stake},
          {Count::bigWins, won >= BIG_WIN},
          {Count::hugeWins, won >= HUGE_WIN},
          {Count::giantWins, won >= GIANT_WIN},
          {Count::highStakes, won >= BIG_WIN && play.stake == play.rules.stakes.back()},
          {Count::multiplied, won && spin.multiplier >= 4},
          {Count::manyWins, spin.wins.size() >= MANY_WINS},
          {Count::streaks, profile.ConsecutiveWins == STREAK}})
        if (isDone) count(profile, feat, 1, play.slot);
    for (Count feat : spin.feats) count(profile, feat, 1, play.slot);
}

void countSpin(Operator& self, Player& player, const Play& play, const Spin& spin) {
    SlotsPlayerProfile& profile = *player.profile;
    const double gross = spin.gross();
    countFeats(profile, play, spin);
    count(profile, Count::spins);
    if (!play.round) count(profile, Count::staked, play.stake);
    if (!gross) return;
    count(profile, Count::won, gross);
    count(profile, Count::bestWin, gross);
    if (play.round) count(profile, Count::wonFree, gross);
    if (isOnTop(self, player)) count(profile, Count::timesOnTop);
}

Play checkedSpin(Operator& self, const Player& player, const Event& event) {
    const std::string slot = event["gameSkin"];
    Play play{slot, rulesOf(slot), recordOf(player.rounds, slot), 0, {}};
    bool isFree = event["event"] == "FreeSpin";
    if (isFree != bool(play.round)) throw spinRefusal(SPIN_REFUSED, "Free spins and paid ones do not mix.");
    play.stake = isFree ? double(play.round->stake) : rt::toNumber(event["coinSize"]);
    const auto& stakes = play.rules.stakes;
    if (!isFree && event["numberOfCoins"] != "1")
        throw spinRefusal(SPIN_REFUSED, "This server only knows games with maxBetLines = 1.");
    if (!isFree && std::ranges::find(stakes, play.stake) == stakes.end())
        throw spinRefusal(SPIN_REFUSED, "No such stake.");
    const std::string wanted = self.options.isDebug ? event["result"] : "";
    if (self.forced || !wanted.empty()) {
        play.screen = play.rules.screenOf(self.forced ? self.forced->rows : rowsOf(wanted));
        if (!play.screen)
            rt::fail(0, "the wanted result must have " + std::to_string(play.rules.rows) + " rows of " +
                            std::to_string(play.rules.strips.size()) + " symbols from the strips");
    }
    if (!isFree && player.profile->Coins < play.stake)
        throw spinRefusal(BALANCE_TOO_LOW, "The balance is too low.");
    return play;
}

Round updateRound(Player& player, const Play& play, const Spin& spin) {
    const Round round = roundIn(play.round).after(spin);
    Ref<FreeSpins> stored = play.round;
    if (!stored && !round.remaining) return round;
    if (!stored) {
        stored = rt::make<FreeSpins>();
        stored->slot = play.slot;
        stored->stake = play.stake;
        player.rounds.push_back(stored);
    }
    stored->remaining = round.remaining;
    stored->won = round.won;
    stored->played = round.played;
    stored->multiplier = round.multiplier;
    stored->kept = round.kept;
    if (!round.remaining) std::erase(player.rounds, stored);
    return round;
}

void rememberStake(Player& player, const Play& play) {
    Ref<LastStake> last = recordOf(player.stakes, play.slot);
    if (!last) {
        last = rt::make<LastStake>();
        last->slot = play.slot;
        player.stakes.push_back(last);
    }
    last->stake = play.stake;
}

Ref<SpinEventResult> spin(Operator& self, Player& player, const Event& event) {
    Play play = checkedSpin(self, player, event);
    bool isFree = bool(play.round);
    SlotsPlayerProfile& profile = *player.profile;
    if (!isFree) {
        addCoins(profile, -play.stake);
        rememberStake(player, play);
    }

    std::deque<std::uint64_t> draws;
    if (auto forced = std::exchange(self.forced, {})) draws = forced->draws;
    auto random = [&](std::uint64_t below) {
        if (draws.empty()) return self.random(below);
        const std::uint64_t drawn = draws.front();
        draws.pop_front();
        return drawn;
    };
    const Screen screen = play.screen ? *play.screen : play.rules.draw(random);
    const Spin spin = play.rules.spin(screen, {play.stake, roundIn(play.round), random});
    const double gross = spin.gross();

    addCoins(profile, gross);
    profile.AllTimeScore = profile.AllTimeScore + gross;
    profile.ConsecutiveWins = spin.wins.empty() ? 0 : profile.ConsecutiveWins + 1;
    Round round = updateRound(player, play, spin);
    countSpin(self, player, play, spin);
    countUntold(player);

    auto result = rt::make<SpinEventResult>();
    if (!isFree)
        result->LevelUpDetails = addXp(profile, std::min(play.stake / 100, XP_PER_SPIN) *
                                                    (machineOf(play.slot)->has("doublexp") ? 2 : 1));
    result->RawResponse = spinDocument(spin, play.stake, round);
    result->NewCoins = profile.Coins;
    result->NewXp = profile.Xp;
    result->NewPlayerAchievements = profile.PlayerAchievements;
    result->IsWinningSpin = !spin.wins.empty();
    result->Wager = isFree ? 0 : play.stake;
    result->IsMaxBet = play.stake == play.rules.stakes.back();
    result->IsBonusGame = spin.spinsAdded;
    result->FreeSpinsRemaining = unsigned(round.remaining);
    result->WinAmount = result->GrossWin = gross;
    return result;
}

Ref<GameEventResult> handshake(const Player& player, const std::string& slot) {
    const double purse = player.profile->Coins;
    const Ref<FreeSpins> round = recordOf(player.rounds, slot);
    const Ref<LastStake> last = recordOf(player.stakes, slot);
    const double stake = round ? double(round->stake) : last ? std::min(double(last->stake), purse) : 0;
    const Rules& rules = rulesOf(slot);
    tryOut(rules);
    auto result = rt::make<GameEventResult>();
    result->RawResponse = rules.handshakeDocument(stake, roundIn(round), purse);
    return result;
}

// Whether the player may play the machine. The lobby of the app applies the same rules.
bool isOpen(const Operator& self, const Player& player, const Machine& machine) {
    if (machine.level == COMING_SOON) return false;
    const auto& unlocked = player.unlockedSlots;
    if (self.options.isDebug || std::count(unlocked.begin(), unlocked.end(), machine.id)) return true;
    const SlotsPlayerProfile& profile = *player.profile;
    return machine.level <= profile.Level && (profile.NumberOfGameDeposits || !machine.has("p2ponly"));
}

Ref<GameEventResult> gameEvent(Operator& self, Player& player, const MetadataGameEventRequest& request) {
    Event event;
    for (const Ref<KeyValue>& parameter : request.Parameters)
        event.parameters[parameter->Key] = parameter->Value;
    std::string kind = event["event"];
    bool isSpin = kind == "Spin" || kind == "FreeSpin";
    checkSpecification(request, emptyResult(isSpin));
    const Machine* machine = machineOf(event["gameSkin"]);
    if (!machine || !isOpen(self, player, *machine))
        throw Refusal{EVENT_REFUSED, "The slot is unknown or locked.", emptyResult(isSpin)};
    try {
        if (isSpin) return spin(self, player, event);
        if (kind == "Handshake") return handshake(player, event["gameSkin"]);
    } catch (const rt::Error& error) {  // a mistake in the game's rules; the text is for their author
        const std::string text = event["gameSkin"] + ": " + error.what();
        rt::log(rt::Level::error, "Slots", text);
        throw Refusal{isSpin ? SPIN_REFUSED : EVENT_REFUSED, text, emptyResult(isSpin)};
    }
    throw Refusal{EVENT_REFUSED, "No such event.", emptyResult(isSpin)};
}

Ref<GetPlayerCoinsResult> getPlayerCoins(const Operator&, const Player& player,
                                         const GetPlayerCoinsRequest& request) {
    checkSpecification(request);
    auto result = rt::make<GetPlayerCoinsResult>();
    result->Coins = player.profile->Coins;
    return result;
}

}  // namespace

void checkSpecification(const BaseSlotsRequest& request, Ref<BaseResponse> result) {
    if (request.GameSpecificationVersion != GAME_VERSION)
        throw Refusal{OLD_SPECIFICATION, "The game specification is out of date.", std::move(result)};
}

void addCoins(SlotsPlayerProfile& profile, double coins) {
    profile.Coins = profile.Balance = profile.Coins + coins;
}

void addSlots(Operator& self) {
    self.onCall({"MetadataGameEvent"}, gameEvent);
    self.onCall({"GetPlayerCoins"}, getPlayerCoins);
}

}  // namespace kelo::server

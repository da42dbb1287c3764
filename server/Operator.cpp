#include "server/Operator.hpp"

#include <sodium.h>

#include <filesystem>

#include "common/contracts/Contracts.hpp"
#include "common/utils/Addresses.hpp"
#include "runtime/amf/Envelope.hpp"
#include "runtime/file/Digest.hpp"
#include "runtime/file/Encoding.hpp"
#include "runtime/file/File.hpp"
#include "runtime/object/Log.hpp"
#include "runtime/value/Json.hpp"

namespace kelo::server {

namespace {

constexpr int UNKNOWN_SESSION = 1003, PLAIN_FAILURE = 1;
constexpr int MOST_SESSIONS = 20;  // per player; the oldest one ends
constexpr int SESSION_DAYS = 30;   // without use, until a session ends
constexpr int ANSWERS_KEPT = 64;   // for each player; the app may repeat a call after a minute of spins

Answer envelope(std::string_view target, const Value& result) {
    return {.body = rt::amf::writeAnswer(target, result), .type = "application/x-amf"};
}

Answer faultAnswer(const char* code, std::string_view description) {
    return envelope(
        rt::amf::FAULT,
        Value::map({{"code", code}, {"description", description}, {"details", ""}, {"level", "error"}}));
}

std::string tokenOf(const SessionVO& session) {
    rt::Bytes bytes;
    for (const Value& byte : session.Bytes) bytes.push_back(std::uint8_t(byte.toInt()));
    return fingerprint(bytes);
}

Ref<BaseResponse> refuse(const Operator&, const BaseRequest&) {
    throw Refusal{PLAIN_FAILURE, "This is not offered."};
}

// ---- Repeated calls: an answer that was lost on its way is given again, also after a restart.

std::optional<Answer> answerGiven(const Operator& self, const Player& player, std::string_view callId) {
    auto given = self.state.answers.first("owner = ? AND callId = ?", {player.profile->ThirdPartyId, callId});
    if (!given) return {};
    return Answer{.body = *rt::fromBase64(given->body), .type = "application/x-amf"};
}

void remember(Operator& self, const Player& player, std::string_view callId, const Answer& answer) {
    auto given = rt::make<GivenAnswer>();
    given->owner = player.profile->ThirdPartyId;
    given->callId = callId;
    given->body = rt::toBase64(answer.body);
    self.state.answers.add(given);
    self.state.answers.keepNewest(ANSWERS_KEPT, "owner = ?", {given->owner});
}

}  // namespace

Operator::Operator(Options given) : options(std::move(given)), state(options.state), _clock(rt::wallMs) {
    describeContracts();
    describeState();
    specification = gameSpecification();
    _random.seed(options.seed);
    _bonusRandom.seed(options.seed + 1);
    setStatus(true);
    state.begin();
    addSignIn(*this);
    addAccounts(*this);
    addProfile(*this);
    addContent(*this);
    addTracking(*this);
    addSlots(*this);
    addBonuses(*this);
    addStore(*this);
    addSocial(*this);
    addGraph(*this);
    // The app has these calls, but never makes them.
    onOpenCall({"GetCookie",
                "GetLeaderBoardFriendsPage",
                "ReportAbuse",
                "GetPlayerAchievements",
                "UpdateClientDrivenAchievements",
                "MetadataGetDailySpinBoard",
                "LateFanBonus",
                "SendFreeGift2",
                "ClaimDailyEmailGift",
                "FetchGlobalBigWins",
                "ChannelChat",
                "SubmitMiniGameScore",
                "GetCurrentTournaments",
                "GetTournamentDetails",
                "JoinTournamentByGameSkin",
                "JoinTournamentById",
                "GetTournamentResult",
                "GetTournamentLeaderboard",
                "GetPlayerTournamentHistory",
                "TournamentGameEvent",
                "TournamentChat"},
               refuse);
    state.keep();
    state.end();
}

// ---- Requests

Answer Operator::answerOrWork(const Request& request) {
    host = request.host;
    Answer answer{.status = 500};
    try {
        state.begin();
        answer = answerWithin(request);
    } catch (const std::exception& error) { rt::log(rt::Level::error, "Operator", error.what()); }
    state.end();
    return answer;
}

Answer Operator::answer(Request request) {
    Answer answer = answerOrWork(request);
    if (answer.work) {
        request.worked = answer.work();
        answer = answerOrWork(request);
    }
    if (answer.file) answer.body = *rt::file::read(*answer.file);
    return answer;
}

Answer Operator::answerWithin(const Request& request) {
    for (const Page& page : _pages)
        if (request.address.starts_with(page.prefix)) {
            Answer answer = page.answer(*this, request);
            if (page.changes) state.keep();
            return answer;
        }
    bool isCall = request.isPost && request.address.substr(0, request.address.find('?')).ends_with("/amf");
    return isCall ? answerCall(request) : Answer{.status = 404};
}

Answer Operator::answerCall(const Request& request) {
    rt::amf::Message message;
    try {
        message = rt::amf::readMessage(request.body);
    } catch (const rt::Error&) { return {.status = 400}; }

    auto found = _calls.find(message.target);
    if (found == _calls.end()) return faultAnswer("UnknownOperation", message.target);
    const Call& call = found->second;
    Value argument = message.body.isList() ? message.body[0] : message.body;
    Ref<Player> player = playerOf(argument);
    bool isRemembered = player && call.changes && !request.callId.empty();
    if (isRemembered)
        if (auto known = answerGiven(*this, *player, request.callId)) return *known;

    Ref<BaseResponse> result;
    try {
        result = carryOut(message.target, call, argument, player);
    } catch (const rt::Error& error) { return faultAnswer("UnreadableArgument", error.what()); }
    Answer answer = envelope(rt::amf::RESULT, Value::list({result}));
    if (result->Status != "Success" || !call.changes) return answer;
    if (isRemembered) remember(*this, *player, request.callId, answer);
    state.keep();
    return answer;
}

void Operator::refuseLongLists(const rt::Object& asked) {
    constexpr std::size_t LONGEST = 5000;  // nobody has more friends in the network
    for (const rt::Field& field : rt::types().of(asked).fields)
        if (field.type->kind == rt::FieldType::Kind::list &&
            field.type->items(field.in(asked)).count > LONGEST)
            throw Refusal{PLAIN_FAILURE, "The list " + std::string(field.name) + " is too long."};
}

Ref<BaseResponse> Operator::carryOut(const std::string& operation, const Call& call, const Value& argument,
                                     const Ref<Player>& player) {
    try {
        if (int code = troubleWith(operation)) throw Refusal{code, "Refused as asked."};
        if (call.needsPlayer && !player) {
            bool hasSession = argument.as<BaseRequest>() ? bool(argument.as<BaseRequest>()->Session)
                                                         : !argument["Session"].isNone();
            throw Refusal{hasSession ? UNKNOWN_SESSION : PLAIN_FAILURE,
                          hasSession ? "Session unknown." : "No session."};
        }
        Ref<BaseResponse> result = call.rule(*this, player.get(), argument);
        result->Status = "Success";
        result->StatusMessage = "";
        return result;
    } catch (const Refusal& refusal) {
        if (!call.needsPlayer || !player)  // a login or a session
            rt::log(rt::Level::warning, "Operator", "Refused " + operation + ": " + refusal.text);
        Ref<BaseResponse> result = refusal.result ? refusal.result : call.refused();
        result->Status = "Failure";
        result->StatusMessage = refusal.text;
        result->ErrorCode = refusal.code;
        return result;
    }
}

// ---- Sessions

Ref<Player> Operator::playerOf(const Value& argument) const {
    auto request = argument.as<BaseRequest>();
    auto session = request ? request->Session : argument["Session"].as<SessionVO>();
    if (!session) return {};
    Ref<Session> known = state.sessions.find(tokenOf(*session));
    if (!known || today() - known->usedOn >= SESSION_DAYS) return {};
    known->usedOn = today();
    return find(known->player);
}

Ref<SessionVO> Operator::openSession(const Player& player) {
    std::uint8_t bytes[16];
    randombytes_buf(bytes, sizeof bytes);
    auto session = rt::make<SessionVO>();
    session->Bytes = std::vector<Value>(std::begin(bytes), std::end(bytes));

    auto entry = rt::make<Session>();
    entry->token = fingerprint(bytes);
    entry->player = player.profile->CorvaneProfileId;
    entry->usedOn = today();
    state.sessions.add(entry);
    state.sessions.keepNewest(MOST_SESSIONS, "player = ?", {entry->player});
    return session;
}

void Operator::expireSessions() {
    state.sessions.remove();
}

Ref<Player> Operator::find(std::string_view profileId) const {
    Ref<Player> player = state.players.find(profileId);
    if (!player || player->profile->ThirdPartyId.empty()) return {};  // nothing of the record can be read
    // The player may have been stored when there were fewer awards.
    player->profile->PlayerAchievements.resize(AWARDS.size());
    return player;
}

Player& Operator::player(std::string_view profileId) {
    return *(profileId.empty() ? state.players.last() : find(profileId));
}

// ---- For tests

void Operator::forceScreen(std::vector<std::string> rows, std::deque<std::uint64_t> draws) {
    forced = Forced{std::move(rows), std::move(draws)};
}

void Operator::failNext(std::string operation, int code, int times) {
    _troubles.push_back({std::move(operation), code, times});
}

int Operator::troubleWith(const std::string& operation) {
    for (Trouble& trouble : _troubles)
        if (trouble.operation == operation && trouble.times > 0) {
            --trouble.times;
            return trouble.code;
        }
    return 0;
}

void Operator::setStatus(bool online, std::string offlineMessage, std::string minimumVersion) {
    status = appStatus(online, offlineMessage, minimumVersion);
}

// Every number is equally likely: a draw from the incomplete range at the end is repeated.
std::uint64_t Operator::random(std::mt19937_64& generator, std::uint64_t below) {
    std::uint64_t surplus = (0 - below) % below, drawn;
    do drawn = generator();
    while (surplus && drawn >= 0 - surplus);
    return drawn % below;
}

// ---- For the rules

rt::Path builtFiles() {
    return rt::Path((std::filesystem::read_symlink("/proc/self/exe").parent_path() / "static").string());
}

std::string fingerprint(rt::ByteView secret) {
    return rt::hex(rt::digestOf<rt::Sha256>(secret));
}

Answer page(const Value& document) {
    std::string text = rt::json::write(document);
    return {.body = {text.begin(), text.end()}};
}

Value parsed(rt::ByteView json) {
    try {
        return rt::json::parse(rt::asText(json));
    } catch (const rt::Error&) { return {}; }
}

Ref<KeyValue> keyValue(std::string_view key, std::string_view value) {
    auto entry = rt::make<KeyValue>();
    entry->Key = key;
    entry->Value = value;
    return entry;
}

double multiplierOf(const Operator& self, const Player& player) {
    return tierAt(player.vipPoints).multiplier + (player.plusUntil > self.now() ? PLUS_EXTRA : 0);
}

rt::String parameter(const Request& request, std::string_view name) {
    return MobileURI("http://" + request.host + request.address).queryValue(name);
}

Ref<Player> asking(const Operator& self, const Request& request) {
    auto payload = rt::fromBase64(parameter(request, "player"));
    return payload ? self.find(parsed(*payload)["UserId"].text()) : nullptr;
}

}  // namespace kelo::server

#include "server/Operator.hpp"

#include <sodium.h>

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
constexpr std::size_t STORED_ANSWERS = 64;  // for each player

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

Ref<BaseResponse> refuse(Operator&, const BaseRequest&) {
    throw Refusal{PLAIN_FAILURE, "This is not offered."};
}

}  // namespace

Operator::Operator(Options options) : options(std::move(options)), _clock([] { return rt::wallMs(); }) {
    describeContracts();
    describeState();
    specification = gameSpecification();
    _random.seed(this->options.seed);
    _bonusRandom.seed(this->options.seed + 1);
    setStatus(true);
    load();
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
    // The app has them, but nothing in it asks.
    onOpenCall({"GetCookie",
                "GetLeaderBoardFriendsPage",
                "ReportAbuse",
                "GetPlayerAchievements",
                "UpdateClientDrivenAchievements",
                "MetadataGetDailySpinBoard",
                "LateFanBonus",
                "SendFreeGift2",
                "ClaimDailyEmailGift",
                "GetSentGiftees",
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
}

// ---- Requests

Answer Operator::answer(const Request& request) {
    host = request.host;
    for (auto [prefix, page] : _pages)
        if (request.address.starts_with(prefix)) {
            Answer answer = page(*this, request);
            save();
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

    auto call = _calls.find(message.target);
    if (call == _calls.end()) return faultAnswer("UnknownOperation", message.target);
    Value argument = message.body.isList() ? message.body[0] : message.body;
    Ref<Player> player = playerOf(argument);

    Stored& stored = _stored[player ? player->profile->CorvaneProfileId : ""];
    for (const auto& [id, answer] : stored)
        if (!id.empty() && id == request.callId) return {.body = answer, .type = "application/x-amf"};

    Ref<BaseResponse> result;
    try {
        result = carryOut(message.target, call->second, argument, player);
    } catch (const rt::Error& error) { return faultAnswer("UnreadableArgument", error.what()); }
    save();
    Answer answer = envelope(rt::amf::RESULT, Value::list({result}));
    if (result->Status == "Success" && !request.callId.empty()) {
        stored.emplace_back(request.callId, answer.body);
        if (stored.size() > STORED_ANSWERS) stored.pop_front();
    }
    return answer;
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
    std::string token = tokenOf(*session);
    for (const Ref<Session>& known : state->sessions)
        if (known->token == token) return find(known->player);
    return {};
}

Ref<SessionVO> Operator::openSession(const Player& player) {
    std::uint8_t bytes[16];
    randombytes_buf(bytes, sizeof bytes);
    auto session = rt::make<SessionVO>();
    session->Bytes = std::vector<Value>(std::begin(bytes), std::end(bytes));

    auto entry = rt::make<Session>();
    entry->token = fingerprint(bytes);
    entry->player = player.profile->CorvaneProfileId;
    state->sessions.push_back(entry);
    return session;
}

void Operator::expireSessions() {
    state->sessions = {};
}

Ref<Player> Operator::find(std::string_view profileId) const {
    for (const Ref<Player>& player : state->players)
        if (player->profile->CorvaneProfileId == profileId) return player;
    return {};
}

Player& Operator::player(std::string_view profileId) {
    return *find(profileId);
}

// ---- Hooks

void Operator::forceScreen(std::vector<std::string> rows, std::vector<int> multipliers) {
    forced = Forced{std::move(rows), std::move(multipliers)};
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

// Every number is as likely as the others: what lies past the last whole round is drawn again.
std::uint64_t Operator::random(std::mt19937_64& generator, std::uint64_t below) {
    std::uint64_t surplus = (0 - below) % below, drawn;
    do drawn = generator();
    while (surplus && drawn >= 0 - surplus);
    return drawn % below;
}

// ---- What outlasts a run

void Operator::load() {
    state = rt::make<State>();
    if (!options.state || !rt::file::exists(*options.state)) return;
    auto content = rt::file::read(*options.state);
    try {
        _saved = rt::asText(*content);
        rt::fill(*state, rt::json::parse(_saved));
    } catch (const rt::Error& error) {
        rt::log(rt::Level::error, "Operator",
                options.state->text() + " is damaged and set aside: " + error.what());
        rt::file::move(*options.state, options.state->neighbour(".damaged"));
        state = rt::make<State>();
    }
}

void Operator::save() {
    if (!options.state) return;
    std::string text = rt::json::write(rt::membersOf(*state));
    if (text == _saved) return;
    if (auto failure = rt::file::write(*options.state, rt::asBytes(text)))  // the next change tries again
        return rt::log(rt::Level::error, "Operator", failure->what());
    _saved = std::move(text);
}

// ---- For the rules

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
    return tierAt(player.vipPoints).multiplier + (player.plusUntil.ms > self.now().ms ? PLUS_EXTRA : 0);
}

rt::String parameter(const Request& request, std::string_view name) {
    return MobileURI("http://" + request.host + request.address).queryValue(name);
}

Ref<Player> asking(const Operator& self, const Request& request) {
    auto payload = rt::fromBase64(parameter(request, "player"));
    return payload ? self.find(parsed(*payload)["UserId"].text()) : nullptr;
}

}  // namespace kelo::server

#include "services/platform/FacebookGraph.hpp"

#include <cmath>
#include <ctime>

#include "common/errors/ErrorMessages.hpp"
#include "common/utils/Text.hpp"
#include "runtime/net/Address.hpp"
#include "runtime/value/Json.hpp"
#include "runtime/value/Number.hpp"
#include "services/loads/CooldownURLLoader.hpp"
#include "services/platform/PlatformType.hpp"

namespace kelo {

using rt::make;

namespace {

// ---- A call

// The error that a reply tells of, or null.
Ref<Q9Error> refusalIn(const Value& reply) {
    constexpr unsigned NO_ANSWER = 1000, UNKNOWN_RESPONSE_FORMAT = 10101;
    if (reply == Value(true)) return {};
    if (reply.isText())
        return make<Q9Error>(NO_ANSWER, "[String] returned by graph call. [" + reply.text() + "]");
    if (!reply.isMap() && !reply.isList())
        return make<Q9Error>(NO_ANSWER, "[" + reply.printed() + "] returned by graph call");
    const Value error = reply["error"];
    if (!error.truthy()) return {};
    if (!error.isMap())
        return make<FacebookGraphError>(UNKNOWN_RESPONSE_FORMAT, "Unable to handle response format", error);
    const int detail = error["error_subcode"].toInt();
    return make<FacebookGraphError>(unsigned(detail > 0 ? detail : error["code"].toInt()),
                                    error["message"].toText(), error);
}

class GraphCall final : public rt::Object {
public:
    GraphCall(rt::http::Request request, Secret token, FacebookGraph::Done done)
        : Object(rt::Lives::whileWaiting),
          _request(std::move(request)),
          _token(std::move(token)),
          _done(std::move(done)) {}
    void init() override { attempt(); }

private:
    void attempt() {
        auto loader = make<CooldownURLLoader>();
        loader->sigComplete.once(this, &GraphCall::answered);
        loader->sigFailed.once(this, &GraphCall::lost);
        loader->load(_request);
    }
    void answered(CooldownURLLoader& loader) {
        Value reply;
        try {
            reply = rt::json::parse(rt::asText(loader.data()));
        } catch (const rt::Error& error) { return failed(make<Q9Error>(unsigned(error.id), error.what())); }
        if (auto refusal = refusalIn(reply)) return failed(refusal);
        end(reply, {});
    }
    void lost(const LoadError& error) {
        constexpr unsigned SECURITY_ERROR = 2048;
        const bool isUnsafe = error.kind == LoadError::Kind::SECURITY_ERROR;
        // The text of the error may quote the address, which contains the token.
        const std::string token = rt::http::percentEncoded(_token.reveal());
        failed(make<Q9Error>(isUnsafe ? SECURITY_ERROR : Q9Error::IO_ERROR,
                             StringTools::remove(error.text, token)));
    }
    void failed(const Ref<Q9Error>& error) {
        endAll();
        const bool mayBeDone = _request.method == rt::http::Method::post;
        if (!mayBeDone && _retries++ < FacebookGraph::MAX_RETRIES) return attempt();
        end({}, error);
    }
    void end(const Value& reply, const Ref<Q9Error>& error) {
        endAll();
        _done(reply, error);
    }

    const rt::http::Request _request;
    const Secret _token;
    const FacebookGraph::Done _done;
    int _retries = 0;
};

// ---- People

void fill(Q9PlatformFriendVO& person, const Value& user) {
    person.platformProfileId = user["id"].toText();
    person.platform = nameOf(Q9PlatformType::FACEBOOK_ANDROID_GOOGLE_PLAY);
    const Value picture = user["picture"];
    person.picSquare = picture.isText() ? picture.text() : picture["data"]["url"].text();
}

void fillNameAndGender(Q9PlatformFriendVO& person, const Value& user) {
    person.firstName = user["first_name"].text();
    person.lastName = user["last_name"].text();
    person.gender = FacebookUtils::getGender(user["gender"].text());
}

}  // namespace

void FacebookGraph::invokeRequest(FacebookGraphRequest request, Done done) const {
    request.variables.emplace_back("access_token", _accessToken);
    std::string address = _address + request.path;  // also gets the variables of a POST
    for (const rt::http::Field& each : request.variables)
        address += (address.find('?') == address.npos ? "?" : "&") + rt::http::percentEncoded(each.name) +
                   "=" + rt::http::percentEncoded(each.value);
    // An error reply has an HTTP error status, but its body says what is wrong.
    make<GraphCall>(
        rt::http::Request{
            .address = std::move(address), .method = request.method, .secretBody = true, .bodyOnError = true},
        _accessToken, std::move(done));
}

Q9GenderType FacebookUtils::getGender(std::string_view text) {
    constexpr std::string_view MALE[] = {"male", "man", "hombre", "masculino", "homme", "maschio", "mand"};
    constexpr std::string_view FEMALE[] = {"female", "vrouw",   "mujer",  "femenino",
                                           "femme",  "femmina", "kvinde", "kvinna"};
    if (std::count(std::begin(MALE), std::end(MALE), text)) return Q9GenderType::MALE;
    if (std::count(std::begin(FEMALE), std::end(FEMALE), text)) return Q9GenderType::FEMALE;
    return Q9GenderType::UNKNOWN;
}

Date FacebookUtils::parseDateFromFacebook(const std::string& text) {
    const auto parts = StringTools::split(text, '/');
    if (parts.size() != 3) return {};
    int numbers[3];
    for (int i = 0; i < 3; ++i) {
        const double number = rt::leadingInt(parts[std::size_t(i)]);
        if (!(std::abs(number) < 10000)) return {};
        numbers[i] = int(number);
    }
    std::tm day{};
    day.tm_mon = numbers[0] - 1;
    day.tm_mday = numbers[1];
    day.tm_year = numbers[2] - 1900;
    day.tm_isdst = -1;
    return {std::mktime(&day) * 1_s};
}

Ref<Q9PlatformFriendVO> FacebookUtils::parseFacebookFriend(const Value& user) {
    auto person = make<Q9PlatformFriendVO>();
    fill(*person, user);
    fillNameAndGender(*person, user);
    return person;
}

Ref<Q9PlatformInvitableFriendVO> FacebookUtils::parseFacebookInvitableFriend(const Value& user) {
    auto person = make<Q9PlatformInvitableFriendVO>();
    fill(*person, user);
    person->inviteToken = person->platformProfileId;
    const std::string& name = user["name"].text();
    const std::size_t space = name.find(' ');
    person->firstName = name.substr(0, space);
    person->lastName = space == name.npos ? name : name.substr(space + 1);
    return person;
}

Ref<Q9PlatformCurrentUserVO> FacebookUtils::parseFacebookCurrentUser(const Value& user,
                                                                     const std::string& graphAddress) {
    auto person = make<Q9PlatformCurrentUserVO>();
    fill(*person, user);
    fillNameAndGender(*person, user);
    person->email = user["email"].toText();
    person->birthdayDate = parseDateFromFacebook(user["birthday"].text());
    const std::string picture =
        graphAddress + "/" + rt::http::percentEncoded(person->platformProfileId) + "/picture?type=";
    person->picSquare = picture + "square";
    person->picBig = picture + "large";
    person->pic = picture + "normal";
    person->picSmall = picture + "small";
    if (const Value currency = user["currency"]; currency.isMap())
        person->currency = UsersCurrency{Currency::getCurrency(currency["user_currency"].text()),
                                         currency["usd_exchange_inverse"].toReal()};
    person->permissions = UserPermissions::fromGraphResponse(user["permissions"]);
    return person;
}

}  // namespace kelo

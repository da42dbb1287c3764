#include "services/platform/AccountService.hpp"

#include "runtime/value/Json.hpp"
#include "services/loads/CooldownURLLoader.hpp"

namespace kelo {

using rt::make;
using rt::Ref;
using rt::String;
using rt::Value;

using Outcome = HollinLoginOutcome;

// ---- What the server says

namespace {

struct Trouble {
    unsigned code;
    std::string_view said = {}, andAlso = {};
};
struct Field {
    const char* name;
    Trouble byDefault;
    const char* what;
    std::vector<Trouble> known;  // the first whose texts are in a message counts
};

const Field& fieldWithErrors(const Value& errors) {
    static const Field FIELDS[] = {
        {"email_address",
         {Outcome::ERROR_CODE_EMAIL},
         "email error",
         {{Outcome::ERROR_CODE_EMAIL_INVALID, "Invalid email address."},
          {Outcome::ERROR_CODE_EMAIL_NOT_FOUND, "No matching user found."},
          {Outcome::ERROR_CODE_EMAIL_ALREADY_REGISTERED, "The address", "is already registered."},
          {Outcome::ERROR_CODE_EMAIL_NOT_VERIFIED, "Please verify your email address first."}}},
        {"password",
         {Outcome::ERROR_CODE_PASSWORD},
         "password error",
         {{Outcome::ERROR_CODE_PASSWORD_INVALID, "Invalid password."},
          {Outcome::ERROR_CODE_PASSWORD_MISMATCH, "The passwords do not match."}}},
        {"access_token", {Outcome::ERROR_CODE_ACCESS_TOKEN}, "access token error", {}}};
    static const Field NONE{"", {Outcome::ERROR_CODE_UNKNOWN}, "unknown error", {}};
    for (const Field& field : FIELDS)
        if (!errors[field.name]["errors"].isAbsent()) return field;
    return NONE;
}

Ref<Q9Error> errorOf(const Value& reply) {
    if (reply["success"] == Value(true)) return {};
    const Value errors = reply["data"]["fields"];
    const Field& field = fieldWithErrors(errors);
    const std::string text = std::string("Hollin login unsuccessful, ") + field.what;
    for (const Value& message : errors[field.name]["errors"].items())
        for (const Trouble& known : field.known)
            if (message.text().find(known.said) != std::string::npos &&
                message.text().find(known.andAlso) != std::string::npos)
                // The whole message may hold the player's address, and errors are logged.
                return make<Q9Error>(known.code, text + " :" + std::string(known.said));
    return make<Q9Error>(field.byDefault.code, text);
}

}  // namespace

Outcome::HollinLoginOutcome(const Value& reply)
    : error(errorOf(reply)),
      accessToken(reply["data"]["raw"]["access_token"].text()),
      jws(reply["data"]["jws"].text()),
      tokenExpirationDate(reply["data"]["raw"]["expires"].toReal() * 1_s),
      user(reply["data"]["raw"]["user"]) {}

Outcome::HollinLoginOutcome(ErrorCode code, const std::string& text)
    : error(make<Q9Error>(code, text)), tokenExpirationDate(rt::Ms(NAN)) {}

// ---- Calls

void HollinLoginService::loginOrVerify(const String& email, const Secret& password,
                                       const Secret& accessToken) {
    accessToken.empty() ? login(email, password) : verify(email, accessToken);
}

void HollinLoginService::login(const String& email, const Secret& password) {
    call("/api/v1/token/get/", Value::map({{"email_address", email}, {"password", password.reveal()}}));
}

void HollinLoginService::verify(const String& email, const Secret& accessToken) {
    call("/api/v1/token/verify/",
         Value::map({{"email_address", email}, {"access_token", accessToken.reveal()}}));
}

void HollinLoginService::registerAccount(const String& email, const Secret& password,
                                         const Secret& passwordConfirmation, bool subscribe,
                                         const String& gameId) {
    call("/api/v1/register/", Value::map({{"email_address", email},
                                          {"password", password.reveal()},
                                          {"confirm_password", passwordConfirmation.reveal()},
                                          {"subscribe_promo", subscribe},
                                          {"game_id", gameId}}));
}

void HollinLoginService::reset(const String& email, const String& gameId) {
    call("/api/v1/password/reset/", Value::map({{"email_address", email}, {"game_id", gameId}}));
}

void HollinLoginService::call(const char* path, const Value& asked) {
    const std::string text = rt::json::write(asked);
    _waiting.push_back({.address = serverRootUrl() + path,
                        .method = rt::http::Method::post,
                        .headers = {{"Content-Type", "application/json"}},
                        .body = {text.begin(), text.end()},
                        .secretBody = true});
    if (!_isBusy) sendNext();
}

void HollinLoginService::sendNext() {
    _isBusy = !_waiting.empty();
    if (!_isBusy) return;
    auto loader = make<CooldownURLLoader>();
    loader->retry.pauses.clear();
    loader->sigComplete.add(this, [this](const CooldownURLLoader& answer) {
        Value reply;
        try {
            reply = rt::json::parse(rt::asText(answer.data()));
        } catch (const rt::Error&) {  // something between the server and the app has answered instead
            return finish(make<Outcome>(Outcome::ERROR_CODE_IO, "The account server's answer is unreadable"));
        }
        finish(make<Outcome>(reply));
    });
    loader->sigFailed.add(this, [this](const LoadError& failure) {
        finish(make<Outcome>(Outcome::ERROR_CODE_IO, "The account server did not answer: " + failure.text));
    });
    loader->load(std::move(_waiting.front()));
    _waiting.pop_front();
}

void HollinLoginService::finish(const Ref<Outcome>& outcome) {
    sendNext();
    sigComplete.dispatch(outcome);
}

// ---- The wait for the player

void HollinEmailVerificationStatusService::startPolling(String email, Secret password, rt::Ms interval) {
    _email = std::move(email);
    _password = std::move(password);
    _service = core().service<HollinLoginService>();
    _service->sigComplete.add(this, &HollinEmailVerificationStatusService::answered);
    _pause = Timeout::after(this, interval, [this] { _service->login(_email, _password); });
}

void HollinEmailVerificationStatusService::answered(const Ref<Outcome>& outcome) {
    const unsigned code = outcome->code();
    if (code == Outcome::ERROR_CODE_EMAIL_NOT_VERIFIED || code == Outcome::ERROR_CODE_IO)
        return _pause->reset();
    close();
    sigComplete.dispatch(outcome);
}

}  // namespace kelo

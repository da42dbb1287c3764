#include <sodium.h>

#include "common/utils/Text.hpp"
#include "runtime/file/Encoding.hpp"
#include "runtime/object/Log.hpp"
#include "server/Operator.hpp"

// The operator's own accounts, with an e-mail address and a password. Signing in to an account returns tokens, with
// which the player then starts a session like everybody else.

namespace kelo::server {

namespace {

constexpr rt::Ms LIFETIME = 86400_s;      // of an access token
constexpr rt::Ms MAIL_READ_AFTER = 10_s;  // after the registration
constexpr int MOST_SIGN_INS = 20;         // per account; the tokens of older ones are deleted

struct FieldError {  // thrown; the app knows these texts
    const char* field;
    std::string text;
};

// ---- Accounts

std::string emailOf(const Value& asked) {
    std::string email = StringTools::toLowerCase(StringUtils::trim(asked["email_address"].text()));
    if (email.find('@') == email.npos) throw FieldError{"email_address", "Invalid email address."};
    return email;
}

Ref<Account> existing(const Operator& self, const Value& asked) {
    if (Ref<Account> account = self.state.accounts.find(emailOf(asked))) return account;
    throw FieldError{"email_address", "No matching user found."};
}

// ---- Passwords. Hashing takes long, so it runs outside of the rules. A rule then starts again with the result.

std::string worked(const Request& request, std::function<std::string()> work) {
    if (!request.worked) throw Answer{.work = std::move(work)};
    return *request.worked;
}

std::string hashOf(const std::string& password, std::size_t memory) {
    char hash[crypto_pwhash_STRBYTES];
    if (crypto_pwhash_str(hash, password.data(), password.size(), crypto_pwhash_OPSLIMIT_INTERACTIVE,
                          memory) != 0)
        rt::fail(0, "There is no memory for a password's hash");
    return hash;
}

bool isRight(const std::string& password, const std::string& hash) {
    return crypto_pwhash_str_verify(hash.c_str(), password.data(), password.size()) == 0;
}

// ---- Tokens

std::string fingerprintOf(std::string_view token) {
    return fingerprint(rt::asBytes(token));
}

Value newTokens(Operator& self, const Account& account) {
    const std::string accessToken = rt::newId(), jws = rt::newId();
    auto tokens = rt::make<AccountTokens>();
    tokens->account = account.id;
    tokens->access = fingerprintOf(accessToken);
    tokens->jws = fingerprintOf(jws);
    tokens->until = self.now() + LIFETIME;
    self.state.tokens.add(tokens);
    self.state.tokens.keepNewest(MOST_SIGN_INS, "account = ?", {account.id});

    Value user = Value::map(
        {{"user_id", account.id}, {"email_address", account.email}, {"first_name", ""}, {"last_name", ""}});
    Value raw = Value::map({{"access_token", accessToken}, {"expires", LIFETIME / 1_s}, {"user", user}});
    return Value::map({{"raw", raw}, {"jws", jws}});
}

// No mail is sent here; it counts as read after a while.
bool isVerified(const Operator& self, const Account& account) {
    return self.now() >= account.created + MAIL_READ_AFTER;
}

// ---- What the app asks for

Value registerAccount(Operator& self, const Request& request, const Value& asked) {
    const std::string email = emailOf(asked), password = asked["password"].text();
    Ref<Account> account = self.state.accounts.find(email);
    if (account && isVerified(self, *account))
        throw FieldError{"email_address", "The address " + email + " is already registered."};
    if (password.empty()) throw FieldError{"password", "Invalid password."};
    if (password != asked["confirm_password"].text())
        throw FieldError{"password", "The passwords do not match."};
    const std::string hash =
        worked(request, [password, memory = self.options.hashMemory] { return hashOf(password, memory); });
    if (!account) {
        account = rt::make<Account>();
        account->email = email;
        account->id = std::to_string(500 + self.state.accounts.add(account));
    }
    account->passwordHash = hash;
    account->created = self.now();  // a new mail would be sent now
    return Value::map();
}

Value getToken(Operator& self, const Request& request, const Value& asked) {
    Ref<Account> account = existing(self, asked);
    const std::string password = asked["password"].text(), hash = account->passwordHash;
    if (worked(request, [password, hash] { return isRight(password, hash) ? hash : ""; }) != hash) {
        rt::log(rt::Level::warning, "Accounts", "Refused a password for the account " + account->id);
        throw FieldError{"password", "Invalid password."};
    }
    if (!isVerified(self, *account))
        throw FieldError{"email_address", "Please verify your email address first."};
    return newTokens(self, *account);
}

Value verifyToken(Operator& self, const Request&, const Value& asked) {
    Ref<Account> account = existing(self, asked);
    Ref<AccountTokens> tokens = self.state.tokens.first(
        "account = ? AND access = ?", {account->id, fingerprintOf(asked["access_token"].text())});
    if (!tokens || tokens->until < self.now()) {
        rt::log(rt::Level::warning, "Accounts", "Refused an access token for the account " + account->id);
        throw FieldError{"access_token", "The access token is unknown or has expired."};
    }
    return newTokens(self, *account);
}

Value resetPassword(Operator& self, const Request&, const Value& asked) {
    existing(self, asked);  // throws if there is no such account; a mail would be sent now
    return Value::map();
}

template <Value (*RULE)(Operator&, const Request&, const Value&)>
Answer answered(Operator& self, const Request& request) {
    const Value asked = parsed(request.body);
    if (asked.isAbsent()) return {.status = 400};
    try {
        return page(Value::map({{"success", true}, {"data", RULE(self, request, asked)}}));
    } catch (const Answer& work) { return work; } catch (const FieldError& error) {
        Value fields = Value::map({{error.field, Value::map({{"errors", Value::list({error.text})}})}});
        return page(Value::map({{"success", false}, {"data", Value::map({{"fields", fields}})}}));
    }
}

}  // namespace

std::string accountOf(const Operator& self, std::string_view jws) {
    if (Ref<AccountTokens> tokens = self.state.tokens.find(fingerprintOf(jws))) return tokens->account;
    throw Refusal{1, "The account's token is not valid."};
}

void addAccounts(Operator& self) {
    self.onPage("/api/v1/register/", answered<registerAccount>);
    self.onPage("/api/v1/token/get/", answered<getToken>);
    self.onPage("/api/v1/token/verify/", answered<verifyToken>);
    self.onPage("/api/v1/password/reset/", answered<resetPassword>);
}

}  // namespace kelo::server

#include <sodium.h>

#include "common/utils/Text.hpp"
#include "runtime/file/Encoding.hpp"
#include "server/Operator.hpp"

// The operator's own accounts, of an e-mail address and a password. Signing in with one gives the tokens with which
// the player then comes in like everybody else.

namespace kelo::server {

namespace {

constexpr rt::Ms LIFETIME = 86400_s;       // of an access token
constexpr rt::Ms MAIL_READ_AFTER = 10_s;   // from the registration
constexpr std::size_t MOST_SIGN_INS = 20;  // of an account that are remembered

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

Ref<Account> find(const Operator& self, std::string_view email) {
    for (const Ref<Account>& account : self.state->accounts)
        if (account->email == email) return account;
    return {};
}

Account& existing(const Operator& self, const Value& asked) {
    if (Ref<Account> account = find(self, emailOf(asked))) return *account;
    throw FieldError{"email_address", "No matching user found."};
}

std::string hashOf(const std::string& password) {
    char hash[crypto_pwhash_STRBYTES];
    if (crypto_pwhash_str(hash, password.data(), password.size(), crypto_pwhash_OPSLIMIT_INTERACTIVE,
                          crypto_pwhash_MEMLIMIT_INTERACTIVE) != 0)
        rt::fail(0, "There is no memory for a password's hash");
    return hash;
}

// ---- Tokens

std::string fingerprintOf(std::string_view token) {
    return fingerprint(rt::asBytes(token));
}

Value newTokens(const Operator& self, Account& account) {
    const std::string accessToken = rt::newId(), jws = rt::newId();
    if (account.tokens.size() == MOST_SIGN_INS) account.tokens.erase(account.tokens.begin());
    account.tokens.push_back(rt::make<AccountTokens>());
    account.tokens.back()->access = fingerprintOf(accessToken);
    account.tokens.back()->jws = fingerprintOf(jws);
    account.tokens.back()->until = self.now() + LIFETIME;

    Value user = Value::map(
        {{"user_id", account.id}, {"email_address", account.email}, {"first_name", ""}, {"last_name", ""}});
    Value raw = Value::map({{"access_token", accessToken}, {"expires", LIFETIME / 1_s}, {"user", user}});
    return Value::map({{"raw", raw}, {"jws", jws}});
}

Ref<AccountTokens> find(const Account& account, String AccountTokens::*kind, std::string_view token) {
    const std::string searched = fingerprintOf(token);
    for (const Ref<AccountTokens>& known : account.tokens)
        if ((*known).*kind == searched) return known;
    return {};
}

bool isVerified(const Operator& self, const Account& account) {  // nobody reads mail here: it counts as read
    return self.now() >= account.created + MAIL_READ_AFTER;
}

// ---- What the app asks for

Value registerAccount(Operator& self, const Value& asked) {
    const std::string email = emailOf(asked), password = asked["password"].text();
    Ref<Account> account = find(self, email);
    if (account && isVerified(self, *account))
        throw FieldError{"email_address", "The address " + email + " is already registered."};
    if (password.empty()) throw FieldError{"password", "Invalid password."};
    if (password != asked["confirm_password"].text())
        throw FieldError{"password", "The passwords do not match."};
    if (!account) {
        account = rt::make<Account>();
        account->id = std::to_string(501 + self.state->accounts.size());
        account->email = email;
        self.state->accounts.push_back(account);
    }
    account->passwordHash = hashOf(password);
    account->created = self.now();  // another mail is on its way
    return Value::map();
}

Value getToken(Operator& self, const Value& asked) {
    Account& account = existing(self, asked);
    const std::string& password = asked["password"].text();
    if (crypto_pwhash_str_verify(account.passwordHash.c_str(), password.data(), password.size()) != 0)
        throw FieldError{"password", "Invalid password."};
    if (!isVerified(self, account))
        throw FieldError{"email_address", "Please verify your email address first."};
    return newTokens(self, account);
}

Value verifyToken(Operator& self, const Value& asked) {
    Account& account = existing(self, asked);
    Ref<AccountTokens> tokens = find(account, &AccountTokens::access, asked["access_token"].text());
    if (!tokens || tokens->until < self.now())
        throw FieldError{"access_token", "The access token is unknown or has expired."};
    return newTokens(self, account);
}

Value resetPassword(Operator& self, const Value& asked) {
    existing(self, asked);  // who would now get a mail
    return Value::map();
}

template <Value (*RULE)(Operator&, const Value&)>
Answer answered(Operator& self, const Request& request) {
    const Value asked = parsed(request.body);
    if (asked.isAbsent()) return {.status = 400};
    try {
        return page(Value::map({{"success", true}, {"data", RULE(self, asked)}}));
    } catch (const FieldError& error) {
        Value fields = Value::map({{error.field, Value::map({{"errors", Value::list({error.text})}})}});
        return page(Value::map({{"success", false}, {"data", Value::map({{"fields", fields}})}}));
    }
}

}  // namespace

std::string accountOf(const Operator& self, std::string_view jws) {
    for (const Ref<Account>& account : self.state->accounts)
        if (find(*account, &AccountTokens::jws, jws)) return account->id;
    throw Refusal{1, "The account's token is not valid."};
}

void addAccounts(Operator& self) {
    self.onPage("/api/v1/register/", answered<registerAccount>);
    self.onPage("/api/v1/token/get/", answered<getToken>);
    self.onPage("/api/v1/token/verify/", answered<verifyToken>);
    self.onPage("/api/v1/password/reset/", answered<resetPassword>);
}

}  // namespace kelo::server

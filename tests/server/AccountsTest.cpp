#include "Client.hpp"
#include "kit/LogLines.hpp"
#include "runtime/file/File.hpp"
#include "runtime/value/Json.hpp"

using namespace kelo;
using namespace kelo::server;

namespace {

struct AccountsTest : testing::Test {
    AccountsTest() {
        server->setClock([this] { return now; });
    }
    Value post(const std::string& page, Value asked) {
        std::string text = rt::json::write(asked);
        Answer answer = server->answer(
            {.isPost = true, .address = "/api/v1/" + page, .body = {text.begin(), text.end()}});
        return rt::json::parse(rt::asText(answer.body));
    }
    // The error that the app would show, or "ok".
    std::string registering(const char* email, const char* password, const char* confirmed) {
        return errorOf(post(
            "register/",
            Value::map({{"email_address", email}, {"password", password}, {"confirm_password", confirmed}})));
    }
    Value signIn(const char* email, const char* password) {
        return post("token/get/", Value::map({{"email_address", email}, {"password", password}}));
    }
    static std::string errorOf(const Value& answer) {
        if (answer["success"] == Value(true)) return "ok";
        const auto fields = answer["data"]["fields"].members();
        return fields.begin()->key + ": " + fields.begin()->value["errors"][0].text();
    }

    kit::World world;
    rt::Ms now = 1.7e9_s;
    rt::Path file = world.files.root / "players.db";
    Ref<Operator> server = rt::make<Operator>(Operator::Options{.state = file});
};

}  // namespace

TEST_F(AccountsTest, TellsTheAppWhatIsWrong) {
    kit::LogLines log;
    EXPECT_EQ(registering("nobody", "a", "a"), "email_address: Invalid email address.");
    EXPECT_EQ(registering("a@b.c", "a", "b"), "password: The passwords do not match.");
    EXPECT_EQ(registering("a@b.c", "open sesame", "open sesame"), "ok");
    EXPECT_EQ(registering("A@b.c", "open sesame", "open sesame"), "ok") << "the mail is sent again";
    EXPECT_EQ(errorOf(signIn("b@b.c", "b")), "email_address: No matching user found.");
    log.take();
    EXPECT_EQ(errorOf(signIn("a@b.c", "b")), "password: Invalid password.");
    EXPECT_EQ(log.take(), "Refused a password for the account 501\n");
    EXPECT_EQ(errorOf(signIn("a@b.c", "open sesame")),
              "email_address: Please verify your email address first.");
    now += 10_s;
    EXPECT_EQ(registering("A@b.c", "b", "b"), "email_address: The address a@b.c is already registered.");
    EXPECT_EQ(errorOf(signIn("a@b.c", "open sesame")), "ok");
    EXPECT_EQ(errorOf(post("password/reset/", Value::map({{"email_address", "b@b.c"}}))),
              "email_address: No matching user found.");
}

TEST_F(AccountsTest, ItsTokensOpenSessions) {
    registering("a@b.c", "open sesame", "open sesame");
    now += 10_s;
    const Value data = signIn("a@b.c", "open sesame")["data"];
    const std::string token = data["raw"]["access_token"].text(), jws = data["jws"].text();
    auto verify = [&] {
        return errorOf(
            post("token/verify/", Value::map({{"email_address", "a@b.c"}, {"access_token", token}})));
    };
    Client player{*server};
    auto discover = [&](const std::string& proof) {
        return player.call<DiscoverResult>(
            "DiscoverHollinAndroidGoogle",
            player.request<HollinAndroidDiscoveryRequest>({{"PlatformProfileId", "a@b.c"}, {"Jws", proof}}));
    };
    EXPECT_EQ(verify(), "ok");
    EXPECT_EQ(discover("forged")->Status, "Failure");
    EXPECT_EQ(discover(jws)->PlatformProfileId, data["raw"]["user"]["user_id"].text());
    EXPECT_TRUE(server->find("Slots|Hollin|501"));

    for (const rt::Path& part : {file, file.neighbour("-wal")}) {
        const rt::Bytes stored = *rt::file::read(part);
        for (const std::string& secret : {token, jws, std::string("sesame")})
            EXPECT_EQ(rt::asText(stored).find(secret), std::string_view::npos) << "kept in the clear";
    }

    now += 86400_s + 1_ms;
    EXPECT_EQ(verify(), "access_token: The access token is unknown or has expired.");
    EXPECT_EQ(discover(jws)->Status, "Success") << "the app renews its session with the same proof";
}

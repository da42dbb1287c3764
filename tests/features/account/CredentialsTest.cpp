#include "features/account/Credentials.hpp"

#include "kit/World.hpp"

using namespace kelo;
using rt::make;
using rt::Secret;

namespace {

rt::Date in(rt::Ms time) {
    return {rt::wallMs() + time};
}

}  // namespace

TEST(Credentials, TellWhetherAPlayerCanSignIn) {
    kit::World world;
    const Secret given("x"), none;
    struct Case {
        const char* email;
        Secret password, jws, token;
        rt::Ms tokenLasts;
        bool canLogin;
    };
    for (const auto& [email, password, jws, token, tokenLasts, canLogin] : {
             Case{"ada@example.com", none, given, none, 0_s, true},
             {"ada@example.com", none, none, none, 0_s, false},
             {"", given, none, none, 0_s, true},
             {"", none, given, none, 0_s, false},
             {"", none, given, given, 60001_ms, true},
             {"", none, given, given, 60_s, false},
         })
        EXPECT_EQ(make<HollinLoginCredentials>(email, password, jws, token, in(tokenLasts))->canLogin(),
                  canLogin)
            << email << " " << tokenLasts / 1_ms;
}

TEST(Credentials, AreTheSameAfterStoring) {
    kit::World world;
    const auto ada = make<HollinLoginCredentials>("ada@example.com", Secret("sesame"), Secret("signed"),
                                                  Secret("token"), in(5_ms));
    auto read = HollinLoginCredentials::deserialise(ada->serialise());
    EXPECT_EQ(read->email, ada->email);
    EXPECT_EQ(read->password, ada->password);
    EXPECT_EQ(read->jws, ada->jws);
    EXPECT_EQ(read->accessToken, ada->accessToken);
    EXPECT_EQ(read->accessTokenExpiry, ada->accessTokenExpiry);
    for (const Secret& damaged :
         {Secret(), Secret("?"), Secret("CgsB"), make<HollinLoginCredentials>()->serialise()}) {
        auto empty = HollinLoginCredentials::deserialise(damaged);
        EXPECT_TRUE(empty->email.isNone());
        EXPECT_FALSE(empty->canLogin());
        EXPECT_TRUE(empty->accessTokenExpiry.isNone());
    }
}

#include "kit/Witness.hpp"
#include "kit/World.hpp"
#include "services/platform/Guest.hpp"
#include "services/platform/PlatformProxy.hpp"
#include "services/platform/Register.hpp"

using namespace kelo;
using rt::make;

namespace {

// A platform that answers when it is told to.
class SlowAPI final : public IPlatformAPI {
public:
    explicit SlowAPI(Ref<BaseMobilePlatformDetails> details) : IPlatformAPI(std::move(details)) {
        _currentUser = make<Q9PlatformCurrentUserVO>();
    }
    void initialise(const Value&, rt::Callback<Ref<Q9Error>> done) override { ready = done; }
    void getAppUserFriends(Done<PlatformFriends> done) override { friends = done; }
    void getNonAppUserFriends(const std::vector<std::string>&, Done<InvitableFriends> done) override {
        done(invitable, invitable.empty() ? make<Q9Error>(4u, "Nobody") : nullptr);
    }
    rt::Callback<Ref<Q9Error>> ready;
    Done<PlatformFriends> friends;
    InvitableFriends invitable;
};

struct LoginTest : testing::Test {
    LoginTest() {
        registerPlatform(core);
        witness->hear(NotesPlatform::PLATFORM_READY, "ready")
            .hear(NotesPlatform::PLATFORM_ERROR, [](const Ref<Q9Error>& error) { return error->text(); });
        core.add(witness);
        core.add(proxy);
    }
    void login(const Ref<BaseMobilePlatformDetails>& details) {
        core.send(NotesPlatform::INITIALISE_PLATFORM_API, details);
    }

    kit::World world;
    rt::Core& core = rt::Core::get("console");
    Ref<kit::Witness> witness = make<kit::Witness>();
    Ref<console::PlatformProxy> proxy = make<console::PlatformProxy>(Value::map({{"id_prefix", "Slots"}}));
};

}  // namespace

TEST_F(LoginTest, AGuestIsReadyAtOnce) {
    login(guest("device"));
    EXPECT_EQ(witness->take(), "ready ");
    EXPECT_TRUE(proxy->isReady());
    EXPECT_FALSE(proxy->platformDiscoveryFailed());
    EXPECT_EQ(proxy->currentUser()->firstName, "Guest");
    EXPECT_EQ(proxy->api()->platformUserID(), "device");
    EXPECT_EQ(PlatformId::platformIdToKeloProfileId("device"), "Slots|Android|device");
    core.send(NotesPlatform::RESET_PLATFORM_API);
    EXPECT_FALSE(proxy->isReady());
    EXPECT_FALSE(proxy->currentUser());
}

TEST_F(LoginTest, RefusesWhatCannotOpenASession) {
    auto details = guest("device");
    details->apiKey = {};
    EXPECT_THROW(login(details), rt::Error);
    EXPECT_THROW(login(make<BaseMobilePlatformDetails>()), rt::Error) << "of no platform";
    proxy->configuration.erase("id_prefix");
    EXPECT_THROW(login(guest("device")), rt::Error);
    EXPECT_FALSE(proxy->api());
}

TEST_F(LoginTest, GoesOnWithoutFriends) {
    auto api = make<SlowAPI>(guest("device"));
    proxy->initialise(api);
    api->ready(nullptr);
    EXPECT_FALSE(proxy->isReady());
    api->friends({}, make<Q9Error>(5u, "No friends"));
    EXPECT_EQ(witness->take(), "ready ");
    EXPECT_TRUE(proxy->platformDiscoveryFailed());

    auto refused = make<SlowAPI>(guest("device"));
    proxy->initialise(refused);
    refused->ready(make<Q9Error>(190u, "Refused"));
    EXPECT_EQ(witness->take(), "Refused ");
    EXPECT_EQ(proxy->api(), api) << "the session can still be renewed with it";
}

TEST_F(LoginTest, IgnoresThePlatformOfAPlayerWhoLeft) {
    auto slow = make<SlowAPI>(guest("device"));
    proxy->initialise(slow);
    slow->ready(nullptr);
    proxy->reset();
    login(guest("device"));
    EXPECT_EQ(witness->take(), "ready ");
    slow->friends({make<Q9PlatformFriendVO>()}, nullptr);
    EXPECT_EQ(witness->take(), "");
    EXPECT_EQ(proxy->currentUser()->firstName, "Guest");
}

TEST_F(LoginTest, KeepsItsFriendsWhenARefreshFails) {
    auto api = make<SlowAPI>(guest("device"));
    proxy->initialise(api);
    api->ready(nullptr);
    api->invitable = {make<Q9PlatformInvitableFriendVO>()};
    auto friends = [](std::string id) {
        auto one = make<Q9PlatformFriendVO>();
        one->platformProfileId = id;
        return PlatformFriends{one};
    };
    api->friends(friends("1001"), nullptr);
    Ref<Q9Error> failure;
    console::PlatformProxy::Answered done{witness.get(),
                                          [&](const Value&, const Ref<Q9Error>& error) { failure = error; }};
    proxy->refreshAppUserFriends(done);
    api->friends({}, make<Q9Error>(6u, "Gone"));
    EXPECT_TRUE(failure);
    EXPECT_TRUE(proxy->getAppUserFriendsById().contains("1001"));
    proxy->refreshAppUserFriends(done);
    api->friends(friends("1002"), nullptr);
    EXPECT_FALSE(failure);
    EXPECT_TRUE(proxy->getAppUserFriendsById().contains("1002"));

    api->invitable.clear();
    proxy->refreshNonAppUserFriends({}, done);
    EXPECT_TRUE(failure);
    EXPECT_EQ(proxy->getNonAppUserFriends().size(), 1u);
}

#include "common/contracts/Platform.hpp"
#include "common/errors/ErrorMessages.hpp"
#include "common/notes/ApplicationNotes.hpp"
#include "common/notes/LobbyNotes.hpp"
#include "common/notes/LoginNotes.hpp"
#include "common/notes/OverlayNotes.hpp"
#include "common/notes/SocialNotes.hpp"
#include "features/account/AccountStates.hpp"
#include "features/gifts/Gifts.hpp"
#include "kit/LogLines.hpp"
#include "kit/WholeApp.hpp"
#include "model/awards/Achievements.hpp"
#include "runtime/display/Picture.hpp"
#include "services/network/CookiesProxy.hpp"
#include "shell/overlay/OverlayProxy.hpp"
#include "shell/widgets/Pictures.hpp"

using namespace kelo;
using rt::make;

namespace {

struct FaultLines : kit::WholeApp {
    void addRequest(const char* id, const char* data) const {
        auto request = make<server::AppRequest>();
        request->id = id;
        request->from = "1002";
        request->to = "1001";
        request->data = data;
        rules->state.requests.add(request);
    }
    static void registerAs(const char* email) {
        const rt::Secret password("sesame1");
        lobby().send(NotesHollin::REGISTER_REQUEST, HlnActionRegister{email, password, password});
    }
    kit::LogLines log;
};

}  // namespace

INSTANTIATE_TEST_SUITE_P(Phone, FaultLines, testing::Values(DeviceLayout::PHONE), kit::nameOfLayout);

// Each fault leaves one line in the log of the published app, which says what has failed, for what and why.
TEST_P(FaultLines, TellTheOperatorWhatHasFailed) {
    struct Case {
        std::function<void()> fault;
        std::string line;
    };
    settings = rt::Value::map({{"productionDeployment", "true"}});
    std::erase_if(rules->specification->OpenGiftSpecifications,
                  [](auto& gift) { return gift->OpenGiftName == "TrophyUnlocked"; });
    world.server.on("/damaged.png", [](auto&) { return kit::FakeServer::Answer{.body = "damaged"}; });
    auto group = make<SentGifteeGroup>();
    group->GiftGroup = "CAT_CARS";
    auto award = make<AchievementVO>();
    award->IsTrophy = true;
    award->AchievementType = "Herd";
    std::vector<Ref<Picture>> pictures;
    const rt::Bytes medal = rt::encodePicture({1, 1, rt::PixelFormat::rgba8888, rt::Bytes(4)});
    world.server.on("/Herd.png",
                    [&](auto&) { return kit::FakeServer::Answer{.body = std::string(rt::asText(medal))}; });
    reachLogin();
    screen.tap("FACEBOOK");
    awaitScreen(GameState::LOBBY);
    world.run(10_s);
    log.take();  // the server has no pictures of machines
    const Case cases[] = {
        {[&] {
             addRequest("R1", "");
             lobby().send(NotesSlots::ACTIVE_SLOT_UNLOADED);
         },
         "Failed to parse AppRequest: Empty `data` property -- R1"},
        {[&] {
             addRequest("R2", "{damaged");
             lobby().send(NotesSlots::ACTIVE_SLOT_UNLOADED);
         },
         "Failed to decode Facebook AppRequest JSON Data: R2 :: Damaged JSON at character "},
        {[&] {
             addRequest("R3", R"({"type": "GIFT"})");
             lobby().send(NotesSlots::ACTIVE_SLOT_UNLOADED);
         },
         "Faild to marshall AppRequest to PendingDirectGift: R3 has no gift that is known"},
        {[&] {
             rules->failNext("CreateOpenGift", 5);
             lobby().send(NotesSocial::PUBLISH_DAILY_SPIN_RESULTS, 100.);
         },
         "Failed to Publish OpenGift: [#5]: Refused as asked."},
        {[&] {
             rules->failNext("GenerateGiftToken", 5, 3);
             lobby().send(NotesSocial::SHARE_COINS_RANDOM_FRIENDS);
         },
         "ErrorCode 5 could not be handled. GenerateGiftToken: Refused as asked."},
        {[&] {
             rules->failNext("ClaimTokenGifts", 5, 3);
             lobby().send(NotesDirectGifts::CLAIM_COIN_GIFTS);
         },
         "ErrorCode 5 could not be handled. ClaimTokenGifts: Refused as asked."},
        {[&] {
             rules->failNext("SetCookie", 5);
             lobby().proxy<CookiesProxy>().writeCookie(CookieKeys::INVITED_USERS, "{}");
         },
         "The server has not stored the cookie INVITED_USERS: [#5]: Refused as asked."},
        {[] { lobby().send(NotesApplication::NON_FATAL_ERROR, make<Q9Error>(7u, "No reason")); },
         "[#7]: No reason"},
        {[&] { pictures.push_back(Pictures::get("https://social/missing.png")); },
         "Load failed [Url: https://social/missing.png, Error: "},
        {[&] { pictures.push_back(Pictures::get("https://social/damaged.png")); },
         "Load failed [Url: https://social/damaged.png, Error: "},
        {[&] { registerAs("nobody"); },
         "Error [HollinLoginRequestConsts::REGISTER_RESPONSE_WRONG_EMAIL_INVALID_MAIL] [#72513]: Hollin "
         "login unsuccessful, email error :Invalid email address.\n"},
        {[] { lobby().send(NotesHollin::RESET_REQUEST, HlnActionResetPassword{"nobody@example.com"}); },
         "Error [HollinLoginRequestConsts::RESET_RESPONSE_WRONG_EMAIL_USER_NOT_FOUND] [#72511]: Hollin login "
         "unsuccessful, email error :No matching user found.\n"},
        {[&] { lobby().proxy<DirectGiftStatusProxy>().updateGiftExclusionList(*group); },
         "Unknown GiftGroup in SentGiftees: CAT_CARS"},
        {[&] {
             lobby().send(NotesShowSlotsOverlay::SHOW_TROPHY_UNLOCKED_OVERLAY,
                          make<AchievementModel>(award, 3u));
             awaitSight("WELL DONE!");
         },
         "OpenGift [TrophyUnlocked] does not exist in the game specification"},
    };
    for (const auto& [fault, line] : cases) {
        fault();
        world.run(10_s);
        const std::string lines = log.take();
        EXPECT_TRUE(lines.starts_with(line)) << line << "\n" << lines;
        EXPECT_EQ(std::count(lines.begin(), lines.end(), '\n'), 1) << lines;
        lobby().proxy<OverlayProxy>().closeAll();
    }
}

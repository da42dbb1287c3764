#include "common/notes/ApplicationNotes.hpp"
#include "common/notes/LoginNotes.hpp"
#include "common/utils/Dates.hpp"
#include "kit/WholeApp.hpp"
#include "kit/Witness.hpp"
#include "model/app/ApplicationStatus.hpp"
#include "services/network/CookiesProxy.hpp"
#include "shell/screen/StartupItems.hpp"

using namespace kelo;

namespace {

struct Bootstrap : kit::WholeApp {
    void comeBack() {
        lobby().send(NotesGuest::GUEST_LOGOUT);
        awaitScreen(GameState::LOGIN);
        witness->take();
        screen.tap("guest");
        awaitScreen(GameState::LOBBY);
    }
    server::Player& player() { return rules->player(); }  // the newest player
    rt::Ref<kit::Witness> witness = rt::make<kit::Witness>();
};

}  // namespace

TEST(Skins, FitEveryView) {  // this program contains all views
    for (DeviceLayout layout : {DeviceLayout::PHONE, DeviceLayout::TABLET}) {
        kit::wearSkin(layout);
        EXPECT_EQ(ComponentSkinMap::faults(), std::vector<std::string>()) << valueOf(layout);
    }
    setCurrentLayout({});
}

TEST_P(Bootstrap, AGuestWhoReturnsIsTheSameOne) {
    reachLobby();
    player().profile->Coins = 1'234'500;
    const int players = rules->state.players.count();
    endApp();
    reachLobby();
    EXPECT_EQ(rules->state.players.count(), players);
    EXPECT_TRUE(screen.find("12,345"));
}

TEST_P(Bootstrap, CountsAPlayerOnceADay) {
    reachLobby();
    witness->hear(NotesApplication::DAILY_ACTIVE_USER, "day")
        .hear(NotesApplication::BOOTSTRAP_STATE_CHANGED,
              [](BootstrapState state) { return std::to_string(int(state)); })
        .hear(NotesApplication::BOOTSTRAP_COMPLETE, "complete");
    lobby().add(witness);
    comeBack();
    EXPECT_EQ(witness->take(), "1 0 complete ");
    world.loop.jumpWallClock(DateUtils::MILLISECONDS_IN_A_DAY);
    comeBack();
    EXPECT_EQ(witness->take(), "1 day 0 complete ");
}

TEST_P(Bootstrap, PreparesTheCookies) {
    const std::string today = DateUtils::format("j"), before = today == "1" ? "2" : "1";
    struct Case {
        unsigned level;
        const char* name;
        rt::String stored, expected;
    };
    constexpr const char *SESSIONS = CookieKeys::SESSIONS_SINCE_PLUS_MODE_INFO,
                         *SUPPRESSION = CookieKeys::DATE_OF_LEVEL_UP_SUPRESSION;
    reachLobby();
    for (const auto& [level, name, stored, expected] : {Case{1, CookieKeys::IS_PLUS_ENABLED, {}, "false"},
                                                        {1, CookieKeys::IS_PLUS_ENABLED, "true", "false"},
                                                        {9, SESSIONS, "4", "4"},
                                                        {10, SESSIONS, {}, "0"},
                                                        {10, SESSIONS, "4", "5"},
                                                        {10, SESSIONS, "x", "1"},
                                                        {1, SUPPRESSION, {}, {}},
                                                        {1, SUPPRESSION, today, today},
                                                        {1, SUPPRESSION, before, "\"-1\""}}) {
        player().profile->Level = level;
        player().profile->Xp = rules->specification->Levels[level - 1]->RequiredXp;
        player().cookies = {};
        if (!stored.isNone()) player().cookies.push_back(server::keyValue(name, stored));
        comeBack();
        rt::String found;
        for (const Ref<KeyValue>& cookie : player().cookies)
            if (cookie->Key == name) found = cookie->Value;
        EXPECT_EQ(found, expected) << name << " " << stored;
        EXPECT_EQ(lobby().proxy<CookiesProxy>().suppressLevelUpOverlays(),
                  name == SUPPRESSION && stored == today);
    }
}

// ---- What greets the player

namespace {

struct Greeter : rt::Mediator {
    Greeter() : Mediator("greeter") {
        on(NotesStartup::CHECK_PENDING_COIN_GIFTS, &Greeter::gifts);
        on(NotesStartup::SHOW_DAILY_SPIN_OVERLAY, &Greeter::spin);
        on(NotesStartup::SHOW_MOTDS, &Greeter::messages);
    }
    void gifts() { heard += "gifts "; }
    void spin() {
        heard += "spin ";
        held = core().proxy<StartUpProcedureProxy>().hold();
    }
    void messages() { heard += "messages "; }
    std::string heard;
    rt::Ref<rt::Object> held;
};

}  // namespace

TEST_P(Bootstrap, GreetsWithOneThingAfterTheOther) {
    auto greeter = rt::make<Greeter>();
    reachLogin();
    lobby().add(greeter);
    for (int i = 0; i < 2; ++i) {
        greeter->heard.clear();
        screen.tap("guest");
        awaitScreen(GameState::LOBBY);
        lobby().send(NotesStartup::NEXT_STARTUP_ITEM);
        world.run(1_s);
        EXPECT_EQ(greeter->heard, "gifts spin ") << "the next one waits for the end of this one";
        if (i == 0) lobby().send(NotesGuest::GUEST_LOGOUT);
        greeter->held = nullptr;
        world.run(1_s);
        EXPECT_EQ(greeter->heard, i == 0 ? "gifts spin " : "gifts spin messages ");
    }
    EXPECT_FALSE(lobby().proxy<StartUpProcedureProxy>().hold());
}

INSTANTIATE_TEST_SUITE_P(Layouts, Bootstrap, testing::Values(DeviceLayout::PHONE), kit::nameOfLayout);

#include "desktop/PaymentSheet.hpp"
#include "features/slot/SlotInTheApp.hpp"
#include "shell/sound/Sounds.hpp"
#include "walk/Elsewhere.hpp"

using namespace kelo;

namespace {

// The other side of the walk: taps that players mean aren't lost.
struct Rhythms : SlotInTheApp {
    Rhythms() : SlotInTheApp("canyonrush") {}
    struct Rhythm {
        rt::Ms pause;
        int taps;
    };
    struct Thing {
        std::vector<const char*> way;  // from the lobby; the last one is the thing itself
        std::function<std::string()> sight;
    };

    // Returns which taps have changed what the player sees.
    std::string tap(const Thing& thing, const Rhythm& rhythm) {
        for (const char* button : thing.way) {
            awaitSight(button);
            if (button != thing.way.back()) screen.tap(button);
        }
        world.loop.setFrameRate(10);
        const rt::Point at = kit::middleOf(*screen.find(thing.way.back()));
        std::string taps, seen = thing.sight();
        for (int tap = 1; tap <= rhythm.taps; ++tap) {
            const rt::Ms next = world.loop.runMs() + rhythm.pause;
            screen.tapAgain(at);
            world.run(next - world.loop.runMs());
            if (std::exchange(seen, thing.sight()) != seen) taps += std::to_string(tap) + " ";
        }
        return taps;
    }

    std::string page() {
        for (const char* part : {"SIGN UP", "password", "e-mail"})
            if (screen.find(part)) return part;
        return "login";
    }
};

}  // namespace

INSTANTIATE_TEST_SUITE_P(Layouts, Rhythms, testing::Values(DeviceLayout::PHONE), kit::nameOfLayout);

TEST_P(Rhythms, LoseNoTapThatIsMeant) {
    int spins = 0;
    download();
    lobby().send(NotesMetaData::LOAD_METADATA_SERVICE);  // ends the hint for new players
    world.run(2_s);
    world.native.store->ask = askToPay;
    world.server.on("/Slots/amf", [&, this](auto& request) {
        ++spins;
        return kit::answerBy(*rules, request);
    });
    rules->forceScreen({"A K Q J T", "K Q J T A", "Q J T A K", "J T A K Q"});
    const Thing price{{"buy", "coins_small"},
                      [this] { return kit::find(screen.stage->top(), "PAY") ? "asked" : ""; }},
        machine{{slot.c_str()}, [] { return isIn(GameState::LOBBY) ? "lobby" : "machine"; }},
        sound{{"settings", "sound"}, [] { return lobby().proxy<SoundManagerProxy>().mute() ? "off" : "on"; }},
        back{{"SAVE PROGRESS", "ENTER EMAIL", "SIGN IN", "Forgotten your password?", "back"},
             [this] { return page(); }},
        spin{{slot.c_str(), "spin"}, [&] { return std::to_string(spins); }};

    constexpr Rhythm RHYTHMS[] = {{200_ms, 2}, {650_ms, 2}, {900_ms, 2}, {1_s, 4}, {300_ms, 11}};
    const std::pair<const Thing*, std::array<const char*, std::size(RHYTHMS)>> CASES[] = {
        {&price, {"1 ", "1 ", "1 ", "1 ", "1 "}},  // the others reach nothing beside the question
        {&machine, {"1 ", "1 ", "1 ", "1 ", "1 "}},
        {&sound, {"1 ", "1 2 ", "1 2 ", "1 2 3 4 ", "1 7 "}},
        {&back, {"1 ", "1 2 ", "1 2 ", "1 2 3 ", "1 7 "}},
        {&spin, {"1 ", "1 ", "1 ", "1 4 ", "1 11 "}},  // the others find the reels rolling
    };
    for (const auto& [thing, taps] : CASES)
        for (std::size_t i = 0; i < taps.size(); ++i)
            EXPECT_EQ(elsewhere([&, thing = thing] { return tap(*thing, RHYTHMS[i]); }), taps[i])
                << thing->way.back() << ", every " << RHYTHMS[i].pause / 1_ms << " ms";
}

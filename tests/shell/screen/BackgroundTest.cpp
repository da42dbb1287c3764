#include "shell/screen/Background.hpp"

#include "common/notes/ApplicationNotes.hpp"
#include "common/notes/LobbyNotes.hpp"
#include "kit/LogLines.hpp"
#include "kit/ViewTest.hpp"
#include "runtime/display/Picture.hpp"
#include "shell/skin/Splash.hpp"

using namespace kelo;
using rt::make;

namespace {

constexpr std::uint32_t RED = 0xFF0000, GREEN = 0x00FF00;

std::string tile(std::uint32_t rgb) {  // with a black edge at its right, as a server sends it
    rt::Pixels pixels{64, 64, rt::PixelFormat::rgba8888, {}};
    for (int i = 0; i < 64 * 64; ++i)
        for (int shift : {16, 8, 0, -1})
            pixels.bytes.push_back(shift < 0 ? 0xFF : i % 64 == 63 ? 0 : std::uint8_t(rgb >> shift));
    return std::string(rt::asText(rt::encodePicture(pixels)));
}

struct BackgroundTest : kit::ViewTest {
    BackgroundTest() {
        kit::install();
        registerSplashTextures(*assets->assetPack, GetParam());
    }
    void open(SkinType brand) {
        SkinMap::setSkinData(rt::Value::map({{"ID", valueOf(brand)}, {"properties", rt::Value::map()}}));
        background = screen.root().add(make<ApplicationBackground>(assets->assetPack, size));
        core.add(make<NoxBackgroundMediator>(background));
    }
    void show(GameState state) {
        core.send(NotesViewState::SET_STATE, state);
        world.run(50_ms);
    }
    std::uint32_t middle() { return screen.colourAt({size.width / 2, size.height / 2}); }

    rt::Ref<ApplicationBackground> background;
};

}  // namespace

INSTANTIATE_TEST_SUITE_P(Layouts, BackgroundTest, kit::LAYOUTS, kit::nameOfLayout);

TEST_P(BackgroundTest, HasThePictureOfItsBrandUntilTheLobbyIsThere) {
    for (SkinType brand : {SkinType::NOX, SkinType::NIGHTWHIRL, SkinType::BRISA}) {
        open(brand);
        std::string name(valueOf(brand));
        show(GameState::LOGIN);
        save("background-" + name + "-login");
        std::uint32_t login = middle();
        show(GameState::LOBBY);
        save("background-" + name + "-lobby");
        EXPECT_EQ(middle() != login, brand != SkinType::NOX) << name;
        show(GameState::PLAYING_SLOT);
        EXPECT_EQ(middle(), login) << name;
        core.removeMediator("NoxBackgroundMediator");
        background->leave();
    }
}

TEST_P(BackgroundTest, ShowsTheTileThatWasAskedForLast) {
    open(SkinType::BRISA);
    world.server.on("red", [](auto&) { return kit::FakeServer::Answer{.body = tile(RED)}; });
    world.server.on("green", [](auto&) { return kit::FakeServer::Answer{.body = tile(GREEN)}; });
    world.server.on("broken", [](auto&) { return kit::FakeServer::Answer{.body = "no picture"}; });
    world.server.delay("red", 1_s);
    show(GameState::LOBBY);
    const std::uint32_t own = middle();

    core.send(NotesBackground::UPDATE_BACKGROUND_TILE, "//static/red.png");
    world.run(50_ms);
    core.send(NotesBackground::UPDATE_BACKGROUND_TILE, "//static/green.png");
    world.run(2_s);
    EXPECT_EQ(middle(), GREEN);
    EXPECT_EQ(world.server.log[0], "https://static/red.png");

    kit::LogLines log;
    core.send(NotesBackground::UPDATE_BACKGROUND_TILE, "//localhost/broken.png");
    world.run(2_s);
    EXPECT_NE(log.take().find("Failed to load Bg Tile. NoxBackground."), std::string::npos);
    EXPECT_EQ(middle(), GREEN) << "what is no picture changes nothing";
    EXPECT_EQ(world.server.log.back(), "http://localhost/broken.png") << "the device's own server";
    core.send(NotesBackground::UPDATE_BACKGROUND_TILE, "");
    EXPECT_EQ(middle(), own) << "no address brings the brand's own back";

    core.send(NotesSlots::SLOT_PERFORMED_HANDSHAKE, nullptr);
    EXPECT_FALSE(background->visible()) << "the game covers it";
    core.send(NotesSlots::DISPOSE_ACTIVE_SLOT);
    EXPECT_TRUE(background->visible());
}

TEST_P(BackgroundTest, ATileMayArriveWhenThePlayerLeaves) {
    open(SkinType::BRISA);
    world.server.on("green", [](auto&) { return kit::FakeServer::Answer{.body = tile(GREEN)}; });
    show(GameState::LOBBY);
    core.send(NotesBackground::UPDATE_BACKGROUND_TILE, "https://static/green.png");
    auto arriving = Pictures::get("https://static/green.png", PictureUse::tiled);
    world.loop.sigFrame.add(background.get(), [&](rt::Ms) {
        if (arriving->isHere()) core.send(NotesViewState::SET_STATE, GameState::PLAYING_SLOT);
    });
    world.run(1_s);
    EXPECT_TRUE(arriving->isHere());
    EXPECT_NE(middle(), GREEN);
}

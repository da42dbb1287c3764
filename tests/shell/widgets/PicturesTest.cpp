#include "shell/widgets/Pictures.hpp"

#include "kit/Screen.hpp"
#include "model/machines/LoadManager.hpp"
#include "runtime/display/Picture.hpp"
#include "runtime/file/File.hpp"

using namespace kelo;
using rt::make;

namespace {

constexpr std::uint32_t RED = 0xFF0000, GREEN = 0x00FF00, GREY = 0x808080;
constexpr int SIDE = 32;

rt::Bytes picture(std::uint32_t rgb, int side = SIDE) {
    rt::Pixels pixels{side, side, rt::PixelFormat::rgba8888, {}};
    for (int i = 0; i < side * side; ++i)
        for (int shift : {16, 8, 0, -1})
            pixels.bytes.push_back(shift < 0 ? 0xFF : std::uint8_t(rgb >> shift));
    return rt::encodePicture(pixels);
}

struct PicturesTest : testing::Test {
    PicturesTest() {
        serve("red", picture(RED));
        serve("green", picture(GREEN));
        world.server.on("broken", [](auto&) { return kit::FakeServer::Answer{.body = "no picture"}; });
    }
    void serve(const std::string& name, const rt::Bytes& file) {
        world.server.on(name, [body = std::string(rt::asText(file))](auto&) {
            return kit::FakeServer::Answer{.body = body};
        });
    }
    rt::Ref<LatePicture> addCell(int column = 0) {
        auto cell =
            screen.root().add(make<LatePicture>(rt::Size{40, 40}, make<rt::Image>(rt::Size{40, 40}, GREY)));
        cell->setX(40 * column);
        return cell;
    }
    std::uint32_t colourOf(const LatePicture& cell) {
        world.run(20_ms);
        return screen.colourAt({cell.x() + 20, 20});
    }

    kit::World world;
    kit::Screen screen{world, {200, 40}};
    rt::Ref<Pictures> service = make<Pictures>(3 * SIDE * SIDE * 4);
};

}  // namespace

TEST_F(PicturesTest, AreLoadedOnceAndFadeIn) {
    world.server.delay("red", 1_s);
    auto one = addCell(0), other = addCell(1);
    one->show("//social/red.png");
    other->show("//social/red.png");
    EXPECT_EQ(colourOf(*one), GREY) << "the placeholder";
    world.run(1200_ms);
    std::uint32_t halfway = colourOf(*one);
    EXPECT_TRUE(halfway != GREY && halfway != RED);
    world.run(300_ms);
    EXPECT_EQ(colourOf(*one), RED);
    EXPECT_EQ(colourOf(*other), RED);
    addCell(2)->show("//social/red.png");
    EXPECT_EQ(world.server.log, std::vector<std::string>{"https://social/red.png"});
}

TEST_F(PicturesTest, LeaveThePlaceholderWhenTheyCantBeHadAndAreTriedAgain) {
    const rt::Path file = rt::folders().cache / "icon.png";
    rt::file::write(file, rt::asBytes("damaged"));
    const PictureSource sources[] = {"https://social/red.png", "https://social/broken.png",
                                     "file://" + file.text(), file, rt::folders().cache / "none.png"};
    world.server.refuse("red", 4);
    for (const PictureSource& source : sources) {
        auto cell = addCell();
        cell->show(source);
        world.run(7_s);
        EXPECT_EQ(colourOf(*cell), GREY) << source.index();
        cell->close();
    }
    rt::file::write(file, picture(GREEN));
    for (auto [index, colour] : {std::pair{0, RED}, {3, GREEN}}) {
        auto cell = addCell();
        cell->show(sources[index]);
        world.run(1_s);
        EXPECT_EQ(colourOf(*cell), colour);
        cell->close();
    }
}

TEST_F(PicturesTest, SurviveAGapInTheNetwork) {
    auto& core = rt::Core::get("lobby");
    core.add(make<CacheableLoadManagerProxy>());
    core.add(service);
    auto& loads = core.proxy<CacheableLoadManagerProxy>();
    world.server.refuse("red", kit::FakeServer::ALWAYS);
    auto cell = addCell();
    cell->show("https://social/red.png");
    world.run(5_s);  // the device reports the loss only now
    loads.setPaused(true);
    world.run(60_s);
    EXPECT_EQ(world.server.log.size(), 4u);
    world.server.mend();
    loads.setPaused(false);
    world.run(1_s);
    EXPECT_EQ(colourOf(*cell), RED);
}

TEST_F(PicturesTest, FollowTheCellsOfAList) {
    world.server.delay("red", 1_s);
    auto cell = addCell();
    cell->show("https://social/red.png");
    world.run(100_ms);
    cell->show("https://social/green.png");
    world.run(2_s);
    EXPECT_EQ(colourOf(*cell), GREEN) << "the late one is for nobody";
    cell->show("");
    EXPECT_EQ(colourOf(*cell), GREY);
    cell->show("https://social/green.png");
    EXPECT_EQ(colourOf(*cell), GREEN) << "at once, since it is still known";
}

TEST_F(PicturesTest, AreNotLoadedForNobody) {
    world.server.staySilent("social", kit::FakeServer::ALWAYS);
    std::vector<rt::Ref<LatePicture>> cells;
    for (int i = 0; i < 100; ++i) {
        cells.push_back(addCell());
        cells.back()->show("https://social/" + std::to_string(i));
    }
    world.run(100_ms);
    const std::size_t begun = world.server.log.size();
    EXPECT_LT(begun, 10u) << "the others wait for their turn";
    for (auto& cell : cells) cell->close();
    auto last = addCell();
    last->show("https://other/red.png");
    world.run(1_s);
    EXPECT_EQ(colourOf(*last), RED);
    EXPECT_EQ(world.server.log.size(), begun + 1);
}

TEST_F(PicturesTest, AreForgottenWhenThereIsNoRoomTheLastUsedLast) {
    auto load = [&](int index) {
        const std::size_t before = world.server.log.size();
        auto icon = Pictures::get("https://static/red" + std::to_string(index));
        world.run(200_ms);
        EXPECT_TRUE(icon->isHere());
        return std::pair(icon, world.server.log.size() > before);
    };
    auto [shown, _] = load(0);
    for (int index : {1, 2}) load(index);
    EXPECT_FALSE(load(1).second) << "there is room for three";
    EXPECT_TRUE(load(3).second);
    EXPECT_FALSE(load(1).second);
    EXPECT_TRUE(load(2).second) << "it was used the longest ago";
    EXPECT_TRUE(shown->isHere());
    EXPECT_FALSE(load(0).second) << "what is shown stays";
}

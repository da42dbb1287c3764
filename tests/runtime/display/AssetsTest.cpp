/*
 * Checks how a set of assets loads folders and archives and hands out textures, xml, json and
 * bytes by name. Files are written into a fresh folder, queued and loaded while the world runs,
 * and the progress is collected in reports. Some tests also draw a texture and look at the colour
 * on a small screen, before and after the graphics context is lost.
 */
#include "runtime/display/Assets.hpp"

#include "kit/Screen.hpp"
#include "kit/Zip.hpp"
#include "runtime/display/Fonts.hpp"
#include "runtime/display/Image.hpp"
#include "runtime/display/Picture.hpp"
#include "runtime/file/Archive.hpp"
#include "runtime/file/File.hpp"
#include "runtime/value/Xml.hpp"

using namespace rt;
using Kind = Assets::Kind;

namespace {

struct Listener : Object {};

constexpr std::uint8_t PICTURE[] = {  // png, 4 x 4 pixels
    0x89, 0x50, 0x4E, 0x47, 0x0D, 0x0A, 0x1A, 0x0A, 0x00, 0x00, 0x00, 0x0D, 0x49, 0x48, 0x44,
    0x52, 0x00, 0x00, 0x00, 0x04, 0x00, 0x00, 0x00, 0x04, 0x08, 0x00, 0x00, 0x00, 0x00, 0x8C,
    0x9A, 0xC1, 0xA2, 0x00, 0x00, 0x00, 0x0E, 0x49, 0x44, 0x41, 0x54, 0x78, 0xDA, 0x63, 0xF8,
    0x0F, 0x04, 0x0C, 0xA8, 0x04, 0x00, 0x9F, 0x74, 0x0F, 0xF1, 0x46, 0x09, 0xCD, 0xC9, 0x00,
    0x00, 0x00, 0x00, 0x49, 0x45, 0x4E, 0x44, 0xAE, 0x42, 0x60, 0x82};

struct AssetsTest : testing::Test {
    void write(std::string_view name, std::string_view content) {
        // file::write returns something true on failure. A failed ASSERT leaves only this helper,
        // and the test goes on.
        ASSERT_FALSE(file::write(folder / name, asBytes(content)));
    }
    void writePicture(std::string_view name) { ASSERT_FALSE(file::write(folder / name, PICTURE)); }
    void load() {
        assets->enqueue(folder);
        assets->load(ear.get(), [this](double part) { reports.push_back(part); });
    }
    std::string names(Kind kind, std::string_view prefix = {}) {
        std::string all;
        for (const std::string& name : assets->names(kind, prefix)) all += name + " ";
        return all;
    }

    // The order matters: fresh refers into world, screen is built on it, and folder needs fresh.
    kit::World world;
    kit::FreshFolders& fresh = world.files;
    kit::Screen screen{world, {16, 16}};
    Path folder = fresh.folders.install / "set";
    Ref<Assets> assets = make<Assets>();
    Ref<Listener> ear = make<Listener>();
    std::vector<double> reports;
};

}  // namespace

// The content decides, not the extension: list.txt starts with a bracket and becomes json, while
// the three broken files appear under no kind that is checked. A byte order mark and blanks before
// the json are accepted. Only the last extension is cut from a name, so notes.v2 keeps its dot,
// and names are sorted without regard to case.
TEST_F(AssetsTest, AFileBecomesWhatItsContentSays) {
    writePicture("coin.png");
    writePicture("Tile.PNG");
    write("skin.xml", "<skin><a/></skin>");
    write("values.json", "\xEF\xBB\xBF \n{\"a\": 5}");
    write("list.txt", "[1, 2]");
    write("notes.v2.txt", "plain");
    write("broken.json", "{");
    write("broken.png", "nothing");
    write("broken.wav", "nothing");
    load();
    EXPECT_TRUE(reports.empty());
    world.run(1_s);
    EXPECT_EQ(reports.front(), 0);
    EXPECT_TRUE(std::is_sorted(reports.begin(), reports.end()));
    EXPECT_EQ(names(Kind::texture), "coin Tile ");
    EXPECT_EQ(assets->texture("coin").width(), 4);
    EXPECT_EQ(assets->xml("skin")->root().name(), "skin");
    EXPECT_EQ(names(Kind::json), "list values ");
    EXPECT_EQ(assets->json("values")["a"].toInt(), 5);
    EXPECT_EQ(asText(assets->bytes("notes.v2")), "plain");
    EXPECT_EQ(names(Kind::sound), "");

    // An unknown name gives an empty result instead of an error.
    EXPECT_FALSE(assets->texture("none"));
    EXPECT_FALSE(assets->xml("none"));
    EXPECT_TRUE(assets->json("none").isAbsent());
    EXPECT_TRUE(assets->bytes("none").empty());
}

TEST_F(AssetsTest, AnArchiveIsReadAgainAfterTheGpuHasLostItsPictures) {
    const std::string zip = kit::zipped(
        {{"pictures/", "", 0040755}, {"pictures/coin.png", std::string(asText(PICTURE))}, {"a.json", "[1]"}});
    auto archive = std::make_shared<const Archive>(Bytes(zip.begin(), zip.end()));
    assets->enqueue(archive);
    // From here on the set has to keep the archive itself, since the pictures are read from it
    // again later.
    archive = nullptr;
    assets->load(ear.get(), [](double) {});
    world.run(1_s);
    EXPECT_EQ(names(Kind::texture) + names(Kind::json), "coin a ");
    screen.root().add(make<Image>(assets->texture("coin")));
    const std::uint32_t colour = screen.colourAt({1, 1});
    // A visible colour first, or the comparison after the loss would also pass with nothing drawn.
    EXPECT_NE(colour, 0u);
    screen.stage->loseContext();
    world.run(20_ms);
    EXPECT_EQ(screen.colourAt({1, 1}), colour);
}

TEST_F(AssetsTest, PicturesOfAnArchiveMayHaveAFormatOfTheirOwnAndComeWhenTheyAreShown) {
    const std::string png(asText(encodePicture({1, 1, PixelFormat::rgba8888, {0x12, 0x34, 0x56, 0xFF}})));
    const std::string zip =
        kit::zipped({{"plain.png", png}, {"small.png", png}, {"opaque.png", png}, {"late.png", png}});
    assets->enqueue(std::make_shared<const Archive>(Bytes(zip.begin(), zip.end())),
                    {{"small", {PixelFormat::rgba4444}},
                     {"opaque", {PixelFormat::rgb565}},
                     {"late", {.comesWhenShown = true}}});
    assets->load(ear.get(), [](double) {});
    world.run(1_s);
    EXPECT_EQ(assets->texture("late").data()->version(), 0u) << "it has pixels before it is shown";
    // Four bits per channel keep 1, 3 and 5 of 0x123456, which widen to 0x11, 0x33 and 0x55. With
    // 5, 6 and 5 bits the channels become 2, 13 and 10, which widen to 0x10, 0x34 and 0x52. Each
    // new image lies over the earlier ones, so the pixel belongs to the latest.
    for (auto [name, colour] :
         {std::pair{"plain", 0x123456u}, {"small", 0x113355u}, {"opaque", 0x103452u}, {"late", 0x123456u}}) {
        screen.root().add(make<Image>(assets->texture(name)));
        EXPECT_EQ(screen.colourAt({0, 0}), colour) << name;
        screen.stage->loseContext();
        world.run(20_ms);
        EXPECT_EQ(screen.colourAt({0, 0}), colour) << name << ", read again";
    }
}

TEST_F(AssetsTest, ALargePictureArrivesWhole) {
    constexpr int WIDTH = 1024, HEIGHT = 2500;  // yellow, the last rows cyan
    Pixels pixels{WIDTH, HEIGHT, PixelFormat::rgba8888, Bytes(WIDTH * HEIGHT * 4, 255)};
    // All bytes start at 255. Clearing the third byte of a pixel takes away blue and leaves
    // yellow; in the last ten rows the first byte is cleared, which leaves cyan.
    for (std::size_t i = 0; i < pixels.bytes.size(); i += 4)
        pixels.bytes[i + (i < WIDTH * (HEIGHT - 10) * 4 ? 2 : 0)] = 0;
    ASSERT_FALSE(file::write(folder / "large.png", encodePicture(pixels)));
    load();
    world.run(1_s);
    auto image = screen.root().add(make<Image>(assets->texture("large")));
    EXPECT_EQ(screen.colourAt({4, 4}), 0xFFFF00);
    // Moves the picture up by 2484 rows, so row 12 of the screen shows row 2496, one of the cyan
    // ones.
    image->setY(16 - HEIGHT);
    EXPECT_EQ(screen.colourAt({4, 12}), 0x00FFFF);
}

TEST_F(AssetsTest, AtlasesAndFontsAreMadeWhenAllFilesAreThere) {
    write("a.xml", R"(<TextureAtlas imagePath="page.png">
        <SubTexture name="coins/coin2" x="0" y="0" width="2" height="2"/>
        <SubTexture name="coins/Coin10" x="2" y="0" width="2" height="2" frameX="-1" frameY="0" frameWidth="4" frameHeight="3"/>
        <SubTexture name="coins/coin1" x="2.5" y="0" width="1" height="4"/>
        <SubTexture name="Coins/coin1" x="0" y="0" width="1" height="1"/>
        <SubTexture name="letters" x="0" y="0" width="4" height="4"/></TextureAtlas>)");
    write("broken.xml", R"(<TextureAtlas imagePath="other.png">
        <SubTexture name="good" x="0" y="0" width="1" height="1"/>
        <SubTexture name="bad" x="0" y="0" width="5" height="1"/></TextureAtlas>)");
    write("homeless.xml", R"(<TextureAtlas imagePath="missing.png"/>)");
    writePicture("page.png");
    writePicture("other.png");
    load();
    world.run(1_s);
    EXPECT_EQ(reports.back(), 1);
    // The page itself is no longer listed once its atlas is made. In broken.xml one part is 5 wide
    // in a picture of 4, so none of its parts are kept and the picture stays as other.
    EXPECT_EQ(names(Kind::texture), "Coins/coin1 coins/coin1 coins/Coin10 coins/coin2 letters other ");
    // Prefixes do respect case, unlike the order: Coins/coin1 is left out.
    EXPECT_EQ(names(Kind::texture, "coins/"), "coins/coin1 coins/Coin10 coins/coin2 ");
    EXPECT_EQ(names(Kind::xml), "");
    // Number 1 is Coin10, whose size is that of its frame, 4 x 3, not the 2 x 2 it covers in the
    // page.
    EXPECT_EQ(assets->textures("coins/")[1].size(), (Size{4, 3}));

    Texture shown = assets->texture("coins/coin2");
    assets->purge();
    EXPECT_FALSE(shown) << "whoever still shows it draws nothing";
    EXPECT_EQ(names(Kind::texture), "");
}

TEST_F(AssetsTest, BitmapFontsAreRegisteredAsLongAsTheSetKeepsThem) {
    Fonts fonts;
    write("letters.xml", R"(<font><info face="letters" size="4"/><common lineHeight="5" base="4"/>
        <pages><page id="0" file="page.png"/></pages>
        <chars count="1"><char id="65" x="0" y="0" width="2" height="4" xoffset="0" yoffset="0" xadvance="3" page="0"/></chars>
        </font>)");
    writePicture("page.png");
    load();
    world.run(1_s);
    EXPECT_TRUE(fonts.find("letters")->has('A'));
    assets->purge();
    // After the purge find still returns a font for the name, but one without the letter.
    EXPECT_FALSE(fonts.find("letters")->has('A'));
}

TEST_F(AssetsTest, ReportsOneExactlyOnce) {
    load();
    EXPECT_EQ(reports, (std::vector<double>{1})) << "nothing to load";
    write("a.txt", "a");
    load();
    world.run(1_s);
    write("b.txt", "b");
    load();
    world.run(1_s);
    // The empty load reports 1 at once, without the world running. The last load takes the whole
    // folder again, so a and b are two steps and the middle is 0.5.
    EXPECT_EQ(reports, (std::vector<double>{1, 0, 1, 0, 0.5, 1}));
    EXPECT_EQ(names(Kind::bytes), "a b ");
}

TEST_F(AssetsTest, WhoAsksWhileItLoadsJoinsIn) {
    write("a.txt", "a");
    int others = 0;
    assets->enqueue(folder);
    assets->load(ear.get(), [&](double part) {
        // Queues the folder a second time from inside the first report. The newcomer misses the 0,
        // both then share one run of two files, and the first caller still hears 1 just once.
        if (part == 0) load();
        others += part == 1;
    });
    world.run(1_s);
    EXPECT_EQ(reports, (std::vector<double>{0.5, 1}));
    EXPECT_EQ(others, 1);
}

TEST_F(AssetsTest, APurgedQueueReportsNothingMore) {
    write("a.txt", "a");
    load();
    assets->purgeQueue();
    world.run(1_s);
    EXPECT_TRUE(reports.empty());

    assets->enqueue(folder);
    assets->load(ear.get(), [this](double part) {
        reports.push_back(part);
        // Purging from inside the report ends the run: no further part is reported and the file is
        // not kept. The set can be loaded again afterwards.
        assets->purgeQueue();
    });
    world.run(1_s);
    EXPECT_EQ(reports, (std::vector<double>{0}));
    EXPECT_EQ(names(Kind::bytes), "");
    load();
    world.run(1_s);
    EXPECT_EQ(reports.back(), 1);
}

#include "kit/Screen.hpp"
#include "runtime/display/Fonts.hpp"
#include "runtime/file/File.hpp"
#include "slots/engine/skin/Component.hpp"

using namespace slots;

namespace {

struct WinsSkin : AbstractSlotComponentSkin {
    Textures frames;
    std::vector<Textures> animations;
    BySymbol<rt::Texture> badges;
    ButtonSkin spin{};
    rt::Texture logo;
    Ref<TiledTextureAtlas> signs;
    double gap;

    explicit WinsSkin(const SlotContext& context) : gap(context.isPhone() ? 10 : 20) {
        name({{"frames", &frames},
              {"animations", &animations},
              {"badges", &badges},
              {"spin", &spin},
              {"logo", &logo},
              {"signs", &signs}});
    }
    bool isValidSkin() const override { return !frames.empty(); }
};

struct IWins {
    static constexpr std::string_view NAME = "IWins";
    virtual ~IWins() = default;
    virtual const WinsSkin& skin() const = 0;
};

class Wins final : public AbstractSlotComponent, public IWins {
public:
    using AbstractSlotComponent::AbstractSlotComponent;
    void init() override { add(getImage(skin().frames.at(0))); }
    const WinsSkin& skin() const override { return componentSkin<WinsSkin>(); }
};

struct Meter : AbstractSlotComponent {
    using AbstractSlotComponent::AbstractSlotComponent;
    static constexpr std::string_view NAME = IWins::NAME;
};

class Skins : public testing::Test {
protected:
    ~Skins() override {  // closing them unregisters their fonts, which needs `fonts`
        for (const auto& files : packages) files->close();
    }

    // All pictures are one point high. Their widths tell which picture it is.
    Ref<ViewComponentFactory> partsOf(const std::string& elements) {
        auto files = rt::make<rt::Assets>();
        for (const char* page : {"page_9", "page_10"})
            files->add(page, rt::Texture::ofColour(0xFF0000, 1, {100, 100}));
        files->add("alone", rt::Texture::ofColour(0xFF0000, 1, {50, 1}));
        const rt::Path folder = world.files.folders.cache / "slot";
        auto region = [](const char* name, int width) {
            return "<SubTexture name='" + std::string(name) + "' x='0' y='0' height='1' width='" +
                   std::to_string(width) + "'/>";
        };
        save(folder / "regions.xml", "<CompatibleTextureAtlas>" + region("run_10", 10) + region("run_2", 2) +
                                         region("Run_x", 9) + region("up_1", 21) + region("up_2", 22) +
                                         region("down_1", 31) + "</CompatibleTextureAtlas>");
        save(folder / "manifest.xml",
             "<assets gameSkin='wins' assetVersion='3'><bitmaps><bitmap atlas='a'>page_9</bitmap></bitmaps>"
             "<xmls><xml atlas='a'>regions</xml></xmls><skinElements>" +
                 elements + "</skinElements></assets>");
        save(folder / "more.xml",
             "<CompatibleTextureAtlas>" + region("tail", 7) + "</CompatibleTextureAtlas>");
        save(folder / "sign.xml", "<tiles><tile offset='0' idx='tail'/></tiles>");
        save(folder / "letters.xml",
             "<font><info size='10'/><common lineHeight='10' base='8'/><pages><page id='0' "
             "file='tail'/></pages>"
             "<chars><char id='65' x='0' y='0' width='7' height='1' xoffset='0' yoffset='0' xadvance='20' "
             "page='0'/></chars></font>");
        save(
            folder / "additionalManifest.xml",
            "<assets><bitmaps><bitmap atlas='b'>page_10</bitmap><bitmap "
            "atlas='signs'>page_10</bitmap></bitmaps>"
            "<xmls><xml atlas='b'>more</xml><xml atlas='signs' isTileMap='true' isDynamicTileMap='true' "
            "tileMapXML='more' tileWidth='7' tileHeight='1'><sign id='sign' width='14' height='1'>sign</sign>"
            "</xml></xmls><fonts><font fontFamily='Tail' isBitmapFont='true' fontxml='letters' atlas='b'>"
            "tail</font></fonts><backgrounds><background atlas='none'>left</background>"
            "<background atlas='b'>tail</background></backgrounds></assets>");
        files->enqueue(folder);
        packages.push_back(files);
        files->load(files.get(), [](double) {});
        world.run(200_ms);
        auto parts = rt::make<ViewComponentFactory>(displayObjectFactoryOf(GameRenderingType::GFX_RENDERING),
                                                    rt::make<IOSAssetsPack>(files), *context);
        parts->registerComponent<IWins, Wins, WinsSkin>();
        return parts;
    }
    static std::string element(const char* property, const std::string& content, const char* more = "") {
        return "<skinElement componentType='IWins' skinPropertyName='" + std::string(property) + "' " + more +
               ">" + content + "</skinElement>";
    }
    static std::string widths(const Textures& textures) {
        std::string text;
        for (const rt::Texture& texture : textures) text += std::to_string(int(texture.width())) + " ";
        return text;
    }
    static void save(const rt::Path& file, const std::string& text) {
        rt::file::write(file, rt::asBytes(text));
    }

    static Ref<SlotContext> phone() {
        auto launch = rt::make<kelo::SlotLaunch>();
        launch->layout = "phone";
        return rt::make<SlotContext>(*launch);
    }

    kit::World world;
    rt::Fonts fonts;
    kit::Screen screen{world};
    Ref<SlotContext> context = phone();
    std::vector<Ref<rt::Assets>> packages;
};

}  // namespace

TEST_F(Skins, AComponentWearsWhatTheManifestHasForIt) {
    auto parts = partsOf(element("frames", "run_", "isPrefix='true'") + element("logo", "alone") +
                         element("spin", "up_1||down_1", "isButton='true'") +
                         element("animations",
                                 "<e isPrefix='true' indexInGroup='2'>run_</e><e indexInGroup='4'>up_1</e><e "
                                 "indexInGroup='4'>up_2</e>") +
                         element("badges", "<e symbolId='W'>up_1</e><e symbolId='S'>up_2</e>"));
    auto wins = parts->getComponentInstanceOf<IWins>();
    const WinsSkin& skin = wins->skin();
    EXPECT_EQ(widths(skin.frames), "10 2 ");
    EXPECT_EQ(widths({skin.spin.begin(), skin.spin.end()}), "21 0 31 0 0 ");
    ASSERT_EQ(skin.animations.size(), 5u);
    EXPECT_EQ(
        widths(skin.animations[2]) + "|" + widths(skin.animations[3]) + "|" + widths(skin.animations[4]),
        "10 2 ||21 22 ");
    EXPECT_EQ(skin.badges.at("W").width(), 21);
    EXPECT_EQ(skin.logo.width(), 50);
    EXPECT_EQ(skin.gap, 10);
    EXPECT_EQ(wins.as<rt::Node>()->width(), 10);
    EXPECT_EQ(&parts->getComponentInstanceOf<IWins>()->skin(), &skin);
}

TEST_F(Skins, APackageMayHaveMorePagesTilesAndLetters) {
    auto parts = partsOf(element("frames", "run_", "isPrefix='true'") + element("logo", "tail", "atlas='a'") +
                         element("signs", "", "atlas='signs'"));
    const WinsSkin& skin = parts->getComponentInstanceOf<IWins>()->skin();
    EXPECT_EQ(skin.logo.width(), 7) << "on the next page";
    EXPECT_EQ(skin.signs->getTextureByID("sign").width(), 14);
    EXPECT_EQ(widths(skin.signs->getTextures()), "14 ");
    EXPECT_FALSE(skin.signs->getTextureByID("tail"));
    EXPECT_EQ(widths(parts->assets->getBackgrounds()), "7 ") << "what is not there is left out";
    parts->assets->registerFonts();
    auto text = rt::make<rt::Text>(rt::Size{100, 100}, rt::TextStyle{.family = "Tail", .size = 10}, "AA");
    EXPECT_EQ(text->textBounds().width, 40);
    parts->assets->close();
}

TEST_F(Skins, AFaultNamesTheNameOfTwoComponents) {
    auto parts = partsOf("");
    parts->registerComponent<Meter, Meter>();
    try {
        parts->getComponentInstanceOf<IWins>();
        ADD_FAILURE() << "it is a Meter";
    } catch (const rt::Error& error) {
        EXPECT_STREQ(error.what(), "Two components have the same NAME: IWins");
    }
}

TEST_F(Skins, AFaultNamesTheSkinThatAGameHasForgotten) {
    auto parts = partsOf("");
    parts->registerComponent<IWins, Wins>();
    try {
        parts->getComponentInstanceOf<IWins>();
        ADD_FAILURE() << "it has no skin";
    } catch (const rt::Error& error) {
        EXPECT_TRUE(std::string(error.what())
                        .ends_with("Wins must be registered with a (anonymous namespace)::WinsSkin"))
            << error.what();
    }
}

TEST_F(Skins, AFaultNamesItsRow) {
    const std::string frames = element("frames", "run_", "isPrefix='true'");
    const std::pair<std::string, std::string> cases[] = {
        {"", ": there is no row whose pictures exist"},
        {frames + element("frmaes", "run_2"),
         " frmaes: (anonymous namespace)::WinsSkin has no such property"},
        {frames + element("logo", "run_3"), " logo: Cannot find texture run_3 in any atlas"},
        {frames + element("logo", "run_2", "atlas='c'"), " logo: Can not retrieve atlas by atlasID:c"},
        {frames + element("logo", "run_", "isPrefix='true'"), " logo: the property is of another kind"},
        {element("frames", "walk_", "isPrefix='true'"),
         ": the skin needs more pictures. It has none for frames, animations, badges, spin, logo, signs"},
        {frames + element("spin", "alone|", "isButton='true' isPrefix='true'"),
         " spin: no picture begins with alone"},
    };
    for (const auto& [elements, message] : cases) {
        try {
            partsOf(elements)->getComponentInstanceOf<IWins>();
            ADD_FAILURE() << message;
        } catch (const rt::Error& error) { EXPECT_EQ(error.what(), "elements.tsv, IWins" + message); }
    }
}

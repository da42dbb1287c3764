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
    double gap;

    explicit WinsSkin(const SlotContext& context) : gap(context.isPhone() ? 10 : 20) {
        name({{"frames", &frames},
              {"animations", &animations},
              {"badges", &badges},
              {"spin", &spin},
              {"logo", &logo}});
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

class Skins : public testing::Test {
protected:
    // Pictures of one point in height, whose width tells which one it is.
    Ref<ViewComponentFactory> partsOf(const std::string& elements) {
        auto files = rt::make<rt::Assets>();
        files->add("page", rt::Texture::ofColour(0xFF0000, 1, {100, 100}));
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
             "<assets gameSkin='wins' assetVersion='3'><bitmaps><bitmap atlas='a'>page</bitmap></bitmaps>"
             "<xmls><xml atlas='a'>regions</xml></xmls><skinElements>" +
                 elements + "</skinElements></assets>");
        files->enqueue(folder);
        files->load(files.get(), [](double) {});
        world.run(rt::Ms{200});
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

TEST_F(Skins, AFaultInTheManifestIsNamed) {
    const std::string frames = element("frames", "run_", "isPrefix='true'");
    const std::pair<std::string, const char*> cases[] = {
        {"", "There are no nodes in the XML registered to the interface :: IWins"},
        {frames + element("frmaes", "run_2"), "Property frmaes can not be find"},
        {frames + element("logo", "run_3"), "Cannot find texture run_3 in any atlas"},
        {frames + element("logo", "run_2", "atlas='b'"), "Can not retrieve atlas by atlasID:b"},
        {frames + element("logo", "run_", "isPrefix='true'"), "Property logo of"},
        {element("frames", "walk_", "isPrefix='true'"), "is not valid"},
        {frames + element("spin", "alone|", "isButton='true' isPrefix='true'"),
         "Cant get textures by texture prefix:alone"},
    };
    for (const auto& [elements, message] : cases) {
        try {
            partsOf(elements)->getComponentInstanceOf<IWins>();
            ADD_FAILURE() << message;
        } catch (const rt::Error& error) {
            EXPECT_NE(std::string(error.what()).find(message), std::string::npos) << error.what();
        }
    }
}

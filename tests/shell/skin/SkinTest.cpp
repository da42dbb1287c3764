#include <gtest/gtest.h>

#include "kit/LogLines.hpp"
#include "kit/Skin.hpp"
#include "runtime/object/Object.hpp"
#include "shell/skin/Skinnable.hpp"

using namespace rt;

namespace kelo {

namespace {

struct Panel : Object, Skinned {
    void init() override { applyComponentSkin(*this); }

    int gap = 0;
    double scale = 0;
    std::uint32_t tint = 0;
    bool framed = false;
    std::string picture;
    Point offset;
    Rect box;
    FontStyle title;
    ButtonStyle button;
};

struct WidePanel : Panel {
    void init() override {
        applyComponentSkin(*this);
        gap = 99;  // before its base builds itself
        Panel::init();
    }
    ButtonSkins tabs;
};

SKINNABLE(WidePanel, Panel, "view::WidePanel", tabs);  // listed before its base, on purpose
SKINNABLE(Panel, Skinned, "view::Panel", gap, scale, tint, framed, picture, offset, box, title, button);

struct Skins : testing::Test {
    Skins() { kit::wearSkin(DeviceLayout::PHONE); }
    ~Skins() override { setCurrentLayout({}); }

    static void setSkins(std::string_view text) {
        ComponentSkinMap::setComponentSkinData(Value::map({{"component-skins", json::parse(text)}}));
    }
    template <class F>
    static std::string errorOf(F call) {
        try {
            call();
        } catch (const Error& error) { return error.what(); }
        return "none";
    }
};

}  // namespace

TEST_F(Skins, GiveTheBrandItsStyles) {
    EXPECT_EQ(SkinMap::id(), "zuvovidiraz");
    EXPECT_EQ(SkinMap::skinType(), SkinType::BRISA);
    EXPECT_EQ(SkinMap::getValue("colours.paymentVip.PaymentCoinOffer.GOLD").toUint(), 0xFFFAE0);

    ButtonSkins large = SkinMap::getButtonSkin("BtnLarge1");
    EXPECT_EQ(large.leftSkinIDs,
              (ButtonSkins::Ids{"buttons/btnLargeBlue1Left", "", "buttons/btnLargeBlue1Left_over"}));
    EXPECT_TRUE(large.flipLeftToRight);
    ButtonSkins tab = SkinMap::getButtonSkin("VipOverlayBottomTabRight");
    EXPECT_EQ(tab.rightSkinIDs,
              (ButtonSkins::Ids{"vip/bottomTabs/rightTabUp", "", "", "vip/bottomTabs/rightTabOver"}));
    EXPECT_FALSE(tab.flipLeftToRight);
}

TEST_F(Skins, NameTheFileAndTheKeyOfWhatIsMissing) {
    SkinMap::setButtonStylesData(json::parse(
        R"({"headless": {"middle": {"idle": "a"}}, "hollow": {"left": {"idle": "a"}, "middle": {}}})"));
    const std::pair<std::string, std::function<void()>> CASES[] = {
        {"Skin requires id property 'ID' (skin.json)",
         [] { SkinMap::setSkinData(json::parse(R"({"ID": ""})")); }},
        {"Skin requires property 'properties' (skin.json)",
         [] { SkinMap::setSkinData(json::parse(R"({"ID": "other"})")); }},
        {"The property 'colours.none' does not exist in the SkinMap (skin.json)",
         [] { SkinMap::getValue("colours.none"); }},
        {"No font style exists with the name 'Fancy' (fonts.json)", [] { SkinMap::getFontStyle("Fancy"); }},
        {"Skin requires property 'BtnHuge' (buttons.json)", [] { SkinMap::getButtonSkin("BtnHuge"); }},
        {"Skin requires property 'left' (buttons.json, headless)",
         [] { SkinMap::getButtonSkin("headless"); }},
        {"Skin requires property 'idle' (buttons.json, hollow, middle)",
         [] { SkinMap::getButtonSkin("hollow"); }},
    };
    for (auto& [text, call] : CASES) EXPECT_EQ(errorOf(call), text);
    EXPECT_EQ(SkinMap::skinType(), SkinType::BRISA) << "a refused skin leaves the old one";
}

TEST_F(Skins, ReadFontsWithFallbacksAndNameThem) {
    kit::LogLines log;
    SkinMap::setFontStylesData(
        json::parse(R"({"Plain": {"name": "Lato", "colour": "#FF0000", "align": "Centre"}})"));
    EXPECT_EQ(SkinMap::getFontStyle("Plain"),
              (FontStyle{.family = "Lato", .size = 22, .colour = 0xFFFFFF, .align = Align::center}));
    EXPECT_EQ(log.take(),
              "Missing Font SIZE in skin file. (fonts.json, Plain)\n"
              "Missing Font COLOUR in skin file. (fonts.json, Plain)\n");
}

TEST_F(Skins, FillFieldsFromAnEntryAndItsBases) {
    setSkins(R"({
        "view::Panel": {
            "gap": {"_t": "Number", "v": 7.9}, "scale": {"_t": "Number", "v": "0.5"},
            "tint": {"_t": "uint", "v": "0xFF0102"}, "framed": {"_t": "Boolean", "v": "true"},
            "picture": {"_t": "String", "v": "a/b"}, "offset": {"_t": "Point", "v": "-4,-2"},
            "box": {"_t": "Rectangle", "v": "1,2,3,4"}, "title": {"_t": "FontStyle", "v": "Font1,13,0x164919"},
            "button": {"_t": "ButtonStyle", "v": "CustomBtn8,150,CoinsSmallButtonFont,"}},
        "view::WidePanel": {
            "_b": "view::Panel",
            "framed": {"_t": "Boolean", "v": "1"}, "offset": {"_t": "Point", "v": "8,9"},
            "tabs": {"_t": "ButtonSkins", "v": "BtnTiny1"}}})");
    for (const std::string& fault : ComponentSkinMap::faults())
        EXPECT_EQ(fault.find("view::"), std::string::npos) << fault;

    auto panel = make<Panel>(), wide = Ref<Panel>(make<WidePanel>());
    EXPECT_EQ(panel->gap, 7);
    EXPECT_EQ(panel->scale, 0.5);
    EXPECT_EQ(panel->tint, 0xFF0102);
    EXPECT_FALSE(panel->framed) << "the text \"true\" is no flag";
    EXPECT_EQ(panel->box, (Rect{1, 2, 3, 4}));
    EXPECT_EQ(panel->title, (FontStyle{.family = "ProximaNova-Regular", .size = 13, .colour = 0x164919}));
    EXPECT_EQ(panel->button.totalWidth, 150);
    EXPECT_EQ(panel->button.font, SkinMap::getFontStyle("CoinsSmallButtonFont"));

    EXPECT_TRUE(wide->framed);
    EXPECT_EQ(wide->offset, (Point{8, 9}));
    EXPECT_EQ(wide->picture, "a/b");
    EXPECT_EQ(wide->gap, 99) << "an object is skinned once";
}

TEST_F(Skins, NameTheEntryAndFieldThatAreWrong) {
    const std::pair<const char*, const char*> CASES[] = {
        {R"({})", "No skin available for the component' view::Panel' (components.json)"},
        {R"({"view::Panel": {"_b": "view::None"}})",
         "No skin available for the component' view::None' (components.json)"},
        {R"({"view::Panel": {"depth": {"_t": "int", "v": 1}}})",
         "components.json, view::Panel, depth: There is no such field"},
        {R"({"view::Panel": {"gap": {"_t": "Point", "v": "1,2"}}})",
         "components.json, view::Panel, gap: The field cannot hold a Point"},
        {R"({"view::Panel": {"offset": {"_t": "Point", "v": "1,2,3"}}})",
         "components.json, view::Panel, offset: Unexpected format for point. Expected: 'x,y' Actual: "
         "'1,2,3'"},
        {R"({"view::Panel": {"gap": {"_t": "long", "v": 1}}})",
         "components.json, view::Panel, gap: Invalid variable type to be used in [Skinnable] metadata: long"},
        {R"({"view::Panel": {"gap": {"_t": "int", "v": "wide"}}})",
         "components.json, view::Panel, gap: 'wide' is no number"},
        {R"({"view::Panel": {"title": {"_t": "FontStyle", "v": "Font1,12,#FFFFFF"}}})",
         "components.json, view::Panel, title: '#FFFFFF' is no number"},
        {R"({"view::Panel": {"picture": {"_t": "String"}}})",
         "components.json, view::Panel, picture: It has no value"},
        {R"({"view::Panel": {"title": {"_t": "FontStyle", "v": "Fancy"}}})",
         "components.json, view::Panel, title: No font style exists with the name 'Fancy' (fonts.json)"},
    };
    for (auto& [skins, text] : CASES) {
        setSkins(skins);
        EXPECT_EQ(errorOf([] { make<Panel>(); }), text);
        EXPECT_EQ(std::ranges::count(ComponentSkinMap::faults(), text), 1) << text;
    }
    setSkins(R"({"view::WidePanel": {"gap": {"_t": "int", "v": 1}}})");
    EXPECT_EQ(std::ranges::count(ComponentSkinMap::faults(), "view::WidePanel, scale: has no value"), 1);
}

}  // namespace kelo

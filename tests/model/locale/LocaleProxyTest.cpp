#include "model/locale/LocaleProxy.hpp"

#include "kit/World.hpp"

using rt::make;

namespace kelo {

namespace {

constexpr const char *ENGLISH = R"(<translations>
    <localisedText><ref id="play"><![CDATA[Play]]></ref><ref id="stop">Stop</ref></localisedText>
</translations>)",
                     *FRENCH = R"(<translations>
    <localisedText><ref id="play"><![CDATA[Jouer]]></ref></localisedText>
    <styles>
        <style><attribute id="fontSize" value="1"/></style>
        <style id="note">
            <attribute id="color" value="#FFC500"/><attribute id="fontSize" value="20px"/>
            <attribute id="marginTop" value="4"/>
        </style>
    </styles>
</translations>)";

struct LocaleProxyTest : testing::Test {
    LocaleProxyTest() {
        world.server.on("en.xml", [](auto&) { return kit::FakeServer::Answer{.body = ENGLISH}; });
        world.server.on("fr.xml", [](auto&) { return kit::FakeServer::Answer{.body = FRENCH}; });
        world.server.on("de.xml", [](auto&) { return kit::FakeServer::Answer{.body = "<trans"}; });
        proxy->sigLocalesLoaded.add(proxy.get(), [this] { ++reports; });
    }
    ~LocaleProxyTest() override { Locale::getInstance().clear(); }

    kit::World world;
    rt::Fonts fonts;
    rt::Ref<LocaleProxy> proxy = make<LocaleProxy>();
    const TranslationVO english{"EN", "https://static/en.xml"}, french{"FR", "https://static/fr.xml"},
        german{"DE", "https://static/de.xml"};
    int reports = 0;
};

}  // namespace

TEST_F(LocaleProxyTest, KnowsEnglishAndWhatTheBuildAdds) {
    proxy->setSupportedLocaleCodes({"fr", "De"});
    for (const char* code : {"en", "EN", "fr", "FR", "de"})
        EXPECT_TRUE(proxy->supportsLocaleCode(code)) << code;
    EXPECT_FALSE(proxy->supportsLocaleCode(""));
}

TEST_F(LocaleProxyTest, LetsThePreferredLanguageWin) {
    proxy->loadTranslations({french, german, english});
    world.run(10_s);
    EXPECT_EQ(reports, 1);
    EXPECT_EQ(proxy->localeCodesInOrderOfPreference(), (std::vector<std::string>{"FR", "EN"}));
    EXPECT_EQ(gettext("play"), "Jouer");
    EXPECT_EQ(gettext("stop"), "Stop");

    auto text = make<rt::Text>(rt::Size{100, 20});
    Styles::applyStyle(proxy->styles.getStyle("note"), *text);
    EXPECT_EQ(text->style().colour, 0xFFC500);
    EXPECT_EQ(text->style().size, 20);
    EXPECT_EQ(text->y(), 4);
    EXPECT_FALSE(proxy->styles.getStyle(""));
}

TEST_F(LocaleProxyTest, ForgetsALoadWhenTheNextBegins) {
    proxy->loadTranslations({french, english});
    proxy->loadTranslations({english});
    world.run(10_s);
    EXPECT_EQ(reports, 1);
    EXPECT_EQ(proxy->primaryLocaleCode(), "EN");
    proxy->loadTranslations({});
    EXPECT_EQ(reports, 2) << "at once";
    EXPECT_EQ(proxy->primaryLocaleCode(), "");
}

}  // namespace kelo

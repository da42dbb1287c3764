#include "kit/LogLines.hpp"
#include "kit/World.hpp"
#include "slots/engine/skin/Locale.hpp"

using slots::SlotGameLocale;

TEST(SlotGameLocale, MissingTextsFallBackToEnglishAndThenToTheirKey) {
    kit::World world;
    auto texts = rt::make<rt::Xml>(
        "<copy><language_EN><ref id='WIN'>Win {coins}, {coins}!</ref><ref "
        "id='LINES'>%1 on %2, not %1</ref><ref id='SlotsGameCopyKeys::HERD'>Run!</ref><ref "
        "id='LUCK'>Good&amp;#10;luck</ref></language_EN>"
        "<language_DE><ref id='WIN'>Gewinn: {coins}</ref><ref id='LUCK'/></language_DE></copy>");
    auto english = rt::make<SlotGameLocale>(texts->root());
    auto german = rt::make<SlotGameLocale>(texts->root(), "language_DE");
    EXPECT_EQ(english->getCopy("WIN", {{"coins", "50"}}), "Win 50, 50!");
    EXPECT_EQ(german->getCopy("WIN", {{"coins", "50"}}), "Gewinn: 50");
    EXPECT_EQ(german->getCopy("LUCK"), "Good\nluck");
    EXPECT_EQ(english->getCopy("LINES", "500", std::string("20")), "500 on 20, not %1");
    EXPECT_EQ(english->getCopy("HERD"), "Run!") << "a game's own texts have the key of their row";
    kit::LogLines lines;
    EXPECT_EQ(german->getCopy("BONUS"), "BONUS");
    EXPECT_EQ(lines.take(), "Missing locale key: BONUS (copy.tsv)\n");
}

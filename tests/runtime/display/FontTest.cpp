/*
 * Checks how fonts are read, measured and found by family. Outline fonts come from real font files
 * and bitmap fonts from a short piece of XML; both give their measures as fractions of the font
 * size. The fixture captures the log, because a missing family is reported there and not by an
 * error.
 */
#include <gtest/gtest.h>

#include "kit/FreshFolders.hpp"
#include "kit/World.hpp"
#include "runtime/display/Fonts.hpp"
#include "runtime/file/File.hpp"
#include "runtime/object/Log.hpp"

using namespace rt;

namespace {

Bytes lato(const std::string& face) {
    return *file::read(Path(LATO_FOLDER "/Lato-" + face + ".ttf"));
}

// Global, because the log target below captures nothing. Each test empties it first.
std::string s_logged;

struct FontTest : testing::Test {
    FontTest() {
        s_logged.clear();
        setLogTarget(
            [](Level, std::string_view, std::string_view text) { s_logged += std::string(text) + "|"; });
    }
    ~FontTest() override { setLogTarget(nullptr); }

    kit::World world;
    Fonts fonts;
};

// Sizes are in pixels of a font of size 40, so they are divided by 40 when read. The id 49 is the
// digit 1.
constexpr std::string_view BITMAP_FONT = R"(
    <font>
        <info face="numbers" size="40"/>
        <common lineHeight="48" base="38"/>
        <pages><page id="0" file="numbers.png"/></pages>
        <chars count="1">
            <char id="49" x="2" y="3" width="10" height="20" xoffset="1" yoffset="8" xadvance="12" page="0"/>
        </chars>
        <kernings><kerning first="49" second="49" amount="-4"/></kernings>
    </font>)";

// Enough where only the measures matter.
Texture noPicture(const std::string&) {
    return {};
}

}  // namespace

TEST_F(FontTest, MeasuresLetters) {
    Ref<Font> regular = Font::ofOutlines(lato("Regular")), bold = Font::ofOutlines(lato("Bold"));
    EXPECT_DOUBLE_EQ(regular->up() + regular->down(), 1.2);
    // The space above a capital, up() less its height of 0.7165, equals the space below the
    // baseline.
    EXPECT_NEAR(regular->up() - 0.7165, regular->down(), 0.001);  // capitals are vertically centred
    EXPECT_NEAR(regular->advance('0', false), 0.58, 0.001);
    EXPECT_GT(regular->advance('0', true), regular->advance('0', false));  // the regular face, thickened
    EXPECT_EQ(bold->advance('0', true), bold->advance('0', false));
    EXPECT_LT(regular->kerning('A', 'V'), -0.02);
    EXPECT_EQ(regular->kerning('H', 'H'), 0);
    EXPECT_FALSE(regular->has(U'\u4E2D'));
}

TEST_F(FontTest, FindsFamilies) {
    Ref<Font> regular = Font::ofOutlines(lato("Regular")), bold = Font::ofOutlines(lato("Bold"));
    fonts.add("Verdana", regular);
    fonts.add("Title", regular);
    fonts.add("Title", bold);
    // The family added last under a name wins. Removing it brings back the one before, and nothing
    // is logged, so the name is still known.
    EXPECT_EQ(fonts.find("Title"), bold);
    EXPECT_EQ(fonts.find("Verdana", true), bold);  // the bold face of the same typeface
    fonts.remove("Title");
    EXPECT_EQ(fonts.find("Title"), regular);
    EXPECT_EQ(s_logged, "");

    EXPECT_EQ(fonts.find("Nowhere"), regular);
    EXPECT_EQ(fonts.find("Nowhere"), regular);
    // Both searches fall back to a font, but the missing name is logged only once.
    EXPECT_EQ(s_logged, "no family Nowhere|");
}

TEST_F(FontTest, LoadsAFolderWholeOrNotAtAll) {
    kit::FreshFolders fresh;
    Path folder = fresh.root / "fonts";
    file::write(folder / "families.json",
                asBytes(R"({"families": {"Arial": "a.ttf", "Verdana": "a.ttf"}, "fallback": "b.ttf"})"));
    file::write(folder / "a.ttf", lato("Regular"));
    // Cut off after 100 bytes. The other file is good, but none of the families may be added when
    // one file fails.
    file::write(folder / "b.ttf", ByteView(lato("Bold")).first(100));
    EXPECT_THROW(fonts.load(folder), Error);
    fonts.find("Arial");
    // The search tries Verdana when the family is missing, and that was not added either.
    EXPECT_EQ(s_logged, "no family Arial|no family Verdana|");

    file::write(folder / "b.ttf", lato("Bold"));
    fonts.load(folder);
    // Both names refer to the same file and share one font.
    EXPECT_EQ(fonts.find("Arial"), fonts.find("Verdana"));
    EXPECT_GT(fonts.find("Arial")->advance('a', false), 0);

    Ref<Font> numbers = Font::ofPictures(make<Xml>(BITMAP_FONT)->root(), noPicture);
    // The given font is preferred if it has the letter; otherwise another font that has it is
    // chosen.
    EXPECT_EQ(&fonts.having('1', *numbers), numbers.get());
    EXPECT_TRUE(fonts.having('a', *numbers).has('a'));  // from the fallback
}

TEST_F(FontTest, ReadsBitmapFonts) {
    std::string asked;
    Ref<Font> font = Font::ofPictures(make<Xml>(BITMAP_FONT)->root(), [&](const std::string& file) {
        asked = file;
        return Texture();
    });
    EXPECT_EQ(asked, "numbers.png");
    // The base is 38 / 40 = 0.95 and what remains of the line is (48 - 38) / 40 = 0.25. In the
    // same way the advance is 12 / 40 and the kerning -4 / 40.
    EXPECT_DOUBLE_EQ(font->up(), 0.95);
    EXPECT_DOUBLE_EQ(font->down(), 0.25);
    EXPECT_DOUBLE_EQ(font->advance('1', false), 0.3);
    EXPECT_DOUBLE_EQ(font->kerning('1', '1'), -0.1);
    EXPECT_FALSE(font->has('2'));
}

TEST_F(FontTest, RefusesDamagedFiles) {
    const Bytes good = lato("Regular");
    // The cuts run from an empty file to one with plenty of data; each has to be noticed on
    // loading.
    for (std::size_t size : {0, 3, 11, 200, 20000})
        EXPECT_THROW(Font::ofOutlines(Bytes(good.begin(), good.begin() + size)), Error) << size;

    // The size is missing, negative or not a number. It is the divisor of the measures, so none of
    // these will do.
    for (const char* xml : {"<font/>", "<font><info size='-1'/></font>", "<font><info size='large'/></font>"})
        EXPECT_THROW(Font::ofPictures(make<Xml>(xml)->root(), noPicture), Error) << xml;
}

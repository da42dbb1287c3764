#include "assetc/Check.hpp"

#include "Folder.hpp"

namespace assetc {
namespace {

// A small data package without a fault. Each case damages one of its files.
const std::map<std::string, std::string> sound{
    {"fonts.json", R"({"families": {"Sans": "a.ttf"}})"},
    {"textures.tsv",
     "core\tbutton/"
     "{a,b}\tboth\t4\t4\t-\t-\tBUTTON_$1{A,B}\ncore\tcoin{01..03}\tboth\t4\t4\t-\t-\tCOIN=coin\n"},
    {"skin/fonts.json", R"({"Body": {"name": "Sans"}})"},
    {"skin/buttons.json", R"({"Blue": {"left": {"idle": "button/a"}, "middle": {"idle": "button/b"}}})"},
    {"skin/components.json",
     R"({"component-skins": {"a::Base": {"gap": {"_t": "int", "v": {"phone": 1, "tablet": 2}}},
        "a::View": {"_b": "a::Base", "at": {"_t": "Point", "v": "1,-2.5"}, "style": {"_t": "ButtonStyle", "v": "Blue,90,Body,12,0xFFFFFF"}}}})"},
    {"config.tsv", "key\tdevelopment\nsupportedCountryCodes\tEN\n"},
    {"texts/EN.tsv", "hello\tHello {name}!\n"},
    {"slots/engine/textures.tsv", "# none"},
    {"slots/s/textures.tsv", "a\tSymbol_{1..2}\tboth\t4\t4\t-\na\tpage\tboth\t4\t4\t-\n"},
    {"slots/s/elements.tsv",
     "IView\tlist\tsymbols\tSymbol_\nIView\ttexture\tpage\tpage\nIView\tbutton\tclose\tpage||page\n"},
    {"slots/s/sounds.tsv", "win_0\t-\t1\t-3\tbell:A4\nwin_1\t-\t1\t-3\tbell:A4\n"},
    {"slots/s/sound-names.tsv", "WIN\twin_\t2\n"},
};

class CheckTest : public FolderTest {
protected:
    std::string check(const std::string& name = {}, const std::string& from = {},
                      const std::string& to = {}) {
        for (const auto& [file, content] : sound) write(file, content);
        if (!name.empty()) {
            std::string content = sound.at(name);
            write(name, content.replace(content.find(from), from.size(), to));
        }
        std::string findings;
        for (const std::string& line : checkAssets(folder))
            findings += line.substr(folder.string().size() + 1) + '\n';
        return findings;
    }
};

TEST_F(CheckTest, FindsNothingInASoundPackage) {
    EXPECT_EQ(check(), "");
}

TEST_F(CheckTest, FindsWhatIsMissingOrWrong) {
    struct Case {
        const char *file, *from, *to, *finding;
    };
    const Case cases[] = {
        {"skin/fonts.json", "\"Sans\"", "\"Serif\"",
         "skin/fonts.json:1: Body: there is no font family 'Serif'\n"},
        {"skin/buttons.json", "button/b", "button/c",
         "skin/buttons.json:1: Blue: there is no texture 'button/c'\n"},
        {"skin/buttons.json", "middle", "right", "skin/buttons.json:1: Blue: has no idle middle part\n"},
        {"skin/components.json", "\"a::Base\", \"at", "\"a::Bas\", \"at",
         "skin/components.json:2: a::View: there is no base entry 'a::Bas'\n"},
        {"skin/components.json", "1,-2.5", "1", "skin/components.json:2: a::View: at: '1' is no Point\n"},
        {"skin/components.json", "Blue,90", "Red,90",
         "skin/components.json:2: a::View: style: there is no button skin 'Red'\n"},
        {"skin/components.json", "Body,12", "Head,12",
         "skin/components.json:2: a::View: style: there is no font style 'Head'\n"},
        {"textures.tsv", "COIN=coin", "COIN=con", "textures.tsv:2: COIN: no texture begins so\n"},
        {"textures.tsv", "button/{a,b}", "coin{,bag}",
         "skin/buttons.json:1: Blue: there is no texture 'button/a'\n"
         "skin/buttons.json:1: Blue: there is no texture 'button/b'\n"},
        {"config.tsv", "\tEN", "\tEN,DE", "config.tsv:2: DE: this language has no texts\n"},
        {"texts/EN.tsv", "hello", "hello\tHi\nhello", "texts/EN.tsv:2: hello: is there twice\n"},
        {"slots/s/textures.tsv", "page", "Symbol_x",
         "slots/s/elements.tsv:1: symbols: takes a stranger, Symbol_x\n"
         "slots/s/elements.tsv:2: page: there is no texture 'page'\n"
         "slots/s/elements.tsv:3: close: there is no texture 'page'\n"},
        {"slots/s/textures.tsv", "{1..2}", "{1,3}",
         "slots/s/elements.tsv:1: symbols: has a gap before Symbol_3\n"},
        {"slots/s/textures.tsv", "page", "{page,pag-2}",
         "slots/s/textures.tsv:2: pag-2: no row of elements.tsv uses it\n"},
        {"slots/s/sound-names.tsv", "2", "3",
         "slots/s/sound-names.tsv:1: WIN: finds 2 sounds 'win_' instead of 3\n"},
    };
    for (const auto& [file, from, to, finding] : cases) EXPECT_EQ(check(file, from, to), finding);
}

TEST_F(CheckTest, WantsEveryDrawingInTheEnd) {
    check();
    EXPECT_EQ(checkAssets(folder, true).size(), 8u);
}

TEST_F(CheckTest, FindsForeignTokensAndKeysOfOtherLanguages) {
    write("texts/DE.tsv", "hello\tHallo {nam}!\nbye\tServus\n");
    EXPECT_EQ(check(),
              "texts/DE.tsv:1: hello: the English text has no {nam}\n"
              "texts/DE.tsv:2: bye: is not among the English texts\n");
}

// The code may put a name together, as in "hel" + part.
TEST_F(CheckTest, ComparesNamesWithTheCode) {
    check();
    write("texts/EN.tsv", "hello\tHello!\ntip.a.title\tA\ntip.a.text\tB\nrow1\t1\nvipTitle\tVIP\nold\tOld\n");
    write("src/View.cpp",
          "gettext(\"hello\");\ngettext(\"good day\", tokens);\ngettext(\"hel\" + part);\n"
          "gettext(\"hall\" + part);\nshow(\"tip.a\", \"row\", \"vipTilte\");\n");
    write("sounds.tsv", "click\tcore\t.2\t-30\twood:A4\npopp\tcore\t.2\t-30\twood:A4\n");
    write("src/common/notes/SoundTypes.hpp", "\"click\"\n\"pop\"");
    write("slots/s/sound-names.tsv", "WIN\twin_\t2\nSPIN\twin_0\nSWPI\twin_1\n");
    write("slots/engine/Sounds.hpp", "\"SlotSoundNames::SPIN\" \"SlotSoundNames::STOP\"");
    write("slots/s/Game.cpp", "\"SlotSoundNames::SWIP\"\n\"SlotSoundNames::WIN\"");
    std::string findings;
    for (const std::string& line : checkNames(folder, folder)) findings += line + '\n';
    for (size_t at; (at = findings.find(folder.string() + '/')) != std::string::npos;)
        findings.erase(at, folder.string().size() + 1);
    EXPECT_EQ(
        findings,
        "src/View.cpp:2: good day: the English texts lack this key\n"
        "src/View.cpp:4: hall: the English texts lack this key\n"
        "texts/EN.tsv:5: vipTitle: nothing in the source code asks for this text, but src/View.cpp:5 has "
        "'vipTilte'\n"
        "texts/EN.tsv:6: old: nothing in the source code asks for this text\n"
        "sounds.tsv:2: popp: SoundTypes.hpp doesn't name this sound\n"
        "src/common/notes/SoundTypes.hpp:2: pop: no row of sounds.tsv has this name\n"
        "slots/s/Game.cpp:1: SlotSoundNames::SWIP: no row of sound-names.tsv has this name\n"
        "slots/s/sound-names.tsv:3: SWPI: neither the game nor the engine plays this, but "
        "slots/s/Game.cpp:1 has 'SlotSoundNames::SWIP'\n");
}

}  // namespace
}  // namespace assetc

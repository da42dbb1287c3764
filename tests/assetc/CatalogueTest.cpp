#include "assetc/Catalogue.hpp"

#include "Folder.hpp"

namespace assetc {
namespace {

class CatalogueTest : public FolderTest {
protected:
    Catalogue read(const std::string& lines, const std::string& layout = "phone") {
        return readCatalogue(write("textures.tsv", lines), layout);
    }
};

TEST_F(CatalogueTest, FillsBracesInStepWithTheOtherColumns) {
    const Catalogue catalogue = read(
        "list\ttiers\tred,bronze+\n"
        "core\tcard{S,L}_{tiers}\tboth\t$1{10,20}|$1{5,6}\t8|9\tcard\tfill=$2{rose,dust} text='$1 "
        "x'\tCARD_$1{SMALL,-} ANY=card[SIZE]\tcard $2\n"
        "core\tcoin{08..11}\tboth\t4\t4\tcoin\tturn=$t\t-\tcoin\n"
        "core\twall\ttablet\t4\t4\t-\n");
    ASSERT_EQ(catalogue.textures.size(), 8u);
    const Texture& texture = catalogue.textures[3];
    EXPECT_EQ(texture.name, "cardL_bronze+");
    EXPECT_EQ(texture.whole, (Size{20, 8}));
    EXPECT_EQ(texture.arguments, (Values{{"fill", "dust"}, {"text", "L x"}}));
    EXPECT_EQ(catalogue.textures[5].name, "coin09");
    EXPECT_EQ(catalogue.textures[5].arguments.at("turn").substr(0, 4), "0.25");
    EXPECT_EQ(catalogue.constants[0].name + "=" + catalogue.constants[0].value, "CARD_SMALL=cardS_red");
    EXPECT_EQ(catalogue.constants[1].value, "card[SIZE]");
    EXPECT_EQ(read("core\twall\ttablet\t4|6\t4\t-\n", "tablet").textures[0].whole, (Size{6, 4}));
}

TEST_F(CatalogueTest, CutsPartsOutOfOneDrawing) {
    const auto textures =
        read(
            "core\tpanel{Left,Middle}{001,002,003}\tboth\t$1{10,4}\t$2{10,4,12}\tpanel\tslice=$1$2\n"
            "core\tbar{Left,Middle,Right}\tboth\t$1{5,2,7}\t9\tbar\tslice=$1\n")
            .textures;
    const std::pair<size_t, Area> parts[] = {
        {0, {0, 0, {10, 10}}}, {2, {0, 14, {10, 12}}}, {4, {10, 10, {4, 4}}}, {8, {7, 0, {7, 9}}}};
    for (const auto& [index, part] : parts) EXPECT_EQ(textures[index].part, part) << textures[index].name;
    EXPECT_EQ(textures[0].whole, (Size{24, 26}));  // the right column is the left one, mirrored
    EXPECT_EQ(textures[6].whole, (Size{14, 9}));
}

TEST_F(CatalogueTest, RefusesWrongLines) {
    const std::pair<const char*, const char*> cases[] = {
        {"# note\ncore\ta{b\tboth\t1\t1\n", "textures.tsv:2: a{b: a brace is not closed"},
        {"core\ta{b}\tboth\t1\t1\n", "textures.tsv:1: a{b}: there is no list 'b'"},
        {"core\ta{b,c}\tboth\t$1{1,2,3}\t1\n",
         "textures.tsv:1: a{b,c}: '$1{1,2,3}' does not fit the alternatives of the name"},
        {"core\ta\tboth\t$1\t1\n", "textures.tsv:1: a: the name has no such group as in '$1'"},
        {"core\ta\tboth\t0\t1\n", "textures.tsv:1: a: '0' is no length"},
        {"core\ta\tboth\t1\t99999999999\n", "textures.tsv:1: a: '99999999999' is no length"},
        {"core\ta{1..x}\tboth\t1\t1\n", "textures.tsv:1: a{1..x}: '1..x' is no sequence"},
        {"core\ta\tphones\t1\t1\n", "textures.tsv:1: a: 'phones' is no layout"},
        {"core\ta\tboth\t1\t1\ncore\t{a,b}\tboth\t1\t1\n", "textures.tsv:2: a: is in the set twice"},
        {"core\ta{Left,Middle}\tboth\t2\t$1{1,2}\tx\tslice=$1\n",
         "textures.tsv:1: a{Left,Middle}: the sizes of the parts do not fit together"},
    };
    for (const auto& [lines, fault] : cases) EXPECT_EQ(faultOf([&] { read(lines); }), fault);
}

}  // namespace
}  // namespace assetc

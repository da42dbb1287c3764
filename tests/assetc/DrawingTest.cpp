#include "assetc/Drawing.hpp"

#include "assetc/Picture.hpp"
#include "Folder.hpp"

namespace assetc {
namespace {

const Style style{{{"gold", "#FFC500"}, {"gold-light", "#FFE07A"}}, {"Lato"}};

class DrawingTest : public FolderTest {
protected:
    std::string read(const std::string& content, Size size = {}, const Values& arguments = {}) {
        const auto file =
            write("drawing.svg", "<svg xmlns='http://www.w3.org/2000/svg'" + content + "</svg>");
        return readDrawing(file, size, arguments, style, {"textures.tsv", 7}).svg;
    }
};

TEST_F(DrawingTest, FillsParametersColoursAndConditions) {
    const std::string svg = read(
        " params=\"fill=gold text='TWO WORDS' edge=${width/10}\"><rect fill='@${fill}-light' "
        "width='${edge}'/>"
        "<g if='text'><text>${text}</text></g><circle if='${text == 1}'/>",
        {50, 20}, {{"fill", "gold"}});
    EXPECT_EQ(svg,
              "<svg xmlns=\"http://www.w3.org/2000/svg\" viewBox=\"0 0 50 20\" width=\"50\" height=\"20\">"
              "<rect fill=\"#FFE07A\" width=\"5\"/><g><text>TWO WORDS</text></g></svg>");
}

TEST_F(DrawingTest, IncludesOthersWithTheirOwnParameters) {
    write("coin.svg", "<svg params='fill=gold'><circle r='${width}' fill='@${fill}'/></svg>");
    const std::string svg =
        read("><include src='coin.svg' width='8' fill='gold-light'/><include src='coin.svg'/>", {50, 20});
    EXPECT_NE(svg.find("<circle r=\"8\" fill=\"#FFE07A\"/><circle r=\"50\" fill=\"#FFC500\"/>"),
              std::string::npos)
        << svg;
}

TEST_F(DrawingTest, AnIdBelongsToItsDrawing) {
    write("dot.svg",
          "<svg params='fill=gold'><linearGradient id='fill'><stop stop-color='@${fill}'/></linearGradient>"
          "<rect width='2' height='2' fill='url(#fill)'/></svg>");
    write("two.svg",
          "<svg xmlns='http://www.w3.org/2000/svg' width='6' height='2'><include src='dot.svg'/>"
          "<g transform='translate(2 0)'><include src='dot.svg' fill='gold-light'/></g>"
          "<rect id='fill' x='4' width='1' height='2'/><use href='#fill' x='1'/></svg>");
    const Picture picture = render(readDrawing(folder / "two.svg", {}, {}, style, {}));
    EXPECT_EQ(picture.at(1, 1), 0xFFFFC500);
    EXPECT_EQ(picture.at(3, 1), 0xFFFFE07A);
    EXPECT_EQ(picture.at(5, 1), 0xFF000000);
}

TEST_F(DrawingTest, NamesFileLineAndNameOfFaults) {
    write("circle.svg", "<svg><include src='circle.svg'/></svg>");
    const std::pair<const char*, const char*> cases[] = {
        {">\n<rect fill='@mud'/>", "drawing.svg:2: fill: the palette has no colour 'mud'"},
        {">\n\n<rect x='${a}'/>", "drawing.svg:3: x: there is no parameter 'a'"},
        {"><text font-family='Nowhere'>a</text>",
         "drawing.svg:1: font-family: the project has no font family 'Nowhere'"},
        {"><text style='font-family: Nowhere'>a</text>",
         "drawing.svg:1: style: the project has no font family 'Nowhere'"},
        {"><script>a</script>", "drawing.svg:1: script: is refused in drawings"},
        {"><image href='file:///etc/passwd'/>",
         "drawing.svg:1: href: only parts of the same drawing can be named"},
        {"><rect fill='url(http://a/b#c)'/>",
         "drawing.svg:1: fill: only parts of the same drawing can be named"},
        {">\n<rect fill='url(#laef)'/>",
         "drawing.svg:2: fill: neither this drawing nor one that it includes has the id 'laef'"},
        {"><g if='0' id='a'/>\n<use href='#a'/>",
         "drawing.svg:2: href: neither this drawing nor one that it includes has the id 'a'"},
        {"><rect onclick='a()'/>", "drawing.svg:1: onclick: scripts are refused in drawings"},
        {"><include src='gone.svg'/>", "drawing.svg:1: gone.svg: there is no such drawing"},
        {"><include src='circle.svg'/>", "circle.svg:1: circle.svg: is included in a circle"},
    };
    for (const auto& [content, fault] : cases) EXPECT_EQ(faultOf([&] { read(content, {9, 9}); }), fault);
    EXPECT_EQ(faultOf([&] {
                  read(">", {9, 9}, {{"fil", "gold"}});
              }),
              "textures.tsv:7: fil: is no parameter of drawing.svg");

    write("entity.svg", "<!DOCTYPE svg [<!ENTITY a 'b'>]><svg>&a;</svg>");
    EXPECT_NE(faultOf([&] { readDrawing(folder / "entity.svg", {9, 9}, {}, style, {}); }), "");
    write("broken.svg", "<svg>\n<rect></svg>");
    EXPECT_EQ(faultOf([&] {
                  readDrawing(folder / "broken.svg", {9, 9}, {}, style, {});
              }).substr(0, 13),
              "broken.svg:2:");
}

TEST_F(DrawingTest, FitsTheDrawingIntoThePicture) {
    const auto file = write("half.svg",
                            "<svg xmlns='http://www.w3.org/2000/svg' width='4' height='4'><rect width='2' "
                            "height='4' fill='@gold'/></svg>");
    const Picture picture = render(readDrawing(file, {8, 8}, {}, style, {}));
    EXPECT_EQ(picture.at(3, 7), 0xFFFFC500);
    EXPECT_EQ(picture.at(4, 0), 0u);
}

}  // namespace
}  // namespace assetc

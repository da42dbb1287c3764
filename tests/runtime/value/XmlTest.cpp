#include "runtime/value/Xml.hpp"

#include "kit/World.hpp"

using namespace rt;

namespace {

struct XmlTest : testing::Test {
    kit::World world;
};

}  // namespace

TEST_F(XmlTest, ReadsElementsTextsAndAttributes) {
    auto root = make<Xml>(R"(<?xml version="1.0"?>
        <s:Result xmlns:s="urn:x" id="7">
            <Win>1</Win> <s:Win s:kind="a&amp;b"> <![CDATA[<2>]]></s:Win> <Other/> own
        </s:Result>)")
                    ->root();
    EXPECT_EQ(root.name(), "Result");
    EXPECT_EQ(root.attribute("id"), "7");
    ASSERT_EQ(root.children("Win").size(), 2);
    EXPECT_EQ(root.children().size(), 3);
    EXPECT_EQ(root.child("Win").text(), "1");
    EXPECT_EQ(root.children("Win")[1].text(), "<2>");
    EXPECT_EQ(root.children("Win")[1].attribute("kind"), "a&b");
    EXPECT_FALSE(root.child("Loss"));
    EXPECT_EQ(root.child("Loss").child("Deep").text() + root.attribute("none"), "");
}

TEST_F(XmlTest, ChangesAreSeenByAllWhoHoldTheDocument) {
    Ref<Xml> xml = make<Xml>("<a>\n  <b>old<c/></b>\n</a>");
    Ref<Xml> other = make<Xml>("<x y='1'><z/></x>");
    Xml::Node b = xml->root().child("b");
    b.setText("<new>");
    b.setAttribute("n", "1");
    b.setAttribute("n", "2");
    b.append("d").setText("5");
    xml->root().append(other->root());
    EXPECT_EQ(xml->write(), R"(<a><b n="2">&lt;new&gt;<c/><d>5</d></b><x y="1"><z/></x></a>)");
}

TEST_F(XmlTest, RefusesWhatIsNoSingleDocument) {
    for (std::string text :
         {"", "  ", "text", "<a>", "<a></b>", "<a/><b/>", "<a/>text", "text<a/>", "<a", "<!-- a -->"})
        EXPECT_THROW(make<Xml>(text), Error) << text;
}

TEST_F(XmlTest, ReadsTheEncodingThatItNames) {
    for (const char* text : {"<a>caf\u00e9</a>", "<?xml version='1.0' encoding='UTF-8'?><a>caf\u00e9</a>",
                             "<?xml version='1.0' encoding='ISO-8859-1'?><a>caf\xe9</a>",
                             "<?xml version='1.0' encoding='windows-1252'?><a>caf\xe9</a>"})
        EXPECT_EQ(make<Xml>(text)->root().text(), "caf\u00e9") << text;
    EXPECT_THROW(make<Xml>("<?xml version='1.0' encoding='ISO-8859-99'?><a/>"), Error);
}

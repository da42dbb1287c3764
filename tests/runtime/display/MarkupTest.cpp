/*
 * Runs parseMarkup over a table of inputs and compares the resulting runs with an expected string.
 * readable flattens the runs into that string and names only what differs from the plain style
 * that is handed to both calls. A new case therefore needs just one more row.
 */
#include "runtime/display/Markup.hpp"

#include <gtest/gtest.h>

using namespace rt;

namespace {

// Writes each run as "text" or "text{changes}".
std::string readable(const std::vector<TextRun>& runs, const TextStyle& plain) {
    std::string result;
    for (auto& [text, style] : runs) {
        std::string changes;
        // These three are not compared with plain, so a plain style that was itself bold would
        // mark its unchanged runs too.
        if (style.bold) changes += "b";
        if (style.italic) changes += "i";
        if (style.underline) changes += "u";
        if (style.family != plain.family) changes += " " + style.family;
        if (style.size != plain.size) changes += " " + std::to_string(int(style.size));
        // Colours appear in decimal, so #0000ff becomes 255.
        if (style.colour != plain.colour) changes += " " + std::to_string(style.colour);
        // Neighbouring runs without changes join without a mark, so the string does not tell how
        // many there were.
        result += changes.empty() ? text : text + "{" + changes + "}";
    }
    return result;
}

}  // namespace

TEST(Markup, BecomesStyledRuns) {
    struct Case {
        const char *markup, *runs;
    } cases[] = {
        {"", ""},
        {"plain", "plain"},
        {"a<b>b<i>c</i></b>d", "ab{b}c{bi}d"},
        {"<b>a<u>b</b>c</u>d", "a{b}b{bu}cd"},  // tags that are open inside end, too
        {"<FONT face='Lato' size=\"20\"\ncolor=#0000ff>a</FONT>b", "a{ Lato 20 255}b"},
        {"<font size='-1' color='red' face=>a", "a"},
        {"one<br/>two<br>three", "one\ntwo\nthree"},
        {"<p>one</p>\n<p>two</p>three<p>", "one\n\ntwo\n\nthree"},
        {"<a href='x'>link</a><img src='y'/>", "link"},
        {"&lt;b&gt; &amp;&quot;&apos;&#65;&#x20AC;&nbsp;.", "<b> &\"'A€\u00A0."},
        {"AT&T; &unknown; &#xFFFFFFFF; & 1 < 2 <b", "AT&T; &unknown; \uFFFD & 1 < 2 <b"},
    };
    TextStyle plain{"Verdana", 12, 0xFF0000};
    for (auto& [markup, runs] : cases) EXPECT_EQ(readable(parseMarkup(markup, plain), plain), runs) << markup;
}

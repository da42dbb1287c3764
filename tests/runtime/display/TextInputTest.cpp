/*
 * Types, taps and presses keys in two text fields and checks text, caret and focus. The events are
 * dispatched on the signals of an offscreen window, so they travel through the window and the
 * stage as real input would. The caret is not read directly: where the next letters land shows its
 * place. The first field has the focus from the start, so type reaches it without a tap.
 */
#include "runtime/display/TextInput.hpp"

#include <gtest/gtest.h>

#include "desktop/DesktopWindow.hpp"
#include "kit/World.hpp"
#include "runtime/display/Stage.hpp"
#include "runtime/file/File.hpp"

using namespace rt;

namespace {

// Puts the Lato outlines under the name Verdana, so the widths that the taps rely on come from a
// known file.
struct Lato : Fonts {
    Lato() { add("Verdana", Font::ofOutlines(*file::read(Path(LATO_FOLDER "/Lato-Regular.ttf")))); }
};

// Two fields, the first of which has the focus.
struct TextInputTest : testing::Test {
    TextInputTest() {
        stage->start();
        for (auto& field : {input, other}) stage->root().add(*field);
        other->setY(100);
        // Comes after the fields have joined the stage.
        input->focus();
    }
    // Closes the stage while the fonts, the window and the fields still exist.
    ~TextInputTest() override { stage->close(); }

    // Types a text in which some characters stand for keys.
    void type(std::string_view text) {
        static const std::map<char, Key> KEYS{{'<', Key::left}, {'>', Key::right},     {'^', Key::home},
                                              {'$', Key::end},  {'-', Key::backspace}, {'+', Key::erase}};
        while (!text.empty()) {
            auto key = KEYS.find(text[0]);
            // Sends everything up to the next key character as one text, as a paste would. The
            // characters listed here must match those in KEYS: one that is only in KEYS would be
            // sent inside a text, and one that is only here would give a length of 0 and an
            // endless loop.
            std::size_t length = key != KEYS.end() ? 1 : std::min(text.find_first_of("<>^$-+"), text.size());
            if (key != KEYS.end())
                window->sigKey.dispatch(key->second);
            else
                window->sigText.dispatch(std::string(text.substr(0, length)));
            text.remove_prefix(length);
        }
    }
    void tap(Point place) {
        window->sigPointer.dispatch({0, Pointer::Phase::down, place});
        world.run(100_ms);
        window->sigPointer.dispatch({0, Pointer::Phase::up, place});
        world.run(100_ms);
    }

    kit::World world;
    Lato fonts;
    Ref<DesktopWindow> window =
        make<DesktopWindow>(DesktopWindow::Look{.size = {400, 300}, .offscreen = true});
    Ref<Stage> stage = make<Stage>(*window);
    Ref<TextInput> input = make<TextInput>(Size{200, 40}), other = make<TextInput>(Size{200, 40});
    std::string heard;
};

}  // namespace

TEST_F(TextInputTest, Edits) {
    struct Case {
        const char *typed, *text;
    } cases[] = {
        {"ab<c", "acb"},
        {"abc<<-", "bc"},
        {"abc^+$d", "bcd"},
        {"a\u20ACb<-", "ab"},       // whole characters
        {"\u20AC\u00E9<<+>-", ""},  //
        {"-+<>a", "a"},             // nothing to delete, nowhere to go
        {"one\ntwo\t", "onetwo"},   // pasted lines become one
    };
    // In "abc^+$d", home and erase remove the a, then end and d give "bcd". The euro sign takes
    // three bytes in UTF-8, and a single key has to move across or delete all of them.
    for (auto [typed, text] : cases) {
        input->setText("");
        type(typed);
        EXPECT_EQ(input->text(), text) << typed;
    }
}

TEST_F(TextInputTest, AListenerMayRewriteTheText) {
    // Setting a different text sends the signal again, from within this listener, and setting the
    // same text does not. That ends the recursion: "ac db" is followed by one more call with
    // "acdb".
    input->sigChanged.add(input.get(), [&] {
        heard += input->text() + "|";
        std::string text = input->text();
        std::erase(text, ' ');
        input->setText(text);
    });
    type("ab<");
    type("c d");
    // The caret has to stay before the b. In "ac db" it stood at index 4, which in "acdb" would be
    // behind the b and give "acdbe".
    type("e");
    EXPECT_EQ(input->text(), "acdeb");
    EXPECT_EQ(heard, "ab|ac db|acdb|acdeb|");
}

TEST_F(TextInputTest, TheFocusFollowsTapsAndTheReturnKey) {
    for (auto& [field, name] : {std::pair(input, "1"), std::pair(other, "2")}) {
        // The listeners outlive this step of the loop, so each keeps its own copy of the name.
        auto note = [this, name = std::string(name)](const char* what) {
            return [this, what, name] { heard += name + what + " "; };
        };
        field->sigFocusIn.add(field.get(), note("in"));
        field->sigFocusOut.add(field.get(), note("out"));
        field->sigKeyboardOpened.add(field.get(), note("open"));
        field->sigKeyboardClosed.add(field.get(), note("closed"));
        field->sigNext.add(field.get(), note("next"));
    }
    // The first field already has the focus, so it hears "open" but no "in".
    window->setKeyboardRect({0, 200, 400, 100});
    tap({50, 120});
    EXPECT_TRUE(other->isFocused());
    other->setReturnKey(ReturnKey::next);
    window->sigKey.dispatch(Key::enter);
    // This place lies outside both fields and takes the focus away.
    tap({390, 290});
    input->focus();
    // This field has no next key, so return only makes it give up the focus and sends no "next".
    window->sigKey.dispatch(Key::enter);
    EXPECT_EQ(heard, "1open 1out 1closed 2in 2open 2next 2out 2closed 1in 1open 1out 1closed ");
}

TEST_F(TextInputTest, ATapPlacesTheCaret) {
    type("il");
    // Taps behind the text, at its start and behind its first letter. The text grows from "il" to
    // "ilc", "ailc" and "abilc".
    tap({199, 20});
    type("c");
    tap({0, 20});
    type("a");
    tap({7, 20});  // behind the first letter
    type("b");
    EXPECT_EQ(input->text(), "abilc");
}

/*
 * Turns tables into XML for translations and streams and into JSON for slots. Each maker takes its
 * rows from readTable, which faults on a wrong number of cells, passes the texts but not the keys
 * through withBreaks, and returns the whole document as one string. Only the slot texts have names
 * filled in; in the other tables a < is plain text.
 */
#include "Texts.hpp"

#include "Xml.hpp"

#include "Json.hpp"
#include "Table.hpp"

namespace assetc {
namespace {

// A row comes from a single line and can't hold a real line break, so the table spells it as a
// backslash and an n.
std::string withBreaks(const std::string& text) {
    std::string result;
    size_t position = 0;
    for (size_t at; (at = text.find("\\n", position)) != std::string::npos; position = at + 2) {
        result += text.substr(position, at - position) + '\n';
    }
    return result + text.substr(position);
}

// CDATA keeps characters such as & and < as they are written, without escapes.
void addText(pugi::xml_node parent, const std::string& text) {
    parent.append_child(pugi::node_cdata).set_value(withBreaks(text).c_str());
}

}  // namespace

std::string makeTranslations(const std::filesystem::path& table) {
    pugi::xml_document document;
    auto list = document.append_child("translations").append_child("localisedText");
    for (const Row& row : readTable(table, 2)) {
        auto entry = list.append_child("ref");
        entry.append_attribute("id") = row.cells[0].c_str();
        addText(entry, row.cells[1]);
    }
    return toText(document);
}

std::string makeStreams(const std::filesystem::path& table) {
    pugi::xml_document document;
    auto list = document.append_child("streams");
    for (const Row& row : readTable(table, 5)) {
        auto stream = list.append_child("stream");
        stream.append_attribute("id") = row.cells[0].c_str();
        addText(stream.append_child("name"), row.cells[1]);
        addText(stream.append_child("caption"), row.cells[2]);
        addText(stream.append_child("description"), row.cells[3]);
        addText(stream.append_child("action_link"), row.cells[4]);
    }
    return toText(document);
}

std::string makeSlotTexts(const std::filesystem::path& table, const Values& words) {
    Json texts = Json::object();
    // A key that comes twice keeps its last text, whereas the XML makers write an entry for each
    // row.
    for (const Row& row : readTable(table, 2, words)) texts[row.cells[0]] = withBreaks(row.cells[1]);
    return texts.dump(1);
}

}  // namespace assetc

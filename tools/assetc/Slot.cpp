#include "Slot.hpp"

#include <algorithm>
#include <map>
#include <set>

#include "Xml.hpp"

namespace assetc {
namespace {

// The pages of the paytable and the debug tools. Few players look at them, so they are loaded only when shown.
bool isRarelyShown(const std::string& set) {
    return set.starts_with("all_page_") || set == "spin_forcer";
}

// A text "a/b" means a on phones and b on tablets; "-" means nothing.
std::string valueFor(const std::string& text, const std::string& layout) {
    const auto values = split(text, '/');
    const std::string& value = layout == layouts[0] ? values.front() : values.back();
    return value == "-" ? "" : value;
}

void addElement(pugi::xml_node list, const std::string& component, const std::string& kind,
                const std::string& property, const std::string& value) {
    auto element = list.append_child("skinElement");
    element.append_attribute("componentType") = component.c_str();
    element.append_attribute("skinPropertyName") = property.c_str();
    element.append_attribute("isButton") = kind == "button";
    element.append_attribute("isPrefix") = kind == "list";
    if (kind != "group") {
        element.text() = value.c_str();
        return;
    }
    for (const auto& [index, prefix] : readPairs(value)) {
        auto member = element.append_child("skinElement");
        member.append_attribute("isPrefix") = true;
        member.append_attribute("indexInGroup") = index.c_str();
        member.text() = prefix.c_str();
    }
}

void addElements(pugi::xml_node list, const Slot& slot, const std::string& layout) {
    const std::set<std::string> kinds{"texture", "list", "button", "group"};
    for (const Row& row : slot.elements(layout)) {
        if (!kinds.contains(row.cells[1]))
            throw Fault(row.place, row.cells[2], "is of no kind '" + row.cells[1] + "'");
        const std::string value = valueFor(row.cells[3], layout);
        if (!value.empty()) addElement(list, row.cells[0], row.cells[1], row.cells[2], value);
    }
}

void addAtlases(pugi::xml_node bitmaps, pugi::xml_node xmls, const Slot& slot, const std::string& layout) {
    std::map<std::string, std::string> atlases;  // the sets of the catalogue by the names of their atlases
    for (const Texture& texture : slot.textures(layout)) atlases[atlasOf(texture, layout)] = texture.set;
    std::map<std::string, std::string> formats;
    for (const Row& row : slot.formats()) formats[row.cells[0]] = row.cells[1];
    for (const auto& [atlas, set] : atlases) {
        auto bitmap = bitmaps.append_child("bitmap");
        bitmap.append_attribute("atlas") = atlas.c_str();
        bitmap.append_attribute("extension") = "png";
        bitmap.append_attribute("encodingType") = "png";
        if (formats.contains(set)) bitmap.append_attribute("textureFormat") = formats[set].c_str();
        if (isRarelyShown(set)) bitmap.append_attribute("comesWhenShown") = true;
        bitmap.text() = ("AtlasTexture_" + atlas).c_str();
        auto xml = xmls.append_child("xml");
        xml.append_attribute("atlas") = atlas.c_str();
        xml.text() = ("AtlasXml_" + atlas).c_str();
    }
}

void addSounds(pugi::xml_node list, const Slot& slot) {
    for (const Row& row : slot.soundNames()) {
        const bool isGroup = !row.cells[2].empty();
        auto sound = list.append_child("sound");
        sound.append_attribute("soundName") = ("SlotSoundNames::" + row.cells[0]).c_str();
        sound.append_attribute("isPrefix") = isGroup;
        sound.append_attribute("numberSounds") = isGroup ? row.cells[2].c_str() : "1";
        sound.text() = ("Sound_" + row.cells[1]).c_str();
    }
}

std::vector<Row> readIfThere(const std::filesystem::path& table, Columns columns, const Values& words = {}) {
    return std::filesystem::exists(table) ? readTable(table, columns, words) : std::vector<Row>();
}

std::filesystem::path engineOf(const Slot& slot) {
    return slot.folder.parent_path() / "engine";
}

void addMachines(const std::filesystem::path& folder, std::map<std::string, Slot>& slots) {
    constexpr size_t mostColumns = 20;
    const auto table = folder / "machines.tsv";
    std::vector<std::string> names = readTable(table, {1, mostColumns}).at(0).cells;
    std::erase(names, "");
    const auto rows = readTable(table, names.size());
    for (size_t i = 1; i < rows.size(); ++i) {
        Slot slot{rows[i].cells[0], folder};
        for (size_t column = 0; column < names.size(); ++column)
            slot.words[names[column]] = rows[i].cells[column];
        slots.try_emplace(slot.id, slot);
    }
}

}  // namespace

// ---- A slot's tables and the engine's

std::vector<Row> Slot::rows(const char* table, Columns columns, const std::vector<size_t>& key) const {
    std::vector<Row> rows = readIfThere(folder / table, columns, words);
    for (Row& row : readIfThere(engineOf(*this) / table, columns)) {
        const bool isReplaced = std::any_of(rows.begin(), rows.end(), [&](const Row& own) {
            return std::all_of(key.begin(), key.end(),
                               [&](size_t cell) { return own.cells[cell] == row.cells[cell]; });
        });
        if (!isReplaced) rows.push_back(std::move(row));
    }
    return rows;
}

bool Slot::owns(const Place& place) const {
    return std::filesystem::path(place.file).parent_path() == folder;
}

std::vector<Texture> Slot::textures(const std::string& layout) const {
    std::vector<Texture> textures = readCatalogue(folder / "textures.tsv", layout, words).textures;
    std::set<std::string> own;
    for (const Texture& texture : textures) own.insert(texture.name);
    for (Texture& texture : readCatalogue(engineOf(*this) / "textures.tsv", layout).textures)
        if (!own.contains(texture.name)) textures.push_back(std::move(texture));
    return textures;
}

std::vector<Texture> Slot::hosted() const {
    const auto table = folder / "hosted.tsv";
    return std::filesystem::exists(table) ? readCatalogue(table, layouts[0], words).textures
                                          : std::vector<Texture>();
}

std::vector<Row> Slot::elements(const std::string& layout) const {
    std::set<std::string> names;
    for (const Texture& texture : textures(layout)) names.insert(texture.name);
    const auto isThere = [&](const SkinTexture& texture) {
        const auto found = names.lower_bound(texture.name);
        return found != names.end() &&
               (texture.isPrefix ? found->starts_with(texture.name) : *found == texture.name);
    };
    std::vector<Row> elements = rows("elements.tsv", 4, {0, 2});
    std::erase_if(elements, [&](const Row& row) {
        const auto textures = texturesOf(row, layout);
        return !owns(row.place) && !std::all_of(textures.begin(), textures.end(), isThere);
    });
    return elements;
}

std::vector<Sound> Slot::sounds() const {
    std::vector<Sound> sounds;
    for (const auto& book : {folder, engineOf(*this)}) {
        if (!std::filesystem::exists(book / "sounds.tsv")) continue;
        for (Sound& sound : readSounds(book / "sounds.tsv").sounds) {
            const bool isReplaced = std::any_of(sounds.begin(), sounds.end(),
                                                [&](const Sound& own) { return own.id == sound.id; });
            if (!isReplaced) sounds.push_back(std::move(sound));
        }
    }
    return sounds;
}

// ---- All slots

std::vector<Slot> readSlots(const std::filesystem::path& assets) {
    std::map<std::string, Slot> slots;
    std::vector<std::filesystem::path> shared;
    for (const auto& entry : std::filesystem::directory_iterator(assets / "slots")) {
        const std::string id = entry.path().filename();
        if (id == "engine") continue;
        if (std::filesystem::exists(entry.path() / "machines.tsv"))
            shared.push_back(entry.path());
        else
            slots[id] = {id, entry.path()};
    }
    for (const auto& folder : shared) addMachines(folder, slots);
    std::vector<Slot> list;
    for (const auto& [id, slot] : slots) list.push_back(slot);
    return list;
}

std::string atlasOf(const Texture& texture, const std::string& layout) {
    const std::string own = "layout_";
    return texture.set.starts_with(own) ? layout + "_" + texture.set.substr(own.size()) : texture.set;
}

std::vector<SkinTexture> texturesOf(const Row& element, const std::string& layout) {
    const std::string value = valueFor(element.cells[3], layout);
    std::vector<SkinTexture> textures;
    if (value.empty()) return textures;
    if (element.cells[1] == "group") {
        for (const auto& [index, prefix] : readPairs(value)) textures.push_back({prefix, true});
    } else {
        for (const std::string& name : split(value, '|')) {
            if (!name.empty()) textures.push_back({name, element.cells[1] == "list"});
        }
    }
    return textures;
}

std::string makeManifest(const Slot& slot, const std::string& layout, const std::string& version) {
    pugi::xml_document document;
    auto root = document.append_child("assets");
    root.append_attribute("gameSkin") = slot.id.c_str();
    root.append_attribute("assetVersion") = version.c_str();
    for (const auto& [name, value] :
         {std::pair{"platform", "android"}, {"quality", "HD"}, {"renderType", "gpu"}}) {
        root.append_attribute(name) = value;
    }
    addElements(root.append_child("skinElements"), slot, layout);
    auto bitmaps = root.append_child("bitmaps");
    addAtlases(bitmaps, root.append_child("xmls"), slot, layout);
    auto backgrounds = root.append_child("backgrounds");
    for (const Texture& texture : slot.textures(layout)) {
        if (texture.set != "backgrounds") continue;
        auto background = backgrounds.append_child("background");
        background.append_attribute("atlas") = "backgrounds";
        background.text() = texture.name.c_str();
    }
    addSounds(root.append_child("sounds"), slot);
    auto fonts = root.append_child("fonts");
    for (const Row& row : slot.fonts()) {
        if (row.cells[0].empty()) continue;
        auto font = fonts.append_child("font");
        font.append_attribute("fontFamily") = row.cells[0].c_str();
        font.text() = ("Font_" + row.cells[1]).c_str();
    }
    return toText(document);
}

std::string makeSlotCopy(const Slot& slot) {
    pugi::xml_document document;
    auto root = document.append_child("copy");
    for (const Row& row : slot.copy()) {
        const std::string name = "language_" + row.cells[0];
        auto language = root.child(name.c_str());
        if (!language) language = root.append_child(name.c_str());
        auto text = language.append_child("ref");
        text.append_attribute("id") = ("SlotsGameCopyKeys::" + row.cells[1]).c_str();
        text.append_child(pugi::node_cdata).set_value(row.cells[2].c_str());
    }
    return toText(document);
}

}  // namespace assetc

#include "Slot.hpp"

#include <set>

#include "Json.hpp"
#include "Table.hpp"
#include "Xml.hpp"

namespace assetc {
namespace {

// "phone/tablet" differs between the layouts; "-" stands for nothing.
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

void addElements(pugi::xml_node list, const std::filesystem::path& slot, const std::string& layout) {
    const std::set<std::string> kinds{"texture", "list", "button", "group"};
    for (const Row& row : readTable(slot / "elements.tsv", 4)) {
        if (!kinds.contains(row.cells[1]))
            throw Fault(row.place, row.cells[2], "is of no kind '" + row.cells[1] + "'");
        const std::string value = valueFor(row.cells[3], layout);
        if (!value.empty()) addElement(list, row.cells[0], row.cells[1], row.cells[2], value);
    }
}

void addAtlases(pugi::xml_node bitmaps, pugi::xml_node xmls, const std::filesystem::path& slot,
                const std::string& layout, const Json& formats) {
    std::map<std::string, std::string> atlases;  // and what they are called in the catalogue
    for (const Texture& texture : readCatalogue(slot / "textures.tsv", layout).textures)
        atlases[atlasOf(texture, layout)] = texture.set;
    for (const auto& [atlas, set] : atlases) {
        // The engine knows the control bar's atlas by one name on both layouts.
        const std::string id = atlas.ends_with("control_bar_assets") ? "controlbar_assets" : atlas;
        auto bitmap = bitmaps.append_child("bitmap");
        bitmap.append_attribute("atlas") = id.c_str();
        bitmap.append_attribute("extension") = "png";
        bitmap.append_attribute("encodingType") = "png";
        if (formats.contains(set))
            bitmap.append_attribute("textureFormat") = formats[set].get<std::string>().c_str();
        bitmap.text() = ("AtlasTexture_" + atlas).c_str();
        auto xml = xmls.append_child("xml");
        xml.append_attribute("atlas") = id.c_str();
        xml.text() = ("AtlasXml_" + atlas).c_str();
    }
}

void addSounds(pugi::xml_node list, const std::filesystem::path& slot) {
    for (const Row& row : readTable(slot / "sound-names.tsv", 3)) {
        const bool isGroup = !row.cells[2].empty();
        auto sound = list.append_child("sound");
        sound.append_attribute("soundName") = ("SlotSoundNames::" + row.cells[0]).c_str();
        sound.append_attribute("isPrefix") = isGroup;
        sound.append_attribute("numberSounds") = isGroup ? row.cells[2].c_str() : "1";
        sound.text() = ("Sound_" + row.cells[1]).c_str();
    }
}

}  // namespace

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

std::string makeManifest(const std::filesystem::path& slot, const std::string& layout) {
    const Json details = readJson(slot / "slot.json");
    pugi::xml_document document;
    auto root = document.append_child("assets");
    root.append_attribute("gameSkin") = details.at("id").get<std::string>().c_str();
    root.append_attribute("assetVersion") = details.at("assetVersion").get<std::string>().c_str();
    for (const auto& [name, value] :
         {std::pair{"platform", "android"}, {"quality", "HD"}, {"renderType", "gpu"}}) {
        root.append_attribute(name) = value;
    }
    addElements(root.append_child("skinElements"), slot, layout);
    auto bitmaps = root.append_child("bitmaps");
    addAtlases(bitmaps, root.append_child("xmls"), slot, layout,
               details.value("textureFormats", Json::object()));
    auto backgrounds = root.append_child("backgrounds");
    for (const Texture& texture : readCatalogue(slot / "textures.tsv", layout).textures) {
        if (texture.set != "backgrounds") continue;
        auto background = backgrounds.append_child("background");
        background.append_attribute("atlas") = "backgrounds";
        background.text() = texture.name.c_str();
    }
    addSounds(root.append_child("sounds"), slot);
    auto fonts = root.append_child("fonts");
    for (const Row& row : readTable(slot / "fonts.tsv", 3)) {
        if (row.cells[0].empty()) continue;
        auto font = fonts.append_child("font");
        font.append_attribute("fontFamily") = row.cells[0].c_str();
        font.text() = ("Font_" + row.cells[1]).c_str();
    }
    return toText(document);
}

std::string makeSlotCopy(const std::filesystem::path& slot) {
    pugi::xml_document document;
    auto root = document.append_child("copy");
    for (const Row& row : readTable(slot / "copy.tsv", 3)) {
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

#include "shell/skin/SkinMap.hpp"

namespace kelo {

using namespace rt;

namespace {

[[noreturn]] void fail(const std::string& text, const std::string& place) {
    rt::fail(0, text + " (" + place + ")");
}

Value find(Value data, std::string_view path) {  // a path such as "colours.vip"
    while (true) {
        std::size_t dot = path.find('.');
        data = data[path.substr(0, dot)];
        if (dot == path.npos) return data;
        path.remove_prefix(dot + 1);
    }
}

Value required(const Value& data, std::string_view path, const std::string& place) {
    Value value = find(data, path);
    if (value.isNone()) fail("Skin requires property '" + std::string(path) + "'", place);
    return value;
}

ButtonSkins::Ids idsOf(const Value& part, const std::string& place) {
    return {required(part, "idle", place).printed(), part["over"].toText(), part["down"].toText(),
            part["disabled"].toText(), part["selected"].toText()};
}

}  // namespace

void SkinMap::setSkinData(const Value& skin) {
    constexpr auto FILE = "skin.json";
    if (!skin["ID"].truthy()) fail("Skin requires id property 'ID'", FILE);
    required(skin, "properties", FILE);
    s_skin = skin;
    s_id = skin["ID"].printed();
    currentBrand = fromValue<SkinType>(s_id).value_or(SkinType::NOX);
}

Value SkinMap::getValue(std::string_view path) {
    Value value = find(s_skin["properties"], path);
    if (value.isNone())
        fail("The property '" + std::string(path) + "' does not exist in the SkinMap", "skin.json");
    return value;
}

FontStyle SkinMap::getFontStyle(std::string_view name) {
    Value definition = s_fonts[name];
    if (!definition.truthy())
        fail("No font style exists with the name '" + std::string(name) + "'", "fonts.json");
    return fontStyleOf(definition, "fonts.json, " + std::string(name));
}

FontStyle SkinMap::getSpecificOverlayFontProperties(std::string_view overlay, std::string_view key) {
    constexpr auto FILE = "skin.json";
    Value fonts = required(required(s_skin, "properties.overlays", FILE), "fonts", FILE);
    return fontStyleOf(required(fonts, overlay, FILE)[key],
                       "skin.json, " + std::string(overlay) + ", " + std::string(key));
}

ButtonSkins SkinMap::getButtonSkin(std::string_view name) {
    const std::string place = "buttons.json, " + std::string(name);
    Value skin = required(s_buttons, name, "buttons.json"), right = skin["right"];
    return {.leftSkinIDs = idsOf(required(skin, "left", place), place + ", left"),
            .centreSkinIDs = idsOf(required(skin, "middle", place), place + ", middle"),
            .rightSkinIDs = right.isNone() ? ButtonSkins::Ids() : idsOf(right, place + ", right"),
            .flipLeftToRight = right.isNone(),
            .outline = skin["outline"].isNone() ? std::nullopt : std::optional(skin["outline"].toUint())};
}

}  // namespace kelo

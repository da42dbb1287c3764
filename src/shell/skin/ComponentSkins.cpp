#include "shell/skin/ComponentSkins.hpp"

#include <algorithm>
#include <set>
#include <span>
#include <unordered_map>

#include "common/utils/Text.hpp"
#include "runtime/value/Number.hpp"
#include "shell/skin/Skinnable.hpp"

namespace kelo {

using namespace rt;

namespace {

constexpr std::string_view BASE = "_b";

using Parts = std::vector<std::string>;

double orFail(double number, const std::string& text) {
    if (std::isnan(number)) fail(0, "'" + text + "' is no number");
    return number;
}

double readNumber(const std::string& text) {
    return orFail(toNumber(text), text);
}

double readWhole(const std::string& text) {  // also reads "12 points"
    return orFail(leadingInt(text), text);
}

Parts split(std::string_view text, std::size_t least, std::size_t most, std::string_view expected) {
    Parts parts = StringTools::split(text, ',');
    if (parts.size() < least || parts.size() > most)
        fail(0, "Unexpected format for " + std::string(expected) + " Actual: '" + std::string(text) + "'");
    return parts;
}

// The first part names a style of the skin. The others replace its size, colour and alignment where they are given.
FontStyle fontStyleFrom(std::span<const std::string> parts) {
    auto part = [&](std::size_t index) { return index < parts.size() ? parts[index] : std::string(); };
    FontStyle style = SkinMap::getFontStyle(parts[0]);
    if (double size = part(1).empty() ? 0 : readWhole(part(1)); size > 0) style.size = size;
    if (!part(2).empty()) {
        style.colour = wrapped(readNumber(part(2)));
        style.metal = {};
    }
    if (!part(3).empty()) style.align = alignOf(part(3));
    return style;
}

FontStyle readFontStyle(std::string_view text) {
    return fontStyleFrom(split(text, 1, 4, "font. Expected: 'FontStyle,12,0xFFFFFF,left'"));
}

ButtonStyle readButtonStyle(std::string_view text) {
    Parts parts = split(text, 1, 6, "ButtonStyle. Expected: 'ButtonSkinId,150,FontStyle,12,0xFFFFFF,left'");
    ButtonStyle style{.skins = SkinMap::getButtonSkin(parts[0]), .font = {}};
    if (parts.size() > 1) style.totalWidth = wrapped(readWhole(parts[1]));
    if (parts.size() > 2) style.font = fontStyleFrom(std::span(parts).subspan(2));
    return style;
}

Point readPoint(std::string_view text) {
    Parts parts = split(text, 2, 2, "point. Expected: 'x,y'");
    return {readNumber(parts[0]), readNumber(parts[1])};
}

Rect readRectangle(std::string_view text) {
    Parts parts = split(text, 4, 4, "rectangle. Expected: 'x,y,width,height'");
    return {readNumber(parts[0]), readNumber(parts[1]), readNumber(parts[2]), readNumber(parts[3])};
}

using Reader = SkinValue (*)(const Value& value);
constexpr std::pair<std::string_view, Reader> READERS[] = {
    {"int", [](const Value& value) -> SkinValue { return readWhole(value.printed()); }},
    {"uint", [](const Value& value) -> SkinValue { return readNumber(value.printed()); }},
    {"Number", [](const Value& value) -> SkinValue { return readNumber(value.printed()); }},
    {"String", [](const Value& value) -> SkinValue { return value.printed(); }},
    {"Boolean", [](const Value& value) -> SkinValue { return looseEquals(value, true); }},
    {"Point", [](const Value& value) -> SkinValue { return readPoint(value.printed()); }},
    {"Rectangle", [](const Value& value) -> SkinValue { return readRectangle(value.printed()); }},
    {"FontStyle", [](const Value& value) -> SkinValue { return readFontStyle(value.printed()); }},
    {"ButtonSkins", [](const Value& value) -> SkinValue { return SkinMap::getButtonSkin(value.printed()); }},
    {"ButtonStyle", [](const Value& value) -> SkinValue { return readButtonStyle(value.printed()); }},
};

template <class T>
constexpr bool isWhole = std::is_same_v<T, int> || std::is_same_v<T, std::uint32_t>;

struct Assign {  // returns false if the field has another type
    template <class T, class V>
    bool operator()(T* field, const V& value) const {
        if constexpr (std::is_same_v<T, V>) {
            if (field) *field = value;
            return true;
        } else if constexpr (isWhole<T> && std::is_same_v<V, double>) {
            if (field) *field = T(wrapped(value));
            return true;
        }
        return false;
    }
};

void setField(const SkinnableClass& type, std::string_view name, const Value& property, Skinned* target) {
    auto field = std::ranges::find(type.fields, name, &SkinField::name);
    if (field == type.fields.end()) fail(0, "There is no such field");
    if (!std::visit(Assign(), field->in(target), ComponentSkinMap::parseProperty(property)))
        fail(0, "The field cannot hold a " + property["_t"].printed());
}

// Fills the target's fields, or only checks the file when there is no target. Returns the names of the fields that
// have a value, and the keys of the entries that were read.
std::set<std::string_view> apply(const SkinnableClass& type, Skinned* target) {
    std::set<std::string_view> done;
    for (std::string_view key = type.key; !key.empty() && done.insert(key).second;) {
        Value skin = ComponentSkinMap::getComponentSkin(key);
        for (const auto& [name, property] : skin.members()) {
            if (name == BASE || !done.insert(name).second) continue;
            try {
                setField(type, name, property, target);
            } catch (const Error& error) {
                fail(error.id, "components.json, " + std::string(key) + ", " + name + ": " + error.what());
            }
        }
        key = skin[BASE].text();
    }
    return done;
}

using Classes = std::unordered_map<std::type_index, SkinnableClass>;

Classes& classes() {
    static Classes classes;
    return classes;
}

const SkinnableClass& classOf(std::type_index type) {
    auto found = classes().find(type);
    if (found == classes().end())
        fail(0, readableName(type.name()) + " is no skinnable class: SKINNABLE() is missing");
    SkinnableClass& known = found->second;
    if (std::type_index base = std::exchange(known.base, typeid(Skinned)); base != typeid(Skinned)) {
        const auto& inherited = classOf(base).fields;
        known.fields.insert(known.fields.end(), inherited.begin(), inherited.end());
    }
    return known;
}

}  // namespace

void addSkinnable(std::type_index type, SkinnableClass description) {
    classes()[type] = std::move(description);
}

void applyComponentSkin(Skinned& target) {
    if (std::exchange(target._isSkinned, true)) return;
    apply(classOf(typeid(target)), &target);
}

Value ComponentSkinMap::getComponentSkin(std::string_view key) {
    Value skin = s_skins[key];
    if (!skin.truthy())
        fail(0, "No skin available for the component' " + std::string(key) + "' (components.json)");
    return skin;
}

SkinValue ComponentSkinMap::parseProperty(const Value& property) {
    std::string type = property["_t"].printed();
    auto reader = std::ranges::find(READERS, type, &std::pair<std::string_view, Reader>::first);
    if (reader == std::end(READERS))
        fail(0, "Invalid variable type to be used in [Skinnable] metadata: " + type);
    if (property["v"].isNone()) fail(0, "It has no value");
    return reader->second(property["v"]);
}

std::vector<std::string> ComponentSkinMap::faults() {
    std::vector<std::string> faults;
    for (const auto& [id, _] : classes()) {
        try {
            const SkinnableClass& type = classOf(id);
            auto done = apply(type, nullptr);
            for (const SkinField& field : type.fields)
                if (!done.contains(field.name))
                    faults.push_back(type.key + ", " + std::string(field.name) + ": has no value");
        } catch (const Error& error) { faults.push_back(error.what()); }
    }
    return faults;
}

}  // namespace kelo

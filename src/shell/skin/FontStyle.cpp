#include "shell/skin/FontStyle.hpp"

#include "common/logger/Log.hpp"
#include "common/utils/Text.hpp"

namespace kelo {

using namespace rt;

Align alignOf(std::string_view text) {
    auto is = [&](std::string_view word) { return StringTools::stringsAreEqual(text, word, false); };
    if (is("center") || is("centre")) return Align::center;
    return is("right") ? Align::right : Align::left;
}

FontStyle fontStyleOf(const Value& definition, std::string_view place) {
    auto member = [&](const char* name, const char* title, const Value& fallback) {
        Value value = definition[name];
        const bool isOfItsKind = !fallback.isNumber() || !std::isnan(value.toReal());
        if (!value.isNone() && isOfItsKind) return value;
        Log::getLogger("FontStyle")
            .warning("Missing Font " + std::string(title) + " in skin file. (" + std::string(place) + ")");
        return fallback;
    };
    FontStyle style{.family = member("name", "NAME", FontNames::ARIAL).printed(),
                    .size = double(member("size", "SIZE", 22).toInt()),
                    .colour = member("colour", "COLOUR", 0xFFFFFF).toUint(),
                    .align = alignOf(definition["align"].printed()),
                    .capitals = definition["capitals"].truthy()};
    if (Value outline = definition["outline"]; !outline.isNone()) style.outline = outline.toUint();
    if (Value metal = definition["metal"]; metal.size() == 4)
        style.metal = {metal[0].toUint(), metal[1].toUint(), metal[2].toUint(), metal[3].toUint()};
    return style;
}

}  // namespace kelo

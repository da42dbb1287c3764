/*
 * Reads a font style from a skin's definition: a missing name, size or colour is logged and
 * replaced by a default, while a missing or unknown alignment silently becomes left.
 */
#include "skin/FontStyle.hpp"

#include "logger/Log.hpp"
#include "utils/Text.hpp"

namespace kelo {

using namespace rt;

namespace {

// Only a value that is none counts as missing; one of an unexpected type is returned as it is, for
// the caller to convert.
Value memberOf(const Value& definition, const char* name, const char* title, Value fallback) {
    Value value = definition[name];
    if (!value.isNone()) return value;
    Log::getLogger("FontStyle").warning("Missing Font " + std::string(title) + " in skin file.");
    return fallback;
}

}  // namespace

Align alignOf(std::string_view text) {
    auto is = [&](std::string_view word) { return StringTools::stringsAreEqual(text, word, false); };
    if (is("center") || is("centre")) return Align::center;
    return is("right") ? Align::right : Align::left;
}

FontStyle fontStyleOf(const Value& definition) {
    return {.family = memberOf(definition, "name", "NAME", FontNames::ARIAL).printed(),
            .size = double(memberOf(definition, "size", "SIZE", 22).toInt()),
            .colour = memberOf(definition, "colour", "COLOUR", 0xFFFFFF).toUint(),
            .align = alignOf(definition["align"].printed())};
}

}  // namespace kelo

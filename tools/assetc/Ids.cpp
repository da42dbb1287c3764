/*
 * Writes the texture catalogue in two text forms: a C++ header of named constants, and a plain
 * list with the size of each texture. Both are returned as strings, and the caller stores them.
 */
#include "Ids.hpp"

#include <map>

namespace assetc {

std::string makeTextureIds(const std::vector<Constant>& constants) {
    std::map<std::string, std::string> values;
    // The lines are collected separately because the map is sorted by name, while the header keeps
    // the order of the constants given.
    std::string lines;
    for (const Constant& constant : constants) {
        // emplace() keeps an existing entry, so `known` holds the first value. An equal repeat
        // adds no line, since a second member of that name would not compile.
        const auto [known, isNew] = values.emplace(constant.name, constant.value);
        if (known->second != constant.value)
            throw Fault(constant.place, constant.name, "has another value already");
        if (isNew)
            lines += "    static constexpr const char* " + constant.name + " = \"" + constant.value + "\";\n";
    }
    return "// Made by assetc from the texture catalogue.\n#pragma once\n\nnamespace kelo {\n\nstruct "
           "TextureId {\n" +
           lines + "};\n\n}  // namespace kelo\n";
}

std::string listTextures(const std::filesystem::path& catalogue) {
    std::string lines;
    for (const std::string layout : layouts) {
        for (const Texture& texture : readCatalogue(catalogue, layout).textures) {
            const Size size = texture.part.size;
            lines += texture.set + '\t' + layout + '\t' + texture.name + '\t' + std::to_string(size.width) +
                     '\t' + std::to_string(size.height) + '\n';
        }
    }
    return lines;
}

}  // namespace assetc

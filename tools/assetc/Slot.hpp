#pragma once

#include <filesystem>
#include <string>
#include <vector>

#include "Catalogue.hpp"
#include "Sound.hpp"
#include "Table.hpp"

namespace assetc {

// A row of the element table names textures of a layout, or how their names begin.
struct SkinTexture {
    std::string name;
    bool isPrefix = false;
};
std::vector<SkinTexture> texturesOf(const Row& element, const std::string& layout);

// An asset package, made from the tables of a game's folder below assets/slots. What they lack comes from those of the
// folder "engine".
//
// Most folders are those of one machine. A game for many has a table "machines", whose first line names its columns, and
// makes a package for each: there "<colour>" in any other table stands for what the machine has in the column "colour".
struct Slot {
    std::string id;  // of the machine
    std::filesystem::path folder;
    Values words = {};

    std::vector<Texture> textures(const std::string& layout) const;
    std::vector<Texture> hosted() const;  // pictures about the machine, for the static host
    std::vector<Row> elements(
        const std::string& layout) const;  // the engine's only where there are pictures for them
    std::vector<Sound> sounds() const;
    std::vector<Row> soundNames() const { return rows("sound-names.tsv", 3, {0}); }
    std::vector<Row> copy() const { return rows("copy.tsv", 3, {0, 1}); }
    std::vector<Row> fonts() const { return rows("fonts.tsv", 3, {1}); }
    std::vector<Row> formats() const { return rows("formats.tsv", 2, {0}); }

private:
    // An engine's row is left out where one of the game's is equal in the cells of the key.
    std::vector<Row> rows(const char* table, size_t columns, const std::vector<size_t>& key) const;
};

// All packages. A machine with a folder of its own takes nothing from the tables of machines.
std::vector<Slot> readSlots(const std::filesystem::path& assets);

// The texture of a slot's catalogue belongs to the atlas "layout_..." of its own layout.
std::string atlasOf(const Texture& texture, const std::string& layout);

// The documents of the package. The engine fills the skins of its components from the manifest.
std::string makeManifest(const Slot& slot, const std::string& layout, const std::string& version);
std::string makeSlotCopy(const Slot& slot);

}  // namespace assetc

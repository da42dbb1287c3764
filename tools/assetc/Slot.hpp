#pragma once

#include <filesystem>
#include <string>
#include <vector>

#include "Catalogue.hpp"
#include "Sound.hpp"
#include "Table.hpp"

namespace assetc {

// A texture that a row of the element table names. With `isPrefix`, it is the beginning of several textures' names.
struct SkinTexture {
    std::string name;
    bool isPrefix = false;
};
std::vector<SkinTexture> texturesOf(const Row& element, const std::string& layout);

// An asset package, made from the tables in a game's folder below assets/slots. What these tables lack comes from the
// tables in the folder "engine".
//
// Most folders belong to one machine. If several machines share a game, its folder has a table "machines" with a row
// for each, and a package is made for each. In the other tables, "<colour>" then stands for the machine's value in the
// column "colour" (`words`).
struct Slot {
    std::string id;  // the machine's id
    std::filesystem::path folder;
    Values words = {};

    bool owns(const Place& place) const;  // the place is in one of the game's own tables, not in the engine's
    std::vector<Texture> textures(const std::string& layout) const;
    std::vector<Texture> hosted() const;  // pictures about the machine, for the static host
    // Rows of the engine are left out if their pictures are missing.
    std::vector<Row> elements(const std::string& layout) const;
    std::vector<Sound> sounds() const;
    std::vector<Row> soundNames() const { return rows("sound-names.tsv", {2, 3}, {0}); }
    std::vector<Row> copy() const { return rows("copy.tsv", 3, {0, 1}); }
    std::vector<Row> fonts() const { return rows("fonts.tsv", 3, {1}); }
    std::vector<Row> formats() const { return rows("formats.tsv", 2, {0}); }

private:
    // Returns the game's rows, and those of the engine that the game doesn't replace: a row replaces another if both
    // have the same cells in the columns `key`.
    std::vector<Row> rows(const char* table, Columns columns, const std::vector<size_t>& key) const;
};

// Lists all packages. If a machine has a folder of its own, its row in another game's table "machines" is ignored.
std::vector<Slot> readSlots(const std::filesystem::path& assets);

// The name of a texture's atlas. A set "layout_..." has an atlas for each layout.
std::string atlasOf(const Texture& texture, const std::string& layout);

// The documents of the package. The engine fills the skins of its components from the manifest.
std::string makeManifest(const Slot& slot, const std::string& layout, const std::string& version);
std::string makeSlotCopy(const Slot& slot);

}  // namespace assetc

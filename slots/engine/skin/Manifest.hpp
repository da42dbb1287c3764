#pragma once
#include <map>

#include "runtime/value/Xml.hpp"
#include "slots/toolkit/TiledPicture.hpp"

// What a game's package holds and what it is for. The document has a list for each of the kinds below.

namespace slots {

struct ManifestAtlas {
    std::string bitmap, xml;  // names of the assets: its page, and what lies where on it

    struct Tiled {
        TileTextureData picture;
        std::string tiles;  // the asset that tells them
    };
    std::vector<Tiled> tiledPictures = {};  // of a tile map, which shows nothing else
    bool isTileMap = false;
};

// Fills one property of a component's skin. A group puts what its children give together, by index or by symbol.
struct ManifestSkinElement {
    std::string skinPropertyName, atlas;
    std::string textureName;  // or how a list's names begin, or up to five states of a button: "up||down"
    std::string symbolId;
    int indexInGroup = 0;
    bool isButton = false, isPrefix = false;
    std::vector<ManifestSkinElement> childSkinElements = {};
};

struct ManifestSound {
    std::string name, assetName;
    int numberOfSounds = 0;  // above 0: a group of those whose names begin so
};

struct ManifestBackground {
    std::string atlas, textureName;
};

struct SlotsManifest {
    explicit SlotsManifest(const rt::Xml::Node& document);

    std::string gameSkin, assetVersion;
    std::map<std::string, ManifestAtlas> atlases;
    std::map<std::string, std::vector<ManifestSkinElement>, std::less<>> skinElements;  // by component
    std::map<std::string, ManifestSound> sounds;
    std::map<std::string, std::string> fonts;  // the asset of each family
    std::vector<ManifestBackground> backgrounds;
};

}  // namespace slots

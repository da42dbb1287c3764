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
    bool isDynamic = false;  // its pictures are made when the game wants them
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

struct ManifestFont {
    std::string assetName;            // its file, or the picture of its letters
    std::string atlas, fontXML = {};  // of such a picture: where it lies, and what tells the letters
};

struct ManifestBackground {
    std::string atlas, textureName;
};

// What games share, or the layouts of one, may stand in a first document, and the rest in a second one, whose elements
// come after the others.
struct SlotsManifest {
    explicit SlotsManifest(const rt::Xml::Node& document, const rt::Xml::Node& additional = {});

    std::string gameSkin, assetVersion;
    std::map<std::string, ManifestAtlas> atlases;
    std::map<std::string, std::vector<ManifestSkinElement>, std::less<>> skinElements;  // by component
    std::map<std::string, ManifestSound> sounds;
    std::map<std::string, ManifestFont> fonts;  // by family
    std::vector<ManifestBackground> backgrounds;

private:
    void read(const rt::Xml::Node& document);
};

}  // namespace slots

#pragma once
#include <map>

#include "runtime/value/Xml.hpp"
#include "slots/toolkit/TiledPicture.hpp"

// The manifest lists what a game's package contains and what it is used for. Its document has a list for each kind of
// item below.

namespace slots {

struct ManifestAtlas {
    std::string bitmap, xml;  // names of two assets: the page, and the list of the pictures on it

    struct Tiled {
        TileTextureData picture;
        std::string tiles;  // the asset that lists its tiles
    };
    std::vector<Tiled> tiledPictures = {};  // only for tile maps, which have no other pictures
    bool isTileMap = false;
    bool isDynamic = false;  // its pictures are only made when they are needed
};

// The value of one property of a component's skin. A group combines the values of its child elements, by index or by
// symbol.
struct ManifestSkinElement {
    std::string skinPropertyName, atlas;
    // The name of a picture, or the prefix of the names in a list, or the names for up to five states of a button:
    // "up||down".
    std::string textureName;
    std::string symbolId;
    int indexInGroup = 0;
    bool isButton = false, isPrefix = false;
    std::vector<ManifestSkinElement> childSkinElements = {};
};

struct ManifestSound {
    std::string name, assetName;
    int numberOfSounds = 0;  // above 0: a group of sounds whose names begin with `assetName`
};

struct ManifestFont {
    std::string assetName;            // the font's file, or the picture of its letters
    std::string atlas, fontXML = {};  // for such a picture: its atlas, and the list of its letters
};

struct ManifestBackground {
    std::string atlas, textureName;
};

// A manifest can have two documents: the first with what several games or layouts share, and the second with the
// rest. The elements of the second come after those of the first.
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

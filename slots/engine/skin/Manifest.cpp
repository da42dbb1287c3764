#include "slots/engine/skin/Manifest.hpp"

#include "common/utils/Text.hpp"
#include "runtime/value/Number.hpp"

namespace slots {

namespace {

using Node = rt::Xml::Node;

std::string textOf(const Node& item) {
    return std::string(kelo::StringUtils::trim(item.text()));
}

bool flag(const Node& item, std::string_view name) {
    return item.attribute(name) == "true";
}

int integer(const Node& item, std::string_view name) {
    return rt::wrapped(rt::leadingInt(item.attribute(name)));
}

double real(const Node& item, std::string_view name) {
    return rt::toNumber(item.attribute(name));
}

template <class F>
void readSection(const Node& document, std::string_view name, F read) {
    for (const Node& section : document.children(name))
        for (const Node& item : section.children()) read(item);
}

void readAtlas(const Node& item, ManifestAtlas& atlas) {
    atlas.isTileMap = flag(item, "isTileMap");
    if (!atlas.isTileMap) {
        atlas.xml = textOf(item);
        return;
    }
    atlas.isDynamic = flag(item, "isDynamicTileMap");
    atlas.xml = item.attribute("tileMapXML");
    const rt::Size tile{double(integer(item, "tileWidth")), double(integer(item, "tileHeight"))};
    for (const Node& picture : item.children())
        atlas.tiledPictures.push_back(
            {{picture.attribute("id"), {real(picture, "width"), real(picture, "height")}, tile, {}},
             textOf(picture)});
    if (atlas.tiledPictures.empty())
        rt::fail(0, "XML'isTileMap' == 'true' but there are no child nodes specified");
}

ManifestSkinElement readSkinElement(const Node& item) {
    ManifestSkinElement element{item.attribute("skinPropertyName"),
                                item.attribute("atlas"),
                                textOf(item),
                                item.attribute("symbolId"),
                                integer(item, "indexInGroup"),
                                flag(item, "isButton"),
                                flag(item, "isPrefix")};
    for (const Node& child : item.children()) element.childSkinElements.push_back(readSkinElement(child));
    return element;
}

}  // namespace

SlotsManifest::SlotsManifest(const Node& document, const Node& additional) {
    if (!document) rt::fail(0, "manifest is null!");
    gameSkin = document.attribute("gameSkin");
    assetVersion = document.attribute("assetVersion");
    read(document);
    if (!additional) return;
    for (const Node& section : additional.children())
        if (section.children().empty())
            rt::fail(0, "Additional node not compatible with list, needs nested values");
    read(additional);
}

void SlotsManifest::read(const Node& document) {
    readSection(document, "xmls",
                [this](const Node& item) { readAtlas(item, atlases[item.attribute("atlas")]); });
    readSection(document, "bitmaps",
                [this](const Node& item) { atlases[item.attribute("atlas")].bitmap = textOf(item); });
    readSection(document, "skinElements", [this](const Node& item) {
        skinElements[item.attribute("componentType")].push_back(readSkinElement(item));
    });
    readSection(document, "sounds", [this](const Node& item) {
        const std::string name = item.attribute("soundName");
        sounds[name] = {name, textOf(item), flag(item, "isPrefix") ? integer(item, "numberSounds") : 0};
    });
    readSection(document, "fonts", [this](const Node& item) {
        ManifestFont font{textOf(item), item.attribute("atlas")};
        if (flag(item, "isBitmapFont")) font.fontXML = item.attribute("fontxml");
        fonts[item.attribute("fontFamily")] = font;
    });
    readSection(document, "backgrounds", [this](const Node& item) {
        backgrounds.push_back({item.attribute("atlas"), textOf(item)});
    });
}

}  // namespace slots

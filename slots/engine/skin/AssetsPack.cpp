#include "slots/engine/skin/AssetsPack.hpp"

#include "common/logger/Log.hpp"
#include "runtime/display/Atlas.hpp"
#include "runtime/display/Fonts.hpp"
#include "runtime/value/Number.hpp"

namespace slots {

using kelo::logger;

// ---- Pictures

KeloCompatibleAssetsManager::KeloCompatibleAssetsManager(Ref<rt::Assets> files, const SlotsManifest& manifest)
    : _files(std::move(files)) {
    for (const auto& [id, atlas] : manifest.atlases) read(id, atlas);
}

void KeloCompatibleAssetsManager::read(const std::string& id, const ManifestAtlas& atlas) {
    const rt::Texture page = _files->texture(atlas.bitmap);
    const Ref<rt::Xml> regions = _files->xml(atlas.xml);
    if (!page)
        return logger<KeloCompatibleAssetsManager>().error("Texture error: Can't get texture by id:" +
                                                           atlas.bitmap);
    if (!regions)
        return logger<KeloCompatibleAssetsManager>().error(
            "Texture error: Can not get atlas data xml by xml class name:" + atlas.xml);

    auto pictures = rt::make<rt::Assets>();
    for (rt::AtlasRegion& region : rt::readAtlas(regions->root(), page))
        pictures->add(std::move(region.name), std::move(region.picture));
    Atlas& made = _atlases[id] = {atlas.bitmap, pictures};
    if (atlas.isTileMap) {
        made.tiled = readTiled(atlas, pictures);
        return;
    }
    for (const std::string& name : pictures->names(rt::Assets::Kind::texture)) {
        if (_all->texture(name))
            logger<KeloCompatibleAssetsManager>().debug("Textures are not unqiue: " + name + " in " + id);
        else
            _all->add(name, pictures->texture(name));
    }
}

Ref<TiledTextureAtlas> KeloCompatibleAssetsManager::readTiled(const ManifestAtlas& atlas,
                                                              const Ref<rt::Assets>& tiles) const {
    std::vector<TileTextureData> pictures;
    for (const auto& [picture, list] : atlas.tiledPictures) {
        pictures.push_back(picture);
        if (Ref<rt::Xml> document = _files->xml(list))
            for (const auto& tile : document->root().children())
                pictures.back().tileData.push_back(
                    {rt::wrapped(rt::leadingInt(tile.attribute("offset"))), tile.attribute("idx")});
    }
    return rt::make<TiledTextureAtlas>([tiles](const std::string& tile) { return tiles->texture(tile); },
                                       std::move(pictures));
}

const KeloCompatibleAssetsManager::Atlas& KeloCompatibleAssetsManager::atlasOf(const std::string& id) const {
    const auto atlas = _atlases.find(id);
    if (atlas == _atlases.end()) rt::fail(0, "Can not retrieve atlas by atlasID:" + id);
    return atlas->second;
}

// The atlas of the next page, or null. Pages are numbered if there are several: what doesn't fit on "symbols_0" lies
// on "symbols_1".
const KeloCompatibleAssetsManager::Atlas* KeloCompatibleAssetsManager::after(const Atlas& atlas) const {
    const std::size_t number = atlas.page.find_last_not_of("0123456789") + 1;
    if (number == atlas.page.size() || !std::string_view(atlas.page).substr(0, number).ends_with('_'))
        return {};
    const std::string next =
        atlas.page.substr(0, number) + rt::numberText(rt::toNumber(atlas.page.substr(number)) + 1);
    for (const auto& [id, other] : _atlases)
        if (other.page == next) return &other;
    return {};
}

rt::Texture KeloCompatibleAssetsManager::findAnywhere(const std::string& name) const {
    if (const rt::Texture texture = _all->texture(name)) return texture;
    for (const auto& [id, atlas] : _atlases)
        if (const rt::Texture texture = atlas.tiled ? atlas.texture(name) : rt::Texture()) return texture;
    return {};
}

rt::Texture KeloCompatibleAssetsManager::find(const std::string& name, const std::string& id) const {
    rt::Texture texture = id.empty() ? findAnywhere(name) : rt::Texture();
    for (const Atlas* atlas = id.empty() ? nullptr : &atlasOf(id); atlas && !texture; atlas = after(*atlas))
        texture = atlas->texture(name);
    return texture ? texture : _files->texture(name);  // a picture with a file of its own
}

bool KeloCompatibleAssetsManager::hasTexture(const std::string& name, const std::string& atlas) const {
    return (atlas.empty() || _atlases.contains(atlas)) && find(name, atlas);
}

rt::Texture KeloCompatibleAssetsManager::getTexture(const std::string& name, const std::string& atlas) const {
    rt::Texture texture = find(name, atlas);
    if (!texture)
        rt::fail(
            0, "Cannot find texture " + name + (atlas.empty() ? " in any atlas" : " in the atlas " + atlas));
    return texture;
}

Textures KeloCompatibleAssetsManager::getTexturesWithPrefix(std::string_view prefix,
                                                            const std::string& id) const {
    if (id.empty()) return _all->textures(prefix);
    const Atlas& atlas = atlasOf(id);
    return atlas.tiled ? atlas.tiled->getTextures() : atlas.pictures->textures(prefix);
}

Ref<TiledTextureAtlas> KeloCompatibleAssetsManager::getTiledTextureAtlas(const std::string& atlas) const {
    return atlasOf(atlas).tiled;
}

// ---- The package

static rt::Xml::Node rootOf(const Ref<rt::Xml>& document) {  // empty if there is no document
    return document ? document->root() : rt::Xml::Node();
}

IOSAssetsPack::IOSAssetsPack(Ref<rt::Assets> files)
    : manifest(rootOf(files->xml("manifest")), rootOf(files->xml("additionalManifest"))),
      assetsManager(rt::make<KeloCompatibleAssetsManager>(files, manifest)),
      _files(std::move(files)) {}

rt::Xml::Node IOSAssetsPack::translationXML() const {
    return rootOf(_files->xml("translation"));
}

SlotGameSounds IOSAssetsPack::getSounds() const {
    SlotGameSounds result;
    auto add = [&](const std::string& name, const std::string& asset) {
        if (Ref<rt::Sound> sound = _files->sound(asset))
            result.sounds.emplace(name, std::move(sound));
        else
            logger<IOSAssetsPack>().error("Sound error: Can not get sound by sound class name:" + asset);
    };
    for (const auto& [name, sound] : manifest.sounds) {
        if (sound.numberOfSounds == 0) {
            add(name, sound.assetName);
            continue;
        }
        std::vector<std::string> members = _files->names(rt::Assets::Kind::sound, sound.assetName);
        members.resize(std::min(members.size(), std::size_t(sound.numberOfSounds)));
        for (const std::string& member : members) add(member, member);
        result.groups[name] = std::move(members);
    }
    return result;
}

Textures IOSAssetsPack::getBackgrounds() const {
    Textures textures;
    for (const auto& [atlas, name] : manifest.backgrounds) {
        if (assetsManager->hasTexture(name, atlas))
            textures.push_back(assetsManager->getTexture(name, atlas));
        else
            logger<IOSAssetsPack>().error("Can't retrieve background image by ID:" + name);
    }
    return textures;
}

void IOSAssetsPack::registerFonts() {
    for (const auto& [family, font] : manifest.fonts) {
        rt::fonts().add(family, read(font));
        _fonts.push_back(family);
    }
}

Ref<rt::Font> IOSAssetsPack::read(const ManifestFont& font) const {
    const Ref<rt::Xml> letters = _files->xml(font.fontXML);
    const rt::ByteView file = _files->bytes(font.assetName);
    if (font.fontXML.empty() ? file.empty() : !letters)
        rt::fail(0, "Can not get font defination by name:" + font.assetName);
    if (!letters) return rt::Font::ofOutlines(rt::Bytes(file.begin(), file.end()));
    const rt::Texture picture = assetsManager->getTexture(font.assetName, font.atlas);
    return rt::Font::ofPictures(letters->root(), [&](const std::string&) { return picture; });
}

void IOSAssetsPack::onClose() {
    for (const std::string& family : _fonts) rt::fonts().remove(family);
}

}  // namespace slots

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
    if (atlas.isTileMap) {
        auto composed = rt::make<rt::Assets>();
        for (auto [picture, tiles] : atlas.tiledPictures) {
            if (Ref<rt::Xml> document = _files->xml(tiles))
                for (const auto& tile : document->root().children())
                    picture.tileData.push_back(
                        {rt::wrapped(rt::leadingInt(tile.attribute("offset"))), tile.attribute("idx")});
            composed->add(picture.textureID, composeTiles(picture, [&](const std::string& tile) {
                              return pictures->texture(tile);
                          }));
        }
        pictures = composed;
    }

    for (const std::string& name : pictures->names(rt::Assets::Kind::texture)) {
        if (_all->texture(name))
            logger<KeloCompatibleAssetsManager>().debug("Textures are not unqiue: " + name + " in " + id);
        else
            _all->add(name, pictures->texture(name));
    }
    _atlases[id] = pictures;
}

const rt::Assets& KeloCompatibleAssetsManager::atlasOf(const std::string& id) const {
    if (id.empty()) return *_all;
    const auto atlas = _atlases.find(id);
    if (atlas == _atlases.end())
        rt::fail(0, "Can not retrieve atlas by atlasID:" + id + ", please check the manifest xml structure.");
    return *atlas->second;
}

rt::Texture KeloCompatibleAssetsManager::find(const std::string& name, const std::string& atlas) const {
    const rt::Texture texture = atlasOf(atlas).texture(name);
    return texture ? texture : _files->texture(name);  // a picture with a file of its own
}

bool KeloCompatibleAssetsManager::hasTexture(const std::string& name, const std::string& atlas) const {
    return bool(find(name, atlas));
}

rt::Texture KeloCompatibleAssetsManager::getTexture(const std::string& name, const std::string& atlas) const {
    rt::Texture texture = find(name, atlas);
    if (!texture)
        rt::fail(0, "Cannot find texture " + name +
                        (atlas.empty() ? " in any atlas." : " in the atlas " + atlas + ".") +
                        " Check your atlases or the manifest.xml");
    return texture;
}

Textures KeloCompatibleAssetsManager::getTexturesWithPrefix(std::string_view prefix,
                                                            const std::string& atlas) const {
    return atlasOf(atlas).textures(prefix);
}

// ---- The package

namespace {
rt::Xml::Node manifestIn(const rt::Assets& files) {
    const Ref<rt::Xml> manifest = files.xml("manifest");
    if (!manifest) rt::fail(0, "manifest is null!");
    return manifest->root();
}
}  // namespace

IOSAssetsPack::IOSAssetsPack(Ref<rt::Assets> files)
    : manifest(manifestIn(*files)),
      assetsManager(rt::make<KeloCompatibleAssetsManager>(files, manifest)),
      _files(std::move(files)) {}

rt::Xml::Node IOSAssetsPack::translationXML() const {
    const Ref<rt::Xml> texts = _files->xml("translation");
    return texts ? texts->root() : rt::Xml::Node();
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
    for (const auto& [family, asset] : manifest.fonts) {
        const rt::ByteView file = _files->bytes(asset);
        if (file.empty()) rt::fail(0, "Can not get font defination by name:" + asset);
        rt::fonts().add(family, rt::Font::ofOutlines(rt::Bytes(file.begin(), file.end())));
        _fonts.push_back(family);
    }
}

void IOSAssetsPack::onClose() {
    for (const std::string& family : _fonts) rt::fonts().remove(family);
}

}  // namespace slots

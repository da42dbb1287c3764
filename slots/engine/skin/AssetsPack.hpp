#pragma once
#include "runtime/display/Assets.hpp"
#include "slots/engine/skin/Manifest.hpp"
#include "slots/engine/skin/Skin.hpp"
#include "slots/engine/sound/SoundPlayer.hpp"

namespace slots {

// The pictures of a game by their own names, whichever atlas they lie in. Names begin with capitals or not: lists are
// sorted without regard to that.
class KeloCompatibleAssetsManager : public rt::Object {
public:
    KeloCompatibleAssetsManager(Ref<rt::Assets> files, const SlotsManifest& manifest);

    // Without an atlas: from any of them. These fail when there is no such picture.
    rt::Texture getTexture(const std::string& name, const std::string& atlas = {}) const;
    Textures getTexturesWithPrefix(std::string_view prefix, const std::string& atlas = {}) const;
    Ref<TiledTextureAtlas> getTiledTextureAtlas(const std::string& atlas) const;  // none: it has no tiles

    bool hasTexture(const std::string& name, const std::string& atlas = {}) const;

private:
    struct Atlas {
        std::string page;
        Ref<rt::Assets> pictures;
        Ref<TiledTextureAtlas> tiled = {};  // instead of them

        rt::Texture texture(const std::string& name) const {
            return tiled ? tiled->getTextureByID(name) : pictures->texture(name);
        }
    };
    const Atlas& atlasOf(const std::string& id) const;
    const Atlas* after(const Atlas& atlas) const;
    rt::Texture find(const std::string& name, const std::string& atlas) const;
    rt::Texture findAnywhere(const std::string& name) const;
    void read(const std::string& id, const ManifestAtlas& atlas);
    Ref<TiledTextureAtlas> readTiled(const ManifestAtlas& atlas, const Ref<rt::Assets>& tiles) const;

    const Ref<rt::Assets> _files;
    const Ref<rt::Assets> _all = rt::make<rt::Assets>();  // but for what is made of tiles
    std::map<std::string, Atlas> _atlases;
};

// All that a game draws and plays, made of the files of its package. They are told by the document "manifest" and, if
// there is one, by "additionalManifest". Whoever closes it takes the game's fonts along.
class IOSAssetsPack : public rt::Object {
public:
    explicit IOSAssetsPack(Ref<rt::Assets> files);

    const std::string& SLOT_SKIN() const { return manifest.gameSkin; }
    const std::string& ASSET_VERSION() const { return manifest.assetVersion; }
    rt::Xml::Node translationXML() const;  // none: the game has no texts

    // Fills a skin with what the manifest has for the component, and fails when something is missing or unknown.
    void fill(AbstractSlotComponentSkin& skin, std::string_view component) const;
    SlotGameSounds getSounds() const;
    Textures getBackgrounds() const;  // beside the game, from the left
    void registerFonts();

    const SlotsManifest manifest;
    const Ref<KeloCompatibleAssetsManager> assetsManager;

protected:
    void onClose() override;

private:
    Ref<rt::Font> read(const ManifestFont& font) const;

    const Ref<rt::Assets> _files;
    std::vector<std::string> _fonts;
};

}  // namespace slots

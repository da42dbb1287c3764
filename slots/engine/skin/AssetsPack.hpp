#pragma once
#include "runtime/display/Assets.hpp"
#include "slots/engine/skin/Manifest.hpp"
#include "slots/engine/skin/Skin.hpp"
#include "slots/engine/sound/SoundPlayer.hpp"

namespace slots {

// Finds a game's pictures by their names, whichever atlas they lie in. Lists are sorted by name, ignoring case.
class KeloCompatibleAssetsManager : public rt::Object {
public:
    KeloCompatibleAssetsManager(Ref<rt::Assets> files, const SlotsManifest& manifest);

    // Without an atlas, these search all of them. getTexture() fails if there is no such picture.
    rt::Texture getTexture(const std::string& name, const std::string& atlas = {}) const;
    Textures getTexturesWithPrefix(std::string_view prefix, const std::string& atlas = {}) const;
    Ref<TiledTextureAtlas> getTiledTextureAtlas(const std::string& atlas) const;  // null if it has no tiles

    bool hasTexture(const std::string& name, const std::string& atlas = {}) const;

private:
    struct Atlas {
        std::string page;
        Ref<rt::Assets> pictures;
        Ref<TiledTextureAtlas> tiled = {};  // used instead, if the pictures are made of tiles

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
    const Ref<rt::Assets> _all = rt::make<rt::Assets>();  // all pictures but those made of tiles
    std::map<std::string, Atlas> _atlases;
};

// A game's pictures, sounds, fonts and texts, read from the files of its package. The document "manifest" lists them,
// and "additionalManifest" if there is one. When the pack is closed, the game's fonts are unregistered.
class IOSAssetsPack : public rt::Object {
public:
    explicit IOSAssetsPack(Ref<rt::Assets> files);

    const std::string& SLOT_SKIN() const { return manifest.gameSkin; }
    const std::string& ASSET_VERSION() const { return manifest.assetVersion; }
    rt::Xml::Node translationXML() const;  // empty if the game has no texts

    // Sets the properties of a skin to what the manifest lists for the component. Fails when something is missing or
    // unknown.
    void fill(AbstractSlotComponentSkin& skin, std::string_view component) const;
    SlotGameSounds getSounds() const;
    Textures getBackgrounds() const;  // left and right of the game
    void registerFonts();

    const SlotsManifest manifest;
    const Ref<KeloCompatibleAssetsManager> assetsManager;

protected:
    void onClose() override;

private:
    void set(AbstractSlotComponentSkin& skin, const ManifestSkinElement& element) const;
    Ref<rt::Font> read(const ManifestFont& font) const;

    const Ref<rt::Assets> _files;
    std::vector<std::string> _fonts;
};

}  // namespace slots

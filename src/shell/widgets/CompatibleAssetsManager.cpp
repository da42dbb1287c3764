/*
 * Looks up textures and sounds by id in one asset pack and reports what is missing, so that
 * callers of getTexture() needn't check the result.
 */
#include "shell/widgets/CompatibleAssetsManager.hpp"

#include "common/logger/Log.hpp"

namespace kelo {

rt::Texture CompatibleAssetsManager::getTexture(std::string_view id) const {
    if (rt::Texture texture = assetPack->texture(id)) return texture;
    std::string complaint = "Invalid texture id: " + std::string(id);
    if (_isDebug) rt::fail(0, complaint);
    logger<CompatibleAssetsManager>().error(complaint);
    // Made at the first miss and shared by later ones. Its size of 100 by 100 keeps layouts from
    // working with zero.
    if (!_gap) _gap = rt::Texture::ofColour(0, 0, {100, 100});
    return _gap;
}

rt::Ref<rt::Sound> CompatibleAssetsManager::getSound(std::string_view name) const {
    auto sound = assetPack->sound(name);
    if (!sound)
        logger<CompatibleAssetsManager>().error("Texture error: Can not get sound by sound class name:" +
                                                std::string(name));
    return sound;
}

}  // namespace kelo

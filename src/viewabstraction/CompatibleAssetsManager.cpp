#include "viewabstraction/CompatibleAssetsManager.hpp"

#include "logger/Log.hpp"

namespace kelo {

rt::Texture CompatibleAssetsManager::getTexture(std::string_view id) const {
    if (rt::Texture texture = assetPack->texture(id)) return texture;
    std::string complaint = "Invalid texture id: " + std::string(id);
    if (_isDebug) rt::fail(0, complaint);
    logger<CompatibleAssetsManager>().error(complaint);
    if (!_gap) _gap = rt::Texture::ofColour(0, 0, {100, 100});
    return _gap;
}

}  // namespace kelo

#pragma once
#include "runtime/display/Assets.hpp"

namespace kelo {

// The pictures and sounds of the lobby's views, by their ids. A missing picture throws an error in debug runs;
// otherwise it is logged and replaced by an invisible one.
class CompatibleAssetsManager : public rt::Object {
public:
    explicit CompatibleAssetsManager(rt::Ref<rt::Assets> assetPack, bool isDebug = false)
        : assetPack(std::move(assetPack)), _isDebug(isDebug) {}

    rt::Texture getTexture(std::string_view id) const;
    std::vector<rt::Texture> getTextures(std::string_view prefix) const {  // in the order of an animation
        return assetPack->textures(prefix);
    }
    // Null, and a line in the log, when there is no such sound. Nothing in the app calls this yet: its sounds belong to
    // SoundManagerProxy.
    rt::Ref<rt::Sound> getSound(std::string_view name) const;

    const rt::Ref<rt::Assets> assetPack;

private:
    const bool _isDebug;
    mutable rt::Texture _gap;  // stands in for all missing pictures
};

}  // namespace kelo

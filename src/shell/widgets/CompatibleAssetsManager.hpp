#pragma once
#include "runtime/display/Assets.hpp"

namespace kelo {

// The pictures and sounds of the lobby's views, by their ids. A picture that is not there is a fault in debug runs;
// otherwise it is logged and leaves a gap.
class CompatibleAssetsManager : public rt::Object {
public:
    explicit CompatibleAssetsManager(rt::Ref<rt::Assets> assetPack, bool isDebug = false)
        : assetPack(std::move(assetPack)), _isDebug(isDebug) {}

    rt::Texture getTexture(std::string_view id) const;
    std::vector<rt::Texture> getTextures(std::string_view prefix) const {  // as an animation shows them
        return assetPack->textures(prefix);
    }
    // None, and a line in the log, when there is no such sound. Nothing in the app calls this yet: its sounds belong to
    // SoundManagerProxy.
    rt::Ref<rt::Sound> getSound(std::string_view name) const;

    const rt::Ref<rt::Assets> assetPack;

private:
    const bool _isDebug;
    mutable rt::Texture _gap;  // shared by all that miss a picture
};

}  // namespace kelo

#pragma once
#include "shell/widgets/BaseComponent.hpp"
#include "shell/widgets/Pictures.hpp"

namespace kelo {

// A medal from the server, grey while it is to be won. A spinner turns in its place until it is there.
class AwardPicture final : public rt::Container {
public:
    AwardPicture(const CompatibleAssetsManager& assets, double size);
    void show(const PictureSource& source, bool isGrey);
    rt::Rect localBounds() const override { return _picture->localBounds(); }

private:
    const rt::Ref<LatePicture> _picture;
};

}  // namespace kelo

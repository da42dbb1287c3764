#pragma once
#include "shell/widgets/BaseComponent.hpp"
#include "shell/widgets/Pictures.hpp"

namespace kelo {

// The picture of an award, which is loaded from the server. Meanwhile a spinner turns in its place. The picture is
// grey until the player has won the award.
class AwardPicture final : public rt::Container {
public:
    AwardPicture(const CompatibleAssetsManager& assets, double size);
    void show(const PictureSource& source, bool isGrey);
    rt::Rect localBounds() const override { return _picture->localBounds(); }

private:
    const rt::Ref<LatePicture> _picture;
};

}  // namespace kelo

#pragma once
#include "shell/widgets/BaseComponent.hpp"
#include "shell/widgets/Pictures.hpp"

namespace kelo {

// A person's picture, or a silhouette until the picture is loaded. The rim makes its corners round.
class Portrait final : public BaseComponent {
public:
    Portrait(const CompatibleAssetsManager& assets, double size, std::uint32_t rimColour = 0xFFFFFF)
        : BaseComponent(assets), _size(size), _rimColour(rimColour) {}
    void init() override;
    void show(const PictureSource& source) { _picture->show(source); }

private:
    const double _size;
    const std::uint32_t _rimColour;
    rt::Ref<LatePicture> _picture;
};

}  // namespace kelo

#include "shell/widgets/Portrait.hpp"

#include "texture_ids.hpp"

namespace kelo {

using namespace rt;

void Portrait::init() {
    constexpr double BENEATH = 0.056;  // the part of the size that the rim covers on each side
    const double edge = BENEATH * _size, inside = _size - 2 * edge;
    auto nobody = getImage(TextureId::PORTRAIT_OF_NOBODY),
         rim = getImage(TextureId::PORTRAIT_RIM, _rimColour);
    nobody->setScale(inside / nobody->width());
    _picture = add(make<LatePicture>(Size{inside, inside}, nobody));
    _picture->setPosition({edge, edge});
    rim->setScale(_size / rim->width());
    add(rim);
}

}  // namespace kelo

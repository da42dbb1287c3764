/*
 * Draws a container's content into a layer of its own and combines it with the mask's shape before
 * it reaches the target. The container calls begin(), draws its children and then calls end().
 */
#include "runtime/display/Mask.hpp"

#include "runtime/display/Renderer.hpp"

namespace rt {

bool Mask::begin(Renderer& renderer, const Matrix& matrix) const {
    Rect area = matrix.boundsOf(_shape->bounds()).intersected(renderer.visible());
    if (area.empty()) return false;
    renderer.pushLayer(area);
    return true;
}

// Needs a begin() that returned true, because the last popLayer() takes the layer pushed there.
// The shape's own layer is popped before that, as layers are nested.
void Mask::end(Renderer& renderer, const Matrix& matrix) const {
    if (_shows == Shows::opaque) {
        renderer.pushLayer(renderer.visible());
        _shape->render(renderer, matrix, 1);
        Renderer::Layer shape = renderer.popLayer();
        renderer.setLook({.blend = Blend::mask});
        renderer.draw(shape);
    } else {
        renderer.setLook({.blend = Blend::erase});
        _shape->render(renderer, matrix, 1);
    }
    renderer.draw(renderer.popLayer());
}

}  // namespace rt

#pragma once
#include "runtime/display/Node.hpp"

namespace rt {

class Renderer;

// Shows a container's content only where a node is opaque, or inside its bounds only where it is not. The node is
// placed by its own transform in the container's space. Touches ignore it.
class Mask : public Object {
public:
    enum class Shows { opaque, transparent };
    explicit Mask(Ref<Node> shape, Shows shows = Shows::opaque) : _shape(std::move(shape)), _shows(shows) {}

    bool empty() const { return _shape->bounds().empty(); }

    // Around the drawing of the content, unless nothing of it would show.
    bool begin(Renderer& renderer, const Matrix& matrix) const;
    void end(Renderer& renderer, const Matrix& matrix) const;

private:
    Ref<Node> _shape;
    Shows _shows;
};

}  // namespace rt

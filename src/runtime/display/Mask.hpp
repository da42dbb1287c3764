#pragma once
#include "runtime/display/Node.hpp"

namespace rt {

class Renderer;

// Shows a container's content only where the shape is opaque, or only where it is transparent. Content outside the
// shape's bounds is hidden in both cases. The shape is a node whose position is in the container's space. Masks have
// no effect on touches.
class Mask : public Object {
public:
    enum class Shows { opaque, transparent };
    explicit Mask(Ref<Node> shape, Shows shows = Shows::opaque) : _shape(std::move(shape)), _shows(shows) {}

    bool empty() const { return _shape->bounds().empty(); }

    // Called before and after the content is drawn. begin() returns false when nothing would be visible; then neither
    // the content nor end() is needed.
    bool begin(Renderer& renderer, const Matrix& matrix) const;
    void end(Renderer& renderer, const Matrix& matrix) const;

private:
    Ref<Node> _shape;
    Shows _shows;
};

}  // namespace rt

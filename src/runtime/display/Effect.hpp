#pragma once
#include "runtime/display/Node.hpp"

namespace rt {

class Renderer;

// Changes how a node and what it contains are drawn.
class Effect : public Object {
public:
    virtual void draw(Renderer& renderer, Node& node, const Matrix& matrix, double alpha) = 0;
};

}  // namespace rt

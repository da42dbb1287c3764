#include "runtime/display/Layout.hpp"

namespace rt {

namespace {

// Moves a node so that its left edge is at x. Its own x may be different, because its origin can be anywhere in it.
void moveLeftTo(Node& node, double x) {
    node.setX(node.x() + std::floor(x) - node.bounds().x);
}

}  // namespace

void centre(Node& node, const Rect& area) {
    centreX(node, area);
    centreY(node, area);
}

void centreX(Node& node, const Rect& area) {
    moveLeftTo(node, area.x + (area.width - node.width()) / 2);
}

void centreY(Node& node, const Rect& area) {
    const Rect bounds = node.bounds();
    node.setY(node.y() + std::floor(area.y + (area.height - bounds.height) / 2) - bounds.y);
}

void row(std::initializer_list<Node*> nodes, const Rect& area, double gap) {
    double width = -gap;
    for (const Node* node : nodes) width += node->width() + gap;
    double x = area.x + (area.width - width) / 2;
    for (Node* node : nodes) {
        moveLeftTo(*node, x);
        centreY(*node, area);
        x += node->width() + gap;
    }
}

}  // namespace rt

#pragma once
#include <initializer_list>

#include "runtime/display/Node.hpp"

// Puts nodes in their places within an area of their parent's space, with their edges on whole points, so that
// pictures stay sharp. For what scrolls there is ScrollView::lineUp().

namespace rt {

void centre(Node& node, const Rect& area);
void centreX(Node& node, const Rect& area);  // leaves its height as it is
void centreY(Node& node, const Rect& area);

// Side by side, in the middle of the area.
void row(std::initializer_list<Node*> nodes, const Rect& area, double gap);

}  // namespace rt

#pragma once
#include <initializer_list>

#include "runtime/display/Node.hpp"

// Places nodes within an area of their parent's space. Their edges are put on whole points, so that pictures stay
// sharp. For scrolling content, use ScrollView::lineUp().

namespace rt {

void centre(Node& node, const Rect& area);
void centreX(Node& node, const Rect& area);  // leaves its y as it is
void centreY(Node& node, const Rect& area);

// Places nodes side by side, in the middle of the area.
void row(std::initializer_list<Node*> nodes, const Rect& area, double gap);

}  // namespace rt

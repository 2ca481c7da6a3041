#pragma once

#include <vector>

namespace engine {

class Component;

// Sorts components of the interface into drawing order, the lowest first. This is the order of the tree. Within a panel, a smaller z comes on top,
// and for equal z a higher depth of the widget. A nested panel counts as a single entry, and so does a model. Touches use the same order.
void SortFromBottom(std::vector<Component*>& p_components);

}  // namespace engine

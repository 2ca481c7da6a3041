#pragma once

#include <vector>

namespace engine {

class Component;

// Sorts what is on the interface by how it lies on each other, the lowest first. Things lie in the order of the tree. Within a panel
// those with a smaller z come on top, and of equal ones those whose widgets have a higher depth; a panel counts as one thing in the
// panel around it, and so does a model. Drawing and touches both go by it.
void SortFromBottom(std::vector<Component*>& p_components);

}  // namespace engine

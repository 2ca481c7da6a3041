#pragma once

#include <vector>

namespace engine {

class Component;

// Callbacks into the widget toolkit, which the renderer does not depend on. Frame.cpp sets them.
struct InterfaceHooks {
    void (*sortFromBottom)(std::vector<Component*>& p_components);  // sorts them into drawing order
    void (*drawOverlay)();                                          // draws over the finished frame
};
extern const InterfaceHooks INTERFACE_HOOKS;

}  // namespace engine

#pragma once

#include <vector>

namespace engine {

class Component;

// What the renderer asks of the widget toolkit, which it does not know. Frame.cpp connects the two.
struct InterfaceHooks {
    void (*sortFromBottom)(std::vector<Component*>& p_components);  // into drawing order
    void (*drawOverlay)();                                          // over the finished picture
};
extern const InterfaceHooks INTERFACE_HOOKS;

}  // namespace engine

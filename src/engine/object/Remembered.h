#pragma once

#include <utility>

#include "engine/object/Component.h"

namespace engine {

// A reference to a component whose fields stay readable after it has been destroyed: a team still knows the score of a player who has left. present()
// reads as empty then.
template <class T> class Remembered {
public:
    Remembered(T* p_component = nullptr) : component(p_component), life(p_component) { Count(1); }
    Remembered(const Remembered& p_other) : component(p_other.component), life(p_other.life) { Count(1); }
    Remembered& operator=(Remembered p_other) {
        std::swap(component, p_other.component);
        std::swap(life, p_other.life);
        return *this;
    }
    ~Remembered() { Count(-1); }

    explicit operator bool() const { return component != nullptr; }
    Ref<T> present() const { return life; }

    T& operator*() const {
        if (component) return *component;
        ThrowAbsent(typeid(T));
    }
    T* operator->() const { return &**this; }

private:
    void Count(int p_change) const {
        if (component) static_cast<Component*>(component)->remembered += p_change;
    }

    T* component;
    Ref<T> life;
};

}  // namespace engine

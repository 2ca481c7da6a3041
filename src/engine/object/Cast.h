#pragma once

#include <cstddef>
#include <cstdint>

#include "engine/object/Component.h"

namespace engine {

// Caches, for each component class, the byte offset to one base class.
class CastOffsets {
public:
    static constexpr std::ptrdiff_t UNKNOWN = PTRDIFF_MAX, NONE = PTRDIFF_MIN;

    std::ptrdiff_t& Of(const ClassInfo& p_class) {
        if (p_class.number >= count) Grow(p_class.number + 1);
        return offsets[p_class.number];
    }

private:
    void Grow(int p_count);

    int count = 0;
    std::ptrdiff_t* offsets = nullptr;  // kept until the program ends
};

// Converts a component to a T, which may be a base class or an interface of its class; none when it is no T. The pointer offset is the same for all
// components of a class, so dynamic_cast runs only once for each class.
template <class T> T* CastTo(Component& p_component) {
    static constinit CastOffsets offsets;
    std::ptrdiff_t& offset = offsets.Of(p_component.classInfo());
    char* const start = reinterpret_cast<char*>(&p_component);
    if (offset == CastOffsets::UNKNOWN) {
        T* found = dynamic_cast<T*>(&p_component);
        offset = found ? reinterpret_cast<char*>(found) - start : CastOffsets::NONE;
    }
    return offset == CastOffsets::NONE ? nullptr : reinterpret_cast<T*>(start + offset);
}

}  // namespace engine

#pragma once

#include <vector>

#include "engine/maths/Quaternion.h"

namespace engine {

// A joint's transform relative to its rest pose, in its parent's space.
struct Offset {
    Vector3 move;
    Quaternion turn;  // in its own axes
    Vector3 scale = Vector3::ONE;
};

inline Offset Lerp(const Offset& p_from, const Offset& p_to, float p_part) {
    return {p_from.move + (p_to.move - p_from.move) * p_part, Lerp(p_from.turn, p_to.turn, p_part),
            p_from.scale + (p_to.scale - p_from.scale) * p_part};
}

// One offset for each joint of a clip set.
using Pose = std::vector<Offset>;

}  // namespace engine

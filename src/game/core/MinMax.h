/*
 * Holds two end values of a type that Lerp accepts, and exposes them as min and max.
 */
#pragma once

#include "engine/maths/Color.h"
#include "engine/object/Expose.h"
#include "game/Engine.h"

namespace game {

// A range of values for interpolation.
template <class T> struct MinMax {
    EXPOSE(MinMax, void, min, max)
public:
    T min{}, max{};

    // From 2 to 6, a ratio of 0.25 gives 3.
    T GetValueFromRatio(float p_ratio) const { return Lerp(min, max, p_ratio); }
};

using MinMaxFloat = MinMax<float>;
using MinMaxVector3 = MinMax<Vector3>;
using MinMaxColor = MinMax<Color>;

}  // namespace game

#pragma once

#include "engine/maths/Vector.h"
#include "game/Engine.h"

namespace game {

// The map is laid out like an interface, x to the east and y to the north, in metres. Its root turns it to lie parallel to the realm.
inline Vector3 ToMapPlane(const Vector3& p_worldPoint, float p_z = 0) { return {p_worldPoint.x, p_worldPoint.z, p_z}; }

}  // namespace game

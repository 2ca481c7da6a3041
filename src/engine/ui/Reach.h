#pragma once

#include "engine/ui/Touches.h"

namespace engine {

// Returns the touch area that a finger would hit at the center of an object, if any.
Ref<TouchArea> FindTouchAreaOver(const SceneObject& p_object);

// Whether something else covers the object, so that a finger does not reach it.
bool IsCovered(const SceneObject& p_object);

}  // namespace engine

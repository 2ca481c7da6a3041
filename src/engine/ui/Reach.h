#pragma once

#include "engine/ui/Touches.h"

namespace engine {

// What a finger would touch at the middle of an object, if anything.
Ref<TouchArea> FindTouchAreaOver(const SceneObject& p_object);

// Something else lies over it, so that a finger does not reach it.
bool IsCovered(const SceneObject& p_object);

}  // namespace engine

#pragma once

#include <string>

#include "engine/maths/Bounds.h"
#include "engine/object/SceneObject.h"

namespace engine {
class Label;
}

namespace playthrough {

using namespace engine;

// What a player could see and touch, worked out without drawing. Each "Find" returns a point of the screen in pixels, or throws a
// NotYet that says what is in the way.

Vector2 FindSeenPixel(SceneObject& p_object);  // of a widget or of something in the world, or of anything below it
Vector2 FindSeenPixel(const Vector3& p_point);
Vector2 FindTouchablePixel(SceneObject& p_object);
Vector2 FindTouchablePixel(const Vector3& p_point);
Vector2 FindFreePixel();  // where a finger meets the world, as near to the middle as may be

bool IsOnInterface(const SceneObject& p_object);
Bounds BoundsOf(const SceneObject& p_object);  // of its solid colliders; without any, of its triggers, or else of what is drawn
std::string TextOf(const Label& p_label);      // without marks and icons

std::string DescribeScreen();  // the texts that are seen, the buttons that can be touched, and what is near the player

}  // namespace playthrough

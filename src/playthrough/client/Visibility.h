#pragma once

#include <string>

#include "engine/maths/Bounds.h"
#include "engine/object/SceneObject.h"

namespace engine {
class Label;
}

namespace playthrough {

using namespace engine;

// Finds out what a player could see and touch, without rendering. The Find functions return a point of the screen in pixels, or throw a NotYet that
// names the obstacle.

Vector2 FindSeenPixel(SceneObject& p_object);  // of a widget, of an object in the world, or of anything below it
Vector2 FindSeenPixel(const Vector3& p_point);
Vector2 FindTouchablePixel(SceneObject& p_object);
Vector2 FindTouchablePixel(const Vector3& p_point);
Vector2 FindFreePixel();  // a point near the middle where a finger touches the world

bool IsOnInterface(const SceneObject& p_object);
Bounds BoundsOf(const SceneObject& p_object);  // of its solid colliders, or if there are none, of its triggers, or else of its renderers
std::string TextOf(const Label& p_label);      // without markup and icons

std::string DescribeScreen();  // lists the visible texts, the buttons that can be touched, and objects near the player

}  // namespace playthrough

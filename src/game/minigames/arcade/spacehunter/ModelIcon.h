#pragma once

#include "engine/object/SceneObject.h"
#include "game/Engine.h"

namespace game::arcade::spacehunter {

// Shows a small copy of a ship's hull on an object of the interface, with the size of an icon.
void ShowModelIcon(SceneObject& p_place, SceneObject& p_ship, float p_size);

}  // namespace game::arcade::spacehunter

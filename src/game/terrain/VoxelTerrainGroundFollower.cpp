/*
 * Sets an object on the exact terrain height at its position on each frame, or on its lowest
 * height where the ground is deeper, as soon as terrain data is loaded.
 */
#include "game/terrain/VoxelTerrainGroundFollower.h"

#include <algorithm>

#include "engine/object/Register.h"
#include "game/terrain/VoxelTerrainControl.h"

namespace game {

REGISTER(VoxelTerrainGroundFollower)

void VoxelTerrainGroundFollower::OnFrame() {
    const Ref<VoxelTerrainControl> terrain = VoxelTerrainControl::instance;
    if (!terrain || !terrain->isTerrainDataLoaded()) return;
    const Vector3 place = object().position();
    const float height = std::max(terrain->GetTerrainExactHeight(place), lowest);
    if (height != place.y) object().SetPosition({place.x, height, place.z});
}

}  // namespace game

/*
 * Draws the ring that marks the reach of a terrain stroke, and runs the effect that goes with it.
 * UpdateIndicator rebuilds the ring from the terrain's edit size, while SetEditMode changes only
 * its color.
 */
#include "game/world/realm/WorldTerraformIndicator.h"

#include <cmath>
#include <numbers>

#include "engine/object/Register.h"
#include "engine/render/ParticleSystem.h"
#include "engine/render/Ribbons.h"
#include "game/terrain/VoxelTerrainControl.h"

namespace game {

REGISTER(WorldTerraformIndicator)

void WorldTerraformIndicator::SetEditMode(VoxelTerrainEditMode p_mode) {
    // Modes other than DIG and ADD share the flatten color.
    const bool isDigging = p_mode == VoxelTerrainEditMode::DIG, isAdding = p_mode == VoxelTerrainEditMode::ADD;
    render->colors = {isDigging ? terraformDig : isAdding ? terraformAdd : terraformFlatten};
}

void WorldTerraformIndicator::UpdateIndicator(const Vector3& p_point, const VoxelTerrainControl& p_terrain) {
    constexpr int CORNERS = 48;
    constexpr float ABOVE_GROUND = 0.1f;
    object().SetPosition(p_point);
    render->points.clear();
    // The end is included: 49 points, the last at a full turn on top of the first, which closes
    // the ring.
    for (int i = 0; i <= CORNERS; ++i) {
        const float angle = static_cast<float>(i) * 2 * std::numbers::pi_v<float> / CORNERS;
        Vector3 corner = p_point + Vector3{std::cos(angle), 0, std::sin(angle)} * p_terrain.editParams.size;
        // Measured for each corner, so that the ring follows slopes.
        corner.y = p_terrain.GetTerrainExactHeight(corner) + ABOVE_GROUND;
        render->points.push_back(corner);
    }
}

void WorldTerraformIndicator::PlayTerraformIndicatorEffect() {
    // Repeated calls do not restart a running effect.
    if (!terraformIndicatorEffect->isPlaying()) terraformIndicatorEffect->Play();
}

void WorldTerraformIndicator::StopTerraformIndicatorEffects() {
    if (terraformIndicatorEffect->isPlaying()) terraformIndicatorEffect->Stop();
}

}  // namespace game

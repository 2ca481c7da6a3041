/*
 * Places a brush marker on the terrain and draws a ring around it. SetEditMode picks the texture
 * and the colour that both share. UpdateIndicator moves the object to the raycast hit, and
 * UpdateRing builds the ring around that position, so it has to run second to fit the current hit.
 * The particle effect is created when it is first played and then reused.
 */
#include "game/world/objects/indicators/WorldTerraformIndicator.h"

#include <algorithm>

#include "engine/object/Register.h"
#include "engine/render/Camera.h"
#include "engine/render/ParticleSystem.h"
#include "engine/render/Ribbons.h"
#include "engine/resources/Templates.h"
#include "game/character/input/InputController.h"
#include "game/terrain/VoxelTerrainControl.h"

namespace game {

REGISTER(WorldTerraformIndicator)

static constexpr float INDICATOR_LIFT = 0.1f;  // metres above the ground

void WorldTerraformIndicator::SetEditMode(VoxelTerrainEditMode p_mode) {
    editMode = p_mode;
    const bool isAdding = p_mode == VoxelTerrainEditMode::ADD;
    Material& decal = render->OwnMaterial();
    decal.texture = isAdding ? terraformAdd : terraformDig;
    decal.color = isAdding ? colorAdd : p_mode == VoxelTerrainEditMode::DIG ? colorDig : colorFlatten;
    ring->colors = {decal.color};
}

void WorldTerraformIndicator::UpdateIndicator(const InputController& p_input) {
    const Hit& hit = p_input.raycastHit;
    // The lift follows the surface normal, so on a steep slope the marker moves sideways as well
    // as up.
    object().SetPlace(hit.point + hit.normal * INDICATOR_LIFT, Quaternion::Looking(hit.normal));
}

void WorldTerraformIndicator::UpdateRing(const VoxelTerrainControl& p_terrain) {
    constexpr int CORNERS = 48;
    const bool isUnderWater = Camera::Main()->object().position().y < p_terrain.waterLevel();
    // Replaces the height instead of adding to it. With the ground at 3 and the water at 5, a
    // camera above the water gets 5.1, on the surface, and one below it gets 3.1, on the bed.
    const auto lift = [&](Vector3 p_place) {
        const float ground = p_terrain.GetTerrainExactHeight(p_place);
        p_place.y = (isUnderWater ? ground : std::max(ground, p_terrain.waterLevel())) + INDICATOR_LIFT;
        return p_place;
    };
    object().SetPosition(lift(object().position()));  // the height of the ground changes with every stroke
    ring->points.clear();
    // Runs up to and including 48: the last point, at 360 degrees, falls on the first and closes
    // the ring.
    for (int i = 0; i <= CORNERS; ++i) {
        const Quaternion turn = Quaternion::About(Vector3::UP, 360.f * static_cast<float>(i) / CORNERS);
        ring->points.push_back(lift(object().position() + turn * Vector3::FORWARD * p_terrain.editParams.size));
    }
}

void WorldTerraformIndicator::PlayTerraformIndicatorEffect() {
    if (!terraformIndicatorEffect) terraformIndicatorEffect = Templates::Instantiate<ParticleSystem>("VFX/Terraform_Ground", object());
    else if (!terraformIndicatorEffect->isPlaying()) terraformIndicatorEffect->Play();
}

void WorldTerraformIndicator::StopTerraformIndicatorEffects() {
    if (terraformIndicatorEffect && terraformIndicatorEffect->isPlaying()) terraformIndicatorEffect->Stop();
}

}  // namespace game

#include "game/world/objects/indicators/WorldTerraformIndicator.h"

#include "engine/object/Register.h"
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
    object().SetPlace(hit.point + hit.normal * INDICATOR_LIFT, Quaternion::Looking(hit.normal));
}

void WorldTerraformIndicator::UpdateRing(const VoxelTerrainControl& p_terrain) {
    constexpr int CORNERS = 48;
    Vector3 middle = object().position();
    middle.y = p_terrain.GetTerrainExactHeight(middle) + INDICATOR_LIFT;  // the height of the ground changes with every stroke
    object().SetPosition(middle);
    ring->points.clear();
    for (int i = 0; i <= CORNERS; ++i) {
        const Quaternion turn = Quaternion::About(Vector3::UP, 360.f * static_cast<float>(i) / CORNERS);
        Vector3 corner = object().position() + turn * Vector3::FORWARD * p_terrain.editParams.size;
        corner.y = p_terrain.GetTerrainExactHeight(corner) + INDICATOR_LIFT;
        ring->points.push_back(corner);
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

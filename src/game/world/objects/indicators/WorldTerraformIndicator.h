#pragma once

#include "engine/render/Texture.h"
#include "game/terrain/VoxelTerrainEdit.h"
#include "game/world/objects/indicators/WorldIndicator.h"

namespace engine {
class LineRenderer;
class ParticleSystem;
class SurfaceRenderer;
}  // namespace engine

namespace game {

class VoxelTerrainControl;

// Shows the terraform brush: a decal under the touch that tells the mode, and a ring that follows the ground as far as a stroke reaches.
class WorldTerraformIndicator : public WorldIndicator {
    EXPOSE(WorldTerraformIndicator, WorldIndicator, render, terraformAdd, terraformDig, ring, colorAdd, colorDig, colorFlatten)
public:
    Ref<SurfaceRenderer> render;                 // of the decal
    Shared<Texture> terraformAdd, terraformDig;  // the second for every mode but ADD
    Ref<LineRenderer> ring;
    Color colorAdd, colorDig, colorFlatten;

    VoxelTerrainEditMode editMode = VoxelTerrainEditMode::NONE;
    Ref<ParticleSystem> terraformIndicatorEffect;  // made for the first stroke

    void SetEditMode(VoxelTerrainEditMode p_mode);
    void UpdateIndicator(const InputController& p_input);
    void UpdateRing(const VoxelTerrainControl& p_terrain);
    void PlayTerraformIndicatorEffect();
    void StopTerraformIndicatorEffects();
};

}  // namespace game

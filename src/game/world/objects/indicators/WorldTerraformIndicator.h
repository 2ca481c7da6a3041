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

// Shows the terraform brush: a decal under the touch that shows the mode, and a ring on the ground that shows the size of a stroke.
class WorldTerraformIndicator : public WorldIndicator {
    EXPOSE(WorldTerraformIndicator, WorldIndicator, render, terraformAdd, terraformDig, ring, colorAdd, colorDig, colorFlatten)
public:
    Ref<SurfaceRenderer> render;                 // the renderer of the decal
    Shared<Texture> terraformAdd, terraformDig;  // terraformDig is shown for every mode but ADD
    Ref<LineRenderer> ring;
    Color colorAdd, colorDig, colorFlatten;

    VoxelTerrainEditMode editMode = VoxelTerrainEditMode::NONE;
    Ref<ParticleSystem> terraformIndicatorEffect;  // created for the first stroke

    void SetEditMode(VoxelTerrainEditMode p_mode);
    void UpdateIndicator(const InputController& p_input);
    void UpdateRing(const VoxelTerrainControl& p_terrain);
    void PlayTerraformIndicatorEffect();
    void StopTerraformIndicatorEffects();
};

}  // namespace game

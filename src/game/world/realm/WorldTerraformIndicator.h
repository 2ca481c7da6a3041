#pragma once

#include "engine/maths/Color.h"
#include "engine/object/SceneObject.h"
#include "game/terrain/VoxelTerrainEdit.h"

namespace engine {
class LineRenderer;
class ParticleSystem;
}  // namespace engine

namespace game {

class VoxelTerrainControl;

// Shows what the next stroke will reach: a ring that lies on the ground, in a color for each way of shaping that.
class WorldTerraformIndicator : public Component {
    EXPOSE(WorldTerraformIndicator, Component, render, terraformDig, terraformAdd, terraformFlatten, terraformIndicatorEffect)
public:
    Ref<LineRenderer> render;
    Color terraformDig, terraformAdd, terraformFlatten;
    Ref<ParticleSystem> terraformIndicatorEffect;  // while a stroke is done

    void Show(bool p_show) { object().SetActive(p_show); }
    void SetEditMode(VoxelTerrainEditMode p_mode);
    void UpdateIndicator(const Vector3& p_point, const VoxelTerrainControl& p_terrain);
    void PlayTerraformIndicatorEffect();
    void StopTerraformIndicatorEffects();
};

}  // namespace game

#pragma once

#include "game/terrain/VoxelTerrainEdit.h"
#include "game/world/realm/WorldHandlerBase.h"

namespace engine {
class ParticleSystem;
}

namespace game {

class InputController;
class VoxelTerrainControl;
class WorldTerraformIndicator;

// Lets the player shape the ground with a finger: a tap is one stroke, and a finger that rests makes one after the other and may move on
// meanwhile, while one that moves at once turns the camera. Each stroke is sent to the others in the realm; what comes from them is only
// shown here, and kept by whoever made it.
class WorldHandlerTerrain : public WorldHandlerBase {
    EXPOSE(WorldHandlerTerrain, WorldHandlerBase)
public:
    Ref<VoxelTerrainControl> voxelTerrain;
    VoxelTerrainEditMode terrainEditMode = VoxelTerrainEditMode::NONE;
    bool isDoingTerraform = false;  // by the finger that is down now

    bool isAllowTerraform() const;
    bool isInTerraformMode() const { return terrainEditMode != VoxelTerrainEditMode::NONE; }

    void SetTerrain(const Ref<VoxelTerrainControl>& p_terrain) { voxelTerrain = p_terrain; }
    void GenerateTerrainWalls(float p_size, float p_height);  // nobody leaves the realm on foot

    // A stroke with the present brush; false when it has changed nothing. The others see it only when it is synchronised.
    bool DoTerraform(const Vector3& p_position, bool p_synchTerraform = true);

    void Init(WorldController& p_controller) override;
    void AddEvents() override;
    void CallDestroy() override;
    void OnFrame() override;

private:
    void EventCheckTriggerTerraformMode(const EventObject& p_event);
    void EventTriggerTerraformMode(const EventObject& p_event);
    void EventAllowTerraform();

    bool CheckTerraformPositionOk() const;
    void ChooseStrokePlace();
    void CheckAndDoTerraform();
    bool IsStrokeDue();
    void ShowEffects();
    void StopEffects();
    void EventRemoteTerraformAction(const EventObject& p_event);
    void ApplyStrokes();

    InputController& input() const;

    std::vector<VoxelTerrainEditParams> strokes;  // those that the server has sent while the ground was still loading
    Ref<WorldTerraformIndicator> terraformIndicator;
    Ref<ParticleSystem> terraformEffect;    // on the glove
    Vector3 strokePlace;                    // on the ground
    Vector2 strokePosition;                 // of the finger when that was chosen, in pixels
    float timerTerraform = 0;               // since the last stroke
    bool isCheckedTerrainEditMode = false;  // it is known whether this finger shapes the ground
};

}  // namespace game

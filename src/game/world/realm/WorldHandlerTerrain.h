#pragma once

#include "game/terrain/VoxelTerrainEdit.h"
#include "game/world/realm/WorldHandlerBase.h"

namespace game {

class InputController;
class TerraformActionDAO;
class VoxelTerrainControl;
class WorldTerraformIndicator;

// Lets the player shape the ground with a finger. A tap makes one stroke. A finger that rests makes one stroke after the other, and may then move on,
// while a finger that moves at once turns the camera. Each stroke is sent to the other players in the realm. Their strokes are only shown here; the
// player who made a stroke saves it.
class WorldHandlerTerrain : public WorldHandlerBase {
    EXPOSE(WorldHandlerTerrain, WorldHandlerBase)
public:
    Ref<VoxelTerrainControl> voxelTerrain;
    VoxelTerrainEditMode terrainEditMode = VoxelTerrainEditMode::NONE;
    bool isDoingTerraform = false;  // the current touch shapes the ground

    bool isAllowTerraform() const;
    bool isInTerraformMode() const { return terrainEditMode != VoxelTerrainEditMode::NONE; }

    void SetTerrain(const Ref<VoxelTerrainControl>& p_terrain) { voxelTerrain = p_terrain; }
    void GenerateTerrainWalls(float p_size, float p_height);  // keep players from leaving the realm on foot

    // Makes a stroke with the current brush. Returns false when it has changed nothing. Other players see it only with p_synchTerraform.
    bool DoTerraform(const Vector3& p_position, bool p_synchTerraform = true);

    void Init(WorldController& p_controller) override;
    void AddEvents() override;
    void CallDestroy() override;
    void OnFrame() override;

private:
    void PlaceBuoys() const;  // where the wall stands in the sea
    void EventCheckTriggerTerraformMode(VoxelTerrainEditMode p_mode);
    void EventTriggerTerraformMode(VoxelTerrainEditMode p_mode, bool);
    void EventAllowTerraform();
    void RepeatPose() const;

    bool CheckTerraformPositionOk() const;
    void ChooseStrokePlace();
    Vector3 FindPointedGround() const;
    void CheckAndDoTerraform();
    bool IsStrokeDue();
    void ShowEffects();
    void StopEffects();
    void EventRemoteTerraformAction(const Shared<TerraformActionDAO>& p_stroke);
    void ApplyStrokes();
    void RepeatUnsentStrokes();

    InputController& inputControl() const;

    std::vector<VoxelTerrainEditParams> strokes;  // strokes that arrived while the ground was still loading
    Ref<WorldTerraformIndicator> terraformIndicator;
    Vector3 strokePlace;                    // on the ground
    Vector2 strokePosition;                 // position of the finger when strokePlace was chosen, in pixels
    float timerTerrafrom = 0;               // seconds towards the next stroke, while a finger shapes the ground
    bool isCheckedTerrainEditMode = false;  // it has been decided whether this touch shapes the ground
};

}  // namespace game

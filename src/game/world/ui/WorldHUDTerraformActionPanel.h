#pragma once

#include "engine/ui/Sprite.h"
#include "game/avatar/AvatarItems.h"
#include "game/terrain/VoxelTerrainEdit.h"
#include "game/world/ui/WorldBaseMenuPanel.h"

namespace game {

// The tools to shape the ground with. They only ask for a way of doing it; the button then shows the one that is on, and ends it. With it
// the player gets a glove, unless he wears one.
class WorldHUDTerraformActionPanel : public WorldBaseMenuPanel {
    EXPOSE(WorldHUDTerraformActionPanel, WorldBaseMenuPanel, icon, gauntlet, OnUIClickTerraformDig, OnUIClickTerraformAdd, OnUIClickTerraformFlatten)
public:
    Ref<Sprite> icon;
    Shared<AccessoriesVO> gauntlet;

    void AddEvents() override;
    void SetAllowTerraform(bool p_allow) { btnAction->SetActive(p_allow); }

    void OnUIClickButtonAction() override;
    void OnUIClickTerraformDig() { AskFor(VoxelTerrainEditMode::DIG); }
    void OnUIClickTerraformAdd() { AskFor(VoxelTerrainEditMode::ADD); }
    void OnUIClickTerraformFlatten() { AskFor(VoxelTerrainEditMode::FLATTEN); }

private:
    void AskFor(VoxelTerrainEditMode p_mode);
    void EquipGauntlet(bool p_equip);
    void EventTerraformModeTrigger(const EventObject& p_event);

    VoxelTerrainEditMode terrainEditMode = VoxelTerrainEditMode::NONE;  // the last one that has been told
    bool isPlayerEquipped = false;                                      // from here
};

}  // namespace game

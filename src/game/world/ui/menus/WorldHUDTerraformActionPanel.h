#pragma once

#include "game/terrain/VoxelTerrainEdit.h"
#include "game/world/ui/WorldBaseMenuPanel.h"

namespace game {

// The tools menu: dig, add and flatten, and a page with the two builders. It only asks for a mode; the realm's handlers decide. Its button
// shows the terraform tool in use, and puts it away, as does Escape when there is nothing else to close.
class WorldHUDTerraformActionPanel : public WorldBaseMenuPanel {
    EXPOSE(WorldHUDTerraformActionPanel, WorldBaseMenuPanel, btnTerraformDig, btnTerraformAdd, btnTerraformFlatten, btnBuilderMode, btnBuilderGlobal,
           btnBuilderMachine, builderPage, OnUIClickTerraformDig, OnUIClickTerraformAdd, OnUIClickTerraformFlatten, OnUIClickBuilder,
           OnUIClickGlobalBuilder, OnUIClickMachineBuilder)
public:
    Ref<Widget> btnTerraformDig, btnTerraformAdd, btnTerraformFlatten;  // each with its label below it
    Ref<Widget> btnBuilderMode, btnBuilderGlobal, btnBuilderMachine;    // no builder is offered while the first is inactive
    Ref<SceneObject> builderPage;
    VoxelTerrainEditMode terrainEditMode = VoxelTerrainEditMode::NONE;  // the mode that was last announced

    void AddEvents() override;
    void ShowMenu(bool p_show) override;

    void SetAllowTerraform(bool p_allow) { SetAllow(isAllowTerraform, p_allow); }
    void SetAllowGlobalBuilder(bool p_allow) { SetAllow(isAllowGlobalBuilder, p_allow); }
    void SetAllowMachineBuilder(bool p_allow) { SetAllow(isAllowMachineBuilder, p_allow); }

    void OnUIClickButtonAction() override;
    void OnUIClickTerraformDig() { ToggleTool(VoxelTerrainEditMode::DIG); }
    void OnUIClickTerraformAdd() { ToggleTool(VoxelTerrainEditMode::ADD); }
    void OnUIClickTerraformFlatten() { ToggleTool(VoxelTerrainEditMode::FLATTEN); }

    void OnUIClickBuilder();  // shows or hides the page with the builders
    void OnUIClickGlobalBuilder();
    void OnUIClickMachineBuilder();
    void ShowSubPanel();
    void HideSubPanel();

    void OnFrame() override;

private:
    void PutToolAway();
    void SetAllow(bool& p_flag, bool p_allow);
    void ReloadButtonsAllow();
    void ReloadButtonAction();
    void ToggleTool(VoxelTerrainEditMode p_mode);
    void EventTerraformModeTrigger(VoxelTerrainEditMode p_mode, bool p_isInMode);

    bool isAllowTerraform = false, isAllowGlobalBuilder = false, isAllowMachineBuilder = false;
};

}  // namespace game

/*
 * Turns clicks on the tools menu into CHECK events and follows the answer. A click never changes
 * terrainEditMode itself: that waits for TERRAFORM_MODE_TRIGGER, which also refreshes the button's
 * icon. Permissions arrive separately through SetAllow, which recalculates every tool at once,
 * because the menu's button and the builder page depend on several flags together.
 */
#include "game/world/ui/menus/WorldHUDTerraformActionPanel.h"

#include "engine/audio/Audio.h"
#include "engine/data/EnumTable.h"
#include "engine/object/Register.h"
#include "game/core/WorldEventId.h"
#include "game/core/WorldUIEventId.h"
#include "game/progression/guide/NarrativeManager.h"
#include "game/progression/guide/videos/VideoConfig.h"
#include "game/ui/BackKey.h"

namespace game {

REGISTER(WorldHUDTerraformActionPanel)

void WorldHUDTerraformActionPanel::AddEvents() {
    Listen(WorldEventId::TERRAFORM_MODE_TRIGGER, Call<&WorldHUDTerraformActionPanel::EventTerraformModeTrigger>(this));
}

void WorldHUDTerraformActionPanel::ShowMenu(bool p_show) {
    // The page is closed along with the menu, so that the next opening starts without it.
    if (!p_show) HideSubPanel();
    Parent::ShowMenu(p_show);
    // This comes after the base class, because the button's highlight depends on isShowMenu().
    ReloadButtonAction();
}

// ---- Permissions

void WorldHUDTerraformActionPanel::SetAllow(bool& p_flag, bool p_allow) {
    p_flag = p_allow;
    ReloadButtonsAllow();
}

static void AllowTool(Widget& p_button, bool p_allow) {
    constexpr float DIMMED = 0.2f;
    p_button.object().Get<TouchArea>()->enabled = p_allow;
    p_button.alpha = p_allow ? 1 : DIMMED;
}

void WorldHUDTerraformActionPanel::ReloadButtonsAllow() {
    // With only the machine builder allowed, the menu's button and the builder button work, while
    // digging, adding, flattening and the global builder are dimmed. If that last permission goes
    // too, the menu's button is disabled and an open page closes.
    const bool isAllowBuilder = (isAllowGlobalBuilder || isAllowMachineBuilder) && btnBuilderMode->object().isActiveSelf();
    SetButtonActionEnable(isAllowTerraform || isAllowBuilder);
    for (const Ref<Widget>& tool : {btnTerraformDig, btnTerraformAdd, btnTerraformFlatten}) AllowTool(*tool, isAllowTerraform);
    AllowTool(*btnBuilderMode, isAllowBuilder);
    AllowTool(*btnBuilderGlobal, isAllowGlobalBuilder);
    AllowTool(*btnBuilderMachine, isAllowMachineBuilder);
    if (!isAllowBuilder) HideSubPanel();
}

// ---- Terraforming

void WorldHUDTerraformActionPanel::OnUIClickButtonAction() {
    // The request goes out even with no tool in hand, and the base class then handles the click as
    // usual.
    PutToolAway();
    Parent::OnUIClickButtonAction();
}

void WorldHUDTerraformActionPanel::OnFrame() {
    if (terrainEditMode != VoxelTerrainEditMode::NONE && BackKey::isUnused()) PutToolAway();
}

void WorldHUDTerraformActionPanel::PutToolAway() {
    EventManager::DispatchEvent(WorldEventId::CHECK_TERRAFORM_MODE_TRIGGER, VoxelTerrainEditMode::NONE);
}

void WorldHUDTerraformActionPanel::ToggleTool(VoxelTerrainEditMode p_mode) {
    ShowMenu(false);
    // With DIG in hand, a click on dig asks for NONE, and a click on add asks for ADD directly.
    EventManager::DispatchEvent(WorldEventId::CHECK_TERRAFORM_MODE_TRIGGER, terrainEditMode == p_mode ? VoxelTerrainEditMode::NONE : p_mode);
    Audio::Play("dari_menu_select");
    NarrativeManager::Instance().CheckAndShowInstructionVideo(VideoConfig::HELP_TERRAFORMING);
}

void WorldHUDTerraformActionPanel::EventTerraformModeTrigger(VoxelTerrainEditMode p_mode, bool) {
    terrainEditMode = p_mode;
    ReloadButtonAction();
}

// The button shows the tool in hand.
void WorldHUDTerraformActionPanel::ReloadButtonAction() {
    const Ref<BaseButtonUI> button = actionButton();
    if (!button) return;
    // The table goes by position, so a mode that is added or moved in the enum needs its icon at
    // the same place.
    static constexpr EnumTable<VoxelTerrainEditMode, const char*> ICONS(
        {"terrain", "arrow-down-bold", "arrow-up-bold", "unfold-less", "terrain", "terrain", "terrain", "terrain"});
    button->SetIcon(ICONS[terrainEditMode]);
    button->SetSelected(terrainEditMode != VoxelTerrainEditMode::NONE || isShowMenu(), false);
}

// ---- Builders

void WorldHUDTerraformActionPanel::OnUIClickBuilder() {
    KeepMenuOpen();
    Audio::Play("dari_menu_select");
    if (builderPage->isActiveSelf()) HideSubPanel();
    else ShowSubPanel();
}

// The video about machines comes the second time. Later, the guide goes on with what it has to say about building, in case that was interrupted.
void WorldHUDTerraformActionPanel::ShowSubPanel() {
    builderPage->SetActive(true);
    // With neither video seen, the one about the tools is requested. With only that one seen, it
    // is the rover's turn, and with both seen the request is for the tools again.
    const auto isSeen = [](const char* p_video) { return NarrativeManager::GetStatus(VideoConfig::GetID(p_video)); };
    const bool isRoverDue = isSeen(VideoConfig::HELP_BUILDERTOOLS) && !isSeen(VideoConfig::HELP_MISSIONROVER);
    NarrativeManager::Instance().CheckAndShowInstructionVideo(isRoverDue ? VideoConfig::HELP_MISSIONROVER : VideoConfig::HELP_BUILDERTOOLS);
}

void WorldHUDTerraformActionPanel::HideSubPanel() {
    // Closing the menu and losing a permission both lead here, even on a panel without a page.
    if (builderPage) builderPage->SetActive(false);
}

void WorldHUDTerraformActionPanel::OnUIClickGlobalBuilder() { CloseAndPublish(WorldEventId::CHECK_BUILDER_GLOBAL_MODE_TRIGGER, PanelState::TOGGLE); }
void WorldHUDTerraformActionPanel::OnUIClickMachineBuilder() {
    CloseAndPublish(WorldEventId::CHECK_BUILDER_MACHINE_MODE_TRIGGER, PanelState::TOGGLE);
}

}  // namespace game

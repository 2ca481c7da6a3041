/*
 * Turns the tool menu's clicks into requests for a terrain edit mode, sent as
 * CHECK_TERRAFORM_MODE_TRIGGER. The panel does not change its own mode then: the icon, the colour
 * and terrainEditMode follow only when TERRAFORM_MODE_TRIGGER comes back. The glove does not wait
 * for that answer, but goes on or off with the click.
 */
#include "game/world/ui/WorldHUDTerraformActionPanel.h"

#include "engine/audio/Audio.h"
#include "engine/data/Style.h"
#include "engine/object/Register.h"
#include "game/core/WorldEventId.h"
#include "game/world/player/WorldPlayerController.h"
#include "game/world/realm/WorldController.h"

namespace game {

REGISTER(WorldHUDTerraformActionPanel)

void WorldHUDTerraformActionPanel::AddEvents() {
    Listen(WorldEventId::TERRAFORM_MODE_TRIGGER, Call<&WorldHUDTerraformActionPanel::EventTerraformModeTrigger>(this));
}

void WorldHUDTerraformActionPanel::OnUIClickButtonAction() {
    EventManager::DispatchEvent(WorldEventId::CHECK_TERRAFORM_MODE_TRIGGER, VoxelTerrainEditMode::NONE);
    WorldBaseMenuPanel::OnUIClickButtonAction();
    EquipGauntlet(false);
}

void WorldHUDTerraformActionPanel::AskFor(VoxelTerrainEditMode p_mode) {
    ShowMenu(false);
    // Picking the tool that is already on asks for NONE: with DIG on, a click on dig ends it,
    // while a click on add asks for ADD.
    EventManager::DispatchEvent(WorldEventId::CHECK_TERRAFORM_MODE_TRIGGER, terrainEditMode == p_mode ? VoxelTerrainEditMode::NONE : p_mode);
    EquipGauntlet(true);
    Audio::Play("dari_menu_select");
}

// What the player wears there himself stays on.
void WorldHUDTerraformActionPanel::EquipGauntlet(bool p_equip) {
    const Ref<WorldPlayerController> player = WorldController::instance ? WorldController::instance->mainPlayer() : nullptr;
    if (!player || !player->isModelLoaded() || !gauntlet) return;
    ModelCharacterController& model = *player->character->modelController;
    // Only the glove's first part type decides whether the place is free.
    const bool isBare = !model.modelRender.GetPart(gauntlet->partTypes.front());
    // With the glove already on from an earlier tool, isBare is false and the flag stays as it
    // was, so the glove can still be taken off later.
    if (p_equip && isBare) isPlayerEquipped = model.AddPart(gauntlet);
    // The exchange clears the flag as it reads it, so a second call removes nothing.
    if (!p_equip && std::exchange(isPlayerEquipped, false)) model.RemovePart(gauntlet);
}

void WorldHUDTerraformActionPanel::EventTerraformModeTrigger(const EventObject& p_event) {
    terrainEditMode = p_event.data.As<VoxelTerrainEditMode>();
    static constexpr const char* ICONS[] = {"terrain", "arrow-down-bold", "arrow-up-bold", "unfold-less"};
    const auto mode = static_cast<std::size_t>(terrainEditMode);
    // The order of ICONS follows the enum's values. A value outside the table falls back to the
    // first icon: 4 is not below 4, so it gives "terrain".
    icon->spriteName = ICONS[mode < std::size(ICONS) ? mode : 0];
    const bool isOn = terrainEditMode != VoxelTerrainEditMode::NONE;
    btnAction->Get<Sprite>()->color = FindColor(isOn ? "gold" : "panel");
}

}  // namespace game

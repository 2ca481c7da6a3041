/*
 * Turns each click on the quick menu into an event that CloseAndPublish sends, or into a plain
 * close with a sound. The builders get TOGGLE, while crafting gets true, so another click there
 * repeats the same request.
 */
#include "game/world/ui/menus/WorldHUDQuickActionPanel.h"

#include "engine/audio/Audio.h"
#include "engine/object/Register.h"
#include "game/core/WorldEventId.h"
#include "game/core/WorldUIEventId.h"

namespace game {

REGISTER(WorldHUDQuickActionPanel)

void WorldHUDQuickActionPanel::OnUIClickGlobalBuilder() { CloseAndPublish(WorldEventId::CHECK_BUILDER_GLOBAL_MODE_TRIGGER, PanelState::TOGGLE); }
void WorldHUDQuickActionPanel::OnUIClickMachineBuilder() { CloseAndPublish(WorldEventId::CHECK_BUILDER_MACHINE_MODE_TRIGGER, PanelState::TOGGLE); }
void WorldHUDQuickActionPanel::OnUIClickCrafting() { CloseAndPublish(WorldEventId::CRAFTING_MODE_TRIGGER, true); }

void WorldHUDQuickActionPanel::OnUIClickBlockCode() {
    ShowMenu(false);
    Audio::Play("dari_menu_select");
}

}  // namespace game

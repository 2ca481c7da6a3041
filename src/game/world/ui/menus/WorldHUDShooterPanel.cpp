/*
 * Requests the realm's shooter mode through an event, and opens the avatar manager at its weapons.
 */
#include "game/world/ui/menus/WorldHUDShooterPanel.h"

#include "engine/audio/Audio.h"
#include "engine/object/Register.h"
#include "game/core/WorldEventId.h"
#include "game/core/WorldUIEventId.h"
#include "game/ui/StatusBanner.h"
#include "game/world/objects/machines/WorldHandlerMachine.h"
#include "game/world/realm/WorldController.h"

namespace game {

REGISTER(WorldHUDShooterPanel)

void WorldHUDShooterPanel::SetShooterMode(bool p_isOn) {
    // Only switching on is refused in a vehicle; switching off passes.
    if (p_isOn && WorldController::instance->handlerMachine->currentVehicle) return StatusBanner::ShowNews("Get out of your machine to join in.");
    // Choosing the state that already holds sends no event, but still plays the sound.
    if (WorldController::instance->isShooterMode != p_isOn) EventManager::DispatchEvent(WorldEventId::SHOOTER, p_isOn);
    Audio::Play("dari_menu_select");
}

void WorldHUDShooterPanel::OnUIClickLoadout() { EventManager::DispatchEvent(WorldUIEventId::SHOW_AVATAR_MANAGER, PanelState::AVATAR_WEAPONS); }

}  // namespace game

/*
 * Shows health as a share of the maximum that LoadMainPlayer read, so that call comes before the
 * first health event.
 */
#include "game/world/ui/status/WorldPlayerHealthUI.h"

#include "engine/object/Register.h"
#include "game/data/PlayerManager.h"

namespace game {

REGISTER(WorldPlayerHealthUI)

void WorldPlayerHealthUI::LoadMainPlayer() {
    maxHealthValue = PlayerManager::playerData()->maxHealth;
    SetHealthProgress(maxHealthValue);
}

void WorldPlayerHealthUI::SetHealthProgress(float p_health) {
    if (healthProgress) healthProgress->value = p_health / maxHealthValue;
}

void WorldPlayerHealthUI::AddHealthEvent() {
    // Clearing first keeps a repeated call from registering the listener twice.
    RemoveEvents();
    listeners.Add(PlayerManager::EVENT_UPDATE_PLAYER_HEALTH, Call<&WorldPlayerHealthUI::SetHealthProgress>(this));
}

}  // namespace game

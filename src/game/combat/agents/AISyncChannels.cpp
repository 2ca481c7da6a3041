/*
 * Sends an agent's health when it changes and applies the values that arrive from the host. The
 * sender compares the health with lastHealth at the end of each frame, and GetAgentHost decides
 * whose records count.
 */
#include "game/combat/agents/AISyncChannels.h"

#include "engine/object/Register.h"
#include "game/combat/agents/AICombatant.h"
#include "game/net/SFSExtensions.h"
#include "game/net/SFSManager.h"
#include "game/net/handlers/SFSHandlerSync.h"

namespace game {

REGISTER(AISyncTransform)
REGISTER(AISyncShoot)
REGISTER(AISyncHealth)

AISyncHealth::AISyncHealth() { dataHead = SFSHandlerSync::DATA_HEALTH; }

void AISyncHealth::LoadCurrentData() {
    lastHealth = aiController->currentHealth;
    isDirty = false;
}

void AISyncHealth::ForceSyncData() {
    // This has to come first, since UpdateDataToSync writes lastHealth and not the agent's current
    // health.
    LoadCurrentData();
    SFSSyncData::ForceSyncData();
}

void AISyncHealth::OnLateFrame() {
    if (isSender && aiController->currentHealth != lastHealth) SendHealth();
}

void AISyncHealth::UpdateDataToSync() { data = ToText(lastHealth); }

void AISyncHealth::ReceivedSyncText(const Shared<ServerUser>& p_sender, std::string_view p_text) {
    if (p_text.empty() || !IsHost(p_sender)) return;
    lastHealth = FromText<float>(p_text);
    aiController->SetHealth(lastHealth);
}

// The result is empty when there is no current room, or when a game's user list holds no host.
std::string GetAgentHost() {
    if (const Shared<ServerRoom> room = SFSManager::currentRoom())
        for (const Shared<ServerUser>& user : room->users)  // in order of arrival
            if (!room->isGame || SFSExtensions::IsHostOf(*room, *user)) return user->name;
    return "";
}

}  // namespace game

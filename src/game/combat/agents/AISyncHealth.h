#pragma once

#include "game/net/sync/SFSSyncData.h"

namespace game {

class AICombatant;

// Carries the health of the agent on its object from the room's host to the other clients, as decimal text on each change. A record
// from anybody else, or one that is no number, is dropped.
class AISyncHealth : public SFSSyncData {
    EXPOSE(AISyncHealth, SFSSyncData)
public:
    AISyncHealth();

    Ref<AICombatant> aiController;
    float lastHealth = 0;

    void SendHealth() { ForceSyncData(); }
    void LoadCurrentData() override;
    void ForceSyncData() override;
    void ReceivedSyncText(const Shared<ServerUser>& p_sender, std::string_view p_text) override;
    void OnLateFrame() override;

protected:
    void UpdateDataToSync() override;
};

using EnemySyncHealth = AISyncHealth;
using DroneSyncHealth = AISyncHealth;

// The login name of the user who simulates the agents of the current room: a game's host, and in a realm whoever has been there longest.
std::string GetAgentHost();

}  // namespace game

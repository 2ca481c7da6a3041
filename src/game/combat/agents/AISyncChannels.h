#pragma once

#include <string>

#include "game/net/sync/SFSSyncActionShoot.h"
#include "game/net/sync/SFSSyncPlayerTransform.h"

// The channels that carry an agent's state from the room's host to the other clients.

namespace game {

class AICombatant;

// Returns the login name of the user who simulates the agents of the current room: the host of a game, and in a realm the user who joined first.
std::string GetAgentHost();

// A channel that ignores records which do not come from the agents' host.
template <class Channel> class HostOnly : public Channel {
    EXPOSE(HostOnly, Channel)
public:
    void ReceivedSyncText(const Shared<ServerUser>& p_sender, std::string_view p_text) override {
        if (IsHost(p_sender)) Channel::ReceivedSyncText(p_sender, p_text);
    }
    void ReceivedSyncTable(const Shared<ServerUser>& p_sender, const Table& p_table) override {
        if (IsHost(p_sender)) Channel::ReceivedSyncTable(p_sender, p_table);
    }

protected:
    static bool IsHost(const Shared<ServerUser>& p_user) { return p_user && p_user->name == GetAgentHost(); }
};

class AISyncTransform : public HostOnly<SFSSyncPlayerTransform> {
    EXPOSE(AISyncTransform, HostOnly)
};

class AISyncShoot : public HostOnly<SFSSyncActionShoot> {
    EXPOSE(AISyncShoot, HostOnly)
};

// Synchronises the health of the agent on its object, as decimal text on each change. Records that are not numbers are ignored.
class AISyncHealth : public HostOnly<SFSSyncData> {
    EXPOSE(AISyncHealth, HostOnly)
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

}  // namespace game

#pragma once

#include <set>
#include <string>

#include "game/combat/agents/enemies/AIEnemyHandler.h"
#include "game/core/EventManager.h"
#include "game/net/sync/GameActionDAO.h"
#include "game/net/sync/SFSSyncAction.h"

namespace game {

// The channel on which a realm's host reports which enemies are gone or have jumped out.
class SFSSyncEnemyAction : public SFSSyncAction<GameActionDAO> {
    EXPOSE(SFSSyncEnemyAction, SFSSyncAction)
public:
    static constexpr std::string_view ACTION_JOIN = "join";    // a newcomer asks for the state of all enemies
    static constexpr std::string_view ACTION_SHOWN = "shown";  // from the host; target is the enemy's id
    static constexpr std::string_view ACTION_GONE = "gone";    // from the host; target is the enemy's id
    static constexpr std::string_view ACTION_BACK = "back";    // from the host: all enemies are respawned

    SFSSyncEnemyAction() { dataHead = "act"; }

    void Send(std::string_view p_action, const std::string& p_enemyId = "");

private:
    void ReceivedActionDAO(GameActionDAO& p_action) override;
};

// The enemies of a realm. They are spawned when the realm is ready, drop loot where they die, and return after a while in which nobody fights them.
// Their host is the player who has been in the realm longest, so the role only passes to a client that knows their state already.
class RealmEnemyHandler : public AIEnemyHandler {
    EXPOSE(RealmEnemyHandler, AIEnemyHandler)
public:
    void ShowEnemy(const Ref<AIEnemyController>& p_enemy, SHOW_DIRECTION p_direction) override;
    void UnregisterEnemy(AIEnemyController& p_enemy) override;

    void OnStart() override;

private:
    void EventRoomStateReady();
    void EventUserExitRoom(const Shared<ServerUser>& p_user, const Shared<ServerRoom>&);
    void ElectHost();
    void CheckReturn();
    void SpawnAnew();
    void SendState();
    void OnUserJoined(const GameActionDAO& p_action);
    void OnEnemyShown(const GameActionDAO& p_action);
    void OnEnemyGone(const GameActionDAO& p_action);

    Ref<SFSSyncEnemyAction> channel;
    std::string hostName;
    std::set<std::string> joinedUsers;  // the users who have asked for the state
    double quietFrom = 0;               // the game time at which the enemies may return
    EventListeners listeners;
};

class ArcticRealmEnemyHandler : public RealmEnemyHandler {
    EXPOSE(ArcticRealmEnemyHandler, RealmEnemyHandler)
};

class DesertRealmEnemyHandler : public RealmEnemyHandler {
    EXPOSE(DesertRealmEnemyHandler, RealmEnemyHandler)
};

}  // namespace game

/*
 * Fills the arena level for matches against robots and keeps track of the robots that are still in
 * play. Init places one robot at each turret, patrol and boss position through GenerateEnemy,
 * which names it, gives it targets and sync channels, and registers it. A robot's death comes back
 * through UnregisterEnemy, which tells the listener how many remain. The robots read the game
 * controller's host state and player list when they are created, so both must be settled before
 * Init.
 */
#include "game/minigames/battle/arena/BattleArenaLevels.h"

#include <algorithm>

#include "engine/object/LiveList.h"
#include "engine/object/Register.h"
#include "game/minigames/battle/common/BattleGameController.h"

namespace game::battle {

REGISTER(BattleArenaItemPickupController)
REGISTER(BattleArenaItemsHandler)
REGISTER(BattleArenaLevelController)
REGISTER(BattleArenaLevelVSTeam)
REGISTER(BattleArenaLevelVSAI)

void BattleArenaLevelVSAI::Init() {
    // The index starts again at 0 for each group, so names stay unique only as long as the groups'
    // templates differ in aiType.
    for (int i = 0; i < std::ssize(enemyTurretPositions); ++i) GenerateEnemy(enemyTurretTemplate, *enemyTurretPositions[i], i);
    for (int i = 0; i < std::ssize(enemyPatrolPositions); ++i)
        GenerateEnemy(enemyPatrolTemplate, enemyPatrolPositions[i]->object(), i).aiPatrolPath = enemyPatrolPositions[i];
    for (int i = 0; i < std::ssize(enemyBossPositions); ++i) GenerateEnemy(enemyBossTemplate, *enemyBossPositions[i], i);
}

// The name has to be set before the three sync channels are added, because they are registered
// under it and must match on all clients.
AIController& BattleArenaLevelVSAI::GenerateEnemy(const Ref<SceneObject>& p_template, SceneObject& p_position, int p_index) {
    const bool isHost = gameController->isHost();
    AIController& enemy = *p_template->Instantiate(p_position.position(), p_position.rotation(), object()).Get<AIController>();
    enemy.Reset(isHost);
    enemy.SetUserName(Text(NameOf(enemy.aiType()), "_", p_index));

    const Shared<AITargets> targets = std::make_shared<AITargets>();
    // The targets are the players present at this moment; each robot gets a list of its own.
    for (const auto& player : gameController->allPlayers()) targets->push_back(&player->player().object());
    enemy.SetTargetList(targets);
    enemy.OnActionDeath = Call<&BattleArenaLevelVSAI::UnregisterEnemy>(this);
    // Taken from the level during Init, so the level's callback has to be set before that.
    enemy.OnActionHitTarget = OnActionHitTarget;
    enemy.AddSyncHealth(enemy.userName, isHost);
    enemy.AddSyncWeapon(enemy.userName, isHost);
    enemy.AddSyncMovement(enemy.userName, isHost);
    RegisterEnemy(enemy);
    return enemy;
}

void BattleArenaLevelVSAI::SetHost(bool p_isHost) {
    for (AIController& enemy : LiveList(enemies)) enemy.SetHost(p_isHost);
}

void BattleArenaLevelVSAI::RegisterEnemy(AIController& p_enemy) {
    enemies.push_back(&p_enemy);
    ++totalTarget;
}

void BattleArenaLevelVSAI::UnregisterEnemy(AICombatant& p_enemy) {
    // The robot is removed before the callback runs, so the last one to die reports 0 remaining.
    // totalTarget stays as it was, as the number of robots ever registered.
    std::erase_if(enemies, [&](const Ref<AIController>& p_other) { return p_other.Get() == &p_enemy; });
    OnActionRemoveEnemy(dynamic_cast<AIController&>(p_enemy), numberOfEnemiesRemaining());
}

Ref<AICombatant> BattleArenaLevelVSAI::GetEnemy(const std::string& p_id) const {
    // Empty references are skipped. An unknown id gives null, which BattleGameController takes as
    // a sign to look among the players.
    const auto found = std::ranges::find_if(enemies, [&](const Ref<AIController>& p_enemy) { return p_enemy && p_enemy->userName == p_id; });
    return found == enemies.end() ? nullptr : Ref<AICombatant>(*found);
}

}  // namespace game::battle

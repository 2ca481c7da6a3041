#pragma once

#include <random>
#include <string>
#include <string_view>
#include <vector>

#include "game/combat/agents/enemies/AISpawnPoints.h"

namespace game {

// The enemies that are spawned at the points of one type.
struct Enemy {
    EXPOSE(Enemy, void, enemyType, enemyRate, enemyPrefabs, dropRate, lootPrefabs)
public:
    ENEMY_TYPE enemyType = ENEMY_TYPE::IDLE;
    float enemyRate = 0.5f;                      // the chance at each point
    std::vector<Ref<SceneObject>> enemyPrefabs;  // spiders, one of which is chosen at random
    float dropRate = 1;
    std::vector<Ref<SceneObject>> lootPrefabs;
};

// The record of an enemy that has been removed.
struct EnemyVariables {
    std::string enemyName;
    int enemyIndex = 0;
    ENEMY_TYPE enemyType = ENEMY_TYPE::IDLE;
};

// Spawns the enemies of a scene and keeps the list of those alive. Every client spawns them itself. The random generator is seeded with the id of the
// server room, so that all clients get the same enemies with the same ids.
class AIEnemyHandler : public Component {
    EXPOSE(AIEnemyHandler, Component, idleEnemy, patrolEnemy, surpriseEnemy, idlePositions, patrolPositions, surprisePositions, isHost)
public:
    AICombatant::HitCallback OnActionHitTarget;  // raised for the projectiles of all enemies
    Callback<void(AIEnemyController&, int p_remaining)> OnActionRemoveEnemy;

    Enemy idleEnemy, patrolEnemy, surpriseEnemy;
    std::vector<Ref<SceneObject>> idlePositions;
    std::vector<Ref<AIPatrolPoints>> patrolPositions;
    std::vector<Ref<AISurprisePoints>> surprisePositions;

    std::vector<Ref<AIEnemyController>> enemies;  // alive, in the order in which they were spawned
    std::vector<EnemyVariables> removedEnemies;
    bool isHost = false;  // whether this client simulates the enemies

    void SetHost(bool p_isHost);  // also applies to existing enemies

    // ---- Targets
    const AITargets& GetTargetList() const { return *targets; }
    void SetTargetList(const AITargets& p_targets, bool p_updateAll = false);  // p_updateAll: also for existing enemies
    void AddTarget(SceneObject& p_target) { targets->push_back(&p_target); }

    // ---- Spawning
    void GenerateEnemies();
    AIEnemyController& GenerateEnemy(const Enemy& p_record, SceneObject& p_point, int p_index);
    virtual void ShowEnemy(const Ref<AIEnemyController>& p_enemy, SHOW_DIRECTION p_direction);  // lets a hidden enemy jump out
    void RegisterEnemy(AIEnemyController& p_enemy);
    virtual void UnregisterEnemy(AIEnemyController& p_enemy);
    void StopAllEnemies();

    Ref<AIEnemyController> GetEnemy(std::string_view p_id) const;
    AITargets GetEnemyList() const;
    const std::vector<Ref<SceneObject>>& GetEnemyPositions() const { return idlePositions; }
    int numberOfEnemiesRemaining() const { return static_cast<int>(enemies.size()); }

protected:
    virtual void GeneratePatrolEnemies();
    bool TryCreateEnemy(const Enemy& p_record);

private:
    void GenerateIdleEnemies();
    void GenerateSurpriseEnemies();
    void SyncEnemies(AIEnemyController& p_enemy) const;

    Shared<AITargets> targets = std::make_shared<AITargets>();
    std::mt19937 spawnRolls;
};

}  // namespace game

/*
 * Spawns enemies at idle, patrol and surprise points and lists them until they die.
 * GenerateEnemies seeds one generator and visits the points; where a roll succeeds, GenerateEnemy
 * sets up an instance, opens its sync channels and registers it. A death returns through
 * OnActionDeath to UnregisterEnemy, which moves the enemy's entry to removedEnemies. Clients get
 * matching enemies only if they make the same draws in the same order.
 */
#include "game/combat/agents/enemies/AIEnemyHandler.h"

#include <algorithm>

#include "engine/object/LiveList.h"
#include "engine/object/Register.h"
#include "game/combat/agents/enemies/AIEnemySpider.h"
#include "game/net/SFSManager.h"
#include "game/ui/tweens/LTweens.h"

namespace game {

REGISTER(Enemy)
REGISTER(AIEnemyHandler)

void AIEnemyHandler::SetHost(bool p_isHost) {
    isHost = p_isHost;
    for (AIEnemyController& enemy : LiveList(enemies)) enemy.SetHost(isHost);
}

void AIEnemyHandler::SetTargetList(const AITargets& p_targets, bool p_updateAll) {
    // The copy goes into a new shared list, and enemies that already exist are told of it only
    // with p_updateAll.
    targets = std::make_shared<AITargets>(p_targets);
    if (!p_updateAll) return;
    for (AIEnemyController& enemy : LiveList(enemies)) enemy.SetTargetList(targets);
}

// ---- Spawning

void AIEnemyHandler::GenerateEnemies() {
    // Seeding on each call restarts the sequence, so a respawn in the same room repeats the draws
    // of the first spawn. The three calls below share the generator, so changing their order would
    // change the enemies.
    if (const Shared<ServerRoom> room = SFSManager::currentRoom()) spawnRolls.seed(static_cast<unsigned>(room->id));
    GenerateIdleEnemies();
    GeneratePatrolEnemies();
    GenerateSurpriseEnemies();
}

void AIEnemyHandler::GenerateIdleEnemies() {
    // The index is that of the point, so a failed roll leaves a gap: with three points and a miss
    // at the second, the enemies get 0 and 2.
    for (int i = 0; i < std::ssize(idlePositions); ++i)
        if (TryCreateEnemy(idleEnemy)) GenerateEnemy(idleEnemy, *idlePositions[i], i);
}

void AIEnemyHandler::GeneratePatrolEnemies() {
    for (int i = 0; i < std::ssize(patrolPositions); ++i)
        if (TryCreateEnemy(patrolEnemy)) GenerateEnemy(patrolEnemy, patrolPositions[i]->object(), i);
}

void AIEnemyHandler::GenerateSurpriseEnemies() {
    for (int i = 0; i < std::ssize(surprisePositions); ++i) {
        if (!TryCreateEnemy(surpriseEnemy)) continue;
        AISurprisePoints& point = *surprisePositions[i];
        point.OnShowObject = Call<&AIEnemyHandler::ShowEnemy>(this);
        point.enemy = &GenerateEnemy(surpriseEnemy, point.object(), i);
    }
}

// Rolls whether an enemy is spawned. It uses the generator without a standard distribution, since those give different results in different
// libraries.
bool AIEnemyHandler::TryCreateEnemy(const Enemy& p_record) {
    // The divisor is 2^32, one more than the largest draw, so the roll is at least 0 and below 1.
    // A draw of 2147483648 gives 0.5, which fails a rate of 0.5. The draw is made even if there
    // are no prefabs, so it always uses up one number.
    const double roll = static_cast<double>(spawnRolls()) / (std::mt19937::max() + 1.0);
    return !p_record.enemyPrefabs.empty() && roll < p_record.enemyRate;
}

AIEnemyController& AIEnemyHandler::GenerateEnemy(const Enemy& p_record, SceneObject& p_point, int p_index) {
    // A second draw picks the prefab. The list must not be empty, or the remainder would divide by
    // zero; TryCreateEnemy checks this for the calls above.
    const SceneObject& prefab = *p_record.enemyPrefabs[spawnRolls() % p_record.enemyPrefabs.size()];
    AIEnemySpider& enemy = *prefab.Instantiate(p_point.position(), p_point.rotation()).Get<AIEnemySpider>();
    enemy.SetHost(isHost);
    enemy.Reset();
    // The name must be set before SyncEnemies and RegisterEnemy, which both use it as the enemy's
    // id.
    enemy.SetUsername(Text(ToText(enemy), "_", p_index));
    enemy.SetIndex(p_index);
    enemy.SetType(p_record.enemyType);
    enemy.SetTargetList(targets);
    enemy.SetLoots(p_record.lootPrefabs, p_record.dropRate);
    enemy.origin = &p_point;
    enemy.OnActionDeath = {this, [this, &enemy](AICombatant&) { UnregisterEnemy(enemy); }};
    enemy.OnActionHitTarget = OnActionHitTarget;

    const Ref<AIBehaviorPatrol> patrol = enemy.object().Get<AIBehaviorPatrol>();
    // The route is handed over only if the enemy can patrol and the point has one; otherwise
    // targetList stays as it was.
    if (const Ref<AIPatrolPoints> route = p_point.Get<AIPatrolPoints>(); patrol && route) patrol->targetList = route->patrolPoints;

    SyncEnemies(enemy);
    RegisterEnemy(enemy);
    // The component decides and not the record's type, so a surprise spider spawned at an idle
    // point is hidden too.
    if (enemy.object().Get<AISpiderSurprise>()) enemy.Hide();
    return enemy;
}

void AIEnemyHandler::SyncEnemies(AIEnemyController& p_enemy) const {
    p_enemy.AddSyncHealth(p_enemy.userName, isHost);
    p_enemy.AddSyncWeapon(p_enemy.userName, isHost);
    p_enemy.AddSyncMovement(p_enemy.userName, isHost);
}

// Lets a hidden enemy jump out. Only the host moves it; the other clients follow its synchronised position.
void AIEnemyHandler::ShowEnemy(const Ref<AIEnemyController>& p_enemy, SHOW_DIRECTION p_direction) {
    constexpr float LEAP = 3;  // metres
    constexpr Vector3 FLAT{1, 0.01f, 1};
    if (!p_enemy) return;
    SceneObject& body = p_enemy->object();
    // Flattened before it is shown, so that it does not appear at full size before the tween
    // starts.
    body.SetLocalScale(FLAT);
    p_enemy->Show();
    body.Get<AIEnemySpider>()->JumpUp();
    LTweenScale::Play(&body, {.from = FLAT, .to = Vector3::ONE, .time = 0.75f, .ease = LTweenEase::BounceOut});
    // LEFT and RIGHT make the enemy pop up in place. From a height of 1, UP ends at 4 and DOWN at
    // -2.
    if (!isHost || (p_direction != SHOW_DIRECTION::UP && p_direction != SHOW_DIRECTION::DOWN)) return;
    const Vector3 leap = Vector3::UP * (p_direction == SHOW_DIRECTION::UP ? LEAP : -LEAP);
    LTweenPosition::Play(&body, {.from = body.position(), .to = body.position() + leap, .time = 0.5f});
}

void AIEnemyHandler::RegisterEnemy(AIEnemyController& p_enemy) {
    // An enemy that returns under an old name must no longer count as removed.
    const auto removed = std::ranges::find(removedEnemies, p_enemy.userName, &EnemyVariables::enemyName);
    if (removed != removedEnemies.end()) removedEnemies.erase(removed);
    enemies.push_back(&p_enemy);
}

void AIEnemyHandler::UnregisterEnemy(AIEnemyController& p_enemy) {
    removedEnemies.push_back({p_enemy.userName, p_enemy.enemyIndex, p_enemy.enemyType});
    std::erase(enemies, Ref<AIEnemyController>(&p_enemy));
    // Called after the erasure, so the count leaves this enemy out: with three alive, the listener
    // gets 2.
    OnActionRemoveEnemy(p_enemy, numberOfEnemiesRemaining());
}

void AIEnemyHandler::StopAllEnemies() {
    for (AIEnemyController& enemy : LiveList(enemies)) enemy.StopEnemy();
}

Ref<AIEnemyController> AIEnemyHandler::GetEnemy(std::string_view p_id) const {
    for (AIEnemyController& enemy : LiveList(enemies))
        if (enemy.userName == p_id) return &enemy;
    return nullptr;
}

AITargets AIEnemyHandler::GetEnemyList() const {
    AITargets list;
    for (AIEnemyController& enemy : LiveList(enemies)) list.push_back(&enemy.object());
    return list;
}

}  // namespace game

#include "game/combat/agents/enemies/RealmEnemyHandler.h"

#include <algorithm>
#include <utility>

#include "engine/object/LiveList.h"
#include "engine/object/Register.h"
#include "game/combat/agents/AISyncChannels.h"
#include "game/core/WorldEventId.h"
#include "game/net/SFSEventId.h"
#include "game/net/SFSManager.h"
#include "game/progression/loot/LootManager.h"

namespace game {

REGISTER(SFSSyncEnemyAction)
REGISTER(RealmEnemyHandler)
REGISTER(ArcticRealmEnemyHandler)
REGISTER(DesertRealmEnemyHandler)

void SFSSyncEnemyAction::Send(std::string_view p_action, const std::string& p_enemyId) {
    const Shared<GameActionDAO> action = GameActionDAO::GetNewDAO();
    action->action = p_action;
    action->target = p_enemyId;
    SendAction(*action, false);
}

void SFSSyncEnemyAction::ReceivedActionDAO(GameActionDAO& p_action) {
    if (p_action.action == ACTION_JOIN || p_action.user == GetAgentHost()) SFSSyncAction::ReceivedActionDAO(p_action);
}

void RealmEnemyHandler::OnStart() { listeners.Add(WorldEventId::WORLD_READY, Call<&RealmEnemyHandler::EventRoomStateReady>(this)); }

void RealmEnemyHandler::EventRoomStateReady() {
    channel = SFSSyncData::Sync<SFSSyncEnemyAction>(&object(), "~enemies", true, true, SFSSyncMode::NONE);
    channel->MapActionProcess(SFSSyncEnemyAction::ACTION_JOIN, Call<&RealmEnemyHandler::OnUserJoined>(this));
    channel->MapActionProcess(SFSSyncEnemyAction::ACTION_SHOWN, Call<&RealmEnemyHandler::OnEnemyShown>(this));
    channel->MapActionProcess(SFSSyncEnemyAction::ACTION_GONE, Call<&RealmEnemyHandler::OnEnemyGone>(this));
    channel->MapActionProcess(SFSSyncEnemyAction::ACTION_BACK, Call<&RealmEnemyHandler::SpawnAnew>(this));
    listeners.Add(SFSEventId::USER_EXIT_ROOM, Call<&RealmEnemyHandler::EventUserExitRoom>(this));
    ElectHost();
    GenerateEnemies();
    if (!isHost) channel->Send(SFSSyncEnemyAction::ACTION_JOIN);
    CallRepeatedly(1, 1, Call<&RealmEnemyHandler::CheckReturn>(this));
}

// Respawns removed enemies once nobody has been near for a minute, or once whoever is near has had none to fight for that long. Only the host acts,
// but every client keeps the time, since it may become the host.
void RealmEnemyHandler::CheckReturn() {
    constexpr float NEAR = 40, QUIET_SECONDS = 60;  // metres, farther than spiders can be told apart
    const auto isNear = [&](const Ref<SceneObject>& p_player) { return p_player && Distance(p_player->position(), object().position()) < NEAR; };
    const auto isOut = [](const Ref<AIEnemyController>& p_enemy) { return p_enemy && p_enemy->object().isActive(); };  // and not in its burrow
    const bool isFightOn = std::ranges::any_of(enemies, isOut) && std::ranges::any_of(GetTargetList(), isNear);
    if (removedEnemies.empty() || isFightOn) quietFrom = Clock::timeIn(QUIET_SECONDS);
    if (!isHost || !Clock::isPast(quietFrom)) return;
    channel->Send(SFSSyncEnemyAction::ACTION_BACK);
    SpawnAnew();
}

// Respawns all enemies, also those that are still alive, so that all clients have the same ones. The old ones are destroyed at once, since the new
// ones get the same ids.
void RealmEnemyHandler::SpawnAnew() {
    const std::vector<Ref<AIEnemyController>> left = std::exchange(enemies, {});
    for (AIEnemyController& enemy : LiveList(left)) enemy.object().DestroyNow();
    removedEnemies.clear();
    for (AISurprisePoints& point : LiveList(surprisePositions)) {
        point.isTriggered = false;
        point.object().SetActive(true);
    }
    GenerateEnemies();
}

// Elects a new host when the old one has left. The new host sends its state to everybody, since the old one may not have answered the latest
// newcomers.
void RealmEnemyHandler::EventUserExitRoom(const Shared<ServerUser>& p_user, const Shared<ServerRoom>&) {
    joinedUsers.erase(p_user->name);
    if (GetAgentHost() == hostName) return;
    ElectHost();
    SendState();
}

void RealmEnemyHandler::ElectHost() {
    hostName = GetAgentHost();
    SetHost(hostName == SFSManager::userName());
}

// Answers each newcomer only once. The state takes many messages, so repeated requests could make the host flood the room.
void RealmEnemyHandler::OnUserJoined(const GameActionDAO& p_action) {
    if (joinedUsers.insert(p_action.user).second) SendState();
}

void RealmEnemyHandler::SendState() {
    if (!isHost) return;
    for (const EnemyVariables& removed : removedEnemies) channel->Send(SFSSyncEnemyAction::ACTION_GONE, removed.enemyName);
    for (AISurprisePoints& point : LiveList(surprisePositions))
        if (point.isTriggered && point.enemy) channel->Send(SFSSyncEnemyAction::ACTION_SHOWN, point.enemy->userName);
    for (AIEnemyController& enemy : LiveList(enemies)) enemy.SendState();
}

void RealmEnemyHandler::ShowEnemy(const Ref<AIEnemyController>& p_enemy, SHOW_DIRECTION p_direction) {
    AIEnemyHandler::ShowEnemy(p_enemy, p_direction);
    if (isHost && p_enemy) channel->Send(SFSSyncEnemyAction::ACTION_SHOWN, p_enemy->userName);
}

void RealmEnemyHandler::OnEnemyShown(const GameActionDAO& p_action) {
    for (AISurprisePoints& point : LiveList(surprisePositions))
        if (point.enemy && point.enemy->userName == p_action.target) point.Trigger();
}

void RealmEnemyHandler::UnregisterEnemy(AIEnemyController& p_enemy) {
    constexpr float LOOT_HEIGHT = 0.6f;
    LootManager::SetLootAtLocation(p_enemy.object().position() + Vector3::UP * LOOT_HEIGHT, p_enemy.userName);
    AIEnemyHandler::UnregisterEnemy(p_enemy);
    if (isHost) channel->Send(SFSSyncEnemyAction::ACTION_GONE, p_enemy.userName);
}

// This client has not seen the enemy die, so it disappears without loot.
void RealmEnemyHandler::OnEnemyGone(const GameActionDAO& p_action) {
    const Ref<AIEnemyController> enemy = GetEnemy(p_action.target);
    if (!enemy) return;
    AIEnemyHandler::UnregisterEnemy(*enemy);
    enemy->CallDestroy();
}

}  // namespace game

/*
 * Reacts to characters who touch triggers in and around the water. WorldActionAvatarTrigger turns
 * contacts into OnAvatarEnter and OnAvatarExit for the local player alone, and the teleporters,
 * the ring and the bolt override the former. The diving platform handles its contacts directly, so
 * it concerns other players too. Ring and bolt report to the rest of the game through events.
 */
#include "game/world/objects/actions/WorldWaterActions.h"

#include <algorithm>
#include <cmath>

#include "engine/audio/Audio.h"
#include "engine/object/Clock.h"
#include "engine/object/Register.h"
#include "game/character/CharacterLocomotion.h"
#include "game/core/EventManager.h"
#include "game/data/PlayerManager.h"
#include "game/world/objects/WorldObjectEventId.h"
#include "game/world/player/WorldPlayerController.h"

namespace game {

REGISTER(WorldActionAvatarTrigger)
REGISTER(WorldActionEmergeTeleporter)
REGISTER(WorldActionDiveTeleporter)
REGISTER(WorldActionDivePlatform)
REGISTER(WorldActionEnterWaterRing)
REGISTER(WorldActionTankBoltAcquired)

static Ref<WorldPlayerController> LocalAvatarOf(const Collider& p_collider) {
    const Ref<WorldPlayerController> player = p_collider.object().Get<WorldPlayerController>();
    return player && player->isMe() ? player : nullptr;
}

void WorldActionAvatarTrigger::EventOnTriggerEnter(Collider& p_other) {
    if (const auto player = LocalAvatarOf(p_other)) OnAvatarEnter(*player);
}

void WorldActionAvatarTrigger::EventOnTriggerExit(Collider& p_other) {
    if (const auto player = LocalAvatarOf(p_other)) OnAvatarExit(*player);
}

void WorldActionEmergeTeleporter::OnAvatarEnter(WorldPlayerController& p_player) { p_player.object().SetPosition(targetPosition->position()); }

void WorldActionDiveTeleporter::OnAvatarEnter(WorldPlayerController& p_player) {
    // Moves the player first, so the ragdoll reset and the turn apply at the new place.
    WorldActionEmergeTeleporter::OnAvatarEnter(p_player);
    p_player.locomotion()->ResetRagdoll();
    p_player.locomotion()->LookAtTarget(Vector3::FORWARD, true);
}

// Sets the flag for whoever the collider belongs to, local player or not. Objects without a
// CharacterLocomotion are ignored.
static void SetOnDivingBoard(const Collider& p_collider, bool p_isOnIt) {
    if (const Ref<CharacterLocomotion> diver = p_collider.object().Get<CharacterLocomotion>()) diver->isOnDivingBoard = p_isOnIt;
}

void WorldActionDivePlatform::EventOnTriggerEnter(Collider& p_other) { SetOnDivingBoard(p_other, true); }
void WorldActionDivePlatform::EventOnTriggerExit(Collider& p_other) { SetOnDivingBoard(p_other, false); }

void WorldActionEnterWaterRing::OnAvatarEnter(WorldPlayerController&) {
    EventManager::DispatchEvent(WorldObjectEventId::SWIM_HOOP, value);
    PlayerData& player = *PlayerManager::playerData();
    // Oxygen stops at the maximum: with 90 of 100 left, a ring of 25 gives 100. The event above
    // still carries 25.
    player.oxygen = std::min(player.oxygen + value, player.maxOxygen);
}

void WorldActionTankBoltAcquired::OnFrame() {
    // The height swings by 0.5 either way, and as the time is doubled, a full swing takes about
    // 3.1 seconds.
    if (bolt) bolt->SetLocalPosition(bolt->localPosition().flat() + Vector3::UP * (0.5f * std::sin(2 * Clock::time())));
}

void WorldActionTankBoltAcquired::OnAvatarEnter(WorldPlayerController&) {
    EventManager::DispatchEvent(WorldObjectEventId::SWIM_ACQUIRE_BOLT);
    Audio::Play("oru_store_selectfeatureditems");
}

}  // namespace game

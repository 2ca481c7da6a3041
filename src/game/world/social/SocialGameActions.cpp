/*
 * Turns an avatar's step onto a trigger into a social game event, and gives a spawn area its pad
 * test, random position and lock.
 */
#include "game/world/social/SocialGameActions.h"

#include "engine/object/Register.h"
#include "game/world/WorldHelper.h"
#include "game/world/realm/WorldController.h"
#include "game/world/social/WorldHandlerSocial.h"

namespace game {

REGISTER(SocialGameActionTriggerJoin)
REGISTER(SocialGameActionSpawnArea)
REGISTER(SocialGameActionTriggerComplete)

static bool isWalkingAbout() { return WorldController::instance && WorldController::instance->handleMode == WorldHandleMode::NONE; }

void SocialGameActionTriggerJoin::OnAvatarEnter(WorldPlayerController&) {
    // The event carries this trigger, so that listeners can tell which one was entered. In any
    // other handle mode the step sends nothing.
    if (isWalkingAbout()) EventManager::DispatchEvent(WorldHandlerSocial::SOCIAL_GAME_TRIGGER_JOIN, this);
}

void SocialGameActionTriggerComplete::OnAvatarEnter(WorldPlayerController&) {
    if (isWalkingAbout()) EventManager::DispatchEvent(WorldHandlerSocial::SOCIAL_GAME_TRIGGER_COMPLETE);
}

bool SocialGameActionSpawnArea::IsOnPad(const Vector3& p_position) const {
    const Ref<Collider> pad = object().Get<Collider>();
    // Without a collider, every position counts as on the pad.
    return !pad || pad->HeightAt(p_position);
}

Vector3 SocialGameActionSpawnArea::GetRandomSpawnPosition() const {
    // Without a spawn area the result isn't random: each call returns the object's own position.
    return spawnArea ? WorldHelper::GetWorldRandomInside(*spawnArea) : object().position();
}

void SocialGameActionSpawnArea::Lock(bool p_lock) {
    if (lockObject) lockObject->SetActive(p_lock);
}

}  // namespace game

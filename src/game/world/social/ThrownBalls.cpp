#include "game/world/social/ThrownBalls.h"

#include <algorithm>
#include <cmath>

#include "engine/audio/Audio.h"
#include "engine/object/Clock.h"
#include "engine/object/LiveList.h"
#include "engine/object/Register.h"
#include "game/avatar/ModelCharacterController.h"
#include "game/character/CharacterLocomotion.h"
#include "game/character/input/InputController.h"
#include "game/data/ActionRecords.h"
#include "game/data/BuddyManager.h"
#include "game/ui/CursorManager.h"
#include "game/world/objects/WorldHandlerObject.h"
#include "game/world/player/WorldHandlerPlayer.h"
#include "game/world/player/WorldPlayerController.h"
#include "game/world/realm/WorldController.h"

namespace game {

REGISTER(ThrownBall)
REGISTER(BaseballController)
REGISTER(SnowballController)
REGISTER(SnowballPickup)

static constexpr Vector3 CHEST{0, 1.2f, 0};

// ---- Holding and throwing

void ThrownBall::AddSyncTransform(std::string_view p_id, bool p_isSender, SFSSyncMode p_syncMode) {
    if (syncTransform) syncTransform->UpdateSyncInfo(p_id, p_isSender, p_syncMode);
    else syncTransform = SFSSyncTransform::Sync(&object(), p_id, p_isSender, p_syncMode);
    syncTransform->enabled = isThrown;  // a ball in a hand is carried by the avatar, on every client
}

void ThrownBall::EnablePhysics(bool p_enable) {
    rb->isKinematic = !p_enable;
    rb->usesGravity = p_enable;
}

// The positions in the records are for hands whose z axis points to the elbow. That of our hands points along the fingers.
void ThrownBall::PutIntoHand(const WorldPlayerController& p_player, HumanBone p_hand, const Vector3& p_position) {
    const Ref<SceneObject> hand = p_player.isModelLoaded() ? p_player.character->modelController->GetBone(p_hand) : nullptr;
    if (!hand) return;
    object().SetParent(hand);
    object().SetLocalPosition({-p_position.x, p_position.y, -p_position.z});
    object().SetLocalRotation({});
}

void ThrownBall::LeaveHand(WorldPlayerController& p_thrower) {
    isThrown = true;
    object().SetParent(nullptr);
    if (trail) trail->SetActive(true);
    if (!syncTransform) return;
    AddSyncTransform(std::string(syncTransform->id), p_thrower.isMe(), SFSSyncMode::EXTRAPOLATION);
    syncTransform->SetFirstSync();
    if (throwerBody) Physics::IgnoreCollision(*col, *throwerBody, false);  // whoever threw last may catch now
    throwerBody = p_thrower.locomotion()->mainCollider();
    if (throwerBody) Physics::IgnoreCollision(*col, *throwerBody);
}

Vector3 ThrownBall::CalculateVelocty(const Vector3& p_target, const Vector3& p_origin, float p_seconds) {
    const Vector3 offset = p_target - p_origin;
    Vector3 velocity = offset.flat() / p_seconds;
    velocity.y = offset.y / p_seconds + std::abs(Physics::gravity.y) * 0.5f * p_seconds;
    return velocity;
}

void ThrownBall::Launch(const Vector3& p_velocity) {
    EnablePhysics(true);
    col->isTrigger = false;
    rb->velocity = p_velocity;
}

bool ThrownBall::CheckTap() {
    const Ref<InputController> input = InputController::instance;
    const WorldController& realm = *WorldController::instance;
    if (!input || !input->isAllowInput || realm.handleMode != WorldHandleMode::NONE || !realm.handlerObject->isAllowInputObject) return false;
    if (input->isMainTouchBegin) isTouched = !input->isOverUI && !input->isDoubleTap && !input->isUICameraOverUI();
    return input->isMainTouchRelease && std::exchange(isTouched, false) && !input->isLongPress() && !input->isBigMovement();
}

// ---- The baseball

void BaseballController::Reset() {
    isThrown = isHit = false;
    flownFor = 0;
    rb->velocity = rb->angularVelocity = {};
    EnablePhysics(false);
    EnableBallCollision(false);
    if (syncTransform) syncTransform->enabled = false;
}

void BaseballController::SetToLeftHand(const WorldPlayerController& p_player) {
    PutIntoHand(p_player, HumanBone::LEFT_HAND, leftHandPosition);
    if (!catch_effect->isPlaying()) catch_effect->Play();
    DisableTrail();
}

// Finds the player to throw to. Of several partners, that is the one nearest to the tapped point.
Ref<WorldPlayerController> BaseballController::FindPartner(const Vector3& p_near) const {
    const WorldController& realm = *WorldController::instance;
    std::vector<Ref<WorldPlayerController>> players = realm.remotePlayers();
    players.push_back(realm.mainPlayer());
    Ref<WorldPlayerController> nearest;
    const auto distance = [&](const WorldPlayerController& p_player) { return Distance(p_player.object().position(), p_near); };
    for (WorldPlayerController& player : LiveList(players))
        if (player.baseballController.Get() == this && &player != lastPlayerTouch.Get() && (!nearest || distance(player) < distance(*nearest)))
            nearest = &player;
    return nearest;
}

void BaseballController::LaunchProjectile() {
    if (receiver) baseballTarget = receiver->object().position() + CHEST;  // they may have walked on
    Launch(CalculateVelocty(baseballTarget, object().position(), flightTime));
}

// A missed ball lies at the feet of whoever fetches it.
bool BaseballController::IsWithinReach(const WorldPlayerController& p_player) const {
    constexpr float REACH = 1.1f;  // metres
    Vector3 offset = object().position() - p_player.object().position();
    offset.y -= std::clamp(offset.y, 0.f, CHEST.y);
    return offset.length() < REACH;
}

// Whoever is silent for longer than LONGEST_DELAY is disconnected. After that, this client must have missed something on a busy line.
bool BaseballController::Settle(WorldPlayerController& p_player, std::string_view p_last) {
    constexpr float LONGEST_DELAY = 40;  // seconds
    if (settledTouch && Clock::time() < settledAt + LONGEST_DELAY) {
        const bool isLate = p_last.empty() ? settledTouch->hasBall : settledTouch->userData->username != p_last;
        if (isLate) return false;
    }
    settledTouch = &p_player;
    settledAt = Clock::time();
    return true;
}

void BaseballController::GiveTo(WorldPlayerController& p_player) {
    if (lastPlayerTouch && lastPlayerTouch.Get() != &p_player && std::exchange(lastPlayerTouch->hasBall, false) && lastPlayerTouch->isMe())
        CursorManager::ClearCursor();
    lastPlayerTouch = &p_player;
    p_player.baseballController = this;
    p_player.hasBall = true;
    Reset();
    SetToRightHand(p_player);
    DisableTrail();
}

// Whether a player who looks for a partner with a ball of their own may take this one instead, which is thrown to them; an older client does not say
// to whom. Of two who have thrown theirs at each other, the first in alphabetical order waits for the other.
bool BaseballController::MayJoin(const WorldPlayerController& p_player) const {
    const Ref<BaseballController> own = p_player.baseballController;
    if (!own || own->owner.Get() != &p_player || own->FindPartner({}) || !owner || (receiver && receiver.Get() != &p_player)) return false;
    const std::string& thrower = owner->userData->username;
    return !BuddyManager::IsBlocked(thrower) && (!own->isThrown || thrower < p_player.userData->username);
}

// A ball that nobody fetches comes back to its owner.
void BaseballController::OnFrame() {
    constexpr float TIME_TO_FETCH = 12;  // seconds
    const Ref<WorldPlayerController> me = WorldController::worldPlayer();
    if (!me) return;
    if (me->baseballController.Get() != this) {
        if (!isThrown || !IsWithinReach(*me) || !MayJoin(*me)) return;
        SocialGameActionDAO::Perform(SocialGameActionDAO::JOIN_BASEBALL, owner->userData->username);
    }
    if (isThrown) {
        flownFor += Clock::delta();
        const bool isLost = me == owner && flownFor > TIME_TO_FETCH;
        if (isLost || (isJoined && me != lastPlayerTouch && IsWithinReach(*me)))
            SocialGameActionDAO::Perform(SocialGameActionDAO::PICKUP_BASEBALL, lastPlayerTouch->userData->username);
    } else if (CheckTap()) {
        if (const auto partner = FindPartner(InputController::instance->raycastHit.point)) ThrowTo(*partner);
    }
}

void BaseballController::ThrowTo(WorldPlayerController& p_player) {
    const Ref<WorldPlayerController> me = WorldController::instance->mainPlayer();
    if (!me->hasBall || isThrown) return;
    baseballTarget = p_player.object().position() + CHEST;
    me->TurnTowards(baseballTarget);
    SocialGameActionDAO::Perform(SocialGameActionDAO::THROW_BASEBALL, p_player.userData->username);
}

// The receiver's client decides whether they catch the ball, and sees it a little late. So it does not bounce off them, but drops at their feet.
void BaseballController::OnCollisionBegin(const Collision& p_collision) {
    if (!hit_effect->isPlaying()) hit_effect->Play();
    if (receiver && &p_collision.other.object() == &receiver->object()) rb->velocity = {};
}

// ---- The snowball

void SnowballController::LaunchProjectile() {
    Vector3 velocity = CalculateVelocty(target, object().position(), flightTime);
    velocity.y = std::min(velocity.y, maxY);
    Launch(velocity);
}

// Whether a second tap has hit the heap that the ball has just come from.
bool SnowballController::IsDoubleTap() const {
    const Ref<Collider> tapped = InputController::instance->raycastHitCollider;
    return tapped && tapped->object().GetInParents<SnowballPickup>() && Clock::realTime() - madeAt < Touches::DOUBLE_TAP_TIME;
}

void SnowballController::OnFrame() {
    if (!owner || isHit) return;
    if (isThrown) return FollowThrower();
    if (!owner->isMe() || !owner->hasBall || inThrowAnimation || owner->isInsideCockpit() || !CheckTap() || IsDoubleTap()) return;
    inThrowAnimation = true;
    target = InputController::instance->raycastHit.point;
    owner->TurnTowards(target);
    SocialGameActionDAO::Perform(SocialGameActionDAO::THROW_SNOWBALL);
}

// A remote snowball bursts where its thrower's client stops sending positions.
void SnowballController::FollowThrower() {
    constexpr float LONGEST_SILENCE = 0.25f, LONGEST_FLIGHT = 6;  // seconds
    silence += Clock::delta();
    if (!owner->isMe() && syncTransform && syncTransform->lastPos != std::exchange(lastPlace, syncTransform->lastPos)) silence = 0;
    if (silence > (owner->isMe() ? LONGEST_FLIGHT : LONGEST_SILENCE)) Burst();
}

void SnowballController::OnCollisionBegin(const Collision&) {
    if (isThrown && !isHit) Burst();
}

void SnowballController::Burst() {
    constexpr float SECONDS_TO_MELT = 2;
    isHit = true;
    if (syncTransform && syncTransform->isSender) syncTransform->ForceSyncData();
    else if (syncTransform) object().SetPosition(syncTransform->lastPos);
    if (syncTransform) syncTransform->CallDestroy();
    snowballPuff->Instantiate(object().position(), {});
    snowballModel->SetActive(false);
    if (trail) trail->SetActive(false);
    rb->velocity = {};
    EnablePhysics(false);
    col->enabled = false;
    Audio::Play("game_snowballhit", &object());
    object().Destroy(SECONDS_TO_MELT);
}

// ---- The heap of snow

void SnowballPickup::OnFrame() {
    if (allowActionDisplay) allowActionDisplay->SetActive(isEnterTriggerAction && isInsideArea && CanPickUp());
}

void SnowballPickup::EventOnRelease(bool p_isPressed, bool p_inside) {
    if (isSelectTriggerAction && p_inside && (areaCollider || p_isPressed)) TriggerAction();
}

void SnowballPickup::TriggerAction() {
    if (CanPickUp()) SocialGameActionDAO::Perform(SocialGameActionDAO::PICKUP_SNOWBALL);
}

bool SnowballPickup::CanPickUp() const {
    const WorldController* realm = WorldController::instance.Get();
    if (!isInReach() || !realm || !realm->mainPlayer() || realm->isShooterMode) return false;
    const WorldPlayerController& player = *realm->mainPlayer();
    return !player.hasBall && !player.isPlayingSocialGame();
}

}  // namespace game

/*
 * Moves the mallets in two stages. Input, or the network for the opponent's mallet, places
 * targetTr in the space of the player's zone; OnPhysicsStep then drives the rigid body to that
 * target, clamped to the half. SetZone has to come before the rest, as the target's coordinates
 * and the power-ups depend on the zone. Power-ups run as routines that switch something on, wait
 * and switch it off.
 */
#include "game/minigames/goalmatch/airhockey/HockeyPlayers.h"

#include <algorithm>
#include <cmath>

#include "engine/audio/Audio.h"
#include "engine/input/Input.h"
#include "engine/object/Register.h"
#include "engine/render/Camera.h"

namespace game::goalmatch {

REGISTER(HockeyZoneController)
REGISTER(HockeyTargetSync)
REGISTER(HockeyPlayerBaseController)
REGISTER(HockeyPlayerController)
REGISTER(HockeyRemoteController)

void HockeyZoneController::EnableBumpers(bool p_enable) {
    bumpers->SetActive(p_enable);
    if (p_enable) return;
    for (const Ref<ParticleSystem>& effect : bumperDespawn) effect->Play();
}

// ---- Setting up

void HockeyPlayerBaseController::SetTeam(TEAM_TYPE p_team, TEAM_TYPE p_opponent) {
    playerTeam = p_team;
    opposingTeam = p_opponent;
    redMallet->SetActive(p_team == TEAM_TYPE::RED_TEAM);
    blueMallet->SetActive(p_team == TEAM_TYPE::BLUE_TEAM);
}

void HockeyPlayerBaseController::SetZone(HockeyZoneController& p_zone, float p_startPosition) {
    zone = &p_zone;
    startPosition = p_startPosition;
    // As a child of the zone, the target has local positions that count from the middle of that
    // half. Reset needs this and the startPosition set above.
    targetTr->SetParent(&p_zone.object());
    Reset();
    // The mallet is put there at once instead of travelling through the physics steps.
    object().SetPlace(targetTr->position(), p_zone.object().rotation());
}

void HockeyPlayerBaseController::AddSyncTransformTarget(const std::string& p_id, bool p_isSender) {
    const Ref<HockeyTargetSync> sync = SFSSyncData::Sync<HockeyTargetSync>(targetTr, p_id, p_isSender, !p_isSender, SFSSyncMode::EXTRAPOLATION);
    sync->isLocalPosition = true;
    sync->isSyncRot = false;
    if (!p_isSender) sync->AddSyncProcess().isAutoCalculateSpeed = true;
}

void HockeyPlayerBaseController::Reset() { targetTr->SetLocalPosition({0, 0, startPosition}); }

void HockeyPlayerBaseController::CallDestroy() {
    // SetZone has made the target a child of the zone, so it would not go with the mallet's own
    // object.
    if (targetTr) targetTr->Destroy();
    MachinePlayerBaseController::CallDestroy();
}

// At the middle of the table two mallets leave room for the puck, or they would press it through one of them.
void HockeyPlayerBaseController::OnPhysicsStep() {
    if (!zone || !targetTr) return;
    const Vector3 wanted = targetTr->localPosition();
    const float back = std::copysign(1.f, startPosition);
    // Multiplying by back lets the same limits serve both halves. For red, back is -1: a target at
    // z -0.6 becomes 0.6, is clamped to 0.47 and ends at -0.47, while one at 0.5 becomes -0.5, is
    // clamped to -0.39 and ends at 0.39.
    rb->MoveTo(zone->object().ToWorld({std::clamp(wanted.x, -REACH, REACH), 0, back * std::clamp(back * wanted.z, -REACH_AHEAD, REACH)}));
}

// ---- Power-ups

void HockeyPlayerBaseController::ActivatePower(POWERUPS p_power) {
    if (p_power != POWERUPS::NONE) StartRoutine(_Power(p_power));
}

Routine HockeyPlayerBaseController::_Power(POWERUPS p_power) {
    const bool isShield = p_power == POWERUPS::SHIELD, isBumper = p_power == POWERUPS::BUMPER;
    Audio::Play(isShield ? "air_powerup_shieldactivate" : isBumper ? "air_powerup_bumperactivate" : "air_powerup_paddletransform");
    SwitchPower(p_power, true);
    // Every activation waits on its own: a shield taken at 0 s and again at 3 s goes off at 5 s,
    // when the first routine ends.
    co_await Seconds(isShield ? shieldDuration : isBumper ? bumperDuration : transformdDuration);
    SwitchPower(p_power, false);
}

void HockeyPlayerBaseController::SwitchPower(POWERUPS p_power, bool p_isOn) {
    if (p_power == POWERUPS::SHIELD) return zone->EnableShield(p_isOn);
    if (p_power == POWERUPS::BUMPER) return zone->EnableBumpers(p_isOn);
    ActivateTransfrom(p_isOn);
    // _Power plays the sound for the start; the larger mallet is the one power-up that also sounds
    // when it ends.
    if (!p_isOn) Audio::Play("air_powerup_paddletransform");
}

void HockeyPlayerBaseController::ActivateTransfrom(bool p_isLarge) {
    (playerTeam == TEAM_TYPE::RED_TEAM ? redTransform : blueTransform)->SetActive(p_isLarge);
    if (!p_isLarge) transformBackEffect->Play();
}

// ---- The local player

// Any finger can take hold of the mallet, unless another one drags it. After a goal, the same finger drags it again once it is over it.
void HockeyPlayerController::OnFrame() {
    for (const TouchPoint& touch : Input::touches())
        if (!isDragging && touch.phase == TouchPhase::BEGAN && IsOnMallet(touch)) finger = touch.finger;
    const TouchPoint* hand = Input::FindTouch(finger);
    if (!hand || !hand->isDown()) finger = Touches::NOBODY;
    // A drag that has begun needs no further hit on the mallet, so a quick finger may run ahead of
    // it. The pointer is valid here, because a missing hand has just set finger to NOBODY.
    isDragging = canMove && finger != Touches::NOBODY && (isDragging || IsOnMallet(*hand));
    // Both kinds of input reach Drag as a ray: a finger's from the camera, that of keys straight
    // down onto a point just ahead of the mallet.
    if (isDragging) Drag(cam->ScreenToRay(hand->position));
    else if (const Vector3 push = FindPush(); canMove && push != Vector3{}) Drag({object().position() + push + Vector3::UP, -Vector3::UP});
}

bool HockeyPlayerController::IsOnMallet(const TouchPoint& p_touch) const {
    constexpr float FAR = 10;  // metres
    const Hit hit = Physics::CastRay(cam->ScreenToRay(p_touch.position), FAR, playerMask, Triggers::HIT);
    return hit && hit.collider->object().IsBelow(object()) && !Touches::IsOverInterface(p_touch.finger);
}

// Keys and gamepads push the mallet, as seen by the player.
Vector3 HockeyPlayerController::FindPush() const {
    constexpr float LEAD = 0.1f;  // metres from the mallet to the point that it strives for
    return InputController::FindDirection(cam->object(), Input::Axis("Horizontal"), Input::Axis("Vertical")) * LEAD;
}

void HockeyPlayerController::Drag(const Ray& p_ray) {
    constexpr float FAR = 10;
    const Hit hit = Physics::CastRay(p_ray, FAR, groundMask);
    // Off the table the target stays where it was last.
    if (!hit) return;
    const SceneObject& space = zone->object();
    const Vector3 own = space.ToLocal(object().position()), wanted = space.ToLocal(hit.point);
    // At 60 frames per second and a speed of 20, each frame covers a third of the way that is
    // left.
    const Vector3 next = smoothedMoves ? Lerp(own, wanted, Clock::delta() * static_cast<float>(targetSpeed)) : wanted;
    targetTr->SetLocalPosition({next.x, targetTr->localPosition().y, next.z});
}

}  // namespace game::goalmatch

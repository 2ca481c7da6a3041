/*
 * Moves the local racer in one of three modes. In ROAD a spline follower carries them and steering
 * only changes its roll; in FLY the rigid body is free and gets its velocity anew in each physics
 * step; in NONE the race is over for them and gravity takes the body. StartFlying, AttachToRoad
 * and LeaveRace change the mode, and SetFree hands the body over between follower and physics.
 * Init has to run before Go, which lets the steps begin.
 */
#include "game/minigames/goalmatch/waterslide/WaterParkPlayerController.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/object/Register.h"
#include "engine/render/Screen.h"
#include "game/avatar/ModelCharacterController.h"
#include "game/character/input/InputComponentJoystick.h"
#include "game/character/input/InputController.h"
#include "game/core/LayerHelper.h"
#include "game/ui/tweens/LTweens.h"

namespace game::waterslide {

REGISTER(WaterParkPlayerController)
REGISTER(WaterParkArcticPlayerController)

static constexpr const char* AIRBORNE_SOUND = "dari_aqua_airborneloop";

void WaterParkPlayerController::Init() {
    rig = object().Get<RigidBody>();
    parentFollower = rotationCenter->Get<SplineFollower>();
    parentFollower->rotationOffset = {};
    parentFollower->speed = 0;
    // The racer has to be in their riding position now, as SettleOnRoad brings them back to it
    // after each flight.
    initialLocalPos = object().localPosition();
    initialFallingSpeed = fallingSpeed;
}

void WaterParkPlayerController::Go() {
    isAllowMoving = true;
    parentFollower->speed = roadSpeed;
    PlayAtCamera(moveSound);
}

void WaterParkPlayerController::OnPhysicsStep() {
    if (!isAllowMoving) return;
    // Runs in every mode, so that a slowdown also wears off in the air.
    UpdateSpeed();
    if (controlMode == CONTROLMODE::ROAD) Ride();
    else if (controlMode == CONTROLMODE::FLY) Fly();
}

// ---- On the slide

void WaterParkPlayerController::Ride() {
    constexpr float STICK_ROLL = 71, MAX_ROLL = 70;  // degrees; a stick that is pushed all the way leads off the slide
    SettleOnRoad();
    ShowTrailFor(roll());
    const float stick = FindStick();
    const std::optional<float> drag = FindDrag();
    float& roll = parentFollower->rotationOffset.z;
    // Comes after the input has been read, so that the keys and the start of a drag are up to date
    // when steering is allowed again.
    if (!Clock::isPast(steersFrom)) return;
    if (stick == 0 && !drag) {
        roll = Lerp(roll, 0, 0.1f);
        return;
    }
    // Each step covers a fifth of the way. From level, a stick held at 1 gives 14.2, then 25.6
    // degrees, and passes 70 in the 20th step; at 0.9 it tends to 63.9 and never throws the racer
    // off. The stick goes before a drag, which is kept within maxAngle.
    float next = Lerp(roll, stick != 0 ? stick * STICK_ROLL : pressedRot + *drag * moveSpeedCoef, 0.2f);
    if (stick == 0) next = std::clamp(next, -maxAngle, maxAngle);
    const bool isThrownOff = std::abs(next) > MAX_ROLL;
    if (isThrownOff) {
        StartFlying();  // level, so the whole roll becomes the force with which they hit a rival in flight
        PlayAtCamera(jumpSound);
    }
    // The change in the size of the roll: from 10 to 14 degrees it is 4, from -10 to 10 it is 0.
    // After StartFlying the reference roll reads 0, because SetFree has reset the offset.
    moveForce = std::abs(std::abs(next) - std::abs(roll));
    leastHit = joystick->isPress() || drag ? FINGER_HIT : KEY_HIT;
    if (moveForce >= leastHit && !Audio::IsPlaying(turnSound)) PlayAtCamera(turnSound);
    // Writing it after a takeoff would tilt the follower that has just been levelled.
    if (!isThrownOff) roll = next;
}

// Eases a racer who has landed beside the middle of the slide into their place, so that neither they nor the camera leap there.
void WaterParkPlayerController::SettleOnRoad() {
    constexpr float PART = 0.12f, ARRIVED = 0.01f;  // the part of the way in each step, and metres
    const Vector3 place = object().localPosition();
    // The exact comparison works because the last step sets this very position instead of coming
    // ever closer.
    if (place == initialLocalPos) return;
    const bool hasArrived = Distance(place, initialLocalPos) < ARRIVED;
    object().SetLocalPosition(hasArrived ? initialLocalPos : Lerp(place, initialLocalPos, PART));
    object().SetLocalRotation(hasArrived ? Quaternion() : Lerp(object().localRotation(), {}, PART));
}

void WaterParkPlayerController::UpdateSpeed() {
    constexpr float RECOVERY = 10;  // metres per second that are regained in each second
    if (onBoost && Clock::isPast(boostEnd)) StopBoost();
    // From 2 metres per second, one second brings the racer to 12, or to roadSpeed if that is
    // less. A speed above roadSpeed is left to StopBoost.
    if (speed() < roadSpeed && Clock::isPast(slowEnd)) parentFollower->speed = std::min(roadSpeed, speed() + RECOVERY * Clock::PHYSICS_STEP);
}

// The deflection of the stick or the keys, from -1 to 1. A key takes a moment to be all the way down, so that a tap is a small turn.
float WaterParkPlayerController::FindStick() {
    constexpr float KEY_SECONDS = 1;
    const float wanted = InputController::instance->GetInputHorizontal();
    const float step = Clock::PHYSICS_STEP / KEY_SECONDS;
    if (joystick->isPress() || wanted == 0) keys = wanted;
    else keys = std::clamp(wanted, std::min(keys, 0.f) - step, std::max(keys, 0.f) + step);
    return keys;
}

// How far a finger on the world has moved sideways, in widths of the screen.
std::optional<float> WaterParkPlayerController::FindDrag() {
    const InputController& input = *InputController::instance;
    const bool wasDragging = std::exchange(isDragging, input.isAllowInput && input.isWorldPress());
    if (!isDragging) return {};
    // The first step of a drag notes where the finger and the roll are, so the drag starts at 0
    // and the racer does not jerk. On a screen 1000 wide, 200 to the right is 0.2.
    if (!wasDragging) {
        slidePressedPos = input.position.x;
        pressedRot = roll();
    }
    return (input.position.x - slidePressedPos) / static_cast<float>(Screen::width());
}

// ---- Obstacles and opponents

void WaterParkPlayerController::BoostSpeed() {
    constexpr float BOOST_SPEED = 80;
    if (controlMode == CONTROLMODE::NONE) return;
    WaterParkPlayerBaseController::BoostSpeed();
    parentFollower->speed = BOOST_SPEED;
    PlayAtCamera(boostSound);
}

void WaterParkPlayerController::StopBoost() {
    // Without a boost this must not touch the speed, or a takeoff would end a slowdown early.
    if (!std::exchange(onBoost, false)) return;
    parentFollower->speed = roadSpeed;
    Audio::StopAll(boostSound, 0.3f);
}

void WaterParkPlayerController::ReduceSpeed() {
    constexpr float SLOW_SPEED = 2, SLOW_SECONDS = 0.5f;
    if (controlMode == CONTROLMODE::NONE) return;
    // Has to come before the new speed, since it sets roadSpeed; a boost left running would also
    // lift the slowdown when it ended.
    StopBoost();
    parentFollower->speed = SLOW_SPEED;
    slowEnd = Clock::timeIn(SLOW_SECONDS);
    PlayAtCamera("dari_aqua_hitspacedebris");
}

void WaterParkPlayerController::LaunchUp() {
    constexpr float LAUNCH_SPEED = 10;
    // Otherwise the launch would put a racer who is out back into FLY mode, and they could steer
    // again.
    if (controlMode == CONTROLMODE::NONE) return;
    StartFlying(Vector3::UP * LAUNCH_SPEED);
    PlayAtCamera("dari_aqua_hitantigravity");
}

void WaterParkPlayerController::HitOpponent(WaterParkPlayerBaseController& p_target) {
    if (hasFinished || moveForce < leastHit) return;
    // One turn hits once. In the air Ride does not renew the force, so that of the takeoff lasts
    // until the first hit.
    moveForce = 0;
    OnPlayerCollision(*this, p_target, roll());
    PlayAtCamera("dari_aqua_hitopponent");
}

void WaterParkPlayerController::PlayerCollides(float p_force) {
    constexpr float PUSH_SPEED = 10;
    if (controlMode == CONTROLMODE::NONE) return;
    PlayAtCamera("dari_aqua_hitopponent");
    // With an own roll of 20, a force of -30 pushes to the racer's right and one of 40 to the
    // left; an equal one does not push. The direction is taken before StartFlying sets the racer
    // upright.
    if (p_force != roll()) StartFlying(object().right() * (p_force < roll() ? PUSH_SPEED : -PUSH_SPEED));
}

// ---- In the air

void WaterParkPlayerController::StartFlying(const Vector3& p_push) {
    constexpr float HOP_SECONDS = 0.1f;
    OnFly();
    StopBoost();
    StopTrailEffects();
    animator().FlyAnim(true);
    controlMode = CONTROLMODE::FLY;
    SetFree(true);
    rig->usesGravity = false;
    push = p_push;
    hopEnd = Clock::timeIn(HOP_SECONDS);
    // A push lasts until this time. Without one there is nothing to hold, so it is over at once.
    fallsFrom = Clock::timeIn(p_push == Vector3() ? 0 : timeBeforeFalling);
    // At takeoff the slide is still within reach of IsOverSlide, and without this second the racer
    // would be attached again straight away.
    landsFrom = Clock::timeIn(1);
    Audio::StopAll(moveSound, 0.2f);
    PlayAtCamera(landSound);
    if (!Audio::IsPlaying(AIRBORNE_SOUND)) PlayAtCamera(AIRBORNE_SOUND);
}

void WaterParkPlayerController::SetFree(bool p_isFree) {
    parentFollower->isFollowing = !p_isFree;
    rig->isKinematic = !p_isFree;
    rig->isInterpolated = p_isFree;
    // The way back to the follower ends here, because AttachToRoad sets the parent itself.
    if (!p_isFree) return;
    object().SetParent(nullptr);
    object().SetForward(object().forward().flat());  // upright
    parentFollower->rotationOffset = {};
}

void WaterParkPlayerController::Fly() {
    constexpr float HOP_SPEED = 30;  // metres per second; lifts the racer over the rim of the slide
    // Stands in for gravity, which is off during the flight. It grows by a fixed amount per
    // physics step, so the length of a step affects the fall, and AttachToRoad resets it.
    fallingSpeed += fallingSpeedIncreaseCoef;
    const float stick = FindStick();
    // A drag over half the width of the screen is already a full turn.
    const float turn = stick != 0 ? stick : std::clamp(FindDrag().value_or(0) * 2, -1.f, 1.f);
    rig->TurnTo(Quaternion::About(Vector3::UP, turn * flyingRotationCoef * Clock::PHYSICS_STEP) * rig->rotation());
    Vector3 velocity = object().forward() * flySpeed + Vector3::UP * -fallingSpeed;
    if (!Clock::isPast(fallsFrom)) velocity += push;
    // Comes after the push so as to replace its upward part: a launch rises at 30 for the first
    // 0.1 seconds, and only then do the push and the fall add up.
    if (!Clock::isPast(hopEnd)) velocity.y = HOP_SPEED;
    rig->velocity = velocity;
    if (Clock::isPast(landsFrom) && IsOverSlide()) AttachToRoad();
}

void WaterParkPlayerController::AttachToRoad() {
    OnRoad();
    animator().FlyAnim(false);
    controlMode = CONTROLMODE::ROAD;
    // Steering is locked for a second while SettleOnRoad brings the racer back to the middle.
    steersFrom = Clock::timeIn(1);
    // The follower has stood still since takeoff. It has to be moved along the track before
    // SetFree starts it again, or the ride would go on from there.
    parentFollower->SetPercent(projector->percent());
    SetFree(false);
    object().SetParent(rotationCenter);
    rig->TurnTo(object().rotation());  // replaces the turn of the flight, which is still to come
    fallingSpeed = initialFallingSpeed;
    Audio::StopAll(AIRBORNE_SOUND, 0.2f);
    PlayAtCamera(landSound);
    PlayAtCamera(moveSound);
}

// ---- The end of the race

void WaterParkPlayerController::TouchTrigger(Collider& p_other) {
    const std::string& tag = p_other.object().tag;
    // Touching a block counts as a landing for those over the pool or past the finish line; for
    // others it is the end of the race.
    const bool isOverPool = onWater || controlMode == CONTROLMODE::NONE;
    if (tag == TrackTag::FINISH) CrossFinishLine();
    else if (tag == TrackTag::POOL) onWater = true;
    else if (tag == TrackTag::BLOCK && isOverPool) LandInPool();
    else if (tag == TrackTag::BLOCK) Fail(false);
    if (tag != LayerHelper::TAG_OPPONENT_PLAYER) return;
    if (const auto opponent = p_other.bodyObject().Get<WaterParkPlayerBaseController>()) HitOpponent(*opponent);
}

void WaterParkPlayerController::TouchSolid(Collider& p_other) {
    if (p_other.object().tag == TrackTag::BLOCK) Fail(true);
}

void WaterParkPlayerController::CrossFinishLine() {
    if (controlMode == CONTROLMODE::NONE) return;
    PlayAtCamera("dari_aqua_finishline");
    JumpInWater();
}

void WaterParkPlayerController::JumpInWater() {
    constexpr float LEAN = -40, SECONDS = 3;
    LeapOff();
    animator().DiveAnim();
    if (isModelLoaded()) LTweenRotation::Play(&character->modelController->object(), {.from = {LEAN, 0, 0}, .time = SECONDS});
}

void WaterParkPlayerController::LeapOff() {
    // Has to come before the velocity is set, since it frees the body from the follower and turns
    // it upright.
    onFinished();
    ShowName(false);  // until they have landed
    rig->velocity = (object().forward() + Vector3::UP * 1.5f) * waterJumpVelocity;
}

void WaterParkPlayerController::onFinished() {
    LeaveRace();
    parentFollower->percent = 1;  // the follower stays where it is, with the camera
    // Reached both at the finish line and on landing in the pool, but only the first call reports
    // the goal. A racer who flies past the line into the pool is thus reported as well.
    if (std::exchange(hasFinished, true)) return;
    OnGoalReach(*this);
    OnJump();
}

void WaterParkPlayerController::LandInPool() {
    if (std::exchange(onWaterEnd, true)) return;
    onFinished();
    ShowName(true);
    rig->velocity *= 0.5f;
    animator().SwimAnim();
    Splash();
    PlayAtCamera("dari_aqua_splash");
}

void WaterParkPlayerController::Fail(bool p_isCrash) {
    // A racer who has crossed the finish line can no longer fail, and a second block does not
    // count again.
    if (controlMode == CONTROLMODE::NONE) return;
    LeaveRace();
    parentFollower->percent = marker->progress;  // the follower waits where they took off
    // With onWaterEnd set, a later touch of water cannot pass for a landing in the pool.
    onWaterEnd = hasFinished = true;
    rig->velocity = {};
    if (p_isCrash) {
        ShowCrash();
    } else {
        Splash();
        animator().SwimAnim();
        PlayAtCamera("dari_aqua_splash");
    }
    PlayAtCamera("dari_aqua_lose");
    OnGameOver(*this, p_isCrash);
}

void WaterParkPlayerController::ShowCrash() {
    landFail->Play();
    animator().GameoverAnim();
}

void WaterParkPlayerController::LeaveRace() {
    constexpr float DRAG = 0.5f;
    StopBoost();
    StopTrailEffects();
    controlMode = CONTROLMODE::NONE;
    SetFree(true);
    // StartFlying has switched gravity off, and Fly no longer moves the body in this mode.
    rig->usesGravity = true;
    rig->drag = DRAG;
    Audio::StopAll(moveSound, 0.2f);
    Audio::StopAll(AIRBORNE_SOUND, 0.2f);
}

void WaterParkPlayerController::Respawn(const Vector3& p_position) {
    object().SetPosition(p_position);
    rig->velocity = {};
    spawnParticle->Play();
    PlayAtCamera("dari_games_respawn");
}

// ---- Sleds

void WaterParkArcticPlayerController::TouchTrigger(Collider& p_other) {
    // Sleds pass over the other triggers, opponents included, so they neither splash nor hit a
    // rival here.
    if (p_other.object().tag == TrackTag::FINISH) CrossFinishLine();
}

void WaterParkArcticPlayerController::TouchSolid(Collider& p_other) {
    // Other solid parts go to the base class, where a block is a crash.
    if (p_other.object().tag != TrackTag::LANDING_ZONE) return WaterParkPlayerController::TouchSolid(p_other);
    if (std::exchange(onWaterEnd, true)) return;
    // Reports the goal if the sled has come down here without touching the finish line.
    onFinished();
    ShowName(true);
    animator().FlyAnim(false);
    landSuccess->Play();
    PlayAtCamera("sled_softlanding");
    CallLater(0.1f, {this, [this] { syncTransform->ForceSyncData(); }});  // for the others, no records after a fast one are a stalled line
}

void WaterParkArcticPlayerController::ShowCrash() {
    landFail->Play();
    animator().FlyAnim(false);
}

}  // namespace game::waterslide

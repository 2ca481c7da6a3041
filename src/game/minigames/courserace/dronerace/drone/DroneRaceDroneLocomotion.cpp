/*
 * Flies the local player's drone in physics steps and applies what it meets on the track. SetUp
 * comes first; movement then waits until isAllowMove is set from outside. Each step hovers, then
 * steers, then works out thrustForce and pushes with it. Pads, power-ups and hits don't move the
 * drone along themselves: they change thrustForce and newThrustValue, and the following steps
 * carry that on.
 */
#include "game/minigames/courserace/dronerace/drone/DroneRaceDroneLocomotion.h"

#include <algorithm>
#include <cmath>

#include "engine/audio/Audio.h"
#include "engine/object/Register.h"
#include "game/minigames/courserace/dronerace/DroneRaceSoundConfig.h"
#include "game/minigames/courserace/dronerace/drone/DroneRacePlayerController.h"
#include "game/minigames/courserace/dronerace/powerups/DroneRacePowerUpController.h"

namespace game::dronerace {

REGISTER(DroneRaceDroneLocomotion)

using Sounds = DroneRaceSoundConfig;

// Lets code that runs in every step ask for a sound without starting it over and over.
static void PlayOnce(const char* p_sound) {
    if (!Audio::IsPlaying(p_sound)) Audio::Play(p_sound);
}

void DroneRaceDroneLocomotion::SetUp(DroneRacePlayerController& p_player) {
    playerController = &p_player;
    newThrustValue = baseThrust;
    batteriesHeld = 0;
    isAllowMove = isSpedUp = isStartHover = false;
    // The drones of other players get no rigid body here and isStartHover stays false, which keeps
    // OnPhysicsStep away from the unset rigid.
    if (!p_player.isMe()) return;
    rigid = &object().GetOrAdd<RigidBody>();
    rigid->mass = rb_mass;
    rigid->drag = rb_drag;
    rigid->angularDrag = rb_angDrag;
    rigid->usesGravity = false;
    rigid->isInterpolated = true;
    smoothVector = object().forward();
    isStartHover = true;
    OnUpdateBatteries(batteriesHeld, false);
}

void DroneRaceDroneLocomotion::AddSyncBodyTransform(const std::string& p_id, bool p_isMain) {
    const Ref<SFSSyncTransform> sync = SFSSyncTransform::Sync(droneBody, p_id, p_isMain, SFSSyncMode::EXTRAPOLATION);
    // Only the local rotation of the body is sent here, which is the tilt that Steer gives it.
    sync->isSyncPos = sync->isSyncScale = false;
    sync->isLocalRotation = true;
    if (p_isMain) sync->ForceSyncData();
}

void DroneRaceDroneLocomotion::StopMovement() {
    isAllowMove = false;
    thrustForce = newThrustValue = 0;
    if (!rigid) return;
    rigid->velocity = {};
    // A kinematic body also ends OnPhysicsStep early, so neither hovering nor a timer that
    // restores newThrustValue later can set the drone moving.
    rigid->isKinematic = true;
}

// ---- Flying

void DroneRaceDroneLocomotion::OnPhysicsStep() {
    // isStartHover has to be tested first, since rigid is unset where it is false.
    if (!isStartHover || rigid->isKinematic) return;
    Hover();
    if (isAllowMove) {
        Steer();
        UpdateThrust();
        Push();
    } else if (thrustForce > 0) {
        // Once movement is no longer allowed, the drone coasts: each step takes a twentieth off
        // the thrust, so 1000 becomes 950.
        thrustForce = Lerp(thrustForce, 0, decceleration);
        Push();
    }
}

// Keeps the drone above the road. Without a road below, it falls until it finds one again; the more its nose points up, the harder it falls.
void DroneRaceDroneLocomotion::Hover() {
    constexpr float TURN = 0.2f, MOVE = 0.5f, TURN_IN_FALL = 0.1f, GRAVITY = 1000;
    const Quaternion rotation = rigid->rotation();
    const Vector3 up = rotation * Vector3::UP;
    // The ray follows the drone's own down and not the world's, so a banked or upturned road is
    // found as well. It reaches twice the hover height, 8 metres by default.
    if (const Hit road = Physics::CastRay({rigid->position(), -up}, 2 * hoverHeight, trackLayer, Triggers::IGNORE)) {
        // Turning up onto the normal leaves the heading along the road as it is. Going only part
        // of the way in each step smooths the joints between pieces of road.
        rigid->TurnTo(Lerp(rotation, Quaternion::Between(up, road.normal) * rotation, TURN));
        rigid->MoveTo(Lerp(rigid->position(), road.point + up * hoverHeight, MOVE));
        return;
    }
    // The body doesn't use the engine's gravity, so this force replaces it: 1000 when level, 2000
    // with the nose straight up.
    rigid->AddForce(-Vector3::UP * (GRAVITY * (1 + std::max(0.f, (rotation * Vector3::FORWARD).y))));
    // A drone that hardly moves has no clear direction to turn to.
    if (rigid->velocity.length() > 1) rigid->TurnTo(Slerp(rotation, Quaternion::Looking(rigid->velocity.normalized()), TURN_IN_FALL));
}

void DroneRaceDroneLocomotion::UpdateMovementInput(float p_x, float p_y) {
    const DroneRaceDroneInput::Controls controls = DroneRaceDroneInput::ControlsOf(p_x, p_y);
    inputX = controls.steering;
    inputY = controls.throttle;
}

float DroneRaceDroneLocomotion::GetNormalTurnForce() const {
    constexpr float SLOW = 100;
    // Low thrust comes first, so a slow drone turns with driftTurnForce even while it is sped up.
    return thrustForce < SLOW ? driftTurnForce : isSpedUp ? spdBoostedTurnForce : turnForce;
}

void DroneRaceDroneLocomotion::Steer() {
    constexpr float TILT = 0.2f, HEARD = 0.3f, DRIFT_HEARD = 0.25f;
    // An effect that sets the thrust to 0 takes away the steering as well.
    if (newThrustValue <= 0) return;
    rigid->AddOwnTorque(Vector3::UP * (GetTurnForce() * inputX));

    // The parts are small against the 1, so they act nearly as half angles: 0.1 alone gives about
    // 11 degrees. Only the body tilts; the torque above turns the drone itself.
    const Quaternion tiltRot = Quaternion{0, inputX * GetTurnRot_Y_Value(), -inputX * GetTiltValue(), 1}.normalized();
    droneBody->SetLocalRotation(Lerp(droneBody->localRotation(), tiltRot, TILT));

    if (std::abs(inputX) >= HEARD) PlayOnce(inputX < 0 ? Sounds::MG_DRACE_TURN_LEFT : Sounds::MG_DRACE_TURN_RIGHT);
    if (isDrifting && std::abs(inputX) >= DRIFT_HEARD) PlayOnce(Sounds::MG_DRACE_DRIFT);
}

void DroneRaceDroneLocomotion::UpdateThrust() {
    constexpr float BRAKE = -0.8f, CREEP = 50;
    // Flying on its own, the drone gets no boost from batteries and plays no motion sounds.
    if (autoAccel) {
        thrustForce = inputY < 0 ? Lerp(thrustForce, 0, brakePower) : Lerp(thrustForce, newThrustValue, acceleration);
        return;
    }
    // With 10 batteries and full throttle this is 1000 + 10 * 0.01 * 1000 = 1100. The thrust nears
    // it by a hundredth in each step, so the first step from rest gives 11.
    const float manualThrust = (newThrustValue + GetBatterySpeedBoostVal()) * inputY;
    if (manualThrust > 0) {
        thrustForce = Lerp(thrustForce, manualThrust, acceleration);
        PlayMotionSound();
        if (!std::exchange(isAccelPlayed, true)) PlayOnce(Sounds::MG_DRACE_START_ACCEL);
    } else if (manualThrust < BRAKE) {
        thrustForce = Lerp(thrustForce, 0, brakePower);
        // Lerp only comes ever closer to 0, so the last remainder is cut off.
        if (thrustForce <= brakePower) thrustForce = 0;
        ComeToRest();
    } else {
        thrustForce = Lerp(thrustForce, 0, decceleration);
        // From 1000 it takes 59 steps to fall below 50, where the drone counts as standing and the
        // idle sound takes over.
        if (thrustForce >= CREEP) return;
        thrustForce = 0;
        ComeToRest();
    }
}

void DroneRaceDroneLocomotion::Push() {
    // SmoothDamp keeps its speed of change in vectorVelocity from step to step, so nothing else
    // may reset it. The huge limit leaves that speed in effect unbounded.
    smoothVector = SmoothDamp(smoothVector, object().forward(), vectorVelocity, thrustSmoothTime, 1e9f, Clock::PHYSICS_STEP);
    rigid->AddForce(smoothVector * thrustForce);
}

// ---- Sounds

void DroneRaceDroneLocomotion::PlayMotionSound() const {
    constexpr int BATTERIES_FOR_EACH = 2;
    // Two batteries make a step: 0 to 2 give the first sound, 3 gives ceil(1.5) - 1 = 1, the
    // second, and 10 the last. The clamp catches the -1 of an empty drone and any count beyond the
    // list.
    const int step = std::clamp(static_cast<int>(std::ceil(batteriesHeld / BATTERIES_FOR_EACH)) - 1, 0,
                                static_cast<int>(std::size(Sounds::MG_DRACE_IN_MOTION)) - 1);
    const char* sound = Sounds::MG_DRACE_IN_MOTION[step];
    if (Audio::IsPlaying(sound)) return;
    // Stops the other steps and the idle sound first, so that one engine sound is heard at a time.
    StopAllMotionSFX();
    Audio::StopAll(Sounds::MG_DRACE_DRONE_IDLE);
    Audio::Play(sound);
}

void DroneRaceDroneLocomotion::ComeToRest() {
    StopAllMotionSFX();
    PlayOnce(Sounds::MG_DRACE_DRONE_IDLE);
    // Lets the next start play the acceleration sound again.
    isAccelPlayed = false;
}

void DroneRaceDroneLocomotion::StopAllMotionSFX() const {
    for (const char* sound : Sounds::MG_DRACE_IN_MOTION) Audio::StopAll(sound);
}

void DroneRaceDroneLocomotion::StopAllSFX() const {
    StopAllMotionSFX();
    for (const char* sound : {Sounds::MG_DRACE_DRONE_IDLE, Sounds::MG_DRACE_START_ACCEL, Sounds::MG_DRACE_POWERUP_USE_SPEEDBOOST,
                              Sounds::MG_DRACE_TURN_LEFT, Sounds::MG_DRACE_TURN_RIGHT, Sounds::MG_DRACE_DRIFT})
        Audio::StopAll(sound);
}

// ---- Effects of objects on the track. Turbo pads and power-ups have a timer each; whichever ends first returns to the normal thrust.

void DroneRaceDroneLocomotion::TurboPadEffectOn() {
    constexpr float PART = 1.5f;  // of the normal thrust
    // Without isAllowMove, a pad can't give thrust before the start or after StopMovement.
    if (!playerController->isMe() || playerController->isWrongWay || !isAllowMove) return;
    SetThrust(PART);
    // The pad has an end function of its own, although it does the same as that of the power-ups,
    // so that restarting one timer leaves the other running.
    Restart(turboTime, Call<&DroneRaceDroneLocomotion::TurboPadEffectOff>(this));
    Audio::Play(Sounds::MG_DRACE_POWERUP_USE_SPEEDBOOST);
    playerController->powerUpController->PlayUsePowerUpVFX(PowerUp_Name::SPEED_BOOST, turboTime);
}

void DroneRaceDroneLocomotion::PowerUpEffectOn(float p_value, float p_seconds) {
    if (!isAllowMove) return;
    SetThrust(p_value);
    Restart(p_seconds, Call<&DroneRaceDroneLocomotion::PowerUpEffectOff>(this));
}

void DroneRaceDroneLocomotion::SetThrust(float p_part) {
    // Sets the present thrust too, so the effect is felt at once instead of building up: a pad
    // jumps to 1500.
    newThrustValue = thrustForce = baseThrust * p_part;
    // A slowing effect doesn't clear the flag of a boost; only the end of an effect does.
    isSpedUp |= p_part > 1;
}

void DroneRaceDroneLocomotion::Restart(float p_seconds, const Callback<void()>& p_end) {
    // Without this, the timer of an earlier pad would cut the new effect short.
    CancelCall(p_end);
    CallLater(p_seconds, p_end);
}

void DroneRaceDroneLocomotion::PowerUpEffectOff() {
    isSpedUp = false;
    // Leaves thrustForce alone, so the extra speed fades over the next steps.
    newThrustValue = baseThrust;
}

void DroneRaceDroneLocomotion::SlowDown(const Vector3& p_hitNormal) {
    constexpr float BRAKE = 0.4f, BOUNCE = 2, TURN = 0.02f;
    if (!playerController->isMe()) return;
    // A hit at a thrust of 1000 leaves 1000 + 0.4 * (75 - 1000) = 630.
    thrustForce = Lerp(thrustForce, collideThrust(), BRAKE);
    PlayOnce(Sounds::MG_DRACE_HIT_OBSTACLE);
    if (!bounceFromWall) return;
    // The normal points into the obstacle, so the minus pushes the drone away from it.
    // VELOCITY_CHANGE ignores the mass.
    rigid->AddForce(p_hitNormal * -BOUNCE, ForceMode::VELOCITY_CHANGE);
    // Turns the nose away from the obstacle by a little, but only while the drone still moves
    // towards it.
    if (Dot(p_hitNormal, rigid->velocity) > 0) rigid->TurnTo(Slerp(rigid->rotation(), Quaternion::Looking(-p_hitNormal, object().up()), TURN));
}

void DroneRaceDroneLocomotion::OnCollisionBegin(const Collision& p_collision) {
    constexpr float BRAKE = 0.4f;
    // Touching another drone costs thrust like a hit, but has no bounce and no sound.
    if (p_collision.otherObject.GetInParents<DroneRacePlayerController>()) thrustForce = Lerp(thrustForce, collideThrust(), BRAKE);
}

void DroneRaceDroneLocomotion::AddBattery() {
    // A full drone gains nothing, so listeners aren't told and no sound is played.
    if (batteriesHeld >= maxBatteries) return;
    ++batteriesHeld;
    OnUpdateBatteries(batteriesHeld, true);
    if (!playerController->isMe()) return;
    Audio::Play(Sounds::MG_DRACE_PICKUP_BATTERY);
    playerController->powerUpController->PlayItemCollectVFX();
}

void DroneRaceDroneLocomotion::RemoveBattery() {
    if (batteriesHeld <= 0) return;
    // A hit costs 5 by default: 8 batteries become 3, and 3 become 0.
    batteriesHeld = std::max(0.f, batteriesHeld - batteriesLostOnHit);
    OnUpdateBatteries(batteriesHeld, false);
}

}  // namespace game::dronerace

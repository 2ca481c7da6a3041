/*
 * Drives the attacks that drones leave on the track, and keeps the lists that these share.
 * Activate enters an attack in the handler's active_spawnedPowerUps, Strike passes its name to the
 * drone that is hit, and SelfDestroy takes it off the list again. A rocket looks for a rival in
 * OnFrame but moves in OnPhysicsStep, along the route until it has a lock. A net waits for its
 * delay and then for a trigger. Controllers have to go through AddController first, because
 * rockets search only the drones listed there.
 */
#include "game/minigames/courserace/dronerace/powerups/DroneRacePowerUpActions.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/audio/Audio.h"
#include "engine/data/Find.h"
#include "engine/object/Register.h"
#include "engine/physics/Physics.h"
#include "game/minigames/courserace/dronerace/DroneRaceSoundConfig.h"
#include "game/minigames/courserace/dronerace/drone/DroneRacePlayerController.h"
#include "game/minigames/courserace/dronerace/powerups/DroneRacePowerUpHandler.h"

namespace game::dronerace {

REGISTER(DroneRacePowerUpActionBase)
REGISTER(DroneRacePowerUpAction_Rocket)
REGISTER(DroneRacePowerUpAction_ElecNet)
REGISTER(DroneRacePowerUpHandler)

void DroneRacePowerUpHandler::AddController(DroneRacePowerUpControllerBase& p_controller) {
    // GetPowerUpVO and RandomizePowerUp read this list, so until it is set the controller can
    // neither draw a power-up nor look one up.
    p_controller.powerUps = powerUps;
    allControllers.push_back(&p_controller);
}

Shared<DroneRacePowerUpVO> DroneRacePowerUpHandler::FindInPowerUpsListByStringName(const std::string& p_displayName) const {
    return FindWhere(powerUps, [&](const auto& p_powerUp) { return p_powerUp->displayName == p_displayName; });
}

void DroneRacePowerUpHandler::StopAllPowerUpSFX() {
    using Sounds = DroneRaceSoundConfig;
    for (const char* sound : {Sounds::POWERUP_ROCKET_TRAIL, Sounds::POWERUP_ELECNET_AMBIENCE, Sounds::MG_DRACE_CROWD_CHEER,
                              Sounds::MG_DRACE_HIT_BY_ROCKET, Sounds::MG_DRACE_HIT_BY_ELECNET})
        Audio::StopAll(sound);
}

void DroneRacePowerUpHandler::CallDestroy() {
    while (!active_spawnedPowerUps.empty()) {
        const Ref<DroneRacePowerUpActionBase> action = active_spawnedPowerUps.back();
        // Taken off before SelfDestroy, which erases from the same list. The loop tests for empty
        // rather than iterating, so that such changes cannot invalidate it.
        active_spawnedPowerUps.pop_back();
        if (action) action->SelfDestroy();
    }
}

void DroneRacePowerUpActionBase::Activate(PowerUp_Name p_name, DroneRacePowerUpControllerBase& p_source) {
    powerUpName = p_name;
    sourceController = &p_source;
    if (isAutoDespawn) CallLater(setDespawnTime, Call<&DroneRacePowerUpActionBase::SelfDestroy>(this));
    if (DroneRacePowerUpHandler::instance) DroneRacePowerUpHandler::instance->active_spawnedPowerUps.push_back(this);
}

void DroneRacePowerUpActionBase::OnFrame() {
    // Stored for subclasses too: the rocket reads it after a hit, so its OnFrame has to call this
    // one first.
    isNearSource = sourceController && Distance(sourceController->object().position(), object().position()) < sourceDetectRange;
    const bool isHeard = isNearSource && sourceController->isMainPlayer;
    if (isHeard && !playing) playing = Audio::Play(sound, &object());
    if (!isHeard && playing) playing->Stop();
}

void DroneRacePowerUpActionBase::Strike(DroneRacePowerUpControllerBase& p_drone) {
    p_drone.AttackPowerUpHit(powerUpName);
    SelfDestroy();
}

void DroneRacePowerUpActionBase::SelfDestroy() {
    if (DroneRacePowerUpHandler::instance) std::erase(DroneRacePowerUpHandler::instance->active_spawnedPowerUps, this);
    object().Destroy();
}

// ---- The rocket

DroneRacePowerUpAction_Rocket::DroneRacePowerUpAction_Rocket() : DroneRacePowerUpActionBase(DroneRaceSoundConfig::POWERUP_ROCKET_TRAIL) {}

void DroneRacePowerUpAction_Rocket::Activate(PowerUp_Name p_name, DroneRacePowerUpControllerBase& p_source) {
    DroneRacePowerUpActionBase::Activate(p_name, p_source);
    hoverHeight = p_source.object().Get<DroneRaceDroneLocomotion>()->hoverHeight;
    smoothVector = object().forward();
    // The route is joined at the progress last passed to UpdateProgressDistance, and not at the
    // start of the track.
    rocketPathing->StartPathing(p_source.progressDistance);
}

Vector3 DroneRacePowerUpAction_Rocket::aim() const { return (lockedTarget ? lockedTarget : rocketPathing->target)->position(); }

void DroneRacePowerUpAction_Rocket::SetLockedTarget(SceneObject& p_target) {
    lockedTarget = &p_target;
    rocketPathing->StopPathing();
}

void DroneRacePowerUpAction_Rocket::Tilting() {
    constexpr float STRAIGHT = 0.3f;  // degrees
    // The old heading minus the new one: a turn from 10 to 12 degrees gives -2, so with a maxTilt
    // of 0.3 the tilt goes from 0 to -0.03 in the first frame. On a straight it returns to 0 twice
    // as fast.
    const float heading = object().rotation().euler().y, tiltAngle = std::exchange(tiltVec, heading) - heading;
    const bool isStraight = std::abs(tiltAngle) < STRAIGHT;
    tilt = Lerp(tilt, isStraight ? 0 : std::copysign(maxTilt, tiltAngle), isStraight ? 0.2f : 0.1f);
    Quaternion rolled = powerUpBody->localRotation();
    // Replaces one component of the quaternion directly, which is why it must be normalized before
    // the Slerp.
    rolled.z = tilt;
    powerUpBody->SetLocalRotation(Slerp(powerUpBody->localRotation(), rolled.normalized(), 0.03f));
}

void DroneRacePowerUpAction_Rocket::OnFrame() {
    DroneRacePowerUpActionBase::OnFrame();
    if (!lockedTarget) return CheckForNearestDrone();
    // A lock made in this frame is first tested for contact in the next one.
    const auto drone = lockedTarget->GetInParents<DroneRacePowerUpControllerBase>();
    if (!drone || Distance(aim(), object().position()) >= contactRange) return;
    Strike(*drone);
    if (isNearSource) drone->PlayHitByPowerUpSFX(powerUpName);
}

void DroneRacePowerUpAction_Rocket::CheckForNearestDrone() {
    // Comes before the search, because SetLockedTarget stops the pathing as soon as a rival is
    // found.
    rocketPathing->isPathing = true;
    // Shrinks with each closer rival. At 18, 12 and 15 metres, the lock goes to the first, moves
    // to the second and stays there. A drone at exactly detectionRange is not taken.
    float nearest = detectionRange;
    for (const Ref<DroneRacePowerUpControllerBase>& drone : DroneRacePowerUpHandler::instance->allControllers) {
        if (!drone || drone == sourceController || drone->object().Get<DroneRacePlayerController>()->isFinished()) continue;
        const float distance = Distance(drone->object().position(), object().position());
        if (distance >= nearest) continue;
        nearest = distance;
        SetLockedTarget(*drone->attackPowerUpHitTarget);
    }
}

void DroneRacePowerUpAction_Rocket::OnPhysicsStep() {
    constexpr float LAG = 0.1f, TURN = 0.5f, MOVE = 0.5f, FALL = 20;  // FALL is in metres per second
    const Vector3 up = object().up();
    Vector3 position = object().position();
    // Cast along the rocket's own down axis, so that it also finds the road on steep banks or
    // upside down. With a hoverHeight of 4 it reaches 8 metres.
    const Hit road = Physics::CastRay({position, -up}, 2 * hoverHeight, roadLayer, Triggers::IGNORE);
    const Vector3 normal = road ? road.normal : Vector3::UP;
    // On the route the aim is raised by the hover height, while a locked target is aimed at
    // directly.
    const Quaternion rotateToRoad = Quaternion::Looking(aim() + normal * (lockedTarget ? 0 : hoverHeight) - position, normal);
    object().SetRotation(lockedTarget ? rotateToRoad : Lerp(object().rotation(), rotateToRoad, TURN));
    // Closes half of the gap to the hover height in each step: 2 metres, then 1, then 0.5. Without
    // a road below, it falls straight down in world space.
    position = road ? Lerp(position, road.point + up * hoverHeight, MOVE) : position - Vector3::UP * (FALL * Clock::PHYSICS_STEP);
    // A lock drops the smoothing, because a lagging direction could carry the rocket past its
    // target.
    smoothVector = lockedTarget ? object().forward() : SmoothDamp(smoothVector, object().forward(), vectorVelocity, LAG, 1e9f, Clock::PHYSICS_STEP);
    object().SetPosition(position + smoothVector * (speed * Clock::PHYSICS_STEP));
}

// ---- The electric net

DroneRacePowerUpAction_ElecNet::DroneRacePowerUpAction_ElecNet() : DroneRacePowerUpActionBase(DroneRaceSoundConfig::POWERUP_ELECNET_AMBIENCE) {}

void DroneRacePowerUpAction_ElecNet::Activate(PowerUp_Name p_name, DroneRacePowerUpControllerBase& p_source) {
    DroneRacePowerUpActionBase::Activate(p_name, p_source);
    // OnTriggerBegin does not exclude the source, so without the delay the net could strike the
    // drone that is just dropping it.
    CallLater(actionDelay, Call<&DroneRacePowerUpAction_ElecNet::DelayedAction>(this));
}

void DroneRacePowerUpAction_ElecNet::OnTriggerBegin(Collider& p_other) {
    const Ref<DroneRacePowerUpControllerBase> drone = p_other.bodyObject().GetInParents<DroneRacePowerUpControllerBase>();
    if (!drone || !isActionOn) return;
    // Disarmed before the strike, so that a second collider entering in the same step cannot cause
    // another hit.
    isActionOn = false;
    Strike(*drone);
}

}  // namespace game::dronerace

/*
 * Passes contact with objects on the track on to the drone that touched them. A box goes through a
 * cycle: OnTriggerBegin asks GiveTo whether it met a drone, Collect hides the body, and a delayed
 * ShowUp brings it back. The battery replaces just the GiveTo step. Pads, walls and the finish
 * line keep no cycle; they look for the drone above the touching body and call it directly.
 */
#include "game/minigames/courserace/dronerace/track/DroneRaceTrackObjects.h"

#include "engine/object/Register.h"
#include "engine/physics/Physics.h"
#include "game/minigames/courserace/dronerace/drone/DroneRacePlayerController.h"
#include "game/ui/tweens/LTweenBase.h"

namespace game::dronerace {

REGISTER(DroneRacePowerUpObj)
REGISTER(DroneRacePickUpBattery)
REGISTER(DroneRaceTurboPad)
REGISTER(DroneRaceSideWallCollider)
REGISTER(DroneRaceFinishLineBehaviour)

// ---- Objects that can be collected

void DroneRacePowerUpObj::OnFrame() {
    if (!isCollected) body->SetLocalRotation(body->localRotation() * Quaternion::About(Vector3::UP, bodySpinSpeed * Clock::delta()));
}

void DroneRacePowerUpObj::OnTriggerBegin(Collider& p_other) {
    // The order matters: GiveTo hands out the reward, so a hidden box must fail the first test.
    // Other objects make GiveTo return false and leave the box in place.
    if (body->isActiveSelf() && GiveTo(p_other.bodyObject())) Collect();
}

void DroneRacePowerUpObj::Collect() {
    isCollected = true;
    Hide();
}

void DroneRacePowerUpObj::Hide() {
    const auto show = Call<&DroneRacePowerUpObj::ShowUp>(this);
    body->SetActive(false);
    // Drops a return that is still waiting, so hiding twice leads to one ShowUp, counted from the
    // later call. It also keeps a box hidden if isDontShowAgain was set in the meantime.
    CancelCall(show);
    if (!isDontShowAgain) CallLater(showUpDelay, show);
}

void DroneRacePowerUpObj::ShowUp() {
    isCollected = false;
    body->SetActive(true);
}

bool DroneRacePowerUpObj::GiveTo(SceneObject& p_drone) {
    const auto powerUps = p_drone.GetInParents<DroneRacePowerUpControllerBase>();
    if (powerUps) powerUps->RandomizePowerUp();
    // True means that a drone was found, whatever RandomizePowerUp did for it, so the box is used
    // up either way.
    return bool(powerUps);
}

bool DroneRacePickUpBattery::GiveTo(SceneObject& p_drone) {
    const auto drone = p_drone.GetInParents<DroneRaceDroneLocomotion>();
    if (drone) drone->AddBattery();
    return bool(drone);
}

// ---- Objects that drones fly over, or bump into

void DroneRaceTurboPad::PlayArrowsAnimation() {
    // Each arrow needs an LTweenBase of its own, since the result is used without a check.
    for (const Ref<SceneObject>& arrow : arrows) arrow->Get<LTweenBase>()->Play();
}

void DroneRaceTurboPad::HideArrowsAnimation() {
    for (const Ref<SceneObject>& arrow : arrows) arrow->SetActive(false);
}

void DroneRaceTurboPad::OnTriggerBegin(Collider& p_other) {
    if (const auto drone = p_other.bodyObject().GetInParents<DroneRaceDroneLocomotion>()) drone->TurboPadEffectOn();
}

void DroneRaceSideWallCollider::OnCollisionStay(const Collision& p_collision) {
    // Applies for as long as the contact lasts, whereas an obstacle part slows a drone once, when
    // the contact begins.
    if (const auto drone = p_collision.otherObject.GetInParents<DroneRaceDroneLocomotion>()) drone->SlowDown(p_collision.normal);
}

void DroneRaceFinishLineBehaviour::OnTriggerBegin(Collider& p_other) {
    const auto racer = p_other.bodyObject().GetInParents<DroneRacePlayerController>();
    // Other racers cross the line without effect here, and after DisableCheckers the local one
    // does too.
    if (isChecking && racer && racer->isMe()) racer->UpdateCurrentLap();
}

}  // namespace game::dronerace

/*
 * Slides the obstacle parts to and fro and switches their sound by the distance to the local
 * drone. The manager reaches the obstacles through its children: SetUpObstacles names the drone to
 * listen for, and StartObstacleMove starts the motion that OnLateFrame then carries on. A part
 * that touches a drone reports to the obstacle above it, which turns both parts round.
 */
#include "game/minigames/courserace/dronerace/track/DroneRaceObstacles.h"

#include <algorithm>

#include "engine/object/Register.h"
#include "engine/physics/Physics.h"
#include "game/minigames/courserace/dronerace/DroneRaceSoundConfig.h"
#include "game/minigames/courserace/dronerace/drone/DroneRaceDroneLocomotion.h"

namespace game::dronerace {

REGISTER(DroneRaceObstacle)
REGISTER(DroneRaceObstaclePart)
REGISTER(DroneRaceObstaclesManager)

void DroneRaceObstaclesManager::SetUpObstacles(const Ref<SceneObject>& p_mainPlayer) {
    for (const Ref<DroneRaceObstacle>& obstacle : object().GetAllInChildren<DroneRaceObstacle>()) obstacle->mainPlayer = p_mainPlayer;
}

void DroneRaceObstaclesManager::StartObstacleMove() {
    for (const Ref<DroneRaceObstacle>& obstacle : object().GetAllInChildren<DroneRaceObstacle>()) obstacle->StartMove();
}

void DroneRaceObstaclesManager::SetObstaclesActive(bool p_active) {
    for (const Ref<DroneRaceObstacle>& obstacle : object().GetAllInChildren<DroneRaceObstacle>()) obstacle->object().SetActive(p_active);
}

void DroneRaceObstaclesManager::PlayAmbienceSFX(bool p_on) {
    for (const Ref<DroneRaceObstacle>& obstacle : object().GetAllInChildren<DroneRaceObstacle>()) obstacle->PlayAmbienceSFX(p_on);
}

void DroneRaceObstacle::StartMove() {
    // Copies the positions of the points, so moving a point later has no effect until the next
    // StartMove. Each list needs two points, or at() throws.
    sliders = {Slider{obstacleObject, {points.at(0)->localPosition(), points.at(1)->localPosition()}, 0},
               Slider{obstacleObject2, {points2.at(0)->localPosition(), points2.at(1)->localPosition()}, 1}};
    isMoving = true;
}

void DroneRaceObstacle::PlayAmbienceSFX(bool p_on) {
    // OnLateFrame calls this every frame. Without this test the sound would start anew each time.
    if (p_on == bool(ambience)) return;
    if (ambience) ambience->Stop();
    ambience = p_on ? Audio::Play(DroneRaceSoundConfig::MOVING_OBSTACLE_AMBIENCE, &object()) : nullptr;
}

void DroneRaceObstacle::ChangeMoveTarget() {
    // Swaps 0 and 1 for both parts, whichever of them was hit.
    for (Slider& slider : sliders) slider.goal = 1 - slider.goal;
}

void DroneRaceObstacle::OnLateFrame() {
    if (!isMoving) return;
    for (Slider& slider : sliders) {
        slider.part->SetLocalPosition(MoveTowards(slider.part->localPosition(), slider.ends[slider.goal], speed * Clock::delta()));
        // The comparison can be exact because MoveTowards stops on the goal instead of passing it.
        // At a speed of 5, a frame of 0.02 seconds moves a part by up to 0.1 metres.
        if (slider.part->localPosition() == slider.ends[slider.goal]) slider.goal = 1 - slider.goal;
    }
    // Decides anew each frame, so while the parts move, a PlayAmbienceSFX from the manager lasts
    // until the next update.
    PlayAmbienceSFX(isNearMainPlayer());
}

bool DroneRaceObstacle::isNearMainPlayer() const {
    // One part within range is enough. Without a local drone the answer is false, which stops the
    // sound.
    return mainPlayer && std::ranges::any_of(sliders, [this](const Slider& p_slider) {
               return Distance(p_slider.part->position(), mainPlayer->position()) < detectRange;
           });
}

void DroneRaceObstaclePart::OnCollisionBegin(const Collision& p_collision) {
    const auto drone = p_collision.otherObject.GetInParents<DroneRaceDroneLocomotion>();
    if (!drone) return;
    // The part must sit below a DroneRaceObstacle, as the result is used directly.
    object().GetInParents<DroneRaceObstacle>()->ChangeMoveTarget();
    drone->SlowDown(p_collision.normal);
}

}  // namespace game::dronerace

#include "game/minigames/courserace/dronerace/drone/DroneRacePlayerCameraController.h"

#include <cmath>

#include "engine/object/Register.h"
#include "game/minigames/courserace/dronerace/drone/DroneRaceDroneLocomotion.h"

namespace game::dronerace {

REGISTER(DroneRacePlayerCameraController)

void DroneRacePlayerCameraController::SetUpPlayerCamera(DroneRaceDroneLocomotion& p_drone) {
    drone = &p_drone;
    playerBody = &p_drone.object();
    object().SetPlace(playerBody->position(), playerBody->rotation());
}

// Runs once a frame, because drones are also shown between their physics steps.
void DroneRacePlayerCameraController::OnLateFrame() {
    constexpr float TURN = 0.12f;  // the part of the way in a physics step
    if (!playerBody || Clock::delta() <= 0) return;
    const float part = 1 - std::pow(1 - TURN, Clock::delta() / Clock::PHYSICS_STEP);
    const Vector3 position = SmoothDamp(object().position(), playerBody->position(), cameraVelocity, cameraSmoothTime, 1e9f, Clock::delta());
    object().SetPlace(position, Slerp(object().rotation(), playerBody->rotation(), part));
    WidenView();
}

void DroneRacePlayerCameraController::WidenView() {
    constexpr float SPEED = 3;  // damping rate, per second
    if (!drone) return;
    const float wanted = Lerp(fieldOfView, fastFieldOfView, (drone->thrustForce / drone->baseThrust - 1) * 2);
    gameCamera->fieldOfView = Lerp(gameCamera->fieldOfView, wanted, SPEED * Clock::delta());
}

}  // namespace game::dronerace

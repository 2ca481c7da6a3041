#pragma once

#include "engine/render/Camera.h"
#include "game/Engine.h"

namespace game::dronerace {

class DroneRaceDroneLocomotion;

// Moves the camera with the local player's drone, even if that flies upside down. The field of view widens with the speed.
class DroneRacePlayerCameraController : public Component {
    EXPOSE(DroneRacePlayerCameraController, Component, gameCamera, fieldOfView, fastFieldOfView)
public:
    static constexpr float cameraSmoothTime = 0.005f;

    Ref<Camera> gameCamera;                        // below its object
    float fieldOfView = 60, fastFieldOfView = 80;  // degrees, at the normal thrust and at one and a half times that
    Ref<SceneObject> playerBody;

    void SetUpPlayerCamera(DroneRaceDroneLocomotion& p_drone);  // moves to the drone at once

    void OnLateFrame() override;

private:
    void WidenView();

    Ref<DroneRaceDroneLocomotion> drone;
    Vector3 cameraVelocity;
};

}  // namespace game::dronerace

#pragma once

#include "engine/render/Camera.h"
#include "game/Engine.h"

namespace game::dronerace {

class DroneRaceDroneLocomotion;

// Carries the camera along with the local player's drone, whichever way up that flies. The view widens with the speed.
class DroneRacePlayerCameraController : public Component {
    EXPOSE(DroneRacePlayerCameraController, Component, gameCamera, fieldOfView, fastFieldOfView)
public:
    static constexpr float cameraSmoothTime = 0.005f;

    Ref<Camera> gameCamera;                        // below its object
    float fieldOfView = 60, fastFieldOfView = 80;  // degrees, at the normal thrust and at one and a half of it
    Ref<SceneObject> playerBody;

    void SetUpPlayerCamera(DroneRaceDroneLocomotion& p_drone);  // at once

    void OnLateFrame() override;

private:
    void WidenView();

    Ref<DroneRaceDroneLocomotion> drone;
    Vector3 cameraVelocity;
};

}  // namespace game::dronerace

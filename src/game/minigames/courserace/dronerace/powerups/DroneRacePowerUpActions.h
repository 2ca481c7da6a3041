#pragma once

#include "engine/physics/Collider.h"
#include "game/minigames/courserace/dronerace/powerups/DroneRacePowerUpController.h"
#include "game/minigames/courserace/dronerace/track/DroneRaceWaypointPathing.h"

namespace game::dronerace {

// What an attack leaves on the track. Each client simulates its own, and hits go no further.
class DroneRacePowerUpActionBase : public Component {
    EXPOSE(DroneRacePowerUpActionBase, Component, isAutoDespawn, setDespawnTime)
public:
    bool isAutoDespawn = false;
    float setDespawnTime = 5;  // seconds

    PowerUp_Name powerUpName = PowerUp_Name::NONE;
    Ref<DroneRacePowerUpControllerBase> sourceController;  // whose attack it is

    virtual void Activate(PowerUp_Name p_name, DroneRacePowerUpControllerBase& p_source);
    virtual void SelfDestroy();

protected:
    void Strike(DroneRacePowerUpControllerBase& p_drone);
};

// Hovers along the route from where its user is, locks on to the nearest rival within its range, and hits them.
class DroneRacePowerUpAction_Rocket : public DroneRacePowerUpActionBase {
    EXPOSE(DroneRacePowerUpAction_Rocket, DroneRacePowerUpActionBase, detectionRange, contactRange, speed, roadLayer, rocketPathing)
public:
    float detectionRange = 20, contactRange = 5;  // metres
    float speed = 40;                             // metres a second
    LayerMask roadLayer{LAYER_DEFAULT};
    Ref<DroneRaceWaypointPathing_Rocket> rocketPathing;

    Ref<SceneObject> lockedTarget;  // what it steers at; a drone is hit by it, and anything else only followed

    void SetLockedTarget(SceneObject& p_target);
    void Activate(PowerUp_Name p_name, DroneRacePowerUpControllerBase& p_source) override;

    void OnFrame() override;
    void OnPhysicsStep() override;

private:
    void CheckForNearestDrone();
    Vector3 aim() const;

    float hoverHeight = 4;
    Vector3 smoothVector, vectorVelocity;
};

// Stays where it has been dropped, and strikes whoever flies into it first, its user as well.
class DroneRacePowerUpAction_ElecNet : public DroneRacePowerUpActionBase {
    EXPOSE(DroneRacePowerUpAction_ElecNet, DroneRacePowerUpActionBase, actionDelay)
public:
    float actionDelay = 1;  // seconds until it is armed
    bool isActionOn = false;

    void Activate(PowerUp_Name p_name, DroneRacePowerUpControllerBase& p_source) override;

    void OnTriggerBegin(Collider& p_other) override;

private:
    void DelayedAction() { isActionOn = true; }
};

}  // namespace game::dronerace

#pragma once

#include "engine/audio/Audio.h"
#include "engine/physics/Collider.h"
#include "game/minigames/courserace/dronerace/powerups/DroneRacePowerUpController.h"
#include "game/minigames/courserace/dronerace/track/DroneRaceWaypointPathing.h"

namespace game::dronerace {

// An attack on the track. Each client simulates its own copy, and a hit only takes effect there.
class DroneRacePowerUpActionBase : public Component {
    EXPOSE(DroneRacePowerUpActionBase, Component, isAutoDespawn, setDespawnTime, sourceDetectRange)
public:
    explicit DroneRacePowerUpActionBase(const char* p_sound = "") : sound(p_sound) {}

    bool isAutoDespawn = false;
    float setDespawnTime = 5;      // seconds
    float sourceDetectRange = 30;  // metres, within which whoever has used it hears it

    PowerUp_Name powerUpName = PowerUp_Name::NONE;
    Ref<DroneRacePowerUpControllerBase> sourceController;  // the power-up controller of the drone that has attacked

    virtual void Activate(PowerUp_Name p_name, DroneRacePowerUpControllerBase& p_source);
    virtual void SelfDestroy();

    void OnFrame() override;

protected:
    void Strike(DroneRacePowerUpControllerBase& p_drone);

    bool isNearSource = false;

private:
    const char* const sound;  // a loop
    Ref<Sound> playing;
};

// Starts at the drone that has fired it and flies along the route, locks on to the nearest rival within its range, and hits them.
class DroneRacePowerUpAction_Rocket : public DroneRacePowerUpActionBase {
    EXPOSE(DroneRacePowerUpAction_Rocket, DroneRacePowerUpActionBase, detectionRange, contactRange, speed, roadLayer, rocketPathing, powerUpBody,
           maxTilt)
public:
    DroneRacePowerUpAction_Rocket();

    float detectionRange = 20, contactRange = 5;  // metres
    float speed = 40;                             // metres a second
    LayerMask roadLayer{LAYER_DEFAULT};
    Ref<DroneRaceWaypointPathing_Rocket> rocketPathing;
    Ref<SceneObject> powerUpBody;  // the part that Tilting rolls
    float maxTilt = 0.3f;          // the sine of half the steepest roll

    Ref<SceneObject> lockedTarget;  // the object that it steers at; a drone is hit, and anything else is only followed

    void SetLockedTarget(SceneObject& p_target);
    void Tilting();  // called in every frame, it rolls the body into the bends
    void Activate(PowerUp_Name p_name, DroneRacePowerUpControllerBase& p_source) override;

    void OnFrame() override;
    void OnPhysicsStep() override;

private:
    void CheckForNearestDrone();
    Vector3 aim() const;

    float hoverHeight = 4;
    Vector3 smoothVector, vectorVelocity;
    float tilt = 0, tiltVec = 0;  // the present roll, and the heading in the last step
};

// Stays where it has been dropped, and hits the first drone that flies into it, even that of its owner.
class DroneRacePowerUpAction_ElecNet : public DroneRacePowerUpActionBase {
    EXPOSE(DroneRacePowerUpAction_ElecNet, DroneRacePowerUpActionBase, actionDelay)
public:
    DroneRacePowerUpAction_ElecNet();

    float actionDelay = 1;  // seconds until it is armed
    bool isActionOn = false;

    void Activate(PowerUp_Name p_name, DroneRacePowerUpControllerBase& p_source) override;

    void OnTriggerBegin(Collider& p_other) override;

private:
    void DelayedAction() { isActionOn = true; }
};

}  // namespace game::dronerace

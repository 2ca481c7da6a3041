#pragma once

#include "engine/physics/Collider.h"
#include "game/Engine.h"

namespace game::dronerace {

// A box on the track that holds a power-up. Whoever flies through it has it, and it comes back a little later.
class DroneRacePowerUpObj : public Component {
    EXPOSE(DroneRacePowerUpObj, Component, isDontShowAgain, bodySpinSpeed, body, showUpDelay)
public:
    bool isDontShowAgain = false;
    float bodySpinSpeed = 50;  // degrees a second
    Ref<SceneObject> body;     // what is seen of it
    float showUpDelay = 2;     // seconds

    bool isCollected = false;

    virtual void ShowUp();
    virtual void Hide();  // for that time, unless it is not shown again
    virtual void Collect();

    void OnFrame() override;
    void OnTriggerBegin(Collider& p_other) override;

protected:
    virtual bool GiveTo(SceneObject& p_drone);  // whether it is one
};

class DroneRacePickUpBattery : public DroneRacePowerUpObj {
    EXPOSE(DroneRacePickUpBattery, DroneRacePowerUpObj)
protected:
    bool GiveTo(SceneObject& p_drone) override;
};

// Speeds up whoever flies over it.
class DroneRaceTurboPad : public Component {
    EXPOSE(DroneRaceTurboPad, Component)
public:
    void OnTriggerBegin(Collider& p_other) override;
};

// Slows down whoever scrapes along it.
class DroneRaceSideWallCollider : public Component {
    EXPOSE(DroneRaceSideWallCollider, Component)
public:
    void OnCollisionStay(const Collision& p_collision) override;
};

// Counts the laps of the local player.
class DroneRaceFinishLineBehaviour : public Component {
    EXPOSE(DroneRaceFinishLineBehaviour, Component)
public:
    bool isChecking = true;
    void DisableCheckers() { isChecking = false; }

    void OnTriggerBegin(Collider& p_other) override;
};

}  // namespace game::dronerace

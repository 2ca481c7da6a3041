#pragma once

#include <vector>

#include "engine/physics/Collider.h"
#include "game/Engine.h"

namespace game::dronerace {

// A box on the track that holds a power-up. The drone that flies through it gets the power-up, and the box comes back a little later.
class DroneRacePowerUpObj : public Component {
    EXPOSE(DroneRacePowerUpObj, Component, isDontShowAgain, bodySpinSpeed, body, showUpDelay)
public:
    bool isDontShowAgain = false;
    float bodySpinSpeed = 50;  // degrees a second
    Ref<SceneObject> body;     // the visible part
    float showUpDelay = 2;     // seconds until it comes back

    bool isCollected = false;

    virtual void ShowUp();
    virtual void Hide();  // hides the box until it comes back, or for good with isDontShowAgain
    virtual void Collect();

    void OnFrame() override;
    void OnTriggerBegin(Collider& p_other) override;

protected:
    virtual bool GiveTo(SceneObject& p_drone);  // returns false if the object is not a drone
};

class DroneRacePickUpBattery : public DroneRacePowerUpObj {
    EXPOSE(DroneRacePickUpBattery, DroneRacePowerUpObj)
protected:
    bool GiveTo(SceneObject& p_drone) override;
};

// Speeds up a drone that flies over it.
class DroneRaceTurboPad : public Component {
    EXPOSE(DroneRaceTurboPad, Component, arrows, PlayArrowsAnimation, HideArrowsAnimation)
public:
    std::vector<Ref<SceneObject>> arrows;

    void PlayArrowsAnimation();
    void HideArrowsAnimation();

    void OnTriggerBegin(Collider& p_other) override;
};

// Slows down a drone that scrapes along it.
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

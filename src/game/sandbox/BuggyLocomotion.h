#pragma once

#include "game/character/machine/MachineLocomotion.h"

namespace engine {
class Sound;
}

namespace game {

// The motor of a small car. It drives where its nose points, which turns to the target only while it rolls, and slides a little in
// curves. Its hull leans with the ground and into the curves, and its wheels turn.
class BuggyLocomotion : public MachineLocomotion {
    EXPOSE(BuggyLocomotion, MachineLocomotion, hull, wheels, steeredWheels, wheelRadius, grip, engineSound)
public:
    Ref<SceneObject> hull;
    std::vector<Ref<SceneObject>> wheels, steeredWheels;
    float wheelRadius = 0.4f;
    float grip = 5;  // how quickly its way follows its nose
    std::string engineSound;

    void StartEngine();
    void StopEngine();

    void OnFrame() override;
    void OnLateFrame() override;

protected:
    void UpdateMovement() override;
    void UpdateRotation() override;

private:
    float steering() const;  // the angle to the target, in degrees
    void Lean();
    void TurnWheels();

    Ref<Sound> engine;
    Vector3 way;  // in which it rolls
    Quaternion lean;
    float rolled = 0, steered = 0;  // of the wheels, in degrees
};

}  // namespace game

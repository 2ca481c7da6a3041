#pragma once

#include "engine/animation/ClipPlayer.h"
#include "game/character/input/InputComponentJoystick.h"
#include "game/minigames/clawmachine/ClawMachineSensors.h"

namespace game::claw_machine {

// The crane: steers the gantry with the on-screen stick or the keys, and runs the drop (descend, grip, rise, return to the chute, open).
// The claw's fingers are kinematic bodies that its clips move, so a prize is held by contact alone.
class Manager_ClawMovement : public Component {
    EXPOSE(Manager_ClawMovement, Component, freePlay, clawHolder, movementSpeed, dropSpeed, failRate, stopMovement, LimitY,
           shouldReturnHomeAutomatically, clawHeadAnimation, clawHeadSizeX, clawHeadSizeZ, clawBoundaryX_Left, clawBoundaryX_Right,
           clawBoundaryZ_Back, clawBoundaryZ_Forward, topMainMotor, overHeadMotorRailSystem, cable, propJoyStick, propJoystickSpeed,
           prizeCatcherDetector, canMove, UI_DropClawButton, UI_OpenClawButton)
public:
    Callback<void()> OnClawDrop;   // a drop starts
    Callback<void()> OnPrizeDrop;  // the claw has opened above the chute and closed again

    bool freePlay = true;
    Ref<SceneObject> clawHolder, topMainMotor, overHeadMotorRailSystem;  // the claw, its carriage, and the rail that the carriage runs on
    Ref<SceneObject> cable;                                              // optional: a metre long, stretched from the carriage to the claw
    Ref<ClipPlayer> clawHeadAnimation;
    float movementSpeed = 1, dropSpeed = 1;  // metres per second
    int failRate = 0;                        // how many of nine grips are weak
    bool stopMovement = false;               // the next drop rises again without gripping
    float LimitY = 2.074f;                   // the height to which the claw descends
    bool shouldReturnHomeAutomatically = false;

    Ref<SceneObject> clawBoundaryX_Left, clawBoundaryX_Right, clawBoundaryZ_Back, clawBoundaryZ_Forward;
    float clawHeadSizeX = 0.3f, clawHeadSizeZ = 0.13f;  // half extents, by which the claw stays inside those markers

    Ref<SceneObject> propJoyStick;  // the model on the cabinet
    float propJoystickSpeed = 2;    // degrees per second
    Ref<ClawMachineWallSensor> prizeCatcherDetector;

    bool canMove = false;
    bool isCraneFalling = true;  // true until the first Init, and from each drop until the next Init

    void Init();                  // at the start of each play
    void Steer(float p_degrees);  // one frame of movement; 0 is right, 90 towards the back
    void UI_DropClawButton();     // refused above the chute and during a drop
    void UI_OpenClawButton();
    void OpenClaw();
    void CloseClaw();

    void OnStart() override;
    void OnFrame() override;
    void OnLateFrame() override;

private:
    void clawMoveRight();
    void clawMoveLeft();
    void clawMoveUp();
    void clawMoveDown();
    void MoveGantry(const Vector3& p_direction);
    void LiftClaw(float p_direction);

    Routine DropClaw();
    Routine GripWeakly();
    Routine ReturnHome();
    void ApproachHome(float p_part);
    Routine Release();
    void PlayClip(std::string_view p_name, float p_speed);
    void StartMotorSound();

    Ref<InputComponentJoystick> joystick;
    Vector3 clawHomePosition, topMainMotorHomePosition, overHeadMotorRailSystemHomePosition;
    float boundaryX_Left = 0, boundaryX_Right = 0, boundaryZ_Back = 0, boundaryZ_Forward = 0;
    bool hasMove = false;  // whether the player has steered since they took the stick
    bool isDroppingBall = false;
};

}  // namespace game::claw_machine

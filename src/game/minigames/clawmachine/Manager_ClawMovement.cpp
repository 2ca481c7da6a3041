/*
 * Moves the claw, its carriage and the rail together by stepping their positions each frame.
 * OnFrame turns the stick or the keys into steering until a drop clears canMove. From there the
 * routines take over: DropClaw lowers, grips and lifts, and ReturnHome carries the claw to the
 * home recorded in OnStart, opens it and calls OnPrizeDrop. Init must run before each play,
 * because it fetches the joystick and clears isCraneFalling, which a drop sets and does not clear
 * itself.
 */
#include "game/minigames/clawmachine/Manager_ClawMovement.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/audio/Audio.h"
#include "engine/input/Input.h"
#include "engine/maths/Random.h"
#include "engine/object/Clock.h"
#include "engine/object/Register.h"
#include "game/character/input/InputController.h"

namespace game::claw_machine {

REGISTER(Manager_ClawMovement)

static constexpr std::string_view MOTOR_SOUND = "claw_clawmove", LIFT_SOUND = "claw_clawmoveup";

static void Translate(SceneObject& p_object, const Vector3& p_offset) {
    p_object.SetPosition(p_object.position() + p_object.DirectionToWorld(p_offset));
}

// The home is above the chute, where the template has the claw.
void Manager_ClawMovement::OnStart() {
    clawHomePosition = clawHolder->position();
    topMainMotorHomePosition = topMainMotor->position();
    overHeadMotorRailSystemHomePosition = overHeadMotorRailSystem->position();
    // The limits lie half a claw inside the markers: a left marker at x = -1 gives -1 + 0.3 =
    // -0.7. The back is the side with the greater z.
    boundaryX_Left = clawBoundaryX_Left->position().x + clawHeadSizeX;
    boundaryX_Right = clawBoundaryX_Right->position().x - clawHeadSizeX;
    boundaryZ_Back = clawBoundaryZ_Back->position().z - clawHeadSizeZ;
    boundaryZ_Forward = clawBoundaryZ_Forward->position().z + clawHeadSizeZ;
}

void Manager_ClawMovement::Init() {
    joystick = InputController::instance->GetJoystickComponent("_joystickMove");
    isCraneFalling = hasMove = false;
    canMove = true;
}

// ---- Steering

void Manager_ClawMovement::OnFrame() {
    constexpr float DEAD_ZONE = 0.2f;
    // Stands before the canMove check, so the claw can also be opened after steering has ended.
    if (joystick && joystick->isOn() && Input::IsDown("ModifyKeyAction")) UI_OpenClawButton();
    if (!canMove || !joystick) return;
    const bool areKeysRead = joystick->isOn() && !joystick->isPress();  // side views hide the stick
    const Vector2 push = areKeysRead ? Vector2{Input::RawAxis("Horizontal"), Input::RawAxis("Vertical")} : Vector2{joystick->rawX, joystick->rawY};
    if (std::abs(push.x) > DEAD_ZONE || std::abs(push.y) > DEAD_ZONE) {
        Steer(std::atan2(push.y, push.x) * DEGREES);
        hasMove = true;
        StartMotorSound();
    } else if (!joystick->isPress()) {
        Audio::StopAll(MOTOR_SOUND);
        // hasMove is cleared as it is read, so the stop sound plays once after a movement and not
        // in each idle frame.
        if (std::exchange(hasMove, false)) Audio::Play("claw_clawstop");
    }
    if (joystick->isOn() && Input::IsDown("Jump")) UI_DropClawButton();
}

void Manager_ClawMovement::OnLateFrame() {
    if (cable) cable->SetLocalScale({1, topMainMotor->position().y - clawHolder->position().y, 1});
}

// The sectors overlap, so that a diagonal moves along both axes.
void Manager_ClawMovement::Steer(float p_degrees) {
    // For example, 45 moves right and up, 25 only right, 180 only left, and -25 right and down,
    // because the lower sector begins at -20.
    if (std::abs(p_degrees) <= 60) clawMoveRight();
    if (std::abs(p_degrees) >= 120) clawMoveLeft();
    if (p_degrees >= 30 && p_degrees <= 150) clawMoveUp();
    if (p_degrees >= -160 && p_degrees <= -20) clawMoveDown();
}

void Manager_ClawMovement::clawMoveRight() {
    if (clawHolder->position().x < boundaryX_Right) MoveGantry(Vector3::RIGHT);
}

void Manager_ClawMovement::clawMoveLeft() {
    if (clawHolder->position().x > boundaryX_Left) MoveGantry(-Vector3::RIGHT);
}

void Manager_ClawMovement::clawMoveUp() {
    if (clawHolder->position().z < boundaryZ_Back) MoveGantry(Vector3::FORWARD);
}

void Manager_ClawMovement::clawMoveDown() {
    if (clawHolder->position().z > boundaryZ_Forward) MoveGantry(-Vector3::FORWARD);
}

void Manager_ClawMovement::MoveGantry(const Vector3& p_direction) {
    const Vector3 offset = p_direction * (movementSpeed * Clock::delta());
    Translate(*clawHolder, offset);
    Translate(*topMainMotor, offset);
    // The rail takes the z part alone, because the carriage runs along it in x.
    Translate(*overHeadMotorRailSystem, {0, 0, offset.z});
    const Vector3 tilt = Vector3{p_direction.z, 0, -p_direction.x} * (propJoystickSpeed * Clock::delta());
    propJoyStick->SetLocalRotation(propJoyStick->localRotation() * Quaternion::FromEuler(tilt));
}

void Manager_ClawMovement::LiftClaw(float p_direction) { Translate(*clawHolder, Vector3::UP * (p_direction * dropSpeed * Clock::delta())); }

// ---- The drop

void Manager_ClawMovement::UI_DropClawButton() {
    if (prizeCatcherDetector->isClawAbovePrizeCatcher || isCraneFalling) return;
    OnClawDrop();
    isCraneFalling = true;
    StopRoutine("Release");  // which would close the claw on its way down
    // The stopped routine can no longer clear this, and UI_OpenClawButton would stay blocked.
    isDroppingBall = false;
    StartRoutine(DropClaw());
    canMove = false;
    Audio::StopAll(MOTOR_SOUND);
    Audio::Play("claw_clickgrab");
    Audio::Play("claw_clawdrop");
}

Routine Manager_ClawMovement::DropClaw() {
    OpenClaw();
    while (clawHolder->position().y >= LimitY && !stopMovement) {
        LiftClaw(-1);
        co_await NextFrame();
    }
    co_await Seconds(1);

    // Read once after the pause, so that a drop keeps to one course even if stopMovement changes
    // during the rise.
    const bool isGripping = !stopMovement;
    if (isGripping) {
        // With failRate 3, a roll of 1 to 3 grips weakly and a higher one firmly; 0 makes every
        // grip firm.
        if (Random::Int(1, 10) > failRate) CloseClaw();
        else StartRoutine(GripWeakly());
        co_await Seconds(1);
        Audio::Play(LIFT_SOUND, &object());
    }
    while (clawHolder->position().y <= clawHomePosition.y) {
        LiftClaw(1);
        co_await NextFrame();
    }
    Audio::StopAll(LIFT_SOUND);

    // Without a grip the claw just closes at the top. ReturnHome, and with it OnPrizeDrop, follows
    // only a gripping drop with the automatic return.
    if (!isGripping) {
        co_await Seconds(0.15f);
        CloseClaw();
    } else if (shouldReturnHomeAutomatically) {
        StartRoutine(ReturnHome());
    }
    stopMovement = false;
}

// Closes the claw, and loosens it again on the way up.
Routine Manager_ClawMovement::GripWeakly() {
    PlayClip("Claw_Open_Weak", -1);
    // DropClaw starts its rise one second after it starts this routine, so the grip loosens about
    // 1.15 to 1.85 seconds into the rise.
    co_await Seconds(Random::Float(2.15f, 2.85f));
    PlayClip("Claw_Close_From_Weak", -1);
}

Routine Manager_ClawMovement::ReturnHome() {
    co_await Seconds(1);
    const double startTime = Clock::time();
    const float journeyLength = Distance(clawHolder->position(), clawHomePosition);
    while (Distance(clawHolder->position(), clawHomePosition) > 0.05f) {
        // Each frame covers a growing part of the distance that is left, not of the whole way: for
        // a journey of 0.5, after one second, 0.025 / 0.5 = 5 percent. A journey of zero does not
        // get here, as the loop ends at 0.05.
        ApproachHome(std::min((Clock::time() - startTime) * 0.025f / journeyLength, 1.0));
        co_await NextFrame();
        StartMotorSound();
    }
    Audio::StopAll(MOTOR_SOUND);
    Audio::Play("claw_clawstop");
    ApproachHome(1);  // also moves the carriage and the rail, which would otherwise drift off the claw with each play
    OpenClaw();
    co_await Seconds(1.55f);
    CloseClaw();
    OnPrizeDrop();
}

void Manager_ClawMovement::ApproachHome(float p_part) {
    clawHolder->SetPosition(Lerp(clawHolder->position(), clawHomePosition, p_part));
    topMainMotor->SetPosition(Lerp(topMainMotor->position(), topMainMotorHomePosition, p_part));
    overHeadMotorRailSystem->SetPosition(Lerp(overHeadMotorRailSystem->position(), overHeadMotorRailSystemHomePosition, p_part));
    propJoyStick->SetLocalRotation(Lerp(propJoyStick->localRotation(), Quaternion(), p_part));
}

// ---- The claw's head

void Manager_ClawMovement::UI_OpenClawButton() {
    if (!isDroppingBall) StartRoutine(Release());
}

Routine Manager_ClawMovement::Release() {
    isDroppingBall = true;
    OpenClaw();
    co_await Seconds(0.55f);
    CloseClaw();
    isDroppingBall = false;
}

void Manager_ClawMovement::OpenClaw() {
    PlayClip("Claw_Open_New", 1);
    Audio::Play("claw_clawopen");
}

void Manager_ClawMovement::CloseClaw() {
    // The opening clip, played backwards, closes the claw.
    PlayClip("Claw_Open_New", -1);
    Audio::Play("claw_clawclose");
}

void Manager_ClawMovement::PlayClip(std::string_view p_name, float p_speed) {
    clawHeadAnimation->SetSpeed(p_name, p_speed);
    clawHeadAnimation->CrossFade(p_name);
}

// The loop is attached to the crane, so that it ends with the game.
void Manager_ClawMovement::StartMotorSound() {
    if (!Audio::IsPlaying(MOTOR_SOUND)) Audio::Play(MOTOR_SOUND, &object());
}

}  // namespace game::claw_machine

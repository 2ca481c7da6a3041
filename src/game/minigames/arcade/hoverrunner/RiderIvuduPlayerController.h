#pragma once

#include <vector>

#include "engine/render/Blur.h"
#include "game/minigames/arcade/common/ArcadeControls.h"
#include "game/minigames/arcade/common/Carousel.h"
#include "game/minigames/arcade/hoverrunner/RiderIvuduTrack.h"

namespace game::arcade::hoverrunner {

// How the player steers the ship: with keys, a stick, or a finger on that half of the screen.
class RiderIvuduPlayerInput : public Component {
    EXPOSE(RiderIvuduPlayerInput, Component, movement_joystick, EnableInput, DisableInput)
public:
    Ref<InputComponentJoystick> movement_joystick;  // optional

    float inputHorizontal = 0;  // what the latest check has found, from -1 on the left to 1 on the right
    bool isLeftPressed() const { return inputHorizontal < 0; }
    bool isRightPressed() const { return inputHorizontal > 0; }

    void EnableInput() { isAllowInput = true; }
    void DisableInput() { isAllowInput = false; }

    // Each returns whether the player steers in that way.
    bool CheckKeyMoving();
    bool CheckJoystickMoving();
    bool CheckInputMoving() { return CheckKeyMoving() || CheckJoystickMoving(); }
    bool CheckScreenTapMoving();

private:
    bool SetInput(float p_horizontal);

    bool isAllowInput = true;
};

// The ship. It flies ahead by itself, and the player steers it sideways: with keys, or with a finger on that half of the screen. It crashes on
// obstacles and falls through gaps. With the laser it flies at top speed and destroys obstacles ahead, and the magnet attracts coins.
class RiderIvuduPlayerController : public Component {
    EXPOSE(RiderIvuduPlayerController, Component, playerBody, ships, arcadeJoystick, arcadeGameButtonLeft, arcadeGameButtonRight, hitItem,
           hitObstacle, lossEffect, pools, normalSpeed, maxSpeed, turnSpeed, turnAngle, speedIncreaseFactor, laserModeTime, magnetModeTime,
           magnetModeRadius, laserLength)
public:
    Callback<void()> EventPlayerDied;
    Callback<void(int)> EventScore;
    Callback<void(float)> EventUpdateLaserTimerMeter, EventUpdateMagnetTimerMeter;  // carry the part of the time that is left; 0 at the end

    Ref<SceneObject> playerBody;
    Ref<Carousel> ships;
    Ref<ArcadeGameJoystick> arcadeJoystick;
    Ref<ArcadeGameButton> arcadeGameButtonLeft, arcadeGameButtonRight;
    Ref<SceneObject> hitItem, hitObstacle, lossEffect;
    Ref<ObjectPools> pools;
    float normalSpeed = 10, maxSpeed = 60;  // units per second; the ship flies at maxSpeed while it has the laser
    float speedIncreaseFactor = 1;
    float turnSpeed = 10, turnAngle = 30;          // units per second sideways; degrees
    float laserModeTime = 8, magnetModeTime = 10;  // seconds
    float magnetModeRadius = 10, laserLength = 40;

    bool isMoveOk = false;

    void RestartPlayer();  // puts the chosen ship at the start of the track, at its initial speed
    void IncreaseSpeed() { speedUp += speedIncreaseFactor; }
    void ActivateLaserMode();
    void ActivateMagnetMode();
    void SetLaserState(bool p_isOn);  // shows or hides the beams
    bool inLaserMode() const { return laserLeft > 0; }
    bool inMagnetMode() const { return magnetLeft > 0; }
    void Die(float p_disappearAfter);  // the time is in seconds
    bool hasFallen() const { return isFallen; }
    float speed() const { return (inLaserMode() ? maxSpeed : normalSpeed) + speedUp; }

    void OnCreate() override { playerInput = &object().GetOrAdd<RiderIvuduPlayerInput>(); }
    void OnFrame() override;
    void OnContactBegin(SceneObject& p_other) override;

private:
    void LoadShip();
    void Steer(float p_direction);
    void ShowSteering(float p_direction) const;
    void FireLaser();
    void CountDown();
    void Collect(RiderIvuduItem& p_item);
    bool IsOverGround() const;
    void Fall();

    Ref<RiderIvuduPlayerInput> playerInput;
    Ref<SceneObject> currentShip;
    std::vector<Ref<SceneObject>> listLaserPoint;
    float speedUp = 0;                    // the gain in speed since the start of the run
    float laserLeft = 0, magnetLeft = 0;  // seconds
    float bank = 0;                       // degrees, to the left
    float sinceSteered = 0;               // seconds
    bool isFallen = false;
};

// Waits at its first position until the ship has pulled ahead, and then follows it at that distance.
class RiderIvuduCameraController : public Component {
    EXPOSE(RiderIvuduCameraController, Component, playerController, smoothTime, distanceCamtoPlayer)
public:
    Ref<RiderIvuduPlayerController> playerController;
    float smoothTime = 0.1f;           // seconds
    float distanceCamtoPlayer = 5.5f;  // the lead of the ship from which on the camera follows; must be greater than that at the start

    void ResetToStartPos();
    void FixPosition() { object().SetPosition(playerController->object().position() + originalDistance); }
    void ShakeCamera();
    void EnableBlur() { object().Get<Blur>()->enabled = true; }
    void DisableBlur() { object().Get<Blur>()->enabled = false; }

    void OnCreate() override { cameraStartPoint = object().position(); }
    void OnLateFrame() override;

private:
    Vector3 cameraStartPoint, velocity;
    Vector3 originalDistance;  // from the ship to the camera, as it was when the camera began to follow
    bool isFollow = false;     // whether it has ever followed the ship
};

}  // namespace game::arcade::hoverrunner

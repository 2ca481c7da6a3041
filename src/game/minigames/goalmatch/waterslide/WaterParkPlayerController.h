#pragma once

#include <optional>
#include <string>

#include "engine/audio/Audio.h"
#include "engine/physics/Physics.h"
#include "game/minigames/goalmatch/waterslide/WaterParkPlayerBaseController.h"

namespace game {
class InputComponentJoystick;
}

namespace game::waterslide {

enum class CONTROLMODE { ROAD, FLY, NONE };  // on the slide, in the air, and no longer in the race

// The local racer. On the slide they hang below their marker's follower, which moves on by itself, and steer by rolling about it. A racer who rolls
// too far, is hit, or meets an anti-gravity pad flies on from there, and rides again as soon as they come down on the slide.
class WaterParkPlayerController : public WaterParkPlayerBaseController {
    EXPOSE(WaterParkPlayerController, WaterParkPlayerBaseController, maxAngle, moveSpeedCoef, flyingRotationCoef, roadSpeed, flySpeed, fallingSpeed,
           fallingSpeedIncreaseCoef, timeBeforeFalling, waterJumpVelocity, spawnParticle, boostSound, jumpSound, moveSound, turnSound, landSound)
public:
    Callback<void(WaterParkPlayerController&)> OnGoalReach;
    Callback<void(WaterParkPlayerController&, int p_isCrash)> OnGameOver;  // 0: they fell into the water
    Callback<void()> OnRoad, OnFly, OnJump;                                // each selects the camera that shows the racer
    Callback<void(WaterParkPlayerController&, WaterParkPlayerBaseController& p_target, float p_force)> OnPlayerCollision;

    float maxAngle = 75;            // degrees to which a finger can roll them
    float moveSpeedCoef = 180;      // degrees for a finger's way across the whole screen
    float flyingRotationCoef = 90;  // degrees in a second, at most
    float roadSpeed = 7;            // metres in a second, as are the next two
    float flySpeed = 20;
    float fallingSpeed = 2;                  // at the beginning of a flight
    float fallingSpeedIncreaseCoef = 0.06f;  // with each physics step
    float timeBeforeFalling = 1;             // seconds, after a launch or a hit
    float waterJumpVelocity = 8;             // of the jump at the finish line
    Ref<ParticleSystem> spawnParticle;
    std::string boostSound = "dari_aqua_speedup", jumpSound = "dari_aqua_hitwater", moveSound = "dari_aqua_swim", turnSound = "dari_aqua_swimright",
                landSound = "dari_aqua_splash";

    Ref<SceneObject> rotationCenter;  // the follower's object
    Ref<SplineProjector> projector;   // finds where on the slide the racer comes down
    Ref<InputComponentJoystick> joystick;
    Ref<SceneObject> mainCam;  // plays the racer's sounds

    CONTROLMODE controlMode = CONTROLMODE::ROAD;
    float moveForce = 0;  // the degrees that they rolled when they last steered; a quick roll hits others
    bool isAllowMoving = false;

    void Init() override;
    void Go();
    float roll() const { return parentFollower->rotationOffset.z; }
    float speed() const { return parentFollower->speed; }

    void BoostSpeed() override;
    void ReduceSpeed() override;
    void LaunchUp() override;
    void StopBoost() override;
    void PlayerCollides(float p_force);  // another racer has hit this one
    void Respawn(const Vector3& p_position);

    void OnPhysicsStep() override;
    void OnCollisionBegin(const Collision& p_collision) override { TouchSolid(p_collision.other); }

protected:
    void TouchTrigger(Collider& p_other) override;
    virtual void TouchSolid(Collider& p_other);
    virtual void JumpInWater();
    virtual void ShowCrash();

    void CrossFinishLine();
    void LeapOff();     // jumps over the finish line
    void onFinished();  // ends the race for them; takes effect only once
    void Fail(bool p_isCrash);
    void PlayAtCamera(const std::string& p_sound) const { Audio::Play(p_sound, mainCam); }

    bool onWaterEnd = false;  // has landed behind the finish line, or failed

private:
    void Ride();
    void SettleOnRoad();
    void UpdateSpeed();
    float FindStick();
    std::optional<float> FindDrag();
    void HitOpponent(WaterParkPlayerBaseController& p_target);

    void StartFlying(const Vector3& p_push = {});
    void Fly();
    void AttachToRoad();
    void LandInPool();
    void LeaveRace();
    void SetFree(bool p_isFree);  // detaches the racer from the follower, or attaches them again

    Ref<SplineFollower> parentFollower;
    Ref<RigidBody> rig;
    Vector3 initialLocalPos;
    float initialFallingSpeed = 0;
    bool onWater = false;  // the racer is over the pool

    static constexpr float FINGER_HIT = 5, KEY_HIT = 1.2f;  // a moveForce that hits others; keys roll them more slowly

    float leastHit = FINGER_HIT;
    float keys = 0;                             // how far they are pressed, which takes a moment
    bool isDragging = false;                    // a finger steers
    float slidePressedPos = 0, pressedRot = 0;  // where the finger was put down, in pixels, and the roll at that moment

    Vector3 push;  // an additional velocity in the first part of a flight
    // Times in game time.
    double hopEnd = 0, fallsFrom = 0, landsFrom = 0;
    double steersFrom = 0, slowEnd = 0;
};

// A sled. It has no pool behind the finish line, and pushes nobody.
class WaterParkArcticPlayerController : public WaterParkPlayerController {
    EXPOSE(WaterParkArcticPlayerController, WaterParkPlayerController)
protected:
    void TouchTrigger(Collider& p_other) override;
    void TouchSolid(Collider& p_other) override;
    void JumpInWater() override { LeapOff(); }
    void ShowCrash() override;
};

}  // namespace game::waterslide

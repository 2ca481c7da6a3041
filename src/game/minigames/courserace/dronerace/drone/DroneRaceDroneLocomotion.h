#pragma once

#include "game/character/machine/MachineLocomotion.h"

namespace game::dronerace {

class DroneRacePlayerController;

// The flight of a drone. It hovers over the road, whichever way the road is turned, and steers by torque. It is pushed along its heading, which the
// thrust follows with a short lag, so that it slides through bends. Only the local player's drone is simulated; the others follow their clients, and
// only count their batteries.
class DroneRaceDroneLocomotion : public MachineLocomotion {
    EXPOSE(DroneRaceDroneLocomotion, MachineLocomotion, droneBody, hoverHeight, trackLayer, normalTilt, driftTilt, turnRot_Y, driftTurnRot_Y,
           autoAccel, bounceFromWall, baseThrust, acceleration, decceleration, brakePower, turboTime, isBatterySpeedBoostOn, batteriesHeld,
           maxBatteries, batteryBaseSpeedBoost, batteriesLostOnHit, thrustSmoothTime, turnForce, spdBoostedTurnForce, driftTurnForce, inputX,
           thrustForce)
public:
    static constexpr float rb_mass = 5, rb_drag = 10, rb_angDrag = 40;

    Callback<void(float p_batteries, bool p_isGained)> OnUpdateBatteries;

    Ref<SceneObject> droneBody;  // the part that tilts in bends, which other clients see, too
    float hoverHeight = 4;       // metres over the road
    LayerMask trackLayer{LAYER_DEFAULT};
    float normalTilt = 0.1f, driftTilt = 0.3f, turnRot_Y = 0.1f, driftTurnRot_Y = 0.1f;  // roll and yaw of the body with full steering
    bool autoAccel = false;  // the drone flies on its own, and the player only steers and brakes
    bool bounceFromWall = true;

    // Forces in newtons. The top speed is a fiftieth of the thrust. acceleration, decceleration and brakePower are the part by which the thrust nears
    // its new value in each physics step.
    float baseThrust = 1000;
    float acceleration = 0.01f, decceleration = 0.05f, brakePower = 0.075f;
    float turboTime = 2.5f;  // seconds
    bool isBatterySpeedBoostOn = true;
    float batteriesHeld = 0, maxBatteries = 10, batteryBaseSpeedBoost = 0.01f, batteriesLostOnHit = 5;
    float thrustSmoothTime = 0.1f;                                              // seconds by which the thrust lags behind the heading
    float turnForce = 1500, spdBoostedTurnForce = 1500, driftTurnForce = 1500;  // torques with full steering

    float inputX = 0, inputY = 0;  // steering from -1, left, to 1; throttle up to 1, where a value below 0 brakes
    bool isDrifting = false;
    bool isStartHover = false, isAllowMove = false;
    bool isSpedUp = false;
    float thrustForce = 0;     // the present thrust
    float newThrustValue = 0;  // the thrust at full throttle

    void SetUp(DroneRacePlayerController& p_player);
    void AddSyncBodyTransform(const std::string& p_id, bool p_isMain);
    void StopMovement();  // stops the drone at once
    void StopAllSFX() const;
    void RemoveEvents() { OnUpdateBatteries = nullptr; }

    float collideThrust() const { return 0.075f * baseThrust; }
    float GetMaxSpeed() const { return baseThrust * (1 + maxBatteries * batteryBaseSpeedBoost) * 1.75f / (rb_mass * rb_drag); }  // metres a second
    virtual float GetBatterySpeedBoostVal() const { return isBatterySpeedBoostOn ? batteriesHeld * batteryBaseSpeedBoost * baseThrust : 0; }

    void UpdateMovementInput(float p_x, float p_y);  // takes the deflection of a stick
    // The present effect of full steering: the torque, also without drifting, and the yaw and roll of the body.
    float GetTurnForce() const { return isDrifting ? driftTurnForce : GetNormalTurnForce(); }
    float GetNormalTurnForce() const;
    float GetTurnRot_Y_Value() const { return isDrifting ? driftTurnRot_Y : turnRot_Y; }
    float GetTiltValue() const { return isDrifting ? driftTilt : normalTilt; }

    // ---- Effects of objects on the track
    virtual void TurboPadEffectOn();
    virtual void TurboPadEffectOff() { PowerUpEffectOff(); }
    virtual void PowerUpEffectOn(float p_value, float p_seconds);  // sets the thrust to that part of the normal one, for that time
    virtual void PowerUpEffectOff();
    virtual void SlowDown(const Vector3& p_hitNormal);  // the normal points from the drone into the obstacle
    virtual void AddBattery();
    virtual void RemoveBattery();  // removes as many batteries as a hit costs

    void Init() override {}
    using MachineLocomotion::StopMovement;
    void OnPhysicsStep() override;
    void OnCollisionBegin(const Collision& p_collision) override;

private:
    void Hover();
    void Steer();
    void UpdateThrust();
    void Push();
    void SetThrust(float p_part);  // of the normal one
    void Restart(float p_seconds, const Callback<void()>& p_end);
    void PlayMotionSound() const;
    void StopAllMotionSFX() const;
    void ComeToRest();

    Ref<DroneRacePlayerController> playerController;
    Vector3 smoothVector, vectorVelocity;  // the direction of the thrust, and how it changes
    bool isAccelPlayed = false;            // whether the sound has been played since the drone last stood still
};

}  // namespace game::dronerace

#pragma once

#include <vector>

#include "engine/animation/Animator.h"
#include "engine/ui/Label.h"
#include "game/character/camera/GameBaseCam.h"
#include "game/core/EventManager.h"
#include "game/world/objects/actions/WorldActionLockPosition.h"
#include "game/world/objects/actions/WorldWaterActions.h"
#include "game/world/realm/SpawnPoint.h"

namespace game {

// A ride of the fun park. A player who walks into its entrance takes a seat, waits for the start with the other riders, rides, and is put down at the
// exit. Every client counts the seconds down; that of a rider also shows them, through the ride's camera.
class ParkRideController : public Component {
    EXPOSE(ParkRideController, Component, parkRideType, rideAnim, exitPortal, secondsTilRideStart, secondsTilRideStop, timerUI, timerHeader, timer,
           vCam)
public:
    enum class Ride { NONE, FERRISWHEEL, PIRATESHIP, OCTOPUS };

    Ride parkRideType = Ride::NONE;
    Ref<Animator> rideAnim;
    std::vector<Ref<WorldActionLockPosition>> seats;  // all seats below the ride; the server gives each to one player
    Ref<SceneObject> exitPortal;
    float secondsTilRideStart = 10, secondsTilRideStop = 30;
    Ref<SceneObject> timerUI;  // moves to the screen when it is first shown
    Ref<Label> timerHeader, timer;
    Ref<SceneObject> vCam;  // comes along with the rider's seat, at its own place relative to that

    float currentStartTime = 0, currentRideSessionTime = 0;  // seconds left until the start, and until the end
    bool isCounting = false;                                 // one of the two is running
    bool startRide = false;
    bool ridable = true;
    bool playerSeated = false;  // the local player sits in the ride

    void TeleportPlayerToSeat(const SceneObject& p_player) const;  // takes the nearest free seat
    Shared<LockPositionData> FindFreeSeat(const Vector3& p_near) const;
    void StopRideAnimation() { rideAnim->speed = 0; }
    void Count(float p_since);         // counts down from the moment when the first rider boarded, so many seconds ago
    void MakeReady();                  // prepares the ride for the next riders
    std::string DescribeWait() const;  // the text at the entrance; empty while the ride is open
    std::string GetRideType() const;

    void OnStart() override;
    void OnFrame() override;
    void OnDestroy() override;

private:
    bool isTaken() const;
    void SitDown(LockPositionData& p_seat, SceneObject& p_rider);
    void GetUp(LockPositionData& p_seat, SceneObject& p_rider);
    Vector3 FindExit(const LockPositionData& p_seat) const;
    void TellTime() const;  // on boarding, and whenever somebody has arrived
    void CountOn();
    void Start();
    void ResetValues();
    void SwitchCamera(bool p_toRide);
    void ShowTimer();

    EventListeners listeners;
    float sinceBoarding = 0;  // seconds since the first rider boarded
    Vector3 exitPosition;     // of the local player
};

// The camera of a rider, which moves along with their seat. They look around by dragging.
class ParkRideCam : public GameBaseCam {
    EXPOSE(ParkRideCam, GameBaseCam)
public:
    void OnEnable() override { object().SetLocalRotation({}); }

protected:
    void CheckRotate() override;
    void CameraRotationUpdate(float p_moveX, float p_moveY, float p_startTilt) override;
};

// The entrance of a ride. A player who waits on it boards as soon as there is a seat.
class ParkRideTeleporter : public WorldActionAvatarTrigger {
    EXPOSE(ParkRideTeleporter, WorldActionAvatarTrigger, parkRideController, sign)
public:
    Ref<ParkRideController> parkRideController;
    Ref<Label> sign;  // the ride's name, or how long it is away

    void OnStart() override;
    void OnFrame() override;

private:
    void OnAvatarEnter(WorldPlayerController& p_player) override;
    void OnAvatarExit(WorldPlayerController& p_player) override;

    Ref<WorldPlayerController> waiting;
    bool isOnPad = false;
    float sinceAsked = 0;  // seconds
    std::string rideName;
};

}  // namespace game

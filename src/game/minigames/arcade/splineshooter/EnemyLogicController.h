#pragma once

#include "game/minigames/arcade/splineshooter/MissileMover.h"
#include "game/minigames/arcade/splineshooter/zwlib/ZWPathTraveller.h"

namespace game::arcade::splineshooter {

// Moves its object from one place to another, with its y axis in the direction of the movement.
class MoveToLocation : public Component {
    EXPOSE(MoveToLocation, Component)
public:
    Callback<void()> OnMoveToLocationComplete;

    void StartMove(const Vector3& p_start, const Vector3& p_destination, bool p_useLocal, float p_speed);  // in local or world space
    void Stop() { moveSpeed = 0; }

    void OnFrame() override;

private:
    Vector3 startLocation, destination;
    Quaternion startRotation, destinationRotation;
    float part = 0, moveSpeed = 0;  // units per second; 0 while it does not move
    bool useLocalPosition = true;
};

// An enemy. It waits in the formation, flies its path and returns, and fires all the while.
class EnemyLogicController : public Component {
    EXPOSE(EnemyLogicController, Component, EnemyMissile, FireDelay, LifePoints, ScoreValue)
public:
    static constexpr float FIELD_EDGE = 7.5f;  // enemies beyond this do not fire

    Ref<SceneObject> EnemyMissile;
    float FireDelay = 7;  // the longest time between two shots, in seconds
    int LifePoints = 1;
    int ScoreValue = 100;

    float MoveDelay = 0;         // seconds that it waits in the formation before each flight
    bool MirrorX = false;        // whether it flies its path with left and right exchanged
    Vector3 startLocalPosition;  // its place in the formation

    void BeginLogic(int p_wave);  // enables its collisions and its flights
    bool ReduceLife();            // returns whether the enemy is destroyed
    void FlitAway();              // lets the enemy leave, since the round is lost

    void OnFrame() override;

private:
    void StartMovement();
    void ReachedEndpoint();
    void OnMoveToLocationComplete();
    void DoDie();
    void Escape();
    void Fire();
    void Wiggle();

    static inline double GLOBAL_NEXT_FIRE = 0;  // the time at which any enemy may fire next, in game time

    Ref<ZWPathTraveller> PathTraveller;
    float fireTime = 2;  // seconds until it may fire again
    float wiggleMagnitude = 0, wiggletime = 0, frameTime = 0;
    float escape_speed = 1;  // units a second
    bool isGameOver = false, isDead = false;
    bool moveToLocal = false;  // whether it is returning to the formation
};

}  // namespace game::arcade::splineshooter

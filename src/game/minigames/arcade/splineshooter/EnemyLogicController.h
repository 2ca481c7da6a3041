#pragma once

#include "game/minigames/arcade/splineshooter/MissileMover.h"
#include "game/minigames/arcade/splineshooter/zwlib/ZWPathTraveller.h"

namespace game::arcade::splineshooter {

// Moves its object from one place to another, with its y axis ahead.
class MoveToLocation : public Component {
    EXPOSE(MoveToLocation, Component)
public:
    Callback<void()> OnMoveToLocationComplete;

    void StartMove(const Vector3& p_start, const Vector3& p_destination, bool p_useLocal, float p_speed);  // beside its siblings, or in the world
    void Stop() { moveSpeed = 0; }

    void OnFrame() override;

private:
    Vector3 startLocation, destination;
    Quaternion startRotation, destinationRotation;
    float part = 0, moveSpeed = 0;  // units a second; 0 while it rests
    bool useLocal = true;
};

// An enemy: it waits in the formation, flies its path and comes back, and fires all the while.
class EnemyLogicController : public Component {
    EXPOSE(EnemyLogicController, Component, EnemyMissile, FireDelay, LifePoints, ScoreValue)
public:
    static constexpr float FIELD_EDGE = 7.5f;  // beyond it nobody fires

    Ref<SceneObject> EnemyMissile;
    float FireDelay = 7;  // seconds between two shots at most
    int LifePoints = 1;
    int ScoreValue = 100;

    float MoveDelay = 0;         // seconds in the formation before each flight
    bool MirrorX = false;        // flies its path with left and right exchanged
    Vector3 startLocalPosition;  // its place in the formation

    void BeginLogic(int p_wave);  // until then nothing can hit it
    bool ReduceLife();            // whether that was its end
    void FlitAway();              // the round is lost: it leaves

    void OnFrame() override;

private:
    void StartMovement();
    void ReachedEndpoint();
    void OnMoveToLocationComplete();
    void DoDie();
    void Escape();
    void Fire();
    void Wiggle();

    static inline float GLOBAL_NEXT_FIRE = 0;  // in game time, for all enemies together

    Ref<ZWPathTraveller> PathTraveller;
    float fireTime = 2;  // seconds until it may fire again
    float wiggleMagnitude = 0, wiggletime = 0, frameTime = 0;
    float escape_speed = 1;  // units a second
    bool isGameOver = false, isDead = false;
    bool moveToLocal = false;  // on its way back into the formation
};

}  // namespace game::arcade::splineshooter

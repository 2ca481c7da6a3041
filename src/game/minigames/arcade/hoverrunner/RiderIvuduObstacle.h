#pragma once

#include <vector>

#include "engine/maths/Quaternion.h"
#include "engine/object/SceneObject.h"
#include "game/Engine.h"

namespace game::arcade::hoverrunner {

enum class Obstacle_Type { NONE, BOXES, ROLLING_ROCK, LEFT_BARRIER, RIGHT_BARRIER, PYRAMID, ROTATING_WALL, SPINDLE, HINGE, BOMB, ROLLING_BALL };

// An obstacle on the track. It stands still until the ship is near, and then does one thing: sinks, tumbles, falls, grows, swings, spins or rolls.
// What the ship crashes on are the objects below it.
class RiderIvuduObstacle : public Component {
    EXPOSE(RiderIvuduObstacle, Component, obstacleType, minCheckingDistance, maxCheckingDistance, minObstacleHandlingTime, maxObstacleHandlingTime)
public:
    Obstacle_Type obstacleType = Obstacle_Type::NONE;
    float minCheckingDistance = 30, maxCheckingDistance = 40;              // from the ship, at which it acts
    float minObstacleHandlingTime = 0.8f, maxObstacleHandlingTime = 1.1f;  // seconds that it takes

    Vector3 size;                                  // of its first part
    float checkingDistance = 0, handlingTime = 1;  // of this time on the track

    void Setup(SceneObject& p_player);  // whenever it is put on the track

    // What the kinds do, in their order.
    void DoHide();         // one or two boxes sink
    void DoRoll();         // tumbles towards the ship
    void DoRotateRight();  // falls onto the track, from its left
    void DoRotateLeft();
    void DoGrow();
    void DoRotating();  // swings like a door
    void DoRotate();    // folds up
    void DoSpin();
    void Bouncing();
    void RollTheBall();  // to the other edge

    void RollOut(SceneObject& p_box);  // it sinks
    void Rotating(const Vector3& p_pivot, const Vector3& p_axis, float p_angle);

    void OnFrame() override;

private:
    static constexpr float EDGE = 6;  // of the track, to the left and to the right

    void Act();
    void Start(void (RiderIvuduObstacle::*p_movement)());
    float part() const;  // of the handling time that has passed
    float SideOfPlayer() const;
    void Turn();
    void Sink();
    void Grow();
    void Spin();
    void Roll();

    Ref<SceneObject> player;
    std::vector<Vector3> boxPlaces;  // of what is below it, at rest
    std::vector<Ref<SceneObject>> sinking;
    float passed = 0;             // seconds since it began to act
    float angle = 0, turned = 0;  // degrees
    float direction = 1;
    Vector3 pivot, axis;
    void (RiderIvuduObstacle::*movement)() = nullptr;  // none while it stands still
};

}  // namespace game::arcade::hoverrunner

#pragma once

#include <vector>

#include "engine/maths/Quaternion.h"
#include "engine/object/SceneObject.h"
#include "game/Engine.h"

namespace game::arcade::hoverrunner {

enum class Obstacle_Type { NONE, BOXES, ROLLING_ROCK, LEFT_BARRIER, RIGHT_BARRIER, PYRAMID, ROTATING_WALL, SPINDLE, HINGE, BOMB, ROLLING_BALL };

// An obstacle on the track. It stands still until the ship is near, and then makes one movement: it sinks, tumbles, falls, grows, swings, spins or
// rolls. The ship crashes on the objects below it.
class RiderIvuduObstacle : public Component {
    EXPOSE(RiderIvuduObstacle, Component, obstacleType, minCheckingDistance, maxCheckingDistance, minObstacleHandlingTime, maxObstacleHandlingTime)
public:
    Obstacle_Type obstacleType = Obstacle_Type::NONE;
    float minCheckingDistance = 30, maxCheckingDistance = 40;              // the distance from the ship at which the movement begins
    float minObstacleHandlingTime = 0.8f, maxObstacleHandlingTime = 1.1f;  // seconds that the movement takes

    Vector3 size;                                  // the size of the first object below it
    float checkingDistance = 0, handlingTime = 1;  // drawn each time it is put on the track

    void SetupObstacle(SceneObject& p_player);  // called whenever it is put on the track

    // The movements, one for each Obstacle_Type.
    void DoHide();         // one or two boxes sink
    void DoRoll();         // tumbles towards the ship
    void DoRotateRight();  // falls onto the track, from its left
    void DoRotateLeft();
    void DoGrow();
    void DoRotating();  // swings like a door
    void DoRotate();    // folds up
    void DoSpin();
    void Bouncing();
    void RollTheBall();  // rolls to the other edge

    void RollOut(SceneObject& p_box);  // lets the box sink
    void Rotating(const Vector3& p_pivot, const Vector3& p_axis, float p_angle);

    void OnFrame() override;

private:
    static constexpr float EDGE = 6;  // from the middle of the track to either side

    void Act();
    void Start(void (RiderIvuduObstacle::*p_movement)());
    float part() const;  // the part of the handling time that has passed
    float SideOfPlayer(float p_distance) const;
    void Turn();
    void Sink();
    void GrowUp();
    void Spinning();
    void Rolling();

    Ref<SceneObject> player;
    std::vector<Vector3> boxPlaces;  // the initial places of the objects below it
    std::vector<Ref<SceneObject>> sinking;
    float passed = 0;             // seconds since the movement began
    float angle = 0, turned = 0;  // degrees
    float direction = 1;
    Vector3 pivot, axis;
    void (RiderIvuduObstacle::*movement)() = nullptr;  // null while it stands still
};

}  // namespace game::arcade::hoverrunner

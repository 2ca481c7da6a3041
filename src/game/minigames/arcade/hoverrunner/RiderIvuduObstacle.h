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
    EXPOSE(RiderIvuduObstacle, Component, obstacleType, height)
public:
    Obstacle_Type obstacleType = Obstacle_Type::NONE;
    float height = 3;  // of a rock, about whose lower edge it tumbles

    void Setup(SceneObject& p_player);  // whenever it is put on the track

    void OnFrame() override;

private:
    static constexpr float EDGE = 6;  // of the track, to the left and to the right

    void Act();
    void StartTurn(const Vector3& p_pivot, const Vector3& p_axis);
    float SideOfPlayer() const;
    void Turn(float p_part);
    void Sink() const;
    void Roll();

    Ref<SceneObject> player;
    std::vector<Vector3> boxPlaces;  // of what is below it, at rest
    std::vector<Ref<SceneObject>> sinking;
    float checkingDistance = 0;  // from the ship, at which it acts
    float handlingTime = 1;      // seconds
    float passed = 0;            // since it began to act
    float turned = 0;            // degrees
    float direction = 1;
    Vector3 pivot, axis;
    bool isActing = false;
};

}  // namespace game::arcade::hoverrunner

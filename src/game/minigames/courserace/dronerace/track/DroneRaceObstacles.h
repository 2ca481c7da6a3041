#pragma once

#include <array>
#include <vector>

#include "engine/physics/Collider.h"
#include "game/Engine.h"

namespace game::dronerace {

// Two parts that slide to and fro, each between two points, and turn back when a drone bumps into them. Each client moves its own.
class DroneRaceObstacle : public Component {
    EXPOSE(DroneRaceObstacle, Component, obstacleObject, obstacleObject2, points, points2, speed)
public:
    Ref<SceneObject> obstacleObject, obstacleObject2;
    std::vector<Ref<SceneObject>> points, points2;  // two each, with the same parent as the part
    float speed = 5;                                // metres a second

    void StartMove();  // towards opposite ends
    void ChangeMoveTarget();

    void OnLateFrame() override;

private:
    struct Slider {
        Ref<SceneObject> part;
        std::array<Vector3, 2> ends;
        std::size_t goal = 0;
    };
    std::array<Slider, 2> sliders;
    bool isMoving = false;
};

// One of the parts, with a body of its own.
class DroneRaceObstaclePart : public Component {
    EXPOSE(DroneRaceObstaclePart, Component)
public:
    void OnCollisionBegin(const Collision& p_collision) override;
};

// All obstacles of a track are below its object.
class DroneRaceObstaclesManager : public Component {
    EXPOSE(DroneRaceObstaclesManager, Component)
public:
    void StartObstacleMove();
};

}  // namespace game::dronerace

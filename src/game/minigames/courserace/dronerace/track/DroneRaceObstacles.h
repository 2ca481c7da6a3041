#pragma once

#include <array>
#include <vector>

#include "engine/audio/Audio.h"
#include "engine/physics/Collider.h"
#include "game/Engine.h"

namespace game::dronerace {

// Two parts that slide between two points each, and turn back when a drone bumps into them. They are heard while the local drone is near. Each
// client moves its own copy.
class DroneRaceObstacle : public Component {
    EXPOSE(DroneRaceObstacle, Component, obstacleObject, obstacleObject2, points, points2, speed, detectRange)
public:
    Ref<SceneObject> obstacleObject, obstacleObject2;
    std::vector<Ref<SceneObject>> points, points2;  // two each, with the same parent as the part
    float speed = 5;                                // metres a second
    float detectRange = 30;                         // metres from either part
    Ref<SceneObject> mainPlayer;                    // the local drone

    void StartMove();  // the parts start towards opposite ends
    void ChangeMoveTarget();
    void PlayAmbienceSFX(bool p_on);

    void OnLateFrame() override;

private:
    struct Slider {
        Ref<SceneObject> part;
        std::array<Vector3, 2> ends;
        std::size_t goal = 0;
    };
    bool isNearMainPlayer() const;

    std::array<Slider, 2> sliders;
    Ref<Sound> ambience;
    bool isMoving = false;
};

// One of the two parts, with a body of its own.
class DroneRaceObstaclePart : public Component {
    EXPOSE(DroneRaceObstaclePart, Component)
public:
    void OnCollisionBegin(const Collision& p_collision) override;
};

// The parent of all obstacles of a track.
class DroneRaceObstaclesManager : public Component {
    EXPOSE(DroneRaceObstaclesManager, Component)
public:
    void SetUpObstacles(const Ref<SceneObject>& p_mainPlayer);  // the local drone; without one, all fall silent
    void StartObstacleMove();
    void ShowAllObstacles() { SetObstaclesActive(true); }
    void HideAllObstacles() { SetObstaclesActive(false); }
    void PlayAmbienceSFX(bool p_on);  // of all obstacles

private:
    void SetObstaclesActive(bool p_active);
};

}  // namespace game::dronerace

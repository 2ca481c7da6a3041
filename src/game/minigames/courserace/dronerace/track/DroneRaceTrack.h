#pragma once

#include <string>
#include <vector>

#include "engine/resources/Templates.h"
#include "engine/spline/Spline.h"
#include "game/minigames/courserace/dronerace/track/DroneRaceObstacles.h"
#include "game/minigames/courserace/dronerace/track/WaypointCircuit.h"
#include "game/minigames/framework/MinigameVO.h"

namespace game::dronerace {

// A track of the drone race, in assets/Records/Data/DroneRaceTrackVO. Its id is the room variable "trackID".
class DroneRaceTrackVO : public MinigameStageVO {
    EXPOSE(DroneRaceTrackVO, MinigameStageVO, displayName, icon, prefab)
public:
    std::string displayName, icon;
    TemplatePath prefab;  // with a DroneRaceTrackController

    Value GetStageID() const override { return id; }
    const std::string& GetStageName() const override { return displayName; }
    const std::string& GetStageIcon() const override { return icon; }
};

// The places of the drones before the race, from the first one on.
class DroneRaceStartPositionsController : public Component {
    EXPOSE(DroneRaceStartPositionsController, Component, positionSlots)
public:
    std::vector<Ref<SceneObject>> positionSlots;

    const SceneObject& GetRaceStartPosition(int p_playerId) const;  // ids are counted from 1
};

// Lays the spline of the road along the circuit, turned as the waypoints are. Meshes and objects on the road follow the spline.
class DroneRaceRoad : public Component {
    EXPOSE(DroneRaceRoad, Component, circuit, spline, banking)
public:
    Ref<WaypointCircuit> circuit;
    Ref<Spline> spline;
    float banking = 0.8f;  // how far the road additionally leans into its bends

    void OnCreate() override;
};

// A track, as it is in its template.
class DroneRaceTrackController : public Component {
    EXPOSE(DroneRaceTrackController, Component, waypointCircuit, startPositions, obstaclesManager)
public:
    Ref<WaypointCircuit> waypointCircuit;
    Ref<DroneRaceStartPositionsController> startPositions;
    Ref<DroneRaceObstaclesManager> obstaclesManager;
};

}  // namespace game::dronerace

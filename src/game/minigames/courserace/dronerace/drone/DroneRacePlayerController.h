#pragma once

#include <vector>

#include "engine/render/ParticleSystem.h"
#include "game/character/machine/MachinePlayerBaseController.h"
#include "game/minigames/courserace/dronerace/drone/DroneRaceDroneInput.h"
#include "game/minigames/courserace/dronerace/drone/DroneRaceDroneLocomotion.h"
#include "game/minigames/courserace/dronerace/powerups/DroneRacePowerUpController.h"
#include "game/minigames/courserace/dronerace/track/WaypointCircuit.h"
#include "game/minigames/framework/ModelPartHolder.h"

namespace game::dronerace {

// The look of a drone: the trails of its thrusters.
class DroneRaceDroneController : public Component {
    EXPOSE(DroneRaceDroneController, Component, thrustersVFX)
public:
    std::vector<Ref<ParticleSystem>> thrustersVFX;

    void TurnOnTrailVFX();
    void TurnOffTrailVFX();
};

// The name over a drone. It keeps the drone's own orientation.
class DroneRaceDroneUIHandler : public CharacterUIHandler {
    EXPOSE(DroneRaceDroneUIHandler, CharacterUIHandler)
protected:
    void UpdateCameraDirection() override {}
};

// A racer's drone, local or remote: its progress, its lap and its rank. Each client counts the laps of its own player.
class DroneRacePlayerController : public MachinePlayerBaseController {
    EXPOSE(DroneRacePlayerController, MachinePlayerBaseController, droneController, powerUpController, progressDronePoint, prevLapDistanceOffset,
           parts, playerRank, lapCount, progressDistance, isWrongWay)
public:
    Callback<void(DroneRacePlayerController&, int p_rank)> EventUpdateStanding;
    Callback<void(int p_lap, int p_laps)> EventUpdateLapCount;
    Callback<void(DroneRacePlayerController&)> EventRaceFinished;
    Callback<void(bool p_isWrongWay)> EventWrongWay;

    Ref<DroneRaceDroneController> droneController;
    Ref<DroneRacePowerUpController> powerUpController;
    Ref<SceneObject> progressDronePoint;  // the point whose progress along the track counts
    std::vector<ModelPartHolder> parts;   // the parts that players choose

    int playerRank = 0;   // from 1 on
    int finishPlace = 0;  // the order in which it finished, from 1 on; 0 while it is racing
    int lapCount = 0;     // counted from the first crossing of the finish line
    int maxLaps = 1;
    float progressDistance = 0;        // metres along the route, over all laps
    float startProgressDistance = 0;   // the progress at the first crossing of the finish line
    float prevLapDistanceOffset = 50;  // metres from the finish line, before which a second crossing does not count
    bool isWrongWay = false;

    Ref<DroneRaceDroneLocomotion> drone_locomotion() const { return locomotion.As<DroneRaceDroneLocomotion>(); }
    Ref<DroneRaceDroneInput> droneInput() const { return input.As<DroneRaceDroneInput>(); }
    bool isFinished() const { return finishPlace > 0; }

    void SetUserData(const Shared<UserData>& p_user) override;
    void SetUpPlayer(WaypointCircuit& p_circuit, int p_laps);  // can be called again for another race
    void StartTrackingRaceProgress();
    void StopTrackingRaceProgress();
    void ForceUpdateProgress();  // updates the progress by a step, even if the drone stands still
    void StartTrackingWrongWay() { isCheckWrongWay = true; }
    void StopTrackingWrongWay() { isCheckWrongWay = false; }
    void OnUpdateStanding(int p_rank);
    void SetEquipItem(const Shared<AccessoriesVO>& p_part) { ModelPartHolder::Show(parts, p_part); }
    void UpdateCurrentLap();  // called when the drone has crossed the finish line
    void SetDisable();
    void CallDestroy() override;

    void OnFrame() override;

private:
    void UpdateTrackProgress();
    void CheckWrongWay();
    void ReturnToTrack();
    void Finish();

    Ref<WaypointCircuit> circuit;
    Vector3 oldPosition;  // at the last step of the progress
    float prevLapDistance = 0;
    bool isCheckWrongWay = false;
};

}  // namespace game::dronerace

#include "game/minigames/courserace/dronerace/drone/DroneRacePlayerController.h"

#include "engine/object/Register.h"

namespace game::dronerace {

REGISTER(DroneRaceDroneController)
REGISTER(DroneRaceDroneUIHandler)
REGISTER(DroneRacePlayerController)

void DroneRaceDroneController::TurnOnTrailVFX() {
    for (const Ref<ParticleSystem>& trail : thrustersVFX) trail->Play();
}

void DroneRaceDroneController::TurnOffTrailVFX() {
    for (const Ref<ParticleSystem>& trail : thrustersVFX) trail->Stop();
}

void DroneRacePlayerController::SetUserData(const Shared<UserData>& p_user) {
    MachinePlayerBaseController::SetUserData(p_user);
    if (isMe()) AddCharacterInput<DroneRaceDroneInput>();
}

void DroneRacePlayerController::SetUpPlayer(WaypointCircuit& p_circuit, int p_laps) {
    constexpr int STEPS = 20;  // steps that the progress needs to reach the start, which lies behind the first waypoint
    circuit = &p_circuit;
    maxLaps = p_laps;
    playerRank = finishPlace = lapCount = 0;
    progressDistance = startProgressDistance = prevLapDistance = 0;
    isWrongWay = false;
    droneController->TurnOffTrailVFX();
    for (int i = 0; i < STEPS; ++i) ForceUpdateProgress();
    StartTrackingRaceProgress();
    if (isMe()) StartTrackingWrongWay();
}

void DroneRacePlayerController::StartTrackingRaceProgress() {
    constexpr float SECONDS = 0.05f;
    StopTrackingRaceProgress();
    CallRepeatedly(0, SECONDS, Call<&DroneRacePlayerController::UpdateTrackProgress>(this));
}

void DroneRacePlayerController::StopTrackingRaceProgress() { CancelCall(Call<&DroneRacePlayerController::UpdateTrackProgress>(this)); }
void DroneRacePlayerController::ForceUpdateProgress() {
    progressDistance = circuit->FollowProgress(progressDistance, progressDronePoint->position());
}

void DroneRacePlayerController::OnUpdateStanding(int p_rank) {
    playerRank = p_rank;
    EventUpdateStanding(*this, p_rank);
}

// ---- The way along the track

void DroneRacePlayerController::UpdateTrackProgress() {
    constexpr float FAR = 25;  // metres from the route, which is more than the width of any road
    const Vector3 position = progressDronePoint->position();
    if (position == oldPosition) return;
    oldPosition = position;
    ForceUpdateProgress();
    const auto distanceTo = [&](const Vector3& p_place) { return Distance(circuit->GetRoutePosition(progressDistance), p_place); };
    const bool isOff = distanceTo(position) > FAR;
    if (isOff && isMe() && drone_locomotion()->isAllowMove) ReturnToTrack();
    // A reported place is much farther off only after a gap in the connection, since a drone that leaves the road is put back at FAR.
    if (isOff && !isMe() && distanceTo(syncTransform->lastPos) > 2 * FAR)
        progressDistance = circuit->FindProgress(progressDistance, syncTransform->lastPos);
    powerUpController->UpdateProgressDistance(progressDistance);
}

// Puts the drone back onto the track. A drone that has been thrown off would never stop falling.
void DroneRacePlayerController::ReturnToTrack() {
    const WaypointCircuit::RoutePoint place = circuit->GetRoutePoint(progressDistance);
    const Vector3 up = circuit->GetRouteUp(progressDistance);
    drone_locomotion()->rigid->velocity = {};
    drone_locomotion()->thrustForce = 0;
    object().SetPlace(place.position + up * drone_locomotion()->hoverHeight, Quaternion::Looking(place.direction, up));
}

void DroneRacePlayerController::OnFrame() {
    if (isCheckWrongWay) CheckWrongWay();
}

void DroneRacePlayerController::CheckWrongWay() {
    constexpr float DEGREES_OFF = 120;
    const bool isWrong = Angle(drone_locomotion()->droneBody->forward(), circuit->GetRoutePoint(progressDistance).direction) > DEGREES_OFF;
    if (std::exchange(isWrongWay, isWrong) != isWrong) EventWrongWay(isWrong);
}

// ---- Laps. The drones start behind the line, so the first crossing begins the first lap.

void DroneRacePlayerController::UpdateCurrentLap() {
    if (isFinished() || (lapCount > 0 && progressDistance <= prevLapDistance)) return;
    if (lapCount >= maxLaps) return Finish();
    if (++lapCount == 1) startProgressDistance = progressDistance;
    prevLapDistance = progressDistance + prevLapDistanceOffset;
    EventUpdateLapCount(lapCount, maxLaps);
}

void DroneRacePlayerController::Finish() {
    StopTrackingRaceProgress();
    StopTrackingWrongWay();
    droneInput()->DisableInput();
    drone_locomotion()->isAllowMove = false;
    drone_locomotion()->StopAllSFX();
    EventRaceFinished(*this);
}

void DroneRacePlayerController::SetDisable() {
    drone_locomotion()->isDead = true;
    drone_locomotion()->StopMovement();
    drone_locomotion()->StopAllSFX();
}

void DroneRacePlayerController::CallDestroy() {
    EventUpdateStanding = nullptr;
    EventUpdateLapCount = nullptr;
    EventRaceFinished = nullptr;
    EventWrongWay = nullptr;
    drone_locomotion()->RemoveEvents();
    if (isMe()) drone_locomotion()->StopAllSFX();
    powerUpController->CallDestroy();
    MachinePlayerBaseController::CallDestroy();
}

}  // namespace game::dronerace

#include "game/world/social/ParkRideController.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/audio/Audio.h"
#include "engine/object/Clock.h"
#include "engine/object/LiveList.h"
#include "engine/object/Register.h"
#include "game/character/CharacterBaseInput.h"
#include "game/character/CharacterLocomotion.h"
#include "game/character/camera/FreeLookCam.h"
#include "game/character/input/InputController.h"
#include "game/core/WorldEventId.h"
#include "game/data/ActionRecords.h"
#include "game/world/player/WorldPlayerController.h"
#include "game/world/realm/SpawnPoint.h"
#include "game/world/realm/WorldController.h"
#include "game/world/ui/ScreenWorld.h"

namespace game {

REGISTER(ParkRideCam)
REGISTER(ParkRideController)
REGISTER(ParkRideTeleporter)

std::string ParkRideController::GetRideType() const {
    switch (parkRideType) {
        case Ride::FERRISWHEEL: return SocialGameActionDAO::RIDE_FERRISWHEEL;
        case Ride::PIRATESHIP: return SocialGameActionDAO::RIDE_PIRATESHIP;
        case Ride::OCTOPUS: return SocialGameActionDAO::RIDE_OCTOPUS;
        case Ride::NONE: break;
    }
    return "";
}

void ParkRideController::OnStart() {
    constexpr float RUN = 5;  // metres; players run onto the pad, and past it while the server answers
    MakeReady();
    seats = object().GetAllInChildren<WorldActionLockPosition>();
    for (const WorldActionLockPosition& seat : LiveList(seats))
        for (const auto& place : seat.positions) {
            place->walkOnLimit = RUN;
            place->EventLockTarget = Call<&ParkRideController::SitDown>(this);
            place->EventUnLockTarget = Call<&ParkRideController::GetUp>(this);
        }
    listeners.Add(WorldEventId::REMOTE_PLAYER_READY, Call<&ParkRideController::TellTime>(this));
}

void ParkRideController::OnDestroy() {
    if (timerUI) timerUI->Destroy();
}

bool ParkRideController::isTaken() const {
    const auto isOccupied = [](const auto& p_place) { return p_place->isOccupied; };
    return std::ranges::any_of(seats, [&](const auto& p_seat) { return std::ranges::any_of(p_seat->positions, isOccupied); });
}

// ---- Getting on

// It reads "Back soon" while a full ride waits for its start, and for a player who has just arrived, until the riders repeat the time of theirs.
std::string ParkRideController::DescribeWait() const {
    if (!ridable) return Text("Back in ", std::ceil(currentRideSessionTime), " s");
    return !FindFreeSeat({}) || (!isCounting && isTaken()) ? "Back soon" : "";
}

void ParkRideController::TeleportPlayerToSeat(const SceneObject& p_player) const {
    const WorldController& realm = *WorldController::instance;
    const bool isBusy = realm.handleMode != WorldHandleMode::NONE || !realm.mainPlayer()->input()->isAllowControl();  // builds or takes photos
    if (playerSeated || isBusy || !DescribeWait().empty()) return;
    EventManager::DispatchEvent(WorldEventId::TRIGGER_LOCK_POSITION, nullptr, FindFreeSeat(p_player.position()), true);
}

Shared<LockPositionData> ParkRideController::FindFreeSeat(const Vector3& p_near) const {
    Shared<LockPositionData> nearest;
    const auto distance = [&](const LockPositionData& p_seat) { return Distance(p_seat.lockContainer->position(), p_near); };
    for (const WorldActionLockPosition& seat : LiveList(seats))
        if (const auto free = seat.GetAvailablePositionNear(p_near); free && (!nearest || distance(*free) < distance(*nearest))) nearest = free;
    return nearest;
}

// Takes a rider out of physics and falling animations while they sit.
static void HoldOn(const SceneObject& p_rider, bool p_sits) {
    if (const Ref<RigidBody> body = p_rider.Get<RigidBody>()) body->isKinematic = p_sits;
    if (const Ref<CharacterLocomotion> motor = p_rider.Get<CharacterLocomotion>()) motor->SetSitAction(p_sits, false);
}

void ParkRideController::SitDown(LockPositionData& p_seat, SceneObject& p_rider) {
    HoldOn(p_rider, true);
    const Ref<WorldPlayerController> player = p_rider.Get<WorldPlayerController>();
    if (!player || !player->isMe()) return;
    playerSeated = true;
    exitPosition = FindExit(p_seat);
    player->input()->LockControl(*this);
    player->locomotion()->StopMovement(true);
    vCam->SetParent(p_seat.lockContainer, false);
    SwitchCamera(true);
    EventManager::DispatchEvent(WorldEventId::ALLOW_MACHINE_BUILDER_MODE, false);  // it has a view of its own, too
    Audio::Play("game_ride_board");
    TellTime();
}

// Only a ride that is already counting has a time to tell.
void ParkRideController::TellTime() const {
    if (playerSeated) SocialGameActionDAO::Perform(GetRideType(), isCounting ? ToText(sinceBoarding) : "");
}

// ---- Riding

// Players who board during the countdown join the same ride. Where the last ride is about to end, it has ended already for whoever begins the next.
void ParkRideController::Count(float p_since) {
    constexpr float LATEST_END = 3;  // seconds
    const bool isNextRide = p_since < secondsTilRideStart && currentRideSessionTime < LATEST_END;
    if (isCounting && !isNextRide) return;
    MakeReady();
    isCounting = true;
    sinceBoarding = std::max(p_since, 0.f);
}

void ParkRideController::OnFrame() {
    if (isCounting) CountOn();
    if (playerSeated) ShowTimer();
    if (playerSeated && startRide && currentRideSessionTime <= 0) ResetValues();
}

void ParkRideController::CountOn() {
    constexpr float TIME_TO_JUMP_ON = 1, TIME_TO_GET_OFF = 2;  // seconds after the start, and after the end
    sinceBoarding += Clock::delta();
    const float left = secondsTilRideStart + TIME_TO_JUMP_ON + secondsTilRideStop - sinceBoarding;
    currentStartTime = std::max(secondsTilRideStart - sinceBoarding, 0.f);
    currentRideSessionTime = std::clamp(left, 0.f, secondsTilRideStop);
    if (!startRide && currentStartTime <= 0) Start();
    if (left <= secondsTilRideStop) ridable = false;
    if (left <= 0) StopRideAnimation();
    if (left < -TIME_TO_GET_OFF) MakeReady();
}

// Whoever has arrived meanwhile sees the ride from here on.
void ParkRideController::Start() {
    startRide = true;
    rideAnim->Play("Ride", 0, std::min((sinceBoarding - secondsTilRideStart) / secondsTilRideStop, 1.f));
    rideAnim->speed = 1;
    if (playerSeated) Audio::Play("game_ride_start");
}

void ParkRideController::ShowTimer() {
    if (!timerUI->isActiveSelf()) {
        timerUI->SetParent(&ScreenWorld::extras());
        timerUI->SetLocalPlace({}, {}, Vector3::ONE);
        timerUI->SetActive(true);
    }
    timerHeader->text = startRide ? "RIDE ENDS IN" : "RIDE STARTS IN";
    timer->text = ToText(std::ceil(startRide ? currentRideSessionTime : currentStartTime));
}

void ParkRideController::SwitchCamera(bool p_toRide) {
    const Ref<FreeLookCam> rig = WorldController::worldCam();
    if (!rig) return;
    rig->isAllowRotateCamera = rig->isAllowZoomCamera = !p_toRide;
    rig->camera->object().SetActive(!p_toRide);
    vCam->SetActive(p_toRide);
    InputController::instance->SetCamera(p_toRide ? vCam->GetInChildren<Camera>() : rig->camera);
}

void ParkRideCam::CheckRotate() {
    const InputController& input = *InputController::instance;
    const float tilt = AngleBetween(0, object().localRotation().euler().x);
    if (input.CheckCameraRotateEnd()) EndRotation();
    else if (input.CheckCameraRotateBegin()) {
        BeginRotation(tilt);
        isMouseFreeLook = true;
    }
    HandleRotation();
    HandleStick(tilt);
}

void ParkRideCam::CameraRotationUpdate(float p_moveX, float p_moveY, float p_startTilt) {
    constexpr float STEEPEST = 80;  // degrees
    const float tilt = std::clamp(p_startTilt - p_moveY * DEGREES_PER_PIXEL, -STEEPEST, STEEPEST);
    object().SetLocalRotation(Quaternion::FromEuler({tilt, object().localRotation().euler().y + p_moveX * DEGREES_PER_PIXEL, 0}));
}

// ---- Getting off

// All riders get off in the same moment, so each seat has a place of its own around the exit.
Vector3 ParkRideController::FindExit(const LockPositionData& p_seat) const {
    std::vector<Vector3> taken;
    for (const WorldActionLockPosition& seat : LiveList(seats))
        for (const auto& place : seat.positions) {
            taken.push_back(FindFreePosition(exitPortal->position(), taken));
            if (place.get() == &p_seat) return taken.back();
        }
    return exitPortal->position();
}

void ParkRideController::ResetValues() {
    const Ref<WorldPlayerController> player = WorldController::instance->mainPlayer();
    EventManager::DispatchEvent(WorldEventId::TRIGGER_UNLOCK_POSITION, nullptr, nullptr, true);
    player->object().SetPlace(exitPosition, exitPortal->rotation());
    if (const auto rig = WorldController::worldCam()) rig->JumpBehind(player->object());
}

void ParkRideController::GetUp(LockPositionData&, SceneObject& p_rider) {
    HoldOn(p_rider, false);
    const Ref<WorldPlayerController> player = p_rider.Get<WorldPlayerController>();
    if (!player || !player->isMe()) return;
    playerSeated = false;
    player->input()->LockControl(*this, false);
    timerUI->SetActive(false);
    SwitchCamera(false);
    if (const auto realm = WorldController::instance) realm->PublishPermissions();
    vCam->SetParent(&object(), false);
}

void ParkRideTeleporter::OnStart() {
    WorldActionAvatarTrigger::OnStart();
    rideName = sign->text;
}

void ParkRideTeleporter::OnAvatarEnter(WorldPlayerController& p_player) {
    waiting = &p_player;
    isOnPad = true;
    sinceAsked = 0;
    parkRideController->TeleportPlayerToSeat(p_player.object());
}

// Whoever runs across gets one more try: the time of a ride is not known yet when a friend has boarded it a moment ago.
void ParkRideTeleporter::OnAvatarExit(WorldPlayerController&) { isOnPad = false; }

void ParkRideTeleporter::OnFrame() {
    constexpr float TIME_TO_ANSWER = 1;  // seconds for the server, who may have given the seat to somebody else
    const std::string wait = parkRideController->DescribeWait();
    sign->text = wait.empty() ? rideName : wait;
    sign->object().parent()->SetActive(!parkRideController->playerSeated);  // it would stand behind the rider's timer and shutter
    if (!waiting || (sinceAsked += Clock::delta()) < TIME_TO_ANSWER) return;
    sinceAsked = 0;
    parkRideController->TeleportPlayerToSeat(waiting->object());
    if (!isOnPad) waiting = nullptr;
}

void ParkRideController::MakeReady() {
    StopRideAnimation();
    startRide = isCounting = false;
    ridable = true;
    sinceBoarding = 0;
    currentStartTime = secondsTilRideStart;
    currentRideSessionTime = secondsTilRideStop;
}

}  // namespace game

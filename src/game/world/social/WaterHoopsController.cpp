/*
 * Follows the local player through one dive as a step counter: the water and bolt events move it
 * forward, and OnFrame finishes the dive near the surface or rescues a player without air. The
 * steps cannot begin until Init has found the player in a ready realm. Leaving the water takes the
 * counter back to the ground, so all of them must happen in one swim.
 */
#include "game/world/social/WaterHoopsController.h"

#include "engine/object/Register.h"
#include "game/avatar/ModelCharacterController.h"
#include "game/character/CharacterLocomotion.h"
#include "game/core/DbLog.h"
#include "game/data/PlayerManager.h"
#include "game/data/PlayerTrackData.h"
#include "game/progression/guide/NarrativeManager.h"
#include "game/ui/StatusBanner.h"
#include "game/world/objects/WorldObjectEventId.h"
#include "game/world/player/WorldHandlerPlayer.h"
#include "game/world/player/WorldPlayerController.h"
#include "game/world/realm/WorldController.h"

namespace game {

REGISTER(WaterHoopsController)

void WaterHoopsController::OnStart() { worldRoomInfo = object().Get<WorldRoomInfo>(); }

void WaterHoopsController::Init() {
    isInited = true;
    worldPlayerController = WorldController::instance->mainPlayer();
    locomotion = worldPlayerController->locomotion();
    listeners.Add(WorldObjectEventId::SWIM_ACQUIRE_BOLT, Call<&WaterHoopsController::EventAcquireBolt>(this));
    locomotion->EventOnWater.Add(Call<&WaterHoopsController::EventOnWater>(this));
}

void WaterHoopsController::OnDestroy() {
    listeners.Clear();
    // Without Init there is no locomotion, and nothing was added to it.
    if (locomotion) locomotion->EventOnWater.Remove(Call<&WaterHoopsController::EventOnWater>(this));
}

void WaterHoopsController::EventOnWater(CharacterLocomotion&, bool p_inWater) {
    isInWater = p_inWater;
    if (!p_inWater) trackDiveStep = DIVE_STEP_GROUND;
    else if (trackDiveStep == DIVE_STEP_GROUND) trackDiveStep = DIVE_STEP_IN_WATER;
    NarrativeManager::Instance().CheckAndShowSimulatorDeepDive();
}

void WaterHoopsController::EventAcquireBolt() {
    // A bolt counts once per dive, as the first one moves the step past DIVE_STEP_IN_WATER.
    if (trackDiveStep != DIVE_STEP_IN_WATER) return;
    trackDiveStep = DIVE_STEP_REACH_TARGET;
    DbLog::Log("Reach dive training target");
}

void WaterHoopsController::OnFrame() {
    constexpr float NEAR_SURFACE = -2.5f;  // metres
    if (!isInited && WorldController::instance && WorldController::instance->isReady) Init();
    if (!isInWater || !locomotion) return;
    // Depths are negative: at -6 the test fails, at -2 it passes. The new step keeps the result
    // from being sent again in the next frame.
    if (trackDiveStep == DIVE_STEP_REACH_TARGET && locomotion->waterDeep >= NEAR_SURFACE) {
        trackDiveStep = DIVE_STEP_GO_UP;
        PlayerManager::playerData()->trackData.SendTrackGameComplete("DiveTraining");
        DbLog::Log("Complete dive training");
    }
    // This comes after the finish, so a dive that ends in the frame in which the air runs out
    // still counts.
    if (PlayerManager::playerData()->oxygen < 0) RescueFromWater();
}

// Moving the player ends the swim, which the motor notices in its next step.
void WaterHoopsController::RescueFromWater() {
    const SpawnPoint land = worldRoomInfo->GetSpawnPosition("");
    locomotion->SetInWater(false);
    locomotion->isDive = isInWater = false;
    trackDiveStep = DIVE_STEP_GROUND;
    if (worldPlayerController->isModelLoaded()) worldPlayerController->character->modelController->animator->Rebind();
    WorldController::instance->handlerPlayer->TeleportMainPlayer(land);
    PlayerManager::playerData()->oxygen = PlayerManager::playerData()->maxOxygen;
    StatusBanner::ShowNews("You ran out of air. Take a deep breath and try again!");
}

}  // namespace game

#include "game/world/player/WorldPlayerController.h"

#include "engine/object/Register.h"
#include "game/character/CharacterLocomotion.h"
#include "game/character/camera/FreeLookCam.h"
#include "game/net/SFSManager.h"
#include "game/terrain/VoxelTerrainControl.h"
#include "game/world/player/WorldPlayerInput.h"
#include "game/world/realm/WorldController.h"

namespace game {

REGISTER(WorldPlayerController)

void WorldPlayerController::SetUserData(const Shared<UserData>& p_user) {
    PlayerBaseController::SetUserData(p_user);
    if (isMe() && locomotion()) locomotion()->EventOnWater.Add(Call<&WorldPlayerController::SetInWater>(this));
}

void WorldPlayerController::SetWorldController(WorldController& p_controller) {
    worldController = &p_controller;
    if (isMe()) AddCharacterInput<WorldPlayerInput>();
}

void WorldPlayerController::SwitchSubRoom(const Shared<WorldSubRoomInfo>& p_room) {
    currentSubRoom = p_room;
    if (!isMe()) return object().SetActive(p_room == worldController->currentSubRoom());
    if (!p_room || p_room->isTempRoom) return;
    if (syncTransform) syncTransform->ForceSyncData();
    SFSManager::handlerUser().UpdateUserSubRoom(p_room->id);
}

// Ground may rise around somebody, or not be there yet when he comes.
void WorldPlayerController::PreventFallUnderground() {
    constexpr float HEAD = 0.8f, FEET = 0.4f;
    if (!voxelTerrain || !voxelTerrain->isTerrainDataLoaded()) return;
    const Vector3 place = object().position();
    const float ground = (voxelTerrain->GetTerrainLowestHeight(place) + voxelTerrain->GetTerrainExactHeight(place)) / 2;
    if (place.y + HEAD < ground) object().SetPosition({place.x, ground - FEET, place.z});
}

void WorldPlayerController::SetInWater(CharacterLocomotion&, bool p_inWater) {
    if (worldController && worldController->mainCam) worldController->mainCam->SetCameraInWater(p_inWater);
}

void WorldPlayerController::CallDestroy() {
    worldController = nullptr;
    currentSubRoom = nullptr;
    if (locomotion()) locomotion()->EventOnWater.Remove(Call<&WorldPlayerController::SetInWater>(this));
    PlayerBaseController::CallDestroy();
}

void WorldPlayerController::OnLateFrame() {
    if (isMe()) PreventFallUnderground();
}

}  // namespace game

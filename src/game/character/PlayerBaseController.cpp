/*
 * Passes commands on to the character and keeps the overhead display and the transform
 * synchronisation in step with it. Each load hooks OnUpdatedCharacter to the character's event,
 * and that handler takes the model's height over to the display. For a remote player,
 * FollowSyncTransform hands the locomotion to a process that moves the avatar. Vehicles, and seats
 * for the local player, switch syncTransform off, and leaving them switches it on again.
 */
#include "game/character/PlayerBaseController.h"

#include "engine/object/Register.h"
#include "game/avatar/ModelCharacterController.h"
#include "game/character/CharacterLocomotion.h"
#include "game/character/SFSSyncPlayerLocomotionProcess.h"
#include "game/core/GameConfig.h"
#include "game/core/LayerHelper.h"
#include "game/data/PlayerManager.h"

namespace game {

REGISTER(PlayerBaseController)

static constexpr float FOLLOW_STOP_DISTANCE = 0.01f;

// FreeLookCam hides the local avatar by removing LAYER_MAIN_PLAYER from its camera, so other
// players have to be on a different layer.
void PlayerBaseController::AutoUpdatePlayerLayer() { character->SwitchLayer(isMe() ? LayerHelper::LAYER_MAIN_PLAYER : LayerHelper::LAYER_PLAYER); }

void PlayerBaseController::LoadCharacter(const Shared<AvatarData>& p_avatar) {
    // Set before the load, so that a model that is ready at once is reported too.
    character->EventModelLoaded = Call<&PlayerBaseController::OnUpdatedCharacter>(this);
    character->LoadModel(p_avatar);
}

void PlayerBaseController::UpdateCharacter(const Shared<AvatarData>& p_avatar) {
    character->EventModelLoaded = Call<&PlayerBaseController::OnUpdatedCharacter>(this);
    character->UpdateModel(p_avatar);
}

void PlayerBaseController::LoadModelCharacter(const Ref<ModelCharacterController>& p_model) {
    character->EventModelLoaded = Call<&PlayerBaseController::OnUpdatedCharacter>(this);
    character->LoadModel(p_model);
}

void PlayerBaseController::OnUpdatedCharacter(CharacterBaseController&) { ReloadCharacterHeight(); }

void PlayerBaseController::ReloadCharacterHeight() {
    constexpr float IN_BED = 0.6f;  // metres
    // The display may come before the model; OnUpdatedCharacter then sets the height later.
    if (!uiHandler || !character || !character->modelController) return;
    uiHandler->SetCharacterHeight(character->isInBed() ? IN_BED : character->modelController->modelSize.y);
}

void PlayerBaseController::ReloadName() {
    if (!userData || !uiHandler) return;
    ShowName(GameConfig::SHOW_MAINPLAYER_NAME || !isMe());
    SetName(userData->name);
}

// Shows the name. Moderators also see the login name.
void PlayerBaseController::SetName(const std::string& p_name) {
    // A moderator sees "[anna42]" above "Anna"; other users, or everybody with SHOW_USERNAME off,
    // see just "Anna".
    const bool showsLogin = GameConfig::SHOW_USERNAME && userData && PlayerManager::playerData()->isModerator();
    PlayerDataController::SetName(showsLogin ? Text("[", userData->username, "]\n", p_name) : p_name);
}

void PlayerBaseController::ShowMessage(const Shared<ChatVO>& p_chat) {
    if (uiHandler && isShowing()) uiHandler->ShowMessage(p_chat);
}

void PlayerBaseController::FollowSyncTransform(bool p_follow) {
    PlayerDataController::FollowSyncTransform(p_follow);
    // A repeated AddSyncTransform comes here with a process in place, which would otherwise go on
    // moving the character beside the new one, or for a sender.
    if (syncTransform->process) syncTransform->process->Destroy();
    syncTransform->process = nullptr;
    if (p_follow) syncTransform->AddSyncProcess<SFSSyncPlayerLocomotionProcess>().SetLocomotion(locomotion());
}

void PlayerBaseController::EventReceiveSyncTarget(bool p_hasTarget, Vector3 p_target) {
    if (!isShowing() || !locomotion()) return;
    if (p_hasTarget) locomotion()->AutoFollow(p_target, FOLLOW_STOP_DISTANCE, true);
    else locomotion()->StopFollowTarget();
}

void PlayerBaseController::MoveIntoVehicle(const Ref<WorldVehicleController>& p_vehicle, const Ref<WorldComponentCockpit>& p_cockpit) {
    character->MoveIntoVehicle(p_vehicle, p_cockpit);
    if (syncTransform) syncTransform->enabled = false;
}

void PlayerBaseController::MoveOutVehicle() {
    character->MoveOutVehicle();
    if (syncTransform) syncTransform->enabled = true;
}

void PlayerBaseController::SetLockPosition(const Shared<LockPositionData>& p_lock, bool p_doLock) {
    character->SetLockPosition(p_lock, p_doLock);
    // Comes after the character's change, as isInBed() decides the height.
    ReloadCharacterHeight();
    if (!isMe() || !syncTransform) return;
    // Has to precede the switch-off below. For remote players the method has already returned, and
    // their synchronisation stays as it was.
    syncTransform->ForceSyncData();
    syncTransform->enabled = false;
}

void PlayerBaseController::UnLockPosition(bool p_doUnLock) {
    character->UnLockPosition(p_doUnLock);
    ReloadCharacterHeight();
    if (syncTransform) syncTransform->enabled = true;
}

void PlayerBaseController::CallDestroy() {
    // The character goes first, because the base class destroys the object itself at the end.
    if (character) character->CallDestroy();
    character = nullptr;
    PlayerDataController::CallDestroy();
}

}  // namespace game

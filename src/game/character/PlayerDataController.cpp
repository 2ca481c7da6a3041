/*
 * Ties a user's data to the scene object, its synchronised transform and its overhead display.
 * Data and display may arrive in either order: SetUserData and AddUIHandler both end in
 * ReloadName, which does nothing until both are there. Subclasses override the hooks for layer,
 * height and name, so that these calls also reach the avatar.
 */
#include "game/character/PlayerDataController.h"

#include "engine/object/Register.h"
#include "engine/physics/Collider.h"
#include "engine/resources/Templates.h"
#include "engine/text/Markup.h"
#include "game/core/DbLog.h"
#include "game/core/LayerHelper.h"
#include "game/data/BuddyManager.h"
#include "game/world/objects/WorldObjectPlayer.h"

namespace game {

REGISTER(PlayerDataController)

void PlayerDataController::SetUserData(const Shared<UserData>& p_user) {
    userData = p_user;
    // An id that the object already has is kept, while GenerateObjectPlayer overwrites it.
    if (const auto placed = object().Get<WorldObjectPlayer>(); placed && placed->nId.empty()) placed->nId = userData->username;
    // This call and the next may ask isMe(), which reads the userData set above.
    AutoUpdatePlayerLayer();
    ReloadName();
}

WorldObjectPlayer& PlayerDataController::GenerateObjectPlayer() {
    WorldObjectPlayer& placed = object().GetOrAdd<WorldObjectPlayer>();
    placed.nId = userData->username;
    return placed;
}

void PlayerDataController::SetTag(const std::string& p_tag) {
    object().tag = p_tag;
    for (const Ref<Collider>& collider : object().GetAllInChildren<Collider>()) collider->object().tag = p_tag;
}

void PlayerDataController::FollowSyncTransform(bool p_follow) {
    syncTransform->EventReceiveSyncTarget = nullptr;
    if (p_follow) syncTransform->EventReceiveSyncTarget = Call<&PlayerDataController::EventReceiveSyncTarget>(this);
}

void PlayerDataController::Rename(SFSSyncData& p_sync, std::string_view p_id) {
    if (p_sync.id == p_id) return;
    p_sync.RemoveEvents();
    // The id changes between the two calls, so that events are removed under the old id and added
    // under the new one.
    p_sync.id = p_id;
    p_sync.AddEvents();
}

Ref<CharacterUIHandler> PlayerDataController::AddUIHandler(const std::string& p_path) {
    return LoadUIHandler(p_path.empty() ? CharacterUIHandler::DEFAULT_TEMPLATE : p_path, "CharacterUIHandler");
}

Ref<CharacterUIHandler> PlayerDataController::LoadUIHandler(const std::string& p_path, const char* p_class) {
    // The first display stays, whatever path a later call names.
    if (uiHandler) return uiHandler;
    const Ref<SceneObject> found = Templates::Find(p_path);
    if (!found) DbLog::LogWarning(Text("Can't load ", p_class, " from resources: ", p_path));
    // After a failed search this returns null, as there is no display yet.
    return AddUIHandler(found);
}

Ref<CharacterUIHandler> PlayerDataController::AddUIHandler(const Ref<SceneObject>& p_template) {
    if (uiHandler || !p_template) return uiHandler;
    SceneObject& added = p_template->Instantiate(object());
    added.SetLocalPlace({}, {}, Vector3::ONE);
    if (isMe()) added.SetLayer(LayerHelper::LAYER_MAIN_PLAYER, SceneObject::Below::ALL);  // hidden with the avatar, as in photos
    uiHandler = added.Get<CharacterUIHandler>();
    // The check at the top lets a display be added just once, so repeated calls do not pile up
    // listeners.
    if (hidesBlockedName) listeners.Add(BuddyManager::BLOCK_USER, Call<&PlayerDataController::ReloadName>(this));
    // A height or name set before the display existed was dropped, so both are fetched now.
    ReloadCharacterHeight();
    ReloadName();
    return uiHandler;
}

void PlayerDataController::ReloadName() {
    if (!userData || !uiHandler) return;
    ShowName(!isMe());
    SetName(userData->name);
}

void PlayerDataController::ShowName(bool p_show) {
    // A block outweighs p_show, even for callers that pass true.
    const bool isHidden = hidesBlockedName && userData && BuddyManager::IsBlocked(userData->username);
    if (uiHandler) uiHandler->ShowName(p_show && !isHidden);
}

void PlayerDataController::SetName(const std::string& p_name) {
    if (uiHandler) uiHandler->SetName(WithoutMarks(p_name));
}

void PlayerDataController::CallDestroy() {
    if (uiHandler) uiHandler->CallDestroy();
    if (syncTransform) syncTransform->CallDestroy();
    uiHandler = nullptr;
    syncTransform = nullptr;
    userData = nullptr;
    object().Destroy();
}

}  // namespace game

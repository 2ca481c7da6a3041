#include "game/world/realm/RealmLoader.h"

#include <utility>

#include "engine/object/Register.h"
#include "game/core/DbLog.h"
#include "game/data/WorldRoomManager.h"
#include "game/net/SFSErrorCode.h"
#include "game/net/SFSEventId.h"
#include "game/net/SFSExtensions.h"
#include "game/net/SFSManager.h"
#include "game/ui/CloudCoverLoader.h"
#include "game/world/realm/WorldController.h"
#include "game/world/realm/WorldHandlerRoom.h"
#include "game/world/realm/WorldRoomInfo.h"

namespace game {

REGISTER(RealmLoader)

void RealmLoader::ShowLoader() { loader = &CloudCoverLoader::ShowClosed(); }

void RealmLoader::CompleteLoader() {
    loader->DestroyWhenDoneAnimation();
    loader->OpenCloudAnimation();
}

// The content of the room: part of the scene, or instantiated from a template.
Ref<WorldRoomInfo> RealmLoader::TakeContent(Ref<WorldRoomInfo>& p_ofScene) {
    const WorldRoomVO& room = *WorldRoomManager::currentRoom;
    DbLog::Log(Text("Load world: ", room.id, " / sfsRoom: ", room.sfsRoomName));
    if (room.isScene) return std::exchange(p_ofScene, nullptr);
    const Ref<SceneObject> content = room.LoadWorldPrefab();
    return content ? content->Instantiate().Get<WorldRoomInfo>() : nullptr;
}

// ---- Joining the server room

void RealmLoader::JoinRoom() {
    listeners.Add(SFSEventId::ROOM_JOIN_OK, Call<&RealmLoader::OnJoinRoomOk>(this));
    listeners.Add(SFSEventId::ROOM_JOIN_ERROR, Call<&RealmLoader::OnJoinRoomError>(this));
    listeners.Add(SFSEventId::CONNECTION_LOST, Call<&RealmLoader::CompleteLoader>(this));  // the clouds would hide the message
    SFSManager::JoinRoom(WorldRoomManager::currentRoom->sfsRoomName);
}

// The answer may still be about the previous room.
void RealmLoader::OnJoinRoomOk(const ServerEvent& p_event) {
    if (SFSExtensions::GetRoomName(p_event) != WorldRoomManager::currentRoom->sfsRoomName) return;
    isJoinedRoom = true;
    OnJoined();
}

// A refusal, too, may be late: that of a game which the player has left while joining it.
void RealmLoader::OnJoinRoomError(const ServerEvent& p_event) {
    const std::string& wanted = WorldRoomManager::currentRoom->sfsRoomName;
    const std::string error = SFSExtensions::GetErrorMessage(p_event);
    if (SFSExtensions::GetParam(p_event, "roomName", wanted) != wanted) return;
    DbLog::LogWarning(Text("<color=red>", logName(), " loader join room error: ", error, "</color>"));
    GiveUp(error);
}

// A realm may have been closed while its visitor was in a minigame or the atlas, or on the way.
void RealmLoader::GiveUp(const std::string& p_error) {
    listeners.Clear();
    const bool isClosed = p_error == SFSErrorCode::NO_PERMISSION && WorldRoomManager::currentRoom->worldDAO;
    if (isClosed && WorldRoomManager::previousRoom) return WorldController::instance->handlerRoom->LeaveClosedRoom();
    WorldController::LeaveWorld(p_error.empty() ? std::string(SFSErrorCode::NO_PERMISSION) : p_error);
}

}  // namespace game

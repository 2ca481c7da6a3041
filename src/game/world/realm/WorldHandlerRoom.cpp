#include "game/world/realm/WorldHandlerRoom.h"

#include <algorithm>

#include "engine/object/Register.h"
#include "engine/text/Markup.h"
#include "game/core/GameConfig.h"
#include "game/core/SceneLoader.h"
#include "game/core/WorldEventId.h"
#include "game/data/BuddyManager.h"
#include "game/data/WorldRoomManager.h"
#include "game/net/SFSCommand.h"
#include "game/net/SFSEventId.h"
#include "game/net/SFSExtensions.h"
#include "game/net/SFSManager.h"
#include "game/net/SFSVariable.h"
#include "game/progression/notifications/NotificationDialogManager.h"
#include "game/terrain/VoxelTerrainControl.h"
#include "game/world/objects/actions/WorldTriggerData.h"
#include "game/world/player/WorldHandlerPlayer.h"
#include "game/world/realm/WorldController.h"

namespace game {

REGISTER(WorldHandlerRoom)

// Listens from the start, since another player may reset or close the realm, or change who may build there, while it is loading.
void WorldHandlerRoom::Init(WorldController& p_controller) {
    WorldHandlerBase::Init(p_controller);
    Listen(SFSEventId::RECEIVE_FORCE_EXIT_ROOM, Call<&WorldHandlerRoom::EventForceExitRoom>(this));
    Listen(AnswerTo(SFSCommand::WORLD_RESET_WORLD), Call<&WorldHandlerRoom::EventResetWorld>(this));
    Listen(AnswerTo(SFSCommand::WORLD_UPDATE_SETTING), Call<&WorldHandlerRoom::EventUpdateSetting>(this));
    Listen(AnswerTo(SFSCommand::PLAYER_JOIN_PLAYER_WORLD), Call<&WorldHandlerRoom::EventUpdateSetting>(this));
    Listen(BuddyManager::ADD_BUDDY, Call<&WorldHandlerRoom::EventChangeBuddy>(this));
    Listen(BuddyManager::REMOVE_BUDDY, Call<&WorldHandlerRoom::EventChangeBuddy>(this));
}

void WorldHandlerRoom::AddEvents() {
    Listen(SFSEventId::ROOM_VARIABLES_UPDATE, Call<&WorldHandlerRoom::EventRoomVariablesUpdate>(this));
    Listen(WorldEventId::TRIGGER_SWITCH_ROOM, Call<&WorldHandlerRoom::EventTriggerSwitchRoom>(this));
    Listen(WorldEventId::TRIGGER_PLAYER_REALM, Call<&WorldHandlerRoom::EventTriggerPlayerRealm>(this));
}

void WorldHandlerRoom::OnWorldReady() {
    WorldHandlerBase::OnWorldReady();
    roomInfo->OnWorldReady();
}

void WorldHandlerRoom::LoadRoom(WorldRoomInfo& p_info) {
    roomInfo = &p_info;
    roomInfo->Init(*worldController);
}

void WorldHandlerRoom::SwitchSubRoom(const Shared<WorldSubRoomInfo>& p_room) {
    if (!p_room || p_room == currentSubRoom()) return;
    roomInfo->SwitchSubRoom(p_room);
    if (isReady()) worldController->handlerPlayer->SwitchSubRoom(p_room);
    EventManager::DispatchEvent(WorldEventId::SWITCH_SUB_ROOM, p_room);
}

// ---- To other realms

void WorldHandlerRoom::SwitchWorldRoom(const Shared<WorldRoomVO>& p_room) {
    if (!p_room || SceneLoader::isLoadingScene()) return;  // the scene that is being loaded belongs to the room chosen before
    worldController->PrepareSwitchWorldRoom();
    SaveTerrain();
    WorldRoomManager::SetNextRoom(p_room);
    WorldRoomManager::LoadNextRoom();
}

void WorldHandlerRoom::SwitchPlayerRealm(const Shared<WorldDAO>& p_realm) {
    if (!p_realm) return;
    const Shared<WorldRoomVO> room = WorldRoomManager::GetPlayerRealmRoom();
    room->SetWorldDAO(p_realm);
    SwitchWorldRoom(room);
}

// Returns to the previous room, but not to a player's realm: all of them share one room record, which would lead back into this realm.
void WorldHandlerRoom::LeaveClosedRoom() {
    const Shared<WorldRoomVO> previous = WorldRoomManager::previousRoom;
    const bool isElsewhere = previous && previous != WorldRoomManager::currentRoom;
    const Shared<WorldDAO> realm = WorldRoomManager::currentRoom->worldDAO;
    SwitchWorldRoom(isElsewhere ? previous : WorldRoomManager::GetRoom(GameConfig::DEFAULT_ROOM));
    if (!realm) return;  // the message is shown on arrival
    NotificationDialogManager::ShowMessage("REALM CLOSED", Text(WithoutMarks(realm->FullName()), " isn't open to visitors at the moment."), "OK");
}

void WorldHandlerRoom::EventForceExitRoom(const Shared<ServerRoom>& p_room) {
    if (p_room->name == WorldRoomManager::currentRoom->sfsRoomName) LeaveClosedRoom();
}

void WorldHandlerRoom::EventTriggerSwitchRoom(const WorldSwitchRoomData& p_destination) {
    if (p_destination.isSubRoom) SwitchSubRoom(p_destination.subRoom);
    else SwitchWorldRoom(p_destination.worldRoom);
}

// Enters the realm anew after another player has reset it. The player who resets it leaves by themselves.
void WorldHandlerRoom::EventResetWorld(const Table& p_reset, const std::string&) {
    const Shared<WorldRoomVO> room = WorldRoomManager::currentRoom;
    if (p_reset.Get(Key::STATUS, 0) == SFSStatus::IS_FROM_ANOTHER && p_reset.Get<std::string>(Key::USER_WORLD_ID) == room->worldId())
        SwitchWorldRoom(room);
}

// ---- What the player may do in somebody's realm changes with its settings, and when a friendship begins or ends.

void WorldHandlerRoom::EventUpdateSetting(const Table& p_realm, const std::string&) {
    const Shared<WorldDAO> realm = WorldDAO::Load(p_realm);
    if (realm && realm->id == WorldRoomManager::currentRoom->worldId()) SetWorldDAO(realm);
}

void WorldHandlerRoom::EventChangeBuddy() { SetWorldDAO(WorldRoomManager::currentRoom->worldDAO); }

void WorldHandlerRoom::SetWorldDAO(const Shared<WorldDAO>& p_realm) {
    if (!p_realm) return;
    WorldRoomManager::currentRoom->SetWorldDAO(p_realm);
    worldController->PublishPermissions();
}

// ---- Idle users

void WorldHandlerRoom::CheckInitIdleUsers() const { CheckReloadIdleUsers(SFSManager::currentRoom()); }

void WorldHandlerRoom::EventRoomVariablesUpdate(const Shared<ServerRoom>& p_room, const std::vector<std::string>& p_changed) const {
    if (Contains(p_changed, SFSVariable::IDLE_USERS)) CheckReloadIdleUsers(p_room);
}

void WorldHandlerRoom::CheckReloadIdleUsers(const Shared<ServerRoom>& p_room) const {
    if (p_room) worldController->handlerPlayer->CheckReloadIdleUsers(*p_room, SFSExtensions::GetIdleUsers(*p_room).value_or(SFSExtensions::Names()));
}

// ---- Teardown

void WorldHandlerRoom::SaveTerrain() const {
    if (roomInfo && roomInfo->voxelTerrain) roomInfo->voxelTerrain->SaveAllData();
}

void WorldHandlerRoom::CallDestroy() {
    SaveTerrain();
    if (roomInfo) roomInfo->CallDestroy();
    roomInfo = nullptr;
    WorldHandlerBase::CallDestroy();
}

}  // namespace game

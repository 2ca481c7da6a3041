/*
 * Passes the server's user events on to the game and sends the player's own data and requests to
 * the server. InitSFSEvents registers the four listeners; entering, leaving and variable changes
 * are then dispatched again as SFSEventId events, and proximity updates are broken down into the
 * same enter and exit events. The request methods build a Table and give it to SendExtension, and
 * many return without sending when a required id is empty. Avatar changes and blocking also go
 * through the buddy handler.
 */
#include "game/net/handlers/SFSHandlerUser.h"

#include "game/avatar/AvatarData.h"
#include "game/data/PlayerManager.h"
#include "game/data/ShipData.h"
#include "game/net/SFSCommand.h"
#include "game/net/SFSEventId.h"
#include "game/net/SFSExtensions.h"
#include "game/net/SFSManager.h"
#include "game/net/SFSVariable.h"
#include "game/net/handlers/SFSHandlerBuddy.h"
#include "game/net/handlers/SFSHandlerExtension.h"
#include "game/net/handlers/SFSHandlerRoom.h"

namespace game {

void SFSHandlerUser::InitSFSEvents() {
    sfs().AddEventListener(ServerEventType::USER_ENTER_ROOM, Call<&SFSHandlerUser::OnUserEnterRoom>(this));
    sfs().AddEventListener(ServerEventType::USER_EXIT_ROOM, Call<&SFSHandlerUser::OnUserExitRoom>(this));
    sfs().AddEventListener(ServerEventType::PROXIMITY_LIST_UPDATE, Call<&SFSHandlerUser::OnProximityListUpdate>(this));
    sfs().AddEventListener(ServerEventType::USER_VARIABLES_UPDATE, Call<&SFSHandlerUser::OnUserVariablesUpdate>(this));
}

// ---- Users in the room

void SFSHandlerUser::OnUserEnterRoom(ServerEvent& p_event) {
    // The event must carry a user, as the pointer is used without a check. isExistUser tells users
    // who were in the room before the player from those who have just come in.
    const Shared<ServerUser> user = SFSExtensions::GetUser(p_event);
    const bool isExistUser = SFSExtensions::GetIsExistUser(p_event);
    Log(Text("<color=green>User '", user->name, isExistUser ? "' in room '" : "' entered room '", SFSExtensions::GetRoomName(p_event), "'</color>"));
    EventManager::DispatchEvent(SFSEventId::USER_ENTER_ROOM, user, SFSExtensions::GetRoom(p_event), isExistUser);
    // Variables that the user already has are announced as if they had all changed, so listeners
    // get the starting state the same way as later changes. This comes after USER_ENTER_ROOM so
    // that they have heard of the user first. Here the player's own variables are included.
    if (user->variables.size() > 0)
        EventManager::DispatchEvent(SFSEventId::USER_VARIABLES_UPDATE, user, SFSExtensions::GetVariableNames(user->variables));
}

void SFSHandlerUser::OnUserExitRoom(ServerEvent& p_event) {
    const Shared<ServerUser> user = SFSExtensions::GetUser(p_event);
    const std::string room = SFSExtensions::GetRoomName(p_event);
    Log(Text("<color=yellow>User '", user->name, "' leaved room '", room, "'</color>"));
    // The player's own exit counts as forced unless handlerRoom is in the middle of leaving, so
    // isLeavingRoom must still be set when this event arrives. The forced exit is announced before
    // the ordinary one, which follows in either case.
    if (user->isItMe && !sfserver.handlerRoom->isLeavingRoom) {
        LogWarning("Server forces leave room: " + room);
        EventManager::DispatchEvent(SFSEventId::RECEIVE_FORCE_EXIT_ROOM, SFSExtensions::GetRoom(p_event));
    }
    EventManager::DispatchEvent(SFSEventId::USER_EXIT_ROOM, user, SFSExtensions::GetRoom(p_event));
}

// Listeners first get the update as a whole, then one enter or exit event for each user. With two
// users added and one removed, that makes one list event, two enters and one exit.
void SFSHandlerUser::OnProximityListUpdate(ServerEvent& p_event) {
    const auto added = SFSExtensions::GetAddedUsers(p_event), removed = SFSExtensions::GetRemovedUsers(p_event);
    Log(Text("<color=green>New users enter: ", added.size(), " / Removed users: ", removed.size(), "</color>"));
    EventManager::DispatchEvent(SFSEventId::PROXIMITY_LIST_UPDATE, p_event);
    for (const auto& user : added) {
        // The same event is reused with its user replaced, so that OnUserEnterRoom and
        // OnUserExitRoom can read it like an event of their own. Both lists were fetched before
        // this, and the event afterwards holds the last user handled.
        p_event.params["user"] = user;
        OnUserEnterRoom(p_event);
    }
    for (const auto& user : removed) {
        p_event.params["user"] = user;
        OnUserExitRoom(p_event);
    }
}

void SFSHandlerUser::OnUserVariablesUpdate(ServerEvent& p_event) {
    const Shared<ServerUser> user = SFSExtensions::GetUser(p_event);
    // Changes to the player's own variables are not passed on, so code that sets them cannot wait
    // for this event.
    if (!user->isItMe) EventManager::DispatchEvent(SFSEventId::USER_VARIABLES_UPDATE, user, SFSExtensions::GetChangedVariables(p_event));
}

// ---- The player's variables

void SFSHandlerUser::UpdateUserSubRoom(const std::string& p_subRoom) { UpdateUserVariable(SFSVariable::SUB_ROOM, p_subRoom); }

// Needs the player's data to be loaded, as playerData() is used without a check.
void SFSHandlerUser::SendDefaultUserInfo() { UpdateUserVariables(PlayerManager::playerData()->DefaultInfoToUserVariables()); }

// Resets the state of the last activity in a single update: IS_READY stays as an explicit false,
// while the others are set to null.
void SFSHandlerUser::CleanVariables() {
    Table variables;
    variables[SFSVariable::IS_READY] = false;
    for (const std::string_view name : {SFSVariable::USER_MACHINES, SFSVariable::USING_MACHINE, SFSVariable::LOCK_DATA, SFSVariable::HOLD_DATA,
                                        SFSVariable::SOCIAL_GAME, SFSVariable::SOCIAL_GAME_HOST, SFSVariable::SNOWBALL_COUNT, SFSVariable::INVITED})
        variables[name] = nullptr;
    UpdateUserVariables(variables);
}

// ---- Requests

void SFSHandlerUser::SendAbout(std::string_view p_command, const char* p_key, const std::string& p_id) {
    if (!p_id.empty()) SendExtension(p_command, {{p_key, p_id}});
}

void SFSHandlerUser::SendExtPlayerGetData() { sfserver.handlerExtension->SendExtension(SFSCommand::PLAYER_GET_DATA); }
void SFSHandlerUser::SendExtPlayerGetBuddies() { sfserver.handlerExtension->SendExtension(SFSCommand::BUDDY_GET_BUDDY); }

// Without an argument the player's current avatar is sent; if there is none either, nothing
// happens. The server's extension gets the complete avatar, friends a reduced one.
void SFSHandlerUser::SendExtPlayerUpdateAvatar(Shared<AvatarData> p_avatar) {
    if (!p_avatar) p_avatar = PlayerManager::avatarData();
    if (!p_avatar) return;
    SendExtension(SFSCommand::PLAYER_UPDATE_AVATAR, p_avatar->ToSFSObject());
    AvatarData worn = *p_avatar;  // friends do not see the rest, which could exceed the limit of buddy variables
    // The clearing is done on the copy, after the complete avatar has gone to the server.
    worn.dyes.clear();
    worn.displaced.clear();
    sfserver.handlerBuddy->SetAvatar(worn.SaveString());
}
// Falls back to the player's current ship in the same way, and sends nothing if there is none.
void SFSHandlerUser::SendExtPlayerUpdateShip(Shared<ShipData> p_ship) {
    if (!p_ship) p_ship = PlayerManager::shipData();
    if (p_ship) SendExtension(SFSCommand::PLAYER_UPDATE_SHIP, p_ship->ToSFSObject());
}
void SFSHandlerUser::SendExtPlayerUpdatePet(const std::string& p_playerPetId, const std::vector<std::string>& p_itemIds) {
    if (p_playerPetId.empty()) return;
    Table pet{{Key::UNIQUE_ID, p_playerPetId}};
    // With no items the key is left out altogether, so the request does not carry an empty list.
    if (!p_itemIds.empty()) pet[Key::ITEM_ID] = Value::List(p_itemIds.begin(), p_itemIds.end());
    SendExtension(SFSCommand::PLAYER_UPDATE_PET, pet);
}

void SFSHandlerUser::SendExtPlayerChangeAvatarName(const std::string& p_name) {
    SendAbout(SFSCommand::PLAYER_UPDATE_AVATAR_CHANGE_NAME, Key::NAME, p_name);
}
void SFSHandlerUser::SendExtGetPlayerWorld(const std::string& p_userName) { SendAbout(SFSCommand::PLAYER_GET_PLAYER_WORLD, Key::ID, p_userName); }

void SFSHandlerUser::SendExtRemoveMachine(const std::string& p_id) { SendAbout(SFSCommand::PROCESS_REMOVE_MACHINE, Key::ID, p_id); }
void SFSHandlerUser::SendExtUnSpawnMachine(const std::string& p_id) { SendAbout(SFSCommand::PROCESS_UNSPAWN_MACHINE, Key::ID, p_id); }

void SFSHandlerUser::SendExtUpdateAndSpawnMachine(const std::string& p_id, const std::string& p_machineData, const Value::Bytes& p_icon,
                                                  Vector3 p_position, Quaternion p_rotation) {
    if (p_id.empty()) return;
    Table machine{{Key::ID, p_id}};
    if (!p_machineData.empty()) machine[Key::MACHINE_DATA] = p_machineData;
    // An icon goes along only with machine data; an icon without data is dropped. With neither,
    // the request still carries the id, the action and the place.
    if (!p_machineData.empty() && !p_icon.empty()) machine[Key::ICON] = p_icon;
    machine[Key::ACTION] = 1;
    SFSExtensions::PutVector3(machine, "", p_position);
    SFSExtensions::PutQuaternion(machine, Key::ROTATION, p_rotation);
    SendExtension(SFSCommand::PROCESS_UPDATE_SPAWN_MACHINE, machine);
}

// Locking needs the id of what the player is locked to. Unlocking may do without it, and then the
// request holds just the trigger set to false.
void SFSHandlerUser::SendExtPlayerLockPosition(bool p_isLocked, const std::string& p_lockId) {
    if (p_isLocked && p_lockId.empty()) return;
    Table lock{{Key::TRIGGER, p_isLocked}};
    if (!p_lockId.empty()) lock[Key::LOCK_DATA] = Table{{Key::UNIQUE_ID, p_lockId}};
    SendExtension(SFSCommand::PROCESS_PLAYER_LOCK_POSITION, lock);
}

// Follows the same rule as the lock: holding needs an item, letting go does not.
void SFSHandlerUser::SendExtPlayerHoldItem(bool p_isHeld, const Table& p_item) {
    if (p_isHeld && p_item.size() == 0) return;
    Table hold{{Key::TRIGGER, p_isHeld}};
    if (p_item.size() > 0) hold[Key::HOLD_DATA] = p_item;
    SendExtension(SFSCommand::PROCESS_PLAYER_HOLD_ITEM, hold);
}

void SFSHandlerUser::SendExtPetChangeName(const std::string& p_petId, const std::string& p_name) {
    SendExtension(SFSCommand::PET_CHANGE_NAME, {{Key::UNIQUE_ID, p_petId}, {Key::NAME, p_name}});
}
// The action travels under ITEM_ID, the key that SendExtFeedPet uses for the food; the command
// tells the two apart.
void SFSHandlerUser::SendExtDoPetAction(const std::string& p_petId, const std::string& p_actionId) {
    SendExtension(SFSCommand::PET_DO_ACTION, {{Key::UNIQUE_ID, p_petId}, {Key::ITEM_ID, p_actionId}});
}
void SFSHandlerUser::SendExtFeedPet(const std::string& p_petId, const std::string& p_foodId) {
    SendExtension(SFSCommand::PET_FEEDING, {{Key::UNIQUE_ID, p_petId}, {Key::ITEM_ID, p_foodId}});
}
void SFSHandlerUser::SendExtOpenEgg(const std::string& p_eggId) { SendExtension(SFSCommand::PET_OPEN_EGG, {{Key::UNIQUE_ID, p_eggId}}); }
void SFSHandlerUser::SendExtCollectEgg(const std::string& p_userName, const std::string& p_eventId) {
    SendExtension(SFSCommand::PET_COLLECT_EGG, {{Key::OWNER, p_userName}, {Key::EVENT, p_eventId}});
}

// Areas and monsters share one command. TYPE says how DATA is to be read: as the id of an area or
// the unique id of a monster.
void SFSHandlerUser::SendExtCheckRandomLooting(const std::string& p_areaId) {
    SendExtension(SFSCommand::PROCESS_CHECK_LOOTING, {{Key::TYPE, "area"}, {Key::DATA, p_areaId}});
}
void SFSHandlerUser::SendExtCheckMonsterLooting(const std::string& p_uniqueId) {
    SendExtension(SFSCommand::PROCESS_CHECK_LOOTING, {{Key::TYPE, "monster"}, {Key::DATA, p_uniqueId}});
}
void SFSHandlerUser::SendExtDailyReward() { SendExtension(SFSCommand::PROCESS_DAILY_REWARD, {}); }

void SFSHandlerUser::SendExtTrackData(const std::string& p_dataId, double p_amount, const std::string& p_user) {
    Table data{{Key::ID, p_dataId}, {Key::AMOUNT, p_amount}};
    // The user is named only if one is given.
    if (!p_user.empty()) data[Key::USER] = p_user;
    SendExtension(SFSCommand::PROCESS_TRACK_DATA, data);
}

void SFSHandlerUser::SendExtPlayerInGame(const std::string& p_gameId, Vector3 p_position, Quaternion p_rotation) {
    if (p_gameId.empty()) return;
    const Shared<AvatarData>& avatar = PlayerManager::avatarData();
    // A player without a loaded avatar is still reported, with an empty table in its place.
    Table player{{Key::ID, SFSManager::userName()}, {Key::NAME, PlayerManager::name()}, {Key::AVATAR, avatar ? avatar->ToSFSObject() : Table()}};
    SFSExtensions::PutVector3(player, Key::POSITION, p_position);
    SFSExtensions::PutQuaternion(player, Key::ROTATION, p_rotation);
    player[Key::GAME] = p_gameId;
    // The description is nested under USER, so the request itself has a single key.
    SendExtension(SFSCommand::GAME_PLAYER_IN_GAME, {{Key::USER, player}});
}

// Reports that a player is out of the game in a room, by default the current one. An empty user
// name is left out of the request.
void SFSHandlerUser::SendExtPlayerOutGame(const std::string& p_userName, const std::string& p_roomName) {
    const Shared<ServerRoom> room = sfserver.handlerRoom->currentRoom();
    // A given room name is enough even when the player is in no room. This check also protects the
    // next line, which reads room->name only if no name was given.
    if (p_roomName.empty() && !room) return;
    Table player{{Key::ROOM, p_roomName.empty() ? room->name : p_roomName}};
    if (!p_userName.empty()) player[Key::USER] = p_userName;
    SendExtension(SFSCommand::GAME_PLAYER_OUT_GAME, player);
}

void SFSHandlerUser::BlockUser(const std::string& p_userName, bool p_isBlocked) { sfserver.handlerBuddy->BlockUser(p_userName, p_isBlocked); }

}  // namespace game

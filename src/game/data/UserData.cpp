#include "game/data/UserData.h"

#include <algorithm>

#include "engine/object/Guard.h"
#include "game/data/ShipData.h"
#include "game/net/SFSExtensions.h"
#include "game/net/SFSManager.h"
#include "game/net/SFSVariable.h"

namespace game {

void UserData::UpdateUser(const Shared<ServerUser>& p_user) {
    if (!p_user) return;
    sfsUser = p_user;
    isMet = true;
    id = p_user->id;
    username = p_user->name;
    if (name.empty()) name = username;
    isMe = p_user->isItMe;
}

void UserData::SetUser(const Shared<ServerUser>& p_user) {
    if (!p_user) return;
    const bool isElsewhere = sfsBuddy && p_user->variables.size() == 0;           // the user is in another room, so the buddy list has newer data
    if (isElsewhere && sfsBuddy->isOnline && sfsBuddy->id != p_user->id) return;  // an old invitation names them as of their last session
    UpdateUser(p_user);
    ReloadBuddyStatus();
    if (!isElsewhere) LoadDataFromSFS();
}

// ---- Variables

void UserData::LoadDataFromSFS() {
    LoadNameFromSFS();
    LoadLevelFromSFS();
    LoadUserTypeFromSFS();
    LoadAvatarFromSFS();
    LoadShipFromSFS();
    LoadIsReadyFromSFS();
}

const std::string& UserData::LoadNameFromSFS() {
    if (isMet) name = SFSExtensions::GetDisplayName(*sfsUser);
    return name;
}

int UserData::LoadLevelFromSFS() {
    if (isMet) level = SFSExtensions::GetLevel(*sfsUser);
    return level;
}

void UserData::LoadUserTypeFromSFS() {
    if (!isMet) return;
    const int type = SFSExtensions::GetUserType(*sfsUser);
    isInfluencer = type == USER_TYPE_INFLUENCER;
    isKnownModerator = type == USER_TYPE_MOD;
}

bool UserData::LoadAvatarFromSFS() {
    const bool isShown = isMet && sfsUser->variables.Find(SFSVariable::AVATAR).Is<Table>();
    if (isShown) LoadAvatar(sfsUser->variables.Get<Table>(SFSVariable::AVATAR));
    return isShown;
}

bool UserData::LoadShipFromSFS() {
    const bool isShown = isMet && sfsUser->variables.Find(SFSVariable::SHIP).Is<Table>();
    if (isShown) LoadShip(sfsUser->variables.Get<Table>(SFSVariable::SHIP));
    return isShown;
}

bool UserData::LoadIsReadyFromSFS() {
    if (isMet) isReady = SFSExtensions::GetIsReady(*sfsUser);
    return isMet && isReady;
}

// Reads a record. An invalid one is logged and ignored, so that the user still appears.
template <class Data, class Form> static void Read(Shared<Data>& p_data, const Form& p_form) {
    if (!p_data) p_data = std::make_shared<Data>();
    Guard("UserData", [&] { p_data->Load(p_form); });
}

void UserData::LoadAvatar(const Table& p_avatar) { Read(avatarData, p_avatar); }
void UserData::LoadShip(const Table& p_ship) { Read(shipData, p_ship); }

// ---- Buddy data

static bool IsInRoomWithMe(const UserData& p_user) {
    const Shared<ServerRoom> room = SFSManager::currentRoom();
    return room && Contains(room->users, p_user.sfsUser);
}

static void LoadVariables(UserData& p_user, const ServerBuddy& p_buddy) {
    if (!p_buddy.nickname.empty()) p_user.name = p_buddy.nickname;
    if (const Value& known = p_buddy.variables.Find(SFSVariable::BUDDY_LEVEL); known.Is<int>()) p_user.level = known.As<int>();
    const Value& avatar = p_buddy.variables.Find(SFSVariable::BUDDY_AVATAR);
    if (avatar.Is<std::string>()) Read(p_user.avatarData, avatar.As<std::string>());
}

// Updates the user from a buddy record. The record of a user who was met in a room is more complete, and is kept until they log in again with a new
// id. Once they are elsewhere, their name, level and avatar come from the buddy record.
void UserData::SetUser(const Shared<ServerBuddy>& p_buddy) {
    if (!p_buddy) return;
    sfsBuddy = p_buddy;
    if (!isMet || (p_buddy->isOnline && p_buddy->id != sfsUser->id)) LoadFromBuddy(*p_buddy);
    else if (!IsInRoomWithMe(*this)) LoadVariables(*this, *p_buddy);
    isBuddy = !p_buddy->isBlocked && !p_buddy->isTemporary;
    ReloadBuddyStatus();
}

void UserData::LoadFromBuddy(const ServerBuddy& p_buddy) {
    sfsUser = std::make_shared<ServerUser>();
    sfsUser->id = id = p_buddy.id;
    sfsUser->name = username = p_buddy.name;
    isMet = isMe = false;
    if (name.empty()) name = username;
    LoadVariables(*this, p_buddy);
}

void UserData::ClearBuddy() {
    sfsBuddy = nullptr;
    isBuddy = false;
}

void UserData::ReloadBuddyStatus() {
    if (!sfsBuddy) return;
    if (sfsBuddy->isBlocked) buddyStatus = UserBuddyStatus::BLOCKED;
    else if (sfsBuddy->isTemporary) buddyStatus = UserBuddyStatus::WAITING;
    else buddyStatus = sfsBuddy->isOnline ? UserBuddyStatus::ONLINE : UserBuddyStatus::OFFLINE;
}

void UserData::CallDestroy() {
    avatarData = nullptr;
    shipData = nullptr;
    sfsUser = nullptr;
    isMet = false;
    sfsBuddy = nullptr;
}

void UserSquad::SetLeader(const Shared<UserData>& p_user) {
    leader = p_user;
    isLeader = p_user && p_user->isMe;
    AddMember(p_user);
}

bool UserSquad::AddMember(const Shared<UserData>& p_user) {
    if (!p_user || Contains(members, p_user)) return false;
    members.push_back(p_user);
    return true;
}

}  // namespace game

#include "game/data/UserData.h"

#include <algorithm>

#include "game/data/ShipData.h"
#include "game/net/SFSExtensions.h"
#include "game/net/SFSVariable.h"

namespace game {

void UserData::UpdateUser(const Shared<ServerUser>& p_user) {
    if (!p_user) return;
    sfsUser = p_user;
    id = p_user->id;
    username = p_user->name;
    if (name.empty()) name = username;
    isMe = p_user->isItMe;
}

void UserData::SetUser(const Shared<ServerUser>& p_user) {
    if (!p_user) return;
    UpdateUser(p_user);
    ReloadBuddyStatus();
    LoadDataFromSFS(*p_user);
}

void UserData::LoadDataFromSFS(const ServerUser& p_user) {
    name = SFSExtensions::GetDisplayName(p_user);
    level = SFSExtensions::GetLevel(p_user);
    const int type = SFSExtensions::GetUserType(p_user);
    isInfluencer = type == USER_TYPE_INFLUENCER;
    isKnownModerator = type == USER_TYPE_MOD;
    if (const Value& avatar = p_user.variables.Find(SFSVariable::AVATAR); avatar.Is<Table>()) LoadAvatar(avatar.As<Table>());
    if (const Value& ship = p_user.variables.Find(SFSVariable::SHIP); ship.Is<Table>()) LoadShip(ship.As<Table>());
    isReady = SFSExtensions::GetIsReady(p_user);
}

void UserData::LoadAvatar(const Table& p_avatar) {
    if (!avatarData) avatarData = std::make_shared<AvatarData>();
    avatarData->Load(p_avatar);
}

void UserData::LoadShip(const Table& p_ship) {
    if (!shipData) shipData = std::make_shared<ShipData>();
    shipData->Load(p_ship);
}

// Whoever has been met on the server is known better from there.
void UserData::SetUser(const Shared<ServerBuddy>& p_buddy) {
    if (!p_buddy) return;
    sfsBuddy = p_buddy;
    if (!sfsUser) {
        id = p_buddy->id;
        username = p_buddy->name;
        name = p_buddy->nickname.empty() ? username : p_buddy->nickname;
        level = p_buddy->variables.Get(SFSVariable::BUDDY_LEVEL, level);
        isMe = false;
        if (const auto& avatar = p_buddy->variables.Get<std::string>(SFSVariable::BUDDY_AVATAR); !avatar.empty()) {
            if (!avatarData) avatarData = std::make_shared<AvatarData>();
            avatarData->Load(avatar);
        }
    }
    isBuddy = !p_buddy->isBlocked && !p_buddy->isTemporary;
    ReloadBuddyStatus();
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
    sfsBuddy = nullptr;
}

void UserSquad::SetLeader(const Shared<UserData>& p_user) {
    leader = p_user;
    isLeader = p_user && p_user->isMe;
    AddMember(p_user);
}

bool UserSquad::AddMember(const Shared<UserData>& p_user) {
    if (!p_user || std::find(members.begin(), members.end(), p_user) != members.end()) return false;
    members.push_back(p_user);
    return true;
}

}  // namespace game

#include "game/data/UserData.h"

#include <algorithm>

#include "engine/object/Guard.h"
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

// Whatever such a record holds, its owner is there all the same.
template <class Data, class Form> static void Read(Shared<Data>& p_data, const Form& p_form) {
    if (!p_data) p_data = std::make_shared<Data>();
    Guard("UserData", [&] { p_data->Load(p_form); });
}

void UserData::LoadAvatar(const Table& p_avatar) { Read(avatarData, p_avatar); }
void UserData::LoadShip(const Table& p_ship) { Read(shipData, p_ship); }

// Whoever has been met on the server is known better from there.
void UserData::SetUser(const Shared<ServerBuddy>& p_buddy) {
    if (!p_buddy) return;
    sfsBuddy = p_buddy;
    if (!sfsUser) {
        id = p_buddy->id;
        username = p_buddy->name;
        name = p_buddy->nickname.empty() ? username : p_buddy->nickname;
        isMe = false;
        if (const Value& known = p_buddy->variables.Find(SFSVariable::BUDDY_LEVEL); known.Is<int>()) level = known.As<int>();
        if (const Value& avatar = p_buddy->variables.Find(SFSVariable::BUDDY_AVATAR); avatar.Is<std::string>())
            Read(avatarData, avatar.As<std::string>());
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

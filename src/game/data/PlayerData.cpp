/*
 * Applies server replies and local changes to the player's record and tells the rest of the game
 * through PlayerManager's events. LoadPlayerData fills the record from one large reply, and the
 * Reload methods then handle single values: each stores the value first and raises the event
 * afterwards, so listeners that read the record see the new state. The realm methods keep
 * listWorlds in step with the server. The user variable methods at the end turn the record into
 * the entries that other players receive.
 */
#include "game/data/PlayerData.h"

#include <algorithm>

#include "game/core/DbLog.h"
#include "game/core/EventManager.h"
#include "game/data/MachineInventory.h"
#include "game/data/PlayerInventory.h"
#include "game/data/PlayerManager.h"
#include "game/data/ShipData.h"
#include "game/data/WorldRoomManager.h"
#include "game/net/SFSManager.h"
#include "game/net/SFSVariable.h"
#include "game/net/handlers/SFSHandlerBuddy.h"
#include "game/net/handlers/SFSHandlerUser.h"
#include "game/progression/ProgressionManager.h"
#include "game/progression/quests/QuestManager.h"

namespace game {

void PlayerData::LoadPlayerData(const Table& p_reply) {
    name = p_reply.Get<std::string>("name");
    const Table& data = p_reply.Get<Table>("gameData");
    coins = data.Get<int>(Key::COIN);
    exp = data.Get<double>(Key::EXP);
    level = data.Get<int>(Key::LEVEL);
    blockCounter = data.Get<std::int64_t>(Key::BLOCK);
    // Without this key the current count stays, as does isInfluencer below without its own key.
    loginCount = data.Get(Key::LOGIN, loginCount);
    if (data.Has(Key::USER_TYPE)) isInfluencer = data.Get<int>(Key::USER_TYPE) == USER_TYPE_INFLUENCER;
    // The level data come before the events at the end, because a listener may ask for
    // levelProgress(), which relies on ProgressionManager.
    if (p_reply.Has("levels")) ProgressionManager::LoadData(p_reply.Get<Table>("levels"));
    if (data.Has(Key::BOOST)) ProgressionManager::AddBoostExp(data.Get<Table>(Key::BOOST));
    MachineInventory::instance().Load(data.Get<Value::List>("machineInventory"));
    PlayerInventory::instance().Load(data.Get<Value::List>(Key::INVENTORY));
    if (data.Has("avatar")) {
        LoadAvatar(data.Get<Table>("avatar"));
        DbLog::Log("Load avatar: " + (avatarData->character ? avatarData->character->id : ""));
    }
    if (data.Has("ship")) {
        LoadShip(data.Get<Table>("ship"));
        DbLog::Log("Load ship: " + (shipData->ship ? shipData->ship->id : ""));
    }
    if (data.Has(Key::USER_WORLDS)) {
        // Clearing here keeps a repeated load from listing each realm twice, while a reply without
        // realms leaves the list as it is. AddWorld uses the name that was set at the top.
        listWorlds.clear();
        for (const Value& world : data.Get<Value::List>(Key::USER_WORLDS)) AddWorld(world.As<Table>());
        DbLog::Log(Text("Load worlds: ", listWorlds.size()));
    }
    if (data.Has(Key::TRACK)) trackData.Load(data.Get<Value::List>(Key::TRACK));
    // The fields above were set without events, so listeners hear of them here, once the whole
    // reply has been applied. ReloadCoin would raise nothing, as coins already holds the new
    // amount; for the same reason this event reports equal amounts before and after.
    ForceReloadCoin(coins);
    ReloadExp(exp);
    ReloadLevel(level);
    QuestManager::RecheckQuests();
    QuestManager::RecheckAllActiveQuests();  // the last session may have ended after a task was done, but before it was reported
}

double PlayerData::levelProgress() const { return ProgressionManager::GetLevelProgress(level, exp); }

void PlayerData::ReloadCoin(int p_coins) {
    // Negative amounts count as 0. With 30 coins, an amount of -5 gives 0 and raises the event
    // with 0 and 30; a second -5 changes nothing and raises none.
    if (const int coinsLeft = std::max(0, p_coins); coinsLeft != coins) ForceReloadCoin(coinsLeft);
}

void PlayerData::ForceReloadCoin(int p_coins) {
    const int before = std::exchange(coins, p_coins);
    EventManager::DispatchEvent(PlayerManager::EVENT_UPDATE_PLAYER_COIN, coins, before);
}

void PlayerData::ReloadExp(double p_exp) {
    exp = p_exp;
    EventManager::DispatchEvent(PlayerManager::EVENT_UPDATE_PLAYER_EXP, exp, level);
}

void PlayerData::ReloadLevel(int p_level) {
    level = p_level;
    EventManager::DispatchEvent(PlayerManager::EVENT_UPDATE_PLAYER_LEVEL, level, exp);
    // The progress within a level depends on both values, so displays of the experience must also
    // refresh when the level changes.
    EventManager::DispatchEvent(PlayerManager::EVENT_UPDATE_PLAYER_EXP, exp, level);
}

void PlayerData::ReloadHealth(float p_health) {
    health = p_health;
    EventManager::DispatchEvent(PlayerManager::EVENT_UPDATE_PLAYER_HEALTH, health);
}

// Changes the name of the avatar. The server does not send a player's own variables back, so the local record is updated here.
void PlayerData::UpdateAvatarName(const std::string& p_name) {
    name = p_name;
    // The empty error text marks success; PlayerManager::OnPlayerChangeAvatarName raises the same
    // event with a text after a refusal.
    EventManager::DispatchEvent(PlayerManager::EVENT_CHANGE_AVATAR_NAME, *this, "");
    SFSManager::handlerUser().UpdateUserVariables({NameToUserVariable()});
    if (sfsUser) sfsUser->variables[SFSVariable::NAME] = name;
    SFSManager::handlerBuddy().SetNickName(name);
}

void PlayerData::SetAvatarData(const Shared<AvatarData>& p_avatar) {
    UserData::SetAvatarData(p_avatar);
    EventManager::DispatchEvent(PlayerManager::EVENT_UPDATE_AVATAR, *this);
}

void PlayerData::SetShipData(const Shared<ShipData>& p_ship) {
    UserData::SetShipData(p_ship);
    EventManager::DispatchEvent(PlayerManager::EVENT_UPDATE_SHIP, *this);
}

// ---- Realms

void PlayerData::AddWorld(const Table& p_world) {
    const Shared<WorldDAO> world = WorldDAO::Load(p_world);
    if (!world) return;
    world->SetOwner(username, name);
    listWorlds.push_back(world);
}

bool PlayerData::RemoveWorld(const std::string& p_id) {
    return std::erase_if(listWorlds, [&](const auto& p_world) { return p_world->id == p_id; }) > 0;
}

bool PlayerData::ResetWorld(const std::string& p_id) {
    // Local files are deleted for a realm in listWorlds and for no other; an unknown id returns
    // false.
    const bool isOwn = std::ranges::any_of(listWorlds, [&](const auto& p_world) { return p_world->id == p_id; });
    if (isOwn) WorldRoomManager::RemoveFullWorldData(p_id);
    return isOwn;
}

// Adds the new realm. If the server has refused the request, the item that pays for the realm is returned, since it was removed with the request.
void PlayerData::OnCreateWorld(const Table& p_reply, const std::string& p_error) {
    if (p_error.empty()) AddWorld(p_reply);
    else PlayerInventory::instance().AddItem(p_reply.Get<std::string>(Key::ID), 1, true);
}

// ---- User variables

Table::Entry PlayerData::NameToUserVariable() const { return {SFSVariable::NAME, name}; }
Table::Entry PlayerData::LevelToUserVariable() const { return {SFSVariable::LEVEL, level}; }
Table::Entry PlayerData::UserTypeToUserVariable() const {
    // A moderator who is also an influencer is shown as a moderator. isModerator() needs sfsUser,
    // so it is false until a server user is attached.
    return {SFSVariable::USER_TYPE, isModerator() ? USER_TYPE_MOD : isInfluencer ? USER_TYPE_INFLUENCER : 0};
}

Table PlayerData::BasicInfoToUserVariables(Table p_variables) const {
    // The table is a copy, so the caller's own stays unchanged. A level or name that it already
    // holds is overwritten.
    for (const auto& [variable, value] : {LevelToUserVariable(), NameToUserVariable()}) p_variables[variable] = value;
    return p_variables;
}

Table PlayerData::DefaultInfoToUserVariables() const {
    Table variables = BasicInfoToUserVariables();
    // A missing avatar or ship is left out of the table instead of being sent as an empty value.
    if (avatarData) variables[SFSVariable::AVATAR] = avatarData->ToSFSObject();
    if (shipData) variables[SFSVariable::SHIP] = shipData->ToSFSObject();
    return variables;
}

}  // namespace game

// Routes each response of the server to the manager that owns its command.
#include <map>

#include "engine/object/Guard.h"
#include "game/data/BuddyManager.h"
#include "game/data/CraftingManager.h"
#include "game/data/PlayerManager.h"
#include "game/data/ShopManager.h"
#include "game/net/SFSCommand.h"
#include "game/net/SFServer.h"
#include "game/progression/LootManager.h"
#include "game/progression/ProgressionManager.h"

namespace game {

namespace {

struct Answer {
    SFServer& sfserver;
    ServerEvent& event;
    const Table& response;
    const std::string& error;
};

// For owners that know nothing of the network, and those whom a refusal does not concern.
template <auto Take> void Give(const Answer& p_answer) { Take(p_answer.response, p_answer.error); }
template <auto Take> void GiveSuccess(const Answer& p_answer) {
    if (p_answer.error.empty()) Take(p_answer.response);
}

// The owner handles a response before it is published on the event bus. Commands that are not listed have no owner.
const std::map<std::string_view, void (*)(const Answer&)> OWNERS{
    {SFSCommand::ACCOUNT_MULTIPLE_LOGIN,
     [](const Answer& p_answer) { p_answer.sfserver.handlerConnection.ThrowCustomDisconnect("disconnect_multiple_logins"); }},
    {SFSCommand::PLAYER_JOIN_PLAYER_WORLD, [](const Answer& p_answer) { p_answer.sfserver.handlerRoom.OnJoinPlayerWorldRoom(p_answer.error); }},
    {SFSCommand::GAME_CREATE_ROOM, [](const Answer& p_answer) { p_answer.sfserver.handlerRoom.OnGameCreateRoom(p_answer.error); }},
    {SFSCommand::GAME_FIND_ROOM, [](const Answer& p_answer) { p_answer.sfserver.handlerRoom.OnGameFindRoom(p_answer.response, p_answer.error); }},

    {SFSCommand::PLAYER_GET_DATA, &GiveSuccess<&PlayerManager::LoadPlayerData>},
    {SFSCommand::PLAYER_USE_COIN, &Give<&PlayerManager::OnGetPlayerUpdateCoin>},
    {SFSCommand::PLAYER_UPDATE_COIN, &Give<&PlayerManager::OnGetPlayerUpdateCoin>},
    {SFSCommand::PLAYER_UPDATE_EXP, &Give<&PlayerManager::OnGetPlayerUpdateExp>},
    {SFSCommand::PLAYER_RECEIVE_BOOSTXP, &Give<&ProgressionManager::OnPlayerReceiveBoostXP>},
    {SFSCommand::PLAYER_USE_BOOST_EXP, &Give<&ProgressionManager::OnPlayerReceiveBoostXP>},
    {SFSCommand::PLAYER_USE_PROMO, &Give<&PlayerManager::OnGetPlayerPromo>},
    {SFSCommand::PLAYER_GET_PLAYER_WORLD, &Give<&PlayerManager::OnGetPlayerWorld>},
    {SFSCommand::PLAYER_UPDATE_AVATAR_CHANGE_NAME, &Give<&PlayerManager::OnPlayerChangeAvatarName>},
    {SFSCommand::PROCESS_DAILY_REWARD, &Give<&LootManager::OnGetDailyReward>},
    {SFSCommand::PROCESS_TRACK_DATA, &Give<&PlayerManager::OnGetTrackData>},
    {SFSCommand::MOD_REWARD_ITEM, &Give<&PlayerManager::OnGetRewardItem>},
    {SFSCommand::WORLD_CREATE_WORLD, &Give<&PlayerManager::OnCreateWorld>},

    {SFSCommand::BUDDY_GET_BUDDY, &GiveSuccess<&BuddyManager::LoadBuddyData>},
    {SFSCommand::BUDDY_ADD_BUDDY, &GiveSuccess<&BuddyManager::OnAddBuddyResponse>},
    {SFSCommand::BUDDY_ACCEPT_BUDDY, &GiveSuccess<&BuddyManager::OnAcceptBuddyResponse>},
    {SFSCommand::BUDDY_REJECT_BUDDY, &GiveSuccess<&BuddyManager::OnRefuseBuddyResponse>},
    {SFSCommand::BUDDY_REMOVE_BUDDY, &GiveSuccess<&BuddyManager::OnRemoveBuddyResponse>},

    {SFSCommand::PLAYER_GET_SHOP_DATA, &Give<&ShopManager::OnLoadShopData>},
    {SFSCommand::PLAYER_PURCHASE_ITEM, &Give<&ShopManager::OnPurchaseItem>},
    {SFSCommand::PLAYER_GIFT_PURCHASE_ITEM, &Give<&ShopManager::OnPurchaseItem>},
    {SFSCommand::PLAYER_CRAFTING_ITEM, &Give<&CraftingManager::OnCraftItem>},
};

}  // namespace

// False when the answer was more than its owner could read.
bool SFSHandlerExtension::ParseExtensionResponse(ServerEvent& p_event, const std::string& p_command, const Table& p_response,
                                                 const std::string& p_error) {
    const auto owner = OWNERS.find(p_command);
    if (owner == OWNERS.end()) return true;
    bool isTaken = false;
    Guard(p_command, [&] {
        owner->second({sfserver, p_event, p_response, p_error});
        isTaken = true;
    });
    return isTaken;
}

}  // namespace game

// Routes each response of the server to the manager that owns its command.
#include <map>

#include "engine/object/Guard.h"
#include "game/core/LocalizationManager.h"
#include "game/data/BuddyManager.h"
#include "game/data/CraftingManager.h"
#include "game/data/PendingRewards.h"
#include "game/data/PlayerManager.h"
#include "game/data/ShopManager.h"
#include "game/net/SFSCommand.h"
#include "game/net/SFServer.h"
#include "game/net/handlers/SFSHandlerConnection.h"
#include "game/net/handlers/SFSHandlerExtension.h"
#include "game/net/handlers/SFSHandlerGameEvent.h"
#include "game/net/handlers/SFSHandlerRoom.h"
#include "game/pets/PetManager.h"
#include "game/progression/ProgressionManager.h"
#include "game/progression/loot/LootManager.h"
#include "game/progression/quests/QuestManager.h"
#include "game/ui/StatusBanner.h"

namespace game {

namespace {

// Bundles what a route may need, so that all entries of OWNERS share one function type. It holds
// only references to the arguments of ParseExtensionResponse and to the server, so a route must
// not keep it after returning. An empty error means success.
struct Answer {
    SFServer& sfserver;
    const Table& response;
    const std::string& error;
};

// Give passes a response to an owner that knows nothing of the network. GiveSuccess is for those whom a refusal does not concern.
template <auto Take> void Give(const Answer& p_answer) { Take(p_answer.response, p_answer.error); }
// Take is a template argument, so each use becomes a plain function whose address fits into
// OWNERS. Here Take has no parameter for an error: after a refusal the owner is not called at all,
// and the response still counts as taken because the route returns normally.
template <auto Take> void GiveSuccess(const Answer& p_answer) {
    if (p_answer.error.empty()) Take(p_answer.response);
}

// GiveTotals is for responses that set a total of coins or items. It includes the rewards that are still waiting to be shown.
template <auto Take> void GiveTotals(const Answer& p_answer) {
    // The waiting rewards must be credited before the owner sets the total, which already includes
    // them. Suppose 100 coins are displayed, 20 are waiting and the server reports 90 after a
    // purchase for 30: crediting first gives 120, then 90, whereas crediting afterwards would end
    // at 110. A refusal brings no total, so the rewards go on waiting, but the owner still
    // receives the error.
    if (p_answer.error.empty()) PendingRewards::CreditAll();
    Give<Take>(p_answer);
}

// For owners that are member functions of the server's game event handler and so need that object
// for the call. The outer parentheses are required, because a call binds more tightly than the
// operator that selects the member. Refusals are passed on as well.
template <auto Take> void GiveToEventHandler(const Answer& p_answer) {
    ((*p_answer.sfserver.handlerGameEvent).*Take)(p_answer.response, p_answer.error);
}

// The owner handles a response before it is published on the event bus. Commands that are not listed have no owner.
const std::map<std::string_view, void (*)(const Answer&)> OWNERS{
    {SFSCommand::ACCOUNT_MULTIPLE_LOGIN,
     [](const Answer& p_answer) { p_answer.sfserver.handlerConnection->ThrowCustomDisconnect("disconnect_multiple_logins"); }},
    {SFSCommand::PLAYER_JOIN_PLAYER_WORLD, [](const Answer& p_answer) { p_answer.sfserver.handlerRoom->OnJoinPlayerWorldRoom(p_answer.error); }},
    {SFSCommand::GAME_CREATE_ROOM, [](const Answer& p_answer) { p_answer.sfserver.handlerRoom->OnGameCreateRoom(p_answer.error); }},
    {SFSCommand::GAME_FIND_ROOM, [](const Answer& p_answer) { p_answer.sfserver.handlerRoom->OnGameFindRoom(p_answer.response, p_answer.error); }},

    {SFSCommand::PLAYER_GET_DATA, &GiveSuccess<&PlayerManager::LoadPlayerData>},
    {SFSCommand::PLAYER_USE_COIN, &GiveTotals<&PlayerManager::OnGetPlayerUpdateCoin>},
    {SFSCommand::PLAYER_UPDATE_COIN, &GiveTotals<&PlayerManager::OnGetPlayerUpdateCoin>},
    {SFSCommand::PLAYER_UPDATE_EXP, &Give<&PlayerManager::OnGetPlayerUpdateExp>},
    {SFSCommand::PLAYER_RECEIVE_BOOSTXP, &Give<&ProgressionManager::OnPlayerReceiveBoostXP>},
    {SFSCommand::PLAYER_USE_BOOST_EXP, &Give<&ProgressionManager::OnPlayerReceiveBoostXP>},
    {SFSCommand::PLAYER_USE_PROMO, &Give<&PlayerManager::OnGetPlayerPromo>},
    {SFSCommand::PLAYER_GET_PLAYER_WORLD, &Give<&PlayerManager::OnGetPlayerWorld>},
    {SFSCommand::PLAYER_UPDATE_AVATAR_CHANGE_NAME, &Give<&PlayerManager::OnPlayerChangeAvatarName>},
    {SFSCommand::PROCESS_TRACK_DATA, &Give<&PlayerManager::OnGetTrackData>},
    {SFSCommand::MOD_REWARD_ITEM, &GiveTotals<&PlayerManager::OnGetRewardItem>},
    {SFSCommand::WORLD_CREATE_WORLD, &Give<&PlayerManager::OnCreateWorld>},
    {SFSCommand::WORLD_RESET_WORLD, &GiveTotals<&PlayerManager::OnGetReturnedItems>},
    {SFSCommand::WORLD_REMOVE_WORLD, &GiveTotals<&PlayerManager::OnGetReturnedItems>},

    {SFSCommand::PROCESS_DAILY_REWARD, &Give<&LootManager::OnGetDailyReward>},
    {SFSCommand::PROCESS_REWARD_LOOTING, &Give<&LootManager::OnGetLootingItem>},
    {SFSCommand::PROCESS_QUEST_COMPLETE, &Give<&QuestManager::OnGetQuestComplete>},
    {SFSCommand::EVENT_GET_EVENTS, &GiveToEventHandler<&SFSHandlerGameEvent::OnReceiveGameEvents>},
    {SFSCommand::EVENT_TRIGGER_EVENT, &GiveToEventHandler<&SFSHandlerGameEvent::OnReceiveTriggerEvent>},
    {SFSCommand::EVENT_END_EVENT, &GiveToEventHandler<&SFSHandlerGameEvent::OnReceiveEndEvent>},

    {SFSCommand::BUDDY_GET_BUDDY, &GiveSuccess<&BuddyManager::LoadBuddyData>},
    {SFSCommand::BUDDY_ADD_BUDDY, &GiveSuccess<&BuddyManager::OnAddBuddyResponse>},
    {SFSCommand::BUDDY_ACCEPT_BUDDY, &GiveSuccess<&BuddyManager::OnAcceptBuddyResponse>},
    {SFSCommand::BUDDY_REJECT_BUDDY, &GiveSuccess<&BuddyManager::OnRefuseBuddyResponse>},
    {SFSCommand::BUDDY_REMOVE_BUDDY, &GiveSuccess<&BuddyManager::OnRemoveBuddyResponse>},

    {SFSCommand::PLAYER_GET_SHOP_DATA, &Give<&ShopManager::OnLoadShopData>},
    {SFSCommand::PLAYER_PURCHASE_ITEM, &GiveTotals<&ShopManager::OnPurchaseItem>},
    {SFSCommand::PLAYER_GIFT_PURCHASE_ITEM, &GiveTotals<&ShopManager::OnPurchaseItem>},
    {SFSCommand::PLAYER_CRAFTING_ITEM, &GiveTotals<&CraftingManager::OnCraftItem>},

    {SFSCommand::PET_FEEDING, &Give<&PetManager::OnFeedPetResponse>},
    {SFSCommand::PET_DO_ACTION, &Give<&PetManager::OnPetActionResponse>},
    {SFSCommand::PET_OPEN_EGG, &Give<&PetManager::OnOpenEggResponse>},
    {SFSCommand::PET_CHANGE_NAME, &Give<&PetManager::OnPetNameChangeResponse>},
    {SFSCommand::PET_COLLECT_EGG, &Give<&PetManager::OnCollectEggResponse>},
};

// The commands whose refusals are not shown here: the screen that has sent them tells the player, or nobody has asked for anything.
constexpr std::string_view TOLD_ELSEWHERE[] = {
    SFSCommand::USER_REGISTER,
    SFSCommand::PLAYER_LINK_ACCOUNT,
    SFSCommand::PLAYER_GET_DATA,
    SFSCommand::PLAYER_USE_PROMO,
    SFSCommand::PLAYER_UPDATE_AVATAR_CHANGE_NAME,
    SFSCommand::PLAYER_PURCHASE_ITEM,
    SFSCommand::PLAYER_GIFT_PURCHASE_ITEM,
    SFSCommand::PLAYER_CRAFTING_ITEM,
    SFSCommand::PLAYER_GET_PLAYER_WORLD,
    SFSCommand::PLAYER_JOIN_PLAYER_WORLD,
    SFSCommand::PROCESS_PLAYER_LOCK_POSITION,
    SFSCommand::PROCESS_UPDATE_SPAWN_MACHINE,
    SFSCommand::WORLD_CREATE_WORLD,
    SFSCommand::WORLD_LOAD_ALL,
    SFSCommand::WORLD_BLOCK_ADD,
    SFSCommand::WORLD_BLOCK_REMOVE,
    SFSCommand::WORLD_BLOCK_TRANFORM_UPDATE,
    SFSCommand::WORLD_BLOCK_DATA_UPDATE,
    SFSCommand::GAME_CREATE_ROOM,
    SFSCommand::GAME_FIND_ROOM,
    SFSCommand::GAME_SOCIAL_JOIN_GAME,
    SFSCommand::BUDDY_GET_BUDDY,
    SFSCommand::PET_CHANGE_NAME,
    SFSCommand::PET_COLLECT_EGG,
};
// Has the same effect as the list above: a refusal raises no banner. Neither list affects routing,
// so PROCESS_QUEST_COMPLETE, which is listed here, still brings its error to QuestManager. A
// command in neither list, such as PET_FEEDING, has its refusals displayed, and so has a new
// command until it is added to one of them.
constexpr std::string_view SENT_BY_ITSELF[] = {
    SFSCommand::PROCESS_CHECK_LOOTING,
    SFSCommand::PROCESS_TRACK_DATA,
    SFSCommand::PROCESS_QUEST_COMPLETE,
    SFSCommand::DATA_UPDATE_ROOM_VARIABLE,
    SFSCommand::GAME_INIT_GAME,
    SFSCommand::GAME_START_GAME,
    SFSCommand::GAME_COMPLETE_GAME,
    SFSCommand::GAME_REWARD_PLAY_TIME,
    SFSCommand::GAME_PLAYER_IN_GAME,
    SFSCommand::GAME_PLAYER_OUT_GAME,
    SFSCommand::GAME_KICK_PLAYER,
    SFSCommand::WORLD_UPDATE_TERRAIN_CHUNK,
    SFSCommand::TRACK_SESSION,
    SFSCommand::TRACK_ANALYTICS,
    SFSCommand::TRACK_CRASH,
    "leaveRoom",
    "privateMessage",
    "publicMessage",
    "setBuddyVariables",
    "setRoomVariables",
    "setUserVariables",
};

}  // namespace

// Returns false when the owner could not read the response.
bool SFSHandlerExtension::ParseExtensionResponse(ServerEvent&, const std::string& p_command, const Table& p_response, const std::string& p_error) {
    // This comes before the search for an owner, so the refusal of a command without one is
    // displayed too, and so is a refusal whose owner then fails.
    if (!p_error.empty() && !Contains(TOLD_ELSEWHERE, p_command) && !Contains(SENT_BY_ITSELF, p_command))
        StatusBanner::ShowNews(LocalizationManager::GetError(WithoutMarks(p_error)));
    const auto owner = OWNERS.find(p_command);
    // A command without an owner is no failure, so that false is left for owners that did not
    // finish.
    if (owner == OWNERS.end()) return true;
    // Becomes true only after the owner has returned. An exception skips that assignment, so the
    // value tells after Guard whether the owner got to its end.
    bool isTaken = false;
    Guard(p_command, [&] {
        // The braces build a temporary Answer that lives until the route has returned, which is
        // long enough for routes that finish their work within the call.
        owner->second({sfserver, p_response, p_error});
        isTaken = true;
    });
    // A refusal that the owner has handled also gives true: the result tells whether the response
    // was processed, not whether the server agreed.
    return isTaken;
}

}  // namespace game

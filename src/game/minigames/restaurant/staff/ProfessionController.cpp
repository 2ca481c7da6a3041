/*
 * Keeps the lists of staff and guests in step on the clients. The request methods only send an
 * action through syncGameAction; the lists change when the handlers mapped in SetActionSync
 * receive it. AddPlayerStaff is the exception and changes Staff directly. Each change of Staff
 * ends in Sync_SendListPlayerRoles, which lets the host store the list in the room. SetController
 * has to run before the first action arrives, because the handlers use both of its references.
 */
#include "game/minigames/restaurant/staff/ProfessionController.h"

#include <algorithm>

#include "engine/object/Register.h"
#include "game/minigames/restaurant/RestaurantGameController.h"

namespace game::restaurant {

REGISTER(ProfessionController)

static auto FindIn(auto& p_players, const std::string& p_userName) {
    // Returns the end of the list that was passed in when the name is absent, so callers must
    // compare with the end of that same list.
    return std::ranges::find_if(p_players, [&](const PlayerRoles& p_player) { return p_player.p_username == p_userName; });
}

void ProfessionController::SetController(const Ref<GameGatewayHandler>& p_gatewayHandler, RestaurantGameController& p_gameController) {
    gatewayHandler = p_gatewayHandler;
    gameController = &p_gameController;
}

void ProfessionController::SetActionSync(const Ref<RestaurantSyncGameAction>& p_syncGameAction) {
    using Channel = RestaurantSyncGameAction;
    syncGameAction = p_syncGameAction;
    syncGameAction->MapActionProcess(Channel::ACTION_CHANGEROLE, Call<&ProfessionController::SetChangeRolePosition>(this),
                                     ActionSender::NAMED_PLAYER);
    syncGameAction->MapActionProcess(Channel::ACTION_SETCUSTOMER, Call<&ProfessionController::SetToCustomer>(this), ActionSender::NAMED_PLAYER);
    // Mapped without NAMED_PLAYER, because the other clients send this action on behalf of the
    // player who has left.
    syncGameAction->MapActionProcess(Channel::ACTION_REMOVEDONEXIT, Call<&ProfessionController::RemovePlayerOnExit>(this));
}

// ---- Requests

void ProfessionController::SetCustomerPosition(const std::string& p_target) { syncGameAction->SendChangeRolePosition(p_target, CUSTOMER, ""); }
void ProfessionController::SetStaffRolePosition(const std::string& p_target, const std::string& p_position) {
    syncGameAction->SendChangeRolePosition(p_target, STAFF, p_position);
}
void ProfessionController::SetRemovedPlayerOnExit(const std::string& p_target) {
    // For a waiter this sends "Waiter", and for anyone not on the staff "Customer".
    syncGameAction->SendRemovedOnExit(isPlayerStaff(p_target) ? GetRoleName(p_target) : CUSTOMER, p_target);
}
void ProfessionController::AddPlayerStaff(const std::string& p_userName, const std::string& p_position) {
    if (!isPlayerStaff(p_userName) && IsPosition(p_position)) AddToStaff(MakeRoles(p_userName), p_position);
}

// ---- Handlers of the requests, on every client

PlayerRoles ProfessionController::MakeRoles(const std::string& p_userName) const {
    const auto player = gameController->GetPlayer(p_userName);
    // The id is 0 when the game controller does not know the player. The role starts as a guest's,
    // and AddToStaff overwrites it.
    return {.p_id = player ? player->userData->id : 0, .p_username = p_userName, .role = CUSTOMER};
}

void ProfessionController::SetToCustomer(GameActionDAO& p_action) {
    // Skips players who have left by the time the action arrives, and names already listed, so a
    // repeated action adds no second entry.
    if (gatewayHandler->FindPlayer(p_action.target) && FindIn(Customer, p_action.target) == Customer.end())
        Customer.push_back(MakeRoles(p_action.target));
}

void ProfessionController::SetChangeRolePosition(GameActionDAO& p_action) {
    const std::string &user = p_action.target, &position = p_action.name;
    // The first position counts: an action for somebody already on the staff is dropped, so a
    // waiter cannot become a cook this way.
    if (!gameController->GetPlayer(user) || isPlayerStaff(user) || !IsPosition(position)) return;
    AddToStaff(MakeRoles(user), position);
    std::erase_if(Customer, [&](const PlayerRoles& p_player) { return p_player.p_username == user; });
    gameController->OnPlayerSetRole(user, position);
    // Only the player concerned publishes the position, as a variable of their own user.
    if (gameController->IsMe(user)) gameController->PlayerUpdateUserVariable(RestaurantGameController::IS_STAFF, position);
}

void ProfessionController::AddToStaff(PlayerRoles p_player, const std::string& p_position) {
    p_player.role = STAFF;
    p_player.position = p_position;
    Staff.push_back(std::move(p_player));
    // Must follow the push_back, since the host stores the list as it stands at this moment.
    Sync_SendListPlayerRoles();
}

// Ignores players who are back: the other clients also send this action, which may arrive late.
void ProfessionController::RemovePlayerOnExit(GameActionDAO& p_action) {
    if (gatewayHandler->FindPlayer(p_action.target)) return;
    const auto isGone = [&](const PlayerRoles& p_player) { return p_player.p_username == p_action.target; };
    std::erase_if(Customer, isGone);
    // The departure of a guest leaves the room variable alone, since it holds staff only.
    if (std::erase_if(Staff, isGone) > 0) Sync_SendListPlayerRoles();
}

void ProfessionController::Sync_SendListPlayerRoles() {
    if (!gatewayHandler->isHost()) return;
    Value::List texts;
    // A waiter named ann with id 7 becomes "7|ann|Staff|Waiter". The whole list is sent each time,
    // also when it has become empty.
    for (const PlayerRoles& player : Staff) texts.push_back(Text(player.p_id, "|", player.p_username, "|", player.role, "|", player.position));
    gatewayHandler->UpdateRoomVariable(LIST_PLAYERROLE, texts);
}

// ---- Queries

bool ProfessionController::IsPosition(std::string_view p_position) const { return p_position == WAITER || p_position == gameController->kind().cook; }

int ProfessionController::CountStaffRole(std::string_view p_position) const {
    return static_cast<int>(std::ranges::count_if(Staff, [&](const PlayerRoles& p_player) { return p_player.position == p_position; }));
}

bool ProfessionController::HasPlaceFor(std::string_view p_position) const {
    // Any position but "Waiter" is measured against the kitchen limit. With TotalMaxWaiter at 2,
    // one waiter leaves a place and two leave none.
    return CountStaffRole(p_position) < (p_position == WAITER ? TotalMaxWaiter : TotalMaxKitchen);
}

std::string ProfessionController::GetRoleName(const std::string& p_userName) const {
    const auto player = FindIn(Staff, p_userName);
    return player == Staff.end() ? "" : player->position;
}

bool ProfessionController::isPlayerStaff(const std::string& p_userName) const { return FindIn(Staff, p_userName) != Staff.end(); }

}  // namespace game::restaurant

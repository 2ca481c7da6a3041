/*
 * Carries what the server knows about players over to the game controller and its helpers. When a
 * player is ready, their user variables are read once to restore seat, aim, raised hand, role and
 * pay time. The extinguisher in their hand is handled apart, whenever its variable changes. When a
 * player leaves, their pay, role and order are settled before the base class removes them.
 */
#include "game/minigames/restaurant/RestaurantPlayerHandler.h"

#include <algorithm>

#include "engine/data/Contains.h"
#include "engine/object/Clock.h"
#include "engine/object/Register.h"
#include "game/character/CharacterLocomotion.h"
#include "game/minigames/restaurant/RestaurantGameController.h"
#include "game/minigames/restaurant/orders/OrderSystemController.h"
#include "game/minigames/restaurant/staff/AwardController.h"
#include "game/minigames/restaurant/staff/ProfessionController.h"
#include "game/net/SFSManager.h"

namespace game::restaurant {

REGISTER(RestaurantPlayerHandler)

RestaurantGameController& RestaurantPlayerHandler::gameControl() const { return dynamic_cast<RestaurantGameController&>(*gameController); }

// There is no lobby: everybody connects at once.
void RestaurantPlayerHandler::Init(MinigameController& p_controller, GameGatewayHandler& p_handler) {
    Parent::Init(p_controller, p_handler);
    // Connects only after the base class has been set up, so that replies from the server find it
    // ready.
    p_handler.ConnectServer();
}

void RestaurantPlayerHandler::UpdatePlayerReady(const Player& p_player, const Shared<UserData>& p_user) {
    if (!p_player) return;
    Parent::UpdatePlayerReady(p_player, p_user);

    using Controller = RestaurantGameController;
    Controller& game = gameControl();
    const Table& variables = p_user->sfsUser->variables;
    // A variable that was never set counts as off.
    const auto isOn = [&variables](const char* p_name) { return variables.Get(p_name, false); };
    const std::string& name = p_user->username;
    if (isOn(Controller::IS_SIT)) game.LoadPlayerSit(name);
    if (isOn(Controller::IS_AIM)) game.LoadPlayerAimFireExt(name);
    if (isOn(Controller::IS_ORDER_HAND)) game.LoadPlayerOrderHand(name);
    // An empty or absent position means that the player has no staff role to restore.
    if (const std::string position = variables.Get(Controller::IS_STAFF, std::string()); !position.empty()) {
        game.OnPlayerSetRole(name, position);
        game.professionController->AddPlayerStaff(name, position);
    }
    if (variables.Has(Controller::UNPAID_SINCE)) {
        // The variable holds a server time, which is converted to the local clock before the two
        // are subtracted. Someone unpaid for 90 seconds gets a playTime of 90, if PAY_CHECK_TIME
        // is no shorter. A small clock difference that gives -2 becomes 0, and a longer wait stops
        // at PAY_CHECK_TIME.
        const float seconds = Clock::realTime() - SFSManager::ToLocalTime(variables.Get<std::int64_t>(Controller::UNPAID_SINCE));
        p_player.As<RestaurantPlayerController>()->playTime = std::clamp(seconds, 0.f, Controller::PAY_CHECK_TIME);
    }
    p_player->locomotion()->StopMovement(true);
}

// Later arrivals may have missed the action, but not this variable, which the player's client sets once the server has relayed the action.
void RestaurantPlayerHandler::OnUserVariablesUpdate(const Shared<UserData>& p_user, const std::vector<std::string>& p_changed) {
    Parent::OnUserVariablesUpdate(p_user, p_changed);
    constexpr const char* HELD = RestaurantGameController::IS_HOLD;
    // Putting an extinguisher back sets the variable to an empty text, and a missing variable is
    // passed on in the same way.
    if (Contains(p_changed, HELD)) gameControl().LoadPlayerHoldFireExt(p_user->username, p_user->sfsUser->variables.Get(HELD, std::string()));
}

// Runs on every client that stays. The calls below do nothing that another client has already done.
void RestaurantPlayerHandler::RemoveRemotePlayer(Player p_player) {
    if (!p_player) return;
    const std::string name = p_player->userData->username;
    // Pay comes first, before the next calls take the player off the staff, and while their
    // playTime can still be read.
    gameControl().RewardPlayerCoin(name, p_player.As<RestaurantPlayerController>(), false);
    gameControl().awardController->RemoveStaff(name);
    gameControl().professionController->SetRemovedPlayerOnExit(name);
    gameControl().orderSystemController->SendActionRemovePlayerOrderOnExit(name);
    // Must stay last, since the calls above still need the player.
    Parent::RemoveRemotePlayer(p_player);
}

}  // namespace game::restaurant

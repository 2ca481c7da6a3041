#pragma once

#include "game/minigames/framework/MinigamePlayerHandler.h"

namespace game::restaurant {

class RestaurantGameController;

// Restores how the players look who were in the restaurant before the local player: seated, with a raised hand or an extinguisher, and in an outfit.
class RestaurantPlayerHandler : public MinigamePlayerHandler {
    EXPOSE(RestaurantPlayerHandler, MinigamePlayerHandler)
public:
    void Init(MinigameController& p_controller, GameGatewayHandler& p_handler) override;

protected:
    void UpdatePlayerReady(const Player& p_player, const Shared<UserData>& p_user) override;
    void RemoveRemotePlayer(Player p_player) override;
    void OnUserVariablesUpdate(const Shared<UserData>& p_user, const std::vector<std::string>& p_changed) override;

private:
    RestaurantGameController& gameControl() const;
};

}  // namespace game::restaurant

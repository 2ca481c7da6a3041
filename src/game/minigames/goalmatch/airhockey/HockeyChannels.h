/*
 * Defines the messages by which the host of a match announces goals, new power-ups and collected
 * ones. The public Send methods fill one shared record under different action names, and the game
 * controller maps these names to its handlers.
 */
#pragma once

#include "game/minigames/framework/MinigameSyncAction.h"
#include "game/minigames/goalmatch/airhockey/HockeyPlayers.h"
#include "game/net/sync/BaseDAO.h"

namespace game::goalmatch {

// "Goal|ann|0|1"
struct HockeyActionDAO : BaseDAO<HockeyActionDAO> {
    auto Fields() { return std::tie(action, playerUser, powerupID, teamNumber); }
    // The handlers turn both numbers back into enums with plain casts, so a record has to hold
    // existing values. In the example above, 0 is POWERUPS::NONE, as a goal carries no power-up.
    void Validate() const {
        RequireValue<POWERUPS>(powerupID);
        RequireValue<TEAM_TYPE>(teamNumber);
    }

    std::string playerUser;  // who touched the puck last
    int powerupID = 0;       // POWERUPS
    int teamNumber = 0;      // TEAM_TYPE
};

// What the host decides in a match of air hockey.
class HockeySyncGameAction : public MinigameSyncAction<HockeyActionDAO> {
    EXPOSE(HockeySyncGameAction, MinigameSyncAction)
public:
    static constexpr const char *ACTION_GOAL = "Goal", *ACTION_SPAWN_POWERUP = "spawnUps", *ACTION_ACTIVATE_POWERUP = "activate";

    void SendGoal(const std::string& p_player, TEAM_TYPE p_team) { Send(ACTION_GOAL, p_player, POWERUPS::NONE, p_team); }
    void SendSpawnPowerup(POWERUPS p_powerup) { Send(ACTION_SPAWN_POWERUP, "", p_powerup); }
    void SendActivatePowerup(const std::string& p_player, POWERUPS p_powerup) { Send(ACTION_ACTIVATE_POWERUP, p_player, p_powerup); }

private:
    void Send(std::string_view p_action, const std::string& p_player, POWERUPS p_powerup, TEAM_TYPE p_team = TEAM_TYPE::NONE);
};

}  // namespace game::goalmatch

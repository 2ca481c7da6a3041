/*
 * Packs each kind of action into the same record and sends it; what an action has no use for stays
 * at NONE or empty.
 */
#include "game/minigames/goalmatch/airhockey/HockeyChannels.h"

#include "engine/object/Register.h"

namespace game::goalmatch {

REGISTER(HockeySyncGameAction)

void HockeySyncGameAction::Send(std::string_view p_action, const std::string& p_player, POWERUPS p_powerup, TEAM_TYPE p_team) {
    const Shared<HockeyActionDAO> record = NewAction(p_action);
    record->playerUser = p_player;
    record->powerupID = static_cast<int>(p_powerup);
    record->teamNumber = static_cast<int>(p_team);
    SendAction(*record);
}

}  // namespace game::goalmatch

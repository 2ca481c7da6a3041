/*
 * Builds the messages of the race and sets the limits for their fields. The public senders all go
 * through Send, which fills in one record; what a kind of message doesn't use stays empty or 0.
 */
#include "game/minigames/courserace/dronerace/DroneRaceSyncGameAction.h"

#include "engine/object/Register.h"
#include "game/minigames/courserace/dronerace/powerups/DroneRacePowerUpVO.h"

namespace game::dronerace {

REGISTER(DroneRaceSyncGameAction)

void GameActionDAO::Validate() const {
    constexpr int MAX_RACERS = 8;
    // Messages without a power-up carry 0 here, so 0 has to be a value of PowerUp_Name for them to
    // pass.
    RequireValue<PowerUp_Name>(value_int);
    // Rank 0 stands in messages that carry no rank.
    RequireInRange(raceRank, 0, MAX_RACERS);
}

void DroneRaceSyncGameAction::Send(std::string_view p_action, const std::string& p_target, int p_value, int p_rank, bool p_isReplayed) {
    const Shared<GameActionDAO> record = NewAction(p_action);
    record->target = p_target;
    record->value_int = p_value;
    record->raceRank = p_rank;
    SendAction(*record, p_isReplayed);
}

void DroneRaceSyncGameAction::SendUsePowerUp(int p_powerUp) { Send(ACTION_USE_POWERUP, "", p_powerUp); }
void DroneRaceSyncGameAction::SendUpdatedRank(const std::string& p_racer, int p_rank) { Send(ACTION_UPDATE_RACERANK, p_racer, 0, p_rank); }
void DroneRaceSyncGameAction::SendFinishedRace(const std::string& p_racer) { Send(ACTION_FINISHED_RACE, p_racer); }
void DroneRaceSyncGameAction::EquipItem(const std::string& p_parts, bool p_isReplayed) { Send(ACTION_EQUIP, p_parts, 0, 0, p_isReplayed); }

}  // namespace game::dronerace

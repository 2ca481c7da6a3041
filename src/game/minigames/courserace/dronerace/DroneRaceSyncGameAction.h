#pragma once

#include <string>

#include "game/minigames/framework/MinigameSyncAction.h"

namespace game::dronerace {

// "rnk|racer01|0|3": racer01 is third now.
struct GameActionDAO : BaseDAO<GameActionDAO> {
    auto Fields() { return std::tie(action, target, value_int, raceRank); }
    void Validate() const;

    std::string target;  // the racer it is about, or the parts of the sender's drone
    int value_int = 0;   // a PowerUp_Name
    int raceRank = 0;
};

// The messages between the racers, besides the positions of their drones. Each client sends those of its own drone; the host sends the standings.
class DroneRaceSyncGameAction : public MinigameSyncAction<GameActionDAO> {
    EXPOSE(DroneRaceSyncGameAction, MinigameSyncAction)
public:
    static constexpr const char *ACTION_USE_POWERUP = "usepwr", *ACTION_UPDATE_RACERANK = "rnk", *ACTION_FINISHED_RACE = "fin",
                                *ACTION_EQUIP = "equip";

    void SendUsePowerUp(int p_powerUp);
    void SendUpdatedRank(const std::string& p_racer, int p_rank);
    void SendFinishedRace(const std::string& p_racer);
    void EquipItem(const std::string& p_parts, bool p_isReplayed = true);  // with p_isReplayed, also equips the local player's drone here

private:
    void Send(std::string_view p_action, const std::string& p_target, int p_value = 0, int p_rank = 0, bool p_isReplayed = true);
};

}  // namespace game::dronerace

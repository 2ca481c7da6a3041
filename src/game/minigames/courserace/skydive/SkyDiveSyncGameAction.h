#pragma once

#include <string>

#include "game/character/dive/PlayerState.h"
#include "game/minigames/courserace/skydive/SkyDiveObjects.h"
#include "game/minigames/framework/MinigameSyncAction.h"
#include "game/net/sync/BaseDAO.h"

namespace game::skydive {

// The messages between divers: "plyrmv||6|0|0". Each client sends those of its own diver; only the host describes the course.
struct GameActionDAO : BaseDAO<GameActionDAO> {
    auto Fields() { return std::tie(action, target, int1, int2, int3); }
    void Validate() const;

    std::string target;  // an object of the course, or an item of the catalogue
    int int1 = 0;        // a move, a power-up, a hazard, a score or a part of the course
    int int2 = 0;        // the point in that part
    int int3 = 0;        // 1 means that the slot stays empty
};

class SkyDiveSyncGameAction : public MinigameSyncAction<GameActionDAO> {
    EXPOSE(SkyDiveSyncGameAction, MinigameSyncAction)
public:
    static constexpr const char *ACTION_PLAYER_MOVE = "plyrmv", *ACTION_ACTIVATE_POWER_UP = "pwrup", *ACTION_HAZARD_EFFECT = "hzrdht",
                                *ACTION_SET_GAMEOVER = "gmeovr", *ACTION_COPY_COURSEPART = "cpyprt", *ACTION_ADD_EQUIPITEM = "addeqp",
                                *ACTION_SETUP_EQUIPMENT = "seteqp";

    void SendPlayerMove(Player_MoveAction p_move) { Send(ACTION_PLAYER_MOVE, "", static_cast<int>(p_move)); }
    void SendActivatePowerUp(PowerUp_Name p_powerUp) { Send(ACTION_ACTIVATE_POWER_UP, "", static_cast<int>(p_powerUp)); }
    void SendHazardEffect(Hazard_ID p_hazard) { Send(ACTION_HAZARD_EFFECT, "", static_cast<int>(p_hazard)); }
    void SendGameOver(int p_score) { Send(ACTION_SET_GAMEOVER, "", p_score); }
    void SendCoursePartCopy(int p_partID, int p_posID, const std::string& p_objectName, bool p_isSkip) {
        Send(ACTION_COPY_COURSEPART, p_objectName, p_partID, p_posID, p_isSkip);
    }
    void SendAddEquipItem(const std::string& p_itemId) { Send(ACTION_ADD_EQUIPITEM, p_itemId); }
    void SendSetupEquipment() { Send(ACTION_SETUP_EQUIPMENT); }

private:
    void Send(std::string_view p_action, const std::string& p_target = "", int p_int1 = 0, int p_int2 = 0, int p_int3 = 0);
};

}  // namespace game::skydive

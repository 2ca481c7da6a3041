/*
 * Gives each kind of dive event a name and a method that sends it with its numbers. The base class
 * writes the name into the record and looks up the handler by it, so a name without a mapped
 * process has no effect on arrival.
 */
#pragma once

#include "game/net/sync/DiveActionDAO.h"
#include "game/net/sync/SFSSyncAction.h"

namespace game {

// Synchronises the events of a sky dive: moves, power-ups, hazards, the end, and the parts of the course.
class SFSSyncDiveAction : public SFSSyncAction<DiveActionDAO> {
    EXPOSE(SFSSyncDiveAction, SFSSyncAction)
public:
    // These names travel in the records, so sender and receivers must use the same ones.
    static constexpr std::string_view ACTION_PLAYER_MOVE = "plyrmv";
    static constexpr std::string_view ACTION_ACTIVATE_POWER_UP = "pwrup";
    static constexpr std::string_view ACTION_HAZARD_EFFECT = "hzrdht";
    static constexpr std::string_view ACTION_SET_GAMEOVER = "gmeovr";
    static constexpr std::string_view ACTION_COPY_COURSEPART = "cpyprt";

    SFSSyncDiveAction() { dataHead = "act"; }

    void SendPlayerMove(int p_moveId) { Send(ACTION_PLAYER_MOVE, p_moveId); }
    void SendActivatePowerUp(int p_powerUpId) { Send(ACTION_ACTIVATE_POWER_UP, p_powerUpId); }
    void SendHazardEffect(int p_hazardId) { Send(ACTION_HAZARD_EFFECT, p_hazardId); }
    void SendGameOver(int p_score) { Send(ACTION_SET_GAMEOVER, p_score); }
    void SendCoursePartCopy(int p_partId, int p_positionId, std::string_view p_objectName, bool p_isSkipped) {
        // Here int1 is the part, int2 its position and int3 is 1 if the part is skipped, otherwise
        // 0.
        Send(ACTION_COPY_COURSEPART, p_partId, p_objectName, p_positionId, p_isSkipped);
    }

private:
    void Send(std::string_view p_action, int p_int1, std::string_view p_target = "", int p_int2 = 0, int p_int3 = 0);
};

}  // namespace game

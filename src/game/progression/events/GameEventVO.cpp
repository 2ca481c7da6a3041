/*
 * Fills in one run of a timed event: its description, its times and its status. SetTimer has to
 * come before SetStatus(NONE), which reads both times.
 */
#include "game/progression/events/GameEventVO.h"

#include "engine/object/Clock.h"
#include "engine/object/Register.h"
#include "game/minigames/framework/MinigameVO.h"
#include "game/progression/events/GameEventManager.h"

namespace game {

REGISTER(GameEventVO)

void GameEventDAO::SetGameEvent(const std::string& p_id) { SetGameEvent(p_id, GameEventManager::GetEventVO(p_id)); }

void GameEventDAO::SetGameEvent(const std::string& p_id, const Shared<GameEventVO>& p_description) {
    gameEventId = p_id;
    gameEventVO = p_description;
}

void GameEventDAO::SetTimer(double p_start, double p_end) {
    localStartTime = p_start;
    localEndTime = p_end;
}

// With a start of 100 and an end of 200, a clock at 99 gives UPCOMING, 100 gives ONGOING and 200
// gives END. PLAYING is never derived, only passed in.
void GameEventDAO::SetStatus(GameEventStatus p_status) {
    if (p_status != GameEventStatus::NONE) status = p_status;
    else if (Clock::realTime() >= localEndTime) status = GameEventStatus::END;
    else status = Clock::realTime() >= localStartTime ? GameEventStatus::ONGOING : GameEventStatus::UPCOMING;
}

}  // namespace game

#pragma once

#include <string>

#include "engine/ui/SpriteLook.h"
#include "game/net/sync/BaseDAO.h"

namespace game {

class MinigameVO;

enum class GameEventStatus { NONE, UPCOMING, ONGOING, PLAYING, END };
enum class GameEventRepeatType { NONE, TIMER, HOURLY, DAILY, WEEKLY, MONTHLY, YEARLY };
enum class GameEventType { NONE, MINIGAME, QUEST, EXP };

// Describes a timed event: a record of Data/GameEventVO, or one that the server has sent. The server reads the schedule from the same
// records. Times are in seconds.
class GameEventVO : public Asset {
    EXPOSE(GameEventVO, Asset, isNotAvailable, type, displayIcon, displayName, shortDescription, fullDescription, eventScript, duration, minigameVO,
           collectEggPet, expMultiplier, scheduleNotifyDuration, scheduleRepeatType, scheduleRepeatCount, scheduleRepeatTimer,
           scheduleInitTriggerTime)
public:
    bool isNotAvailable = false;  // the server does not schedule it
    GameEventType type = GameEventType::NONE;
    SpriteName displayIcon;
    std::string displayName, shortDescription, fullDescription, eventScript;
    int duration = 0;
    Shared<MinigameVO> minigameVO;
    int collectEggPet = 0;
    double expMultiplier = 0;
    int scheduleNotifyDuration = 0;  // seconds between the announcement of a run and its start
    GameEventRepeatType scheduleRepeatType = GameEventRepeatType::NONE;
    int scheduleRepeatCount = -1;     // the number of runs; -1 for no limit
    int scheduleRepeatTimer = 0;      // the period of a TIMER event
    int scheduleInitTriggerTime = 0;  // the start of the first run in Unix time; if it is less than a period, the offset within each period

    bool isHasSchedule() const { return scheduleRepeatType != GameEventRepeatType::NONE; }
};

// One run of a timed event.
class GameEventDAO : public BaseDAO<GameEventDAO> {
public:
    std::string gameEventId;
    Shared<GameEventVO> gameEventVO;
    double localStartTime = 0, localEndTime = 0;  // Clock::realTime
    GameEventStatus status = GameEventStatus::NONE;
    int completeCounter = 0;
    bool isAnnounced = false;        // the HUD has announced the event
    bool isCompletionShown = false;  // the player has been told that they have completed it

    bool isCompleted() const { return completeCounter > 0; }
    bool isRunning() const { return status == GameEventStatus::ONGOING || status == GameEventStatus::PLAYING; }
    bool isExpEvent() const { return gameEventVO && gameEventVO->type == GameEventType::EXP; }

    void SetGameEvent(const std::string& p_id);
    void SetGameEvent(const std::string& p_id, const Shared<GameEventVO>& p_description);
    void SetTimer(double p_start, double p_end);
    void SetStatus(GameEventStatus p_status);  // NONE: the status is derived from the times
    void SetCompleted() { ++completeCounter; }
};

}  // namespace game

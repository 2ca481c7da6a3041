#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/data/Table.h"
#include "engine/object/Shared.h"
#include "game/Engine.h"

namespace game {

struct PlayerTrackDataInfo : Record {
    std::string id;
    double amount = 0;
};

// Counters of what the player has done, stored on the server: games played, quests finished, things found. A key consists of a kind and an id, such
// as "Game|BattleArenaGame".
class PlayerTrackData {
public:
    static constexpr const char *EVENT = "Event|", *GAME = "Game|", *QUEST = "Quest|", *UNLOCK = "Unlock|", *REWARD = "Reward|",
                                *COLLECT = "Collect|";

    std::vector<Shared<PlayerTrackDataInfo>> data;

    void Load(const Value::List& p_counters);  // replaces all counters, without events
    void Reload(const Value::List& p_counters);
    void Reload(const Table& p_counter);

    Shared<PlayerTrackDataInfo> Get(std::string_view p_key) const;
    double GetAmount(std::string_view p_key) const;
    bool Has(std::string_view p_key, double p_amount) const;  // false for a missing counter, even if p_amount is 0
    void Reset(std::string_view p_key);
    double Add(const std::string& p_key, double p_increase);  // changes only the local counter; SendExtTrackData updates the server

    // ---- Requests. p_target is another player, or empty.
    void SendExtTrackData(const std::string& p_key, double p_increase, const std::string& p_target = "") const;
    void SendTrackGameComplete(const std::string& p_gameId, const std::string& p_target = "") const;  // only the first ten times
    void SendTrackGameAchievementComplete(const std::string& p_gameId, const std::string& p_achievement, double p_amount,
                                          const std::string& p_target = "") const;

    // ---- Counters by kind
    bool HasEvent(const std::string& p_id, double p_amount) const { return Has(EVENT + p_id, p_amount); }
    double AddEvent(const std::string& p_id, double p_increase) { return Add(EVENT + p_id, p_increase); }
    double GetEventAmount(const std::string& p_id) const { return GetAmount(EVENT + p_id); }

    bool HasGame(const std::string& p_id, double p_amount) const { return Has(GAME + p_id, p_amount); }
    double AddGame(const std::string& p_id, double p_increase) { return Add(GAME + p_id, p_increase); }
    double GetGameAmount(const std::string& p_id) const { return GetAmount(GAME + p_id); }

    bool HasQuest(const std::string& p_id) const { return Get(QUEST + p_id) != nullptr; }  // the player has accepted the quest
    bool CompleteQuest(const std::string& p_id) const { return Has(QUEST + p_id, 1); }     // the player has finished the quest
    double AddQuest(const std::string& p_id, double p_increase) { return Add(QUEST + p_id, p_increase); }

    bool HasUnlock(const std::string& p_id, double p_amount) const { return Has(UNLOCK + p_id, p_amount); }
    double AddUnlock(const std::string& p_id, double p_increase) { return Add(UNLOCK + p_id, p_increase); }
    double GetUnlockAmount(const std::string& p_id) const { return GetAmount(UNLOCK + p_id); }

    bool HasReward(const std::string& p_id, double p_amount) const { return Has(REWARD + p_id, p_amount); }
    double AddReward(const std::string& p_id, double p_increase) { return Add(REWARD + p_id, p_increase); }
    double GetRewardAmount(const std::string& p_id) const { return GetAmount(REWARD + p_id); }

    double AddCollect(const std::string& p_id, double p_increase) { return Add(COLLECT + p_id, p_increase); }
    double GetCollectAmount(const std::string& p_id) const { return GetAmount(COLLECT + p_id); }
    void ResetCollect(const std::string& p_id) { Reset(COLLECT + p_id); }
};

}  // namespace game

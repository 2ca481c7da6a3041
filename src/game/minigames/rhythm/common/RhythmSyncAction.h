#pragma once

#include <string>

#include "game/minigames/framework/MinigameSyncAction.h"
#include "game/minigames/rhythm/common/PlayerStats.h"
#include "game/net/sync/BaseDAO.h"

namespace game::rhythm {

// A player's results, as their action record carries them.
struct RhythmAction {
    std::string playerUser;  // the login name of its sender
    int score = 0;
    int perfect = 0, great = 0, good = 0, miss = 0, maxCombo = 0;

    void SetStats(const PlayerStats& p_stats) {
        score = p_stats.score;
        perfect = p_stats.total_perfect;
        great = p_stats.total_great;
        good = p_stats.total_good;
        miss = p_stats.total_miss;
        maxCombo = p_stats.highestCombo;
    }
    void CopyTo(PlayerStats& p_stats) const {
        p_stats = {.score = score, .highestCombo = maxCombo, .total_perfect = perfect, .total_great = great, .total_good = good, .total_miss = miss};
    }
    void Validate() const {
        constexpr int MAX_SCORE = 1'000'000;
        RequireInRange(score, -MAX_SCORE, MAX_SCORE);  // letting go of a long note too early costs points
        for (const int count : {perfect, great, good, miss, maxCombo}) RequireInRange(count, 0, MAX_SCORE);
    }
};

// The room-wide channel of a rhythm game. Each player can only send their own results.
template <class Action> class RhythmSyncAction : public MinigameSyncAction<Action> {
    EXPOSE(RhythmSyncAction, MinigameSyncAction<Action>)
public:
    static constexpr const char* ACTION_FINISH = "finish";

    void SendFinish(const std::string& p_playerUser, const PlayerStats& p_stats) {
        const Shared<Action> record = NewActionOf(ACTION_FINISH, p_playerUser);
        record->SetStats(p_stats);
        this->SendAction(*record);
    }

protected:
    Shared<Action> NewActionOf(std::string_view p_action, const std::string& p_playerUser) const {
        const Shared<Action> record = this->NewAction(p_action);
        record->playerUser = p_playerUser;
        return record;
    }

    void CheckReceived(const ServerUser& p_sender, const Action& p_action) const override {
        MinigameSyncAction<Action>::CheckReceived(p_sender, p_action);
        if (p_action.playerUser != p_sender.name) throw DataError(Text(p_sender.name, " may not speak for ", p_action.playerUser));
    }
};

}  // namespace game::rhythm

#pragma once

#include <string>

#include "game/minigames/framework/MinigameSyncAction.h"
#include "game/minigames/goalmatch/common/MatchChannels.h"
#include "game/net/sync/BaseDAO.h"

// The messages between the racers. Each client sends those of its own racer; the host starts the race, ends it and ranks everybody.

namespace game::waterslide {

class WaterParkSplineFollower;

// "collision|anna|ben|0|-42.5|0"
struct GameActionDAO : BaseDAO<GameActionDAO> {
    auto Fields() { return std::tie(action, hitUser, target, levelSeed, collisionForce, onWater); }
    void Validate() const;

    std::string hitUser;  // the racer it is about
    std::string target;   // the racer whom they have hit
    int levelSeed = 0;
    float collisionForce = 0;  // the roll with which they hit, in degrees
    int onWater = 0;           // how they fell: 0 into the water, 1 onto something solid
};

class WaterParkSyncGameAction : public MinigameSyncAction<GameActionDAO> {
    EXPOSE(WaterParkSyncGameAction, MinigameSyncAction)
public:
    static constexpr const char *ACTION_GENERATE_LEVEL = "generateLevel", *ACTION_START_GAME = "startGame", *ACTION_GOAL_REACH = "endGoal",
                                *ACTION_PLAYER_COLLISION = "collision", *ACTION_GAMEOVER = "gameover", *ACTION_ENDGAME = "gameEnd",
                                *ACTION_RANK_RESULT = "result";

    void SendLevelSeed(int p_seed);
    void SendStartGame() { Send(ACTION_START_GAME); }
    void SendGoalReached(const std::string& p_user) { Send(ACTION_GOAL_REACH, p_user); }
    void SendGameOver(const std::string& p_user, int p_onWater);
    void SendGameEnd() { Send(ACTION_ENDGAME); }
    void SendPlayerCollision(const std::string& p_owner, const std::string& p_target, float p_force);
    void SendRankResult(const std::string& p_user) { Send(ACTION_RANK_RESULT, p_user); }

protected:
    void CheckReceived(const ServerUser& p_sender, const GameActionDAO& p_action) const override;

private:
    void Send(std::string_view p_action, const std::string& p_user = "");
};

// The text of the countdown: "3", "2", "1", "Start!".
class WaterParkSyncCountdown : public goalmatch::MatchSyncValue<std::string> {
    EXPOSE(WaterParkSyncCountdown, MatchSyncValue)
public:
    WaterParkSyncCountdown() { dataHead = "cd"; }

protected:
    std::string& value() override;
    std::string Read(std::string_view p_text) const override;
};

// The progress of a racer along the track, as their own client reports it.
class WaterParkSyncTrackProgress : public SFSSyncData {
    EXPOSE(WaterParkSyncTrackProgress, SFSSyncData)
public:
    WaterParkSyncTrackProgress() { dataHead = "pr"; }

    static Ref<WaterParkSyncTrackProgress> Sync(WaterParkSplineFollower& p_marker, const UserData& p_owner);

    Ref<WaterParkSplineFollower> playerProgress;
    float value = 0;  // as last sent or received

    void ReceivedSyncText(const Shared<ServerUser>& p_sender, std::string_view p_text) override;
    void OnLateFrame() override;

protected:
    void UpdateDataToSync() override { data = ToText(value); }

private:
    std::string owner;  // their login name
};

}  // namespace game::waterslide

#pragma once

#include "game/minigames/framework/MinigameSyncAction.h"
#include "game/minigames/goalmatch/common/MatchChannels.h"
#include "game/net/sync/BaseDAO.h"
#include "game/net/sync/SFSSyncPlayerTransform.h"
#include "game/net/sync/SFSSyncPlayerUVTransform.h"

// The messages between the players of a soccer match. The host decides who has the ball, the goals and the clock.

namespace game::goalmatch {

class SoccerGameController;

// "steal|ann|bob|0|0|0|0"
struct GameActionDAO : BaseDAO<GameActionDAO> {
    auto Fields() { return std::tie(action, hitUser, target, force, skill, redScore, blueScore); }
    void Validate() const;

    std::string hitUser;  // the player it is about: the scorer, the new owner of the ball, a thief or caster
    std::string target;   // the other player, who has lost the ball, was hit, or has kicked a ball that was saved
    float force = 0;      // of a kick; or the seconds of a stun, or the direction of a wall in degrees
    int skill = 0;        // or the id of an aim display, of which 0 is that of kicks and tackles
    int redScore = 0, blueScore = 0;
};

// The fields of an action besides its name.
struct SoccerContent {
    std::string hitUser = {}, target = {};
    float force = 0;
    int skill = 0, redScore = 0, blueScore = 0;
};

class SoccerSyncGameAction : public MinigameSyncAction<GameActionDAO> {
    EXPOSE(SoccerSyncGameAction, MinigameSyncAction)
public:
    int ACTION_COUNT = 0;  // sent by this client

    static constexpr const char *ACTION_KICK = "kick", *ACTION_TACKLE = "tackle", *ACTION_GOAL = "goal", *ACTION_PICKUP_BALL = "pickUp_Ball",
                                *ACTION_STEAL = "steal", *ACTION_AIM_START = "startAim", *ACTION_AIM_END = "endAim", *ACTION_SKILL = "skill",
                                *ACTION_SKILL_SUPERKICK = "skillSuperKick", *ACTION_SKILL_SWAP = "skillSwap",
                                *ACTION_SKILL_STUNDISC = "skillStunDisc", *ACTION_SKILL_TELEPORT = "skillTeleport",
                                *ACTION_WALL_COLLISION = "wallCollision", *ACTION_STARTGAME = "startGame", *ACTION_ENDGAME = "endGame",
                                *ACTION_UPDATE_SCORE = "score", *ACTION_SERVER_CHECK = "serverCheck", *ACTION_SET_HOST = "setHost";

    // ---- Actions that each player sends for themselves
    void SendKick(float p_force) { Send(ACTION_KICK, {.force = p_force}); }
    void SendTackle() { Send(ACTION_TACKLE); }
    void SendAimStart(int p_aim) { Send(ACTION_AIM_START, {.skill = p_aim}); }
    void SendAimEnd(int p_aim) { Send(ACTION_AIM_END, {.skill = p_aim}); }
    void SendSkill(const std::string& p_caster, int p_skill) { Send(ACTION_SKILL, {.hitUser = p_caster, .skill = p_skill}); }
    void SendSuperKick(const std::string& p_kicker, float p_force) { Send(ACTION_SKILL_SUPERKICK, {.hitUser = p_kicker, .force = p_force}); }
    void SendSwap(const std::string& p_owner, const std::string& p_target) { Send(ACTION_SKILL_SWAP, {.hitUser = p_owner, .target = p_target}); }
    void SendStunHit(const std::string& p_owner, const std::string& p_target, float p_seconds) {
        Send(ACTION_SKILL_STUNDISC, {.hitUser = p_owner, .target = p_target, .force = p_seconds});
    }
    void SendTeleport(const std::string& p_owner) { Send(ACTION_SKILL_TELEPORT, {.hitUser = p_owner}); }

    // ---- Actions that only the host sends
    void SendGoal(const std::string& p_scorer) { Send(ACTION_GOAL, {.hitUser = p_scorer}); }
    void SendBallOwner(const std::string& p_owner, const std::string& p_savedFrom) {
        Send(ACTION_PICKUP_BALL, {.hitUser = p_owner, .target = p_savedFrom});
    }
    void SendSteal(const std::string& p_stealer, const std::string& p_victim) { Send(ACTION_STEAL, {.hitUser = p_stealer, .target = p_victim}); }
    void SendWallCollision(float p_degrees) { Send(ACTION_WALL_COLLISION, {.force = p_degrees}); }
    void SendStartGame() { Send(ACTION_STARTGAME); }
    void SendEndGame() { Send(ACTION_ENDGAME); }
    void SendScore(int p_red, int p_blue) { Send(ACTION_UPDATE_SCORE, {.redScore = p_red, .blueScore = p_blue}); }
    void SendServerCheck(float p_time) { Send(ACTION_SERVER_CHECK, {.force = p_time}); }
    void SendPlayerHost(const std::string& p_host) { Send(ACTION_SET_HOST, {.hitUser = p_host}); }

protected:
    // Skill hits and teleports are accepted only from the player whom hitUser names.
    void CheckReceived(const ServerUser& p_sender, const GameActionDAO& p_action) const override;

private:
    void Send(std::string_view p_action, const SoccerContent& p_content = {});
};

// The text of the countdown: "3", "2", "1", "Start!".
class SoccerSyncCountdown : public MatchSyncValue<std::string> {
    EXPOSE(SoccerSyncCountdown, MatchSyncValue)
public:
    SoccerSyncCountdown() { dataHead = "cd"; }

protected:
    std::string& value() override;
    std::string Read(std::string_view p_text) const override;
};

// The remaining time of the match in whole seconds.
class SoccerSyncMatchTime : public MatchSyncValue<int> {
    EXPOSE(SoccerSyncMatchTime, MatchSyncValue)
public:
    SoccerSyncMatchTime() { dataHead = "hl"; }

protected:
    int& value() override;
    int Read(std::string_view p_text) const override;
};

class SoccerSyncPlayerTransform : public SFSSyncPlayerTransform {
    EXPOSE(SoccerSyncPlayerTransform, SFSSyncPlayerTransform)
public:
    Callback<void(Vector3)> EventReceiveSyncPosition;

protected:
    void ReceivedSyncPosition(Vector3 p_position) override;
};

// Carries a player's transform in user variables. The match does not use it.
class SoccerPlayerUVTransform : public SFSSyncPlayerUVTransform {
    EXPOSE(SoccerPlayerUVTransform, SFSSyncPlayerUVTransform)
};

// The place of something that belongs to one player, such as an aim display or a disc: records of others are dropped.
class SoccerSyncTransform : public SFSSyncTransform {
    EXPOSE(SoccerSyncTransform, SFSSyncTransform)
public:
    static SoccerSyncTransform& Sync(SceneObject& p_object, const UserData& p_owner, std::string_view p_suffix);

    std::string owner;  // their login name

    void ReceivedSyncTable(const Shared<ServerUser>& p_sender, const Table& p_table) override;
};

}  // namespace game::goalmatch

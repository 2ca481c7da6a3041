#pragma once

#include <string>
#include <vector>

#include "game/character/CharacterLocomotion.h"
#include "game/character/PlayerBaseController.h"
#include "game/minigames/framework/match/MatchGameController.h"
#include "game/minigames/goalmatch/common/MatchTeams.h"
#include "game/minigames/goalmatch/soccer/BallScript.h"
#include "game/minigames/goalmatch/soccer/SoccerChannels.h"

namespace game::goalmatch {

class BaseCharacterSkills;
class SoccerEffects;
class SoccerSkillsVO;

// Plays the state machine Soccer.
class SoccerCharacterController : public CharacterBaseController {
    EXPOSE(SoccerCharacterController, CharacterBaseController)
public:
    void isMoving(bool p_isMoving) { Set("isMoving", p_isMoving); }
    void isStunned(bool p_isStunned) { Set("isStunned", p_isStunned); }
    void SlideAnim() { Set("Slide", true); }
    void BallKickAnim() { Set("Kick", true); }

private:
    void Set(NameHash p_parameter, bool p_value);
};

class SoccerCharacterLocomotion : public CharacterLocomotion {
    EXPOSE(SoccerCharacterLocomotion, CharacterLocomotion)
};

// An aim display on the ground: an arrow with a bar that shows the force. The others see how its player turns and stretches it.
class SoccerMeterScript : public Component {
    EXPOSE(SoccerMeterScript, Component)
public:
    Ref<SoccerSyncTransform> syncTransform;

    void AddSyncTransform(const UserData& p_owner, std::string_view p_suffix);       // its rotation and scale
    void AddSyncTransformScale(const UserData& p_owner, std::string_view p_suffix);  // its scale alone
    void CallDestroy();

private:
    void Add(const UserData& p_owner, std::string_view p_suffix, bool p_isRotation);
};

// A soccer player, local or remote: how they look when they kick, slide or are stunned, and their place in the match. Kicks move the ball of each
// client in the same way. Only the host's copies take and steal the ball.
class SoccerPlayerBaseController : public PlayerBaseController {
    EXPOSE(SoccerPlayerBaseController, PlayerBaseController, playerPointerBlue, playerPointerRed, meterSync, meterScaleSync, ballControl,
           skillContainer, slideSpeed, movementSpeed)
public:
    static constexpr float MAX_KICK_FORCE = 60, LONGEST_STUN = 5;
    static constexpr int KICK_AIM = 0;  // other aim displays have the id of their skill

    Callback<void(SoccerPlayerBaseController& p_stealer, SoccerPlayerBaseController& p_victim)> OnPlayerSteal;
    Callback<void(SoccerPlayerBaseController&)> OnBallPickUp;

    std::string playerName;
    Shared<UserData> user;  // like the name, for the results of players who have left
    TEAM_TYPE playerTeam = TEAM_TYPE::RED_TEAM, opposingTeam = TEAM_TYPE::RED_TEAM;
    Ref<SceneObject> playerPointerBlue, playerPointerRed;  // on the ground
    Ref<SceneObject> startPosition;
    Ref<SoccerEffects> effects;
    Ref<SoccerSyncPlayerTransform> syncTransformPosition;
    int goals = 0, saves = 0, steals = 0;

    Ref<SoccerMeterScript> meterSync, meterScaleSync;  // of kicks and tackles
    Ref<BallControl> ballControl;
    Ref<SceneObject> skillContainer;
    std::vector<Ref<BaseCharacterSkills>> skills;
    float movementSpeed = 1, slideSpeed = 5;  // metres per second

    bool canMove = false;
    bool isFirstPlayer = false;  // the host
    bool hasStolen = false;      // already in this slide
    bool isSliding = false;      // and may steal the ball

    virtual void Init();
    void SetTeam(TEAM_TYPE p_team, TEAM_TYPE p_opponent);
    void SetName(const std::string& p_name) override;
    virtual void AddSyncTransformPosition(const std::string& p_id, bool p_isSender, SFSSyncMode p_syncMode = SFSSyncMode::EXTRAPOLATION);
    BaseCharacterSkills& AddSkill(const SoccerSkillsVO& p_skill);
    Ref<BaseCharacterSkills> FindSkill(int p_skill) const;
    void SetBall(const Ref<BallScript>& p_ball) { ballControl->ball = p_ball; }

    virtual void EnableMovement(bool p_enable) { canMove = p_enable; }
    void SetToStartPosition();
    void MoveTo(const Vector3& p_position);  // without any transition, and to the nearest place on the pitch
    virtual void Reset();

    // ---- Actions that all clients show
    void BallKick(float p_force);
    void SuperBallKick(float p_force);
    void Tackle();
    virtual void StopMovement(float p_seconds);
    void CastSkill(int p_skill);
    void EndSkill(int p_skill, float p_seconds = 0);  // removes what it has sent out after that time
    void DisplayAimMeter(bool p_show, int p_aim);
    void OnBallSteal();  // the player has lost the ball to an opponent

    void CallDestroy() override;

    void OnPhysicsStep() override;
    void OnFrame() override;

protected:
    SoccerCharacterController& soccerAnimator() const { return dynamic_cast<SoccerCharacterController&>(*character); }
    bool HasTheBall() const { return ballControl->HasTheBall(); }
    virtual void OnKicked() {}  // called when the player can run again
    virtual void OnSlid() {}
    virtual void OnRecovered() {}
    void Face(const Quaternion& p_rotation);  // turns at once
    void BreakOff();                          // the player can run again before the kick or slide is over
    bool isTackling() const { return lastSlide.isRunning(); }

private:
    Routine _Kick(float p_force, bool p_isSuper);
    Routine _Slide();
    Routine _Stun(float p_seconds);
    Routine _Follow();
    void CheckSteal();
    void ControlCapsuleHeight();

    Routine lastRoutine;  // the kick, which stops when the ball is stolen
    Routine lastSlide, lastStun;
    float slideTime = 0;  // seconds
    float standingHeight = 0;
};

}  // namespace game::goalmatch

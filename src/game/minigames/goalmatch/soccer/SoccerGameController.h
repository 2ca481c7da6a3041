#pragma once

#include <string>
#include <vector>

#include "engine/camera/VirtualCamera.h"
#include "game/minigames/goalmatch/soccer/SoccerPlayerController.h"
#include "game/minigames/goalmatch/soccer/SoccerViewControl.h"

namespace game::goalmatch {

class SoccerEffects;

// Where the teams stand at kick-off.
class SoccerLevelController : public Component {
    EXPOSE(SoccerLevelController, Component, blueTeamPositions, redTeamPositions)
public:
    std::vector<Ref<SceneObject>> blueTeamPositions, redTeamPositions;

    Ref<SceneObject> GetStart(TEAM_TYPE p_team, int p_number) const;  // counted from 0; when there are more players than places, they share them
};

// A soccer match. The host's ball and clock decide: the host sends the others who has the ball, the goals and the end, and a new host goes on from
// there. Each player sends their own actions, and all clients show them in the same way.
class SoccerGameController : public MatchGameController<SoccerPlayerBaseController, SoccerPlayerController> {
    EXPOSE(SoccerGameController, MatchGameController, three_vs_three, five_vs_five, playerCam, mainBallTemplate, ballStartingPos, redTeamEquipment,
           blueTeamEquipment, effects, TotalTimer, currentTimeRemaining)
public:
    using Player = Ref<SoccerPlayerBaseController>;

    Ref<SoccerLevelController> three_vs_three, five_vs_five;
    Ref<VirtualCamera> playerCam;  // also where the match is heard from
    TemplatePath mainBallTemplate;
    Ref<SceneObject> ballStartingPos;
    std::vector<Shared<AccessoriesVO>> redTeamEquipment, blueTeamEquipment;  // the kits
    Ref<SoccerEffects> effects;
    int TotalTimer = 180;  // seconds

    Ref<SoccerSyncGameAction> syncGameAction;
    Ref<SoccerSyncMatchTime> syncMatchTime;
    Ref<SoccerLevelController> currentLevel;
    Ref<BallScript> ballscript;
    SoccerResultPanel::Team redTeam_players, blueTeam_players;  // players who have left stay in them
    int currentTimeRemaining = 0;
    std::string countdownTxt;
    int redTeamScore = 0, blueTeamScore = 0;
    bool inPlay = false;

    void StartLobby(const Shared<MinigameModeVO>& p_mode) override;
    void CallDestroy() override;

    void ResetScore();
    void ResetBallPosition();
    void ResetTeamPositions();

    void OnFrame() override;

protected:
    void OpenChannels() override;
    Player GeneratePlayer(const Shared<UserData>& p_user) override;
    void StartGame() override;
    void OnPlayerLeft(SoccerPlayerBaseController& p_player) override;
    void OnBecomeHost() override;

private:
    SoccerViewControl& view() const { return dynamic_cast<SoccerViewControl&>(*menus); }
    HUDPanel& hud() const;
    void ShowIntro();
    static void SetLayerRules();
    void CreateBall();
    void SetTeamFromPlayId(SoccerPlayerBaseController& p_player);
    void FormTeams();
    void AddSkills(SoccerPlayerBaseController& p_player);
    void BindMainPlayer(SoccerPlayerController& p_player);
    void EnableMovement(bool p_enable);

    // ---- The course of the match
    void StartMatchCountdown();
    Routine _Countdown(bool p_isFirst);
    void KickOff();
    Routine MatchGoal();
    void ResetPitch();
    void RunClock();
    void EndMatch();
    void ShowResults();

    // ---- Events that only the host reacts to
    void OnPickUpBall(SoccerPlayerBaseController& p_player);
    void OnPlayerSteal(SoccerPlayerBaseController& p_stealer, SoccerPlayerBaseController& p_victim);
    void OnTeamGoal(TEAM_TYPE p_team);
    void RedTeamGoal() { OnTeamGoal(TEAM_TYPE::RED_TEAM); }
    void BlueTeamGoal() { OnTeamGoal(TEAM_TYPE::BLUE_TEAM); }

    // ---- Handlers of the channel's actions, which also receive the local player's own
    Player Actor(const GameActionDAO& p_action) const;  // the sender, turned as they were when they acted
    void DoKick(GameActionDAO& p_action);
    void DoTackle(GameActionDAO& p_action);
    void DoStartAim(GameActionDAO& p_action);
    void DoEndAim(GameActionDAO& p_action);
    void DoSkill(GameActionDAO& p_action);
    void DoSuperKick(GameActionDAO& p_action);
    void DoSwap(GameActionDAO& p_action);
    void DoStun(GameActionDAO& p_action);
    void DoTeleport(GameActionDAO& p_action);
    void DoPickUpBall(GameActionDAO& p_action);
    void DoSteal(GameActionDAO& p_action);
    void DoWallEffect(GameActionDAO& p_action);
    void DoUpdateScore(GameActionDAO& p_action);
    void DoGoal(GameActionDAO& p_action);
    void DoStartGame(GameActionDAO&) { KickOff(); }
    void DoEndGame(GameActionDAO&) { EndMatch(); }
    void DoServerCheck(GameActionDAO& p_action);
    void DoSetHost(GameActionDAO& p_action);

    bool EnterGame = true;  // the next countdown is the first one of the match
    float second = 0;       // the elapsed part of the current second
    double serverTime = 0;  // when the host last sent its clock, in real time
};

}  // namespace game::goalmatch

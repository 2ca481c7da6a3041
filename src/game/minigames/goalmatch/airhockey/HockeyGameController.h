#pragma once

#include <algorithm>

#include "game/minigames/goalmatch/airhockey/HockeyChannels.h"
#include "game/minigames/goalmatch/airhockey/HockeyPowerups.h"
#include "game/minigames/goalmatch/airhockey/HockeyPuckScript.h"
#include "game/minigames/goalmatch/airhockey/HockeyViewControl.h"

namespace game::goalmatch {

// Air hockey for two: the first one with `maxScore` goals wins. The host's puck decides goals and power-ups.
class HockeyGameController : public MatchGameController<HockeyPlayerBaseController, HockeyPlayerController> {
    EXPOSE(HockeyGameController, MatchGameController, camPos_1, camPos_2, zone1, zone2, puckTemplate, powerupSpawner, maxScore, horizontalFoV,
           spawnTimer)
public:
    using Player = Ref<HockeyPlayerBaseController>;

    Ref<SceneObject> camPos_1, camPos_2;     // behind the red side, and the blue one
    Ref<HockeyZoneController> zone1, zone2;  // the red half of the table, and the blue one
    TemplatePath puckTemplate;
    Ref<HockeyPowerupSpawner> powerupSpawner;
    int maxScore = 10;
    float horizontalFoV = 90;  // degrees, on a screen of any shape
    float spawnTimer = 15;     // seconds between two power-ups

    Ref<HockeySyncGameAction> syncGameAction;
    Ref<HockeyPuckScript> puckScript;
    int team1_score = 0, team2_score = 0;  // the scores of red and blue
    float currentSpawnTimer = 0;

    void CallDestroy() override;
    void OnFrame() override;

protected:
    void OpenChannels() override;
    Player GeneratePlayer(const Shared<UserData>& p_user) override;
    void StartGame() override;
    void OnPlayerLeft(HockeyPlayerBaseController& p_player) override;

private:
    HockeyViewControl& view() const { return dynamic_cast<HockeyViewControl&>(*menus); }
    HockeyZoneController& ZoneOf(TEAM_TYPE p_team) const { return p_team == TEAM_TYPE::RED_TEAM ? *zone1 : *zone2; }
    const Shared<UserData>& UserOf(TEAM_TYPE p_team) const { return p_team == TEAM_TYPE::RED_TEAM ? redUser : blueUser; }
    bool isDecided() const { return std::max(team1_score, team2_score) >= maxScore; }
    void AdjustCameraView();
    void Serve(const SceneObject& p_place);
    Routine _Countdown();

    // ---- Events that only the host reacts to
    void RedTeamGoal(Ref<HockeyPlayerBaseController> p_player) { SendGoal(p_player, TEAM_TYPE::RED_TEAM); }
    void BlueTeamGoal(Ref<HockeyPlayerBaseController> p_player) { SendGoal(p_player, TEAM_TYPE::BLUE_TEAM); }
    void SendGoal(const Player& p_player, TEAM_TYPE p_team);
    void OnPowerupActivate(HockeyPlayerBaseController& p_player, POWERUPS p_powerup);

    // ---- Actions that the host sends to everybody
    void DoGoal(HockeyActionDAO& p_action);
    void DoSpawnPowerup(HockeyActionDAO& p_action);
    void DoActivatePowerup(HockeyActionDAO& p_action);
    Routine _Goal(TEAM_TYPE p_team);
    void EndGame(bool p_isWon, bool p_hasOpponentLeft);
    void ShowResults(bool p_hasOpponentLeft);

    Shared<UserData> redUser, blueUser;  // kept after they have left, for the results
};

}  // namespace game::goalmatch

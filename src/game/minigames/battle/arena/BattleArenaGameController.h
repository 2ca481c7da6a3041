#pragma once

#include "game/minigames/battle/arena/BattleArenaLevels.h"
#include "game/minigames/battle/arena/BattleArenaPlayerController.h"
#include "game/minigames/battle/common/BattleShooterGameController.h"

namespace game {
class MinigameEquipmentPanel;
}

namespace game::battle {

class BattleArenaPlayPanel;

// The battle arena: team against team, everybody against everybody, or all against robots. Players who are hit too often are out, and the last ones
// standing win.
class BattleArenaGameController : public BattleShooterGameController {
    EXPOSE(BattleArenaGameController, BattleShooterGameController, teamVSLevel, aiVSLevel, equipmentPanel)
public:
    std::vector<Ref<BattleArenaLevelVSTeam>> teamVSLevel;  // one for each stage
    Ref<BattleArenaLevelVSAI> aiVSLevel;
    Ref<MinigameEquipmentPanel> equipmentPanel;  // its pages are the slots of the weapon inventory

    void Init(GameGatewayHandler& p_handler, const Shared<MinigameVO>& p_game) override;
    void ScreenReady() override;
    void StartLobby(const Shared<MinigameModeVO>& p_mode) override;
    void SetModeStage(const Shared<MinigameStageVO>& p_stage);  // can be called again until the match begins

protected:
    void SetUpPlayer(BattlePlayerController& p_player) override;
    void SetTeamByID(Fighter& p_player) override;
    void GameReadyToInit() override;
    void GameReadyToStart() override;
    void ShowPlayPanel() override;
    bool AreMates(const Fighter& p_one, const Fighter& p_other) const override;
    void OnPlayerOut(Fighter& p_player) override;
    std::string music() const override { return IsMode(MODE_TYPE::VS_AI) ? "lasertag_music_ai" : "lasertag_music_teams"; }
    void ShowOutcome() override;
    void ShowResults() override;
    void OnBecomeHost() override;

private:
    bool IsMode(MODE_TYPE p_type) const { return currentGameMode && currentGameMode->type == p_type; }
    BattleArenaPlayPanel& arenaPanel() const;
    void ShowWeapon();
    void ShowModeNarrative();
    void ShowRemaining(TEAM_TYPE p_team);
    void OnActionDestroyTarget(AIController& p_enemy, int p_remaining);
    bool isWon() const;  // whether the local player or their team has won
};

}  // namespace game::battle

#pragma once

#include <vector>

#include "engine/render/ParticleSystem.h"
#include "game/minigames/framework/lobby/MinigameLobbyPanel.h"
#include "game/minigames/framework/match/MatchGameController.h"
#include "game/minigames/framework/panels/MinigamePlayerPreviewPanel.h"
#include "game/minigames/framework/panels/MinigameQuitGamePanel.h"
#include "game/minigames/framework/panels/MinigameRoomPanel.h"
#include "game/minigames/framework/panels/MinigameRulesPanel.h"
#include "game/minigames/framework/panels/MinigameStartGamePanel.h"
#include "game/minigames/goalmatch/common/MatchTeams.h"

namespace game::goalmatch {

class HockeyGameRoomPanel : public MinigameRoomPanel {
    EXPOSE(HockeyGameRoomPanel, MinigameRoomPanel)
};
class HockeyLobbyPanel : public MinigameLobbyPanel {
    EXPOSE(HockeyLobbyPanel, MinigameLobbyPanel)
};
class HockeyRulesPanel : public MinigameRulesPanel {
    EXPOSE(HockeyRulesPanel, MinigameRulesPanel)
};
class HockeyStartGamePanel : public MinigameStartGamePanel {
    EXPOSE(HockeyStartGamePanel, MinigameStartGamePanel)
};
class HockeyPlayerPreviewPanel : public MinigamePlayerPreviewPanel {
    EXPOSE(HockeyPlayerPreviewPanel, MinigamePlayerPreviewPanel)
};
class HockeyQuitPanel : public MinigameQuitGamePanel {
    EXPOSE(HockeyQuitPanel, MinigameQuitGamePanel)
};

// Shows the scores, the countdown and the player who has just scored.
class HockeyGamePlayPanel : public BasePanel {
    EXPOSE(HockeyGamePlayPanel, BasePanel, countdownLbl, goalLbl, redScoreLbl, blueScoreLbl, scoreEffects, goalEffect, winEffect, loseEffect)
public:
    Ref<Label> countdownLbl, goalLbl, redScoreLbl, blueScoreLbl;
    Ref<ParticleSystem> scoreEffects;             // played at the score that has risen
    std::vector<Ref<ParticleSystem>> goalEffect;  // one of them is played for each goal
    Ref<ParticleSystem> winEffect, loseEffect;

    void UpdateScore(int p_red, int p_blue);
    void PlayEffects(TEAM_TYPE p_team);  // the effects of a goal
    void PlayWinEffect() { winEffect->Play(); }
    void PlayLoseEffect() { loseEffect->Play(); }
    void ShowCountdown(bool p_show) { countdownLbl->object().SetActive(p_show); }
    void SetCountdownText(const std::string& p_text) { countdownLbl->text = p_text; }
    void DisplayPlayerGoal(bool p_show, const std::string& p_name);
    void DisplayWinner(const std::string& p_name);
};

class HockeyCompletePanel : public MinigameCompletePanel {
    EXPOSE(HockeyCompletePanel, MinigameCompletePanel)
public:
    // Lists the two sides, which may be passed in any order. If the opponent has left, the remaining player has won.
    void DisplayMatchResult(const std::vector<MinigameResult>& p_sides, bool p_hasOpponentLeft);
};

class HockeyViewControl : public MatchViewControl {
    EXPOSE(HockeyViewControl, MatchViewControl)
public:
    HockeyGamePlayPanel& hockeyPanel() const { return dynamic_cast<HockeyGamePlayPanel&>(*playPanel); }
    HockeyCompletePanel& resultPanel() const { return dynamic_cast<HockeyCompletePanel&>(*completePanel); }
};

}  // namespace game::goalmatch

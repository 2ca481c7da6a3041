/*
 * Gives soccer its own types of the framework's panels, a result panel with rows of player
 * statistics, and the view control that holds the match's screens. The view control overrides the
 * framework's methods so that the skills panel and the touch controls are shown and hidden along
 * with the rest. The result panel gets the totals and the teams in two separate calls, and each
 * team's players fill its rows from the front.
 */
#pragma once

#include <vector>

#include "engine/object/Remembered.h"
#include "game/minigames/framework/lobby/MinigameLobbyPanel.h"
#include "game/minigames/framework/match/MatchViewControl.h"
#include "game/minigames/framework/panels/MinigamePlayerPreviewPanel.h"
#include "game/minigames/framework/panels/MinigameQuitGamePanel.h"
#include "game/minigames/framework/panels/MinigameRoomPanel.h"
#include "game/minigames/framework/panels/MinigameRulesPanel.h"
#include "game/minigames/framework/panels/MinigameStartGamePanel.h"
#include "game/minigames/goalmatch/soccer/SoccerPlayerBaseController.h"

namespace game::goalmatch {

// Declared only, since Refs to them are all that is needed here; code that uses their members
// includes their headers.
class HUDPanel;
class SoccerSkillsPanel;
class SoccerTouchControls;

// This panel and the five after it add no behaviour to their bases. Each gives soccer a type of
// its own, which is registered in the source file.
class SoccerRoomPanel : public MinigameRoomPanel {
    EXPOSE(SoccerRoomPanel, MinigameRoomPanel)
};
class SoccerLobbyPanel : public MinigameLobbyPanel {
    EXPOSE(SoccerLobbyPanel, MinigameLobbyPanel)
};
class SoccerRulesPanel : public MinigameRulesPanel {
    EXPOSE(SoccerRulesPanel, MinigameRulesPanel)
};
class SoccerStartGamePanel : public MinigameStartGamePanel {
    EXPOSE(SoccerStartGamePanel, MinigameStartGamePanel)
};
class SoccerPlayerPreviewPanel : public MinigamePlayerPreviewPanel {
    EXPOSE(SoccerPlayerPreviewPanel, MinigamePlayerPreviewPanel)
};
class SoccerQuitPanel : public MinigameQuitGamePanel {
    EXPOSE(SoccerQuitPanel, MinigameQuitGamePanel)
};

// The row of one player's statistics.
class SoccerPlayerEndStats : public Component {
    EXPOSE(SoccerPlayerEndStats, Component, playerName, playerSteals, playerScores, playerSaves, playerLevel, playerPointer, OnUIClickPlayer)
public:
    Ref<Label> playerName, playerSteals, playerScores, playerSaves, playerLevel;
    Ref<SceneObject> playerPointer;  // marks the local player's row

    void SetData(const SoccerPlayerBaseController& p_player);
    void OnUIClickPlayer();  // shows their card

private:
    // Set by SetData and sent along when the row is clicked.
    Shared<UserData> user;
};

// The end of a match: a column for each team.
class SoccerResultPanel : public MinigameCompletePanel {
    EXPOSE(SoccerResultPanel, MinigameCompletePanel, blueTeam, blueScore, blueResult, redTeam, redScore, redResult)
public:
    using Team = std::vector<Remembered<SoccerPlayerBaseController>>;  // players who have left stay in it
    using Rows = std::vector<Ref<SoccerPlayerEndStats>>;

    Rows blueTeam, redTeam;
    Ref<Label> blueScore, redScore, blueResult, redResult;

    // p_own decides the outcome of the panel as a whole; the red and blue labels don't depend on
    // it.
    void DisplayTotalScores(int p_red, int p_blue, TEAM_TYPE p_own);
    void DisplayMatchResult(const Team& p_red, const Team& p_blue);

private:
    // p_title is used for the log lines, not on the screen.
    static void ShowTeam(const Rows& p_rows, const Team& p_team, std::string_view p_title);
};

// All screens of a soccer match.
class SoccerViewControl : public MatchViewControl {
    EXPOSE(SoccerViewControl, MatchViewControl, touchControl, hudPanel, skillsPanel, resultPanel)
public:
    Ref<SoccerTouchControls> touchControl;
    Ref<HUDPanel> hudPanel;
    Ref<SoccerSkillsPanel> skillsPanel;
    Ref<SoccerResultPanel> resultPanel;

    void Init(MinigameController& p_controller) override;
    // Adds the skills panel and the touch controls to what the base hides, or they would stay on
    // screen after a switch.
    void HideAllPanels() override;
    void ShowPlayPanel() override;

private:
    void OnEventShowSkills();
    void OnEventEquip() { ShowRoomPanel(); }
};

}  // namespace game::goalmatch

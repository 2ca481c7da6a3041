#pragma once

#include <string>
#include <vector>

#include "engine/ui/Controls.h"
#include "engine/ui/Label.h"
#include "game/character/input/InputComponentJoystick.h"
#include "game/minigames/framework/panels/MinigameCompletePanel.h"

namespace game::waterslide {

// The progress of one racer along the bar at the top, with their icon at its end.
class WaterParkPlayerProgressUI : public Component {
    EXPOSE(WaterParkPlayerProgressUI, Component, progressBar, playerIcon, mainPlayerSprite, remotePlayerSprite, leadingSprite)
public:
    Ref<ProgressBar> progressBar;
    Ref<Sprite> playerIcon;
    std::string mainPlayerSprite = "Avatar_Place_Icon_Head", remotePlayerSprite = "Avatar_Place_Icon_Head_Yellow",
                leadingSprite = "Avatar_Place_Icon_Crown";

    void Show() { object().SetActive(true); }
    void Hide() { object().SetActive(false); }
    void SetProgressValue(float p_value);
    void SetPlayerIcon(bool p_isLeading, bool p_isMainPlayer);
};

// The HUD of a race: the stick, the countdown, everybody's progress, the player's place, and how the race has ended for them.
class WaterParkPlayPanel : public BasePanel {
    EXPOSE(WaterParkPlayPanel, BasePanel, movement_joystick, countdownLbl, playerRanking, players, gameOverScreen, gameOverTitle, gameFinishScreen)
public:
    Ref<InputComponentJoystick> movement_joystick;
    Ref<Label> countdownLbl, playerRanking;
    std::vector<Ref<WaterParkPlayerProgressUI>> players;  // by the index of their marker
    Ref<SceneObject> gameOverScreen, gameFinishScreen;
    Ref<Label> gameOverTitle;

    int mainPlayerID = 0, maxPlayers = 0;

    void ShowProgress(int p_count, int p_mainPlayerID);
    void UpdatePlayerProgress(int p_leader);
    void UpdateRacePlacement(int p_rank);
    void SetCountdown(const std::string& p_text) { countdownLbl->text = p_text; }
    void DisplayCountdown(bool p_show) { countdownLbl->object().SetActive(p_show); }
    void ShowFinishScreen() { ShowOutcome(true); }
    void ShowGameOverScreen(bool p_isCrash);

private:
    void ShowOutcome(bool p_isFinished);
};

// The ranking, with the first racer at the goal on top.
class WaterParkCompletePanel : public MinigameCompletePanel {
    EXPOSE(WaterParkCompletePanel, MinigameCompletePanel, goalText, failText, failMessage)
public:
    std::string goalText, failText;  // in a racer's row
    std::string failMessage;         // for a player who has not reached the goal

    // A racer who has left is null, and keeps their row. The time is that of the local player.
    void DisplayRanking(const std::vector<Shared<UserData>>& p_racers, int p_atGoal, float p_seconds);
};

}  // namespace game::waterslide

#pragma once

#include <string>
#include <vector>

#include "game/minigames/framework/shooter/MinigameShooterPlayPanel.h"

namespace game {
class InputComponentVirtualJoystick;
enum class TEAM_TYPE;
}  // namespace game

namespace game::battle {

class DirectionMark;

// The HUD of a match. Beside the shooter's own displays it has health, score, a counter of targets, a row of icons for each team, the countdown and
// the outcome. The match fills it in. A game's template may lack any of these displays.
class BattlePlayPanel : public MinigameShooterPlayPanel {
    EXPOSE(BattlePlayPanel, MinigameShooterPlayPanel, score, time, target, playerHealthBar, lblTime, lblTarget, lblCountdown, lblResults, hitMark,
           targetMark)
public:
    Ref<SceneObject> score, time, target;
    Ref<Sprite> playerHealthBar;
    Ref<Label> lblTime, lblTarget, lblCountdown, lblResults;
    Ref<DirectionMark> hitMark;     // points to where the last hit came from
    Ref<DirectionMark> targetMark;  // points to the last target

    void Show() override;
    void HideAllUI() override;

    void ShowHealthBar(bool p_show) { SetActive(healthBar, p_show); }
    void ShowScore(bool p_show) { SetActive(score, p_show); }
    void ShowTime(bool p_show) { SetActive(time, p_show); }
    void ShowTarget(bool p_show) { SetActive(target, p_show); }
    void ShowCountdown(bool p_show) { SetActive(&lblCountdown->object(), p_show); }
    void ShowResults(bool p_show) { SetActive(&lblResults->object(), p_show); }

    void SetHealth(float p_health);  // from 0 to 100
    void SetScore(int p_score) { SetText(lblScore, ToText(p_score)); }
    void SetTarget(int p_target, int p_total) { SetText(lblTarget, Text(p_target, " / ", p_total)); }
    void SetCountdown(const std::string& p_value) { lblCountdown->text = p_value; }
    void SetResults(const std::string& p_text) { lblResults->text = p_text; }
};

// The HUD of a match with teams. Each team has a row of icons: one kind for players who are still in, over another for those who are out.
class BattleTeamPlayPanel : public BattlePlayPanel {
    EXPOSE(BattleTeamPlayPanel, BattlePlayPanel, playersTeamVS, playersAIVS, teamAPlayersContainer, teamAOffPlayersContainer, teamAPlayers,
           teamAOffPlayers, teamBPlayers, teamBOffPlayers)
public:
    using Icons = std::vector<Ref<Sprite>>;

    Ref<SceneObject> playersTeamVS, playersAIVS;
    Ref<SceneObject> teamAPlayersContainer, teamAOffPlayersContainer;
    Icons teamAPlayers, teamAOffPlayers, teamBPlayers, teamBOffPlayers;

    void HideAllUI() override;

    virtual void ShowAIVS();    // shows the layout for a match against the computer, with a counter of enemies
    virtual void ShowTeamVS();  // shows the layout for team against team

    void SetPlayerRemaining(int p_remaining, int p_total);
    void SetPlayerRemaining(TEAM_TYPE p_team, int p_remaining, int p_total);

    void SetVSAIResults(bool p_isWon) { SetResults(p_isWon ? "TEAM WINS!" : "TEAM LOSE!"); }
    void SetVSTeamResults(TEAM_TYPE p_winner);

protected:
    void ShowMatchUI();  // shows the parts that all layouts have

private:
    void ShowTeamA(float p_x);
};

class BattleArenaPlayPanel : public BattleTeamPlayPanel {
    EXPOSE(BattleArenaPlayPanel, BattleTeamPlayPanel, targetIcon)
public:
    Ref<Sprite> targetIcon;

    void ShowAIVS() override;
    void ShowBattleRoyale();
    void SetTargetAI() { targetIcon->spriteName = "LaserTag_UI_Icon_AIMeter"; }
    void SetTargetBattleRoyal() { targetIcon->spriteName = "LaserTag_UI_Icon_FFA"; }
    void SetBattleRoyalResults(bool p_isWon) { SetResults(p_isWon ? "YOU WIN!" : "YOU LOSE!"); }
};

// The HUD of the tank battle. Its sticks drive and aim the tank.
class BattleTankPlayPanel : public BattleTeamPlayPanel {
    EXPOSE(BattleTankPlayPanel, BattleTeamPlayPanel, joystickMovement, joystickAiming)
public:
    Ref<InputComponentVirtualJoystick> joystickMovement, joystickAiming;

    void SetWeapon(int p_index) override;
};

// The HUD of the egg hunts, which counts eggs.
class EggHuntBasePlayPanel : public BattlePlayPanel {
    EXPOSE(EggHuntBasePlayPanel, BattlePlayPanel)
public:
    void Show() override;
    void ShowUI() override;
};

class DesertBattlePlayPanel : public EggHuntBasePlayPanel {
    EXPOSE(DesertBattlePlayPanel, EggHuntBasePlayPanel)
};

// This HUD shows no count of the eggs.
class ArcticBattlePlayPanel : public EggHuntBasePlayPanel {
    EXPOSE(ArcticBattlePlayPanel, EggHuntBasePlayPanel)
public:
    void ShowUI() override;
};

class EggHuntPlayPanel : public EggHuntBasePlayPanel {
    EXPOSE(EggHuntPlayPanel, EggHuntBasePlayPanel)
};

// The HUD of the intro. It counts nothing, since the guide says what to do.
class IntroBattlePlayPanel : public EggHuntBasePlayPanel {
    EXPOSE(IntroBattlePlayPanel, EggHuntBasePlayPanel)
public:
    void ShowUI() override;
};

}  // namespace game::battle

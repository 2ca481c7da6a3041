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

// The HUD of a match: health, score and a counter of targets beside the shooter's own displays, a row of icons for each team, the countdown and the
// outcome. The match writes into it. A game's template may lack any of these displays.
class BattlePlayPanel : public MinigameShooterPlayPanel {
    EXPOSE(BattlePlayPanel, MinigameShooterPlayPanel, score, time, target, playerHealthBar, lblTime, lblTarget, lblCountdown, lblResults, hitMark,
           targetMark)
public:
    Ref<SceneObject> score, time, target;
    Ref<Sprite> playerHealthBar;
    Ref<Label> lblTime, lblTarget, lblCountdown, lblResults;
    Ref<DirectionMark> hitMark;     // where the last hit came from
    Ref<DirectionMark> targetMark;  // where the last target is

    void Show() override;
    void HideAllUI() override;

    void ShowHealthBar(bool p_show) { SetActive(healthBar, p_show); }
    void ShowScore(bool p_show) { SetActive(score, p_show); }
    void ShowTime(bool p_show) { SetActive(time, p_show); }
    void ShowTarget(bool p_show) { SetActive(target, p_show); }
    void ShowCountdown(bool p_show) { SetActive(&lblCountdown->object(), p_show); }
    void ShowResults(bool p_show) { SetActive(&lblResults->object(), p_show); }

    void SetHealth(float p_health);  // of 100
    void SetScore(int p_score) { SetText(lblScore, ToText(p_score)); }
    void SetTarget(int p_target, int p_total) { SetText(lblTarget, Text(p_target, " / ", p_total)); }
    void SetCountdown(const std::string& p_value) { lblCountdown->text = p_value; }
    void SetResults(const std::string& p_text) { lblResults->text = p_text; }
};

// With a row of icons for each team: one kind for players who are still in, over one for those who are out.
class BattleTeamPlayPanel : public BattlePlayPanel {
    EXPOSE(BattleTeamPlayPanel, BattlePlayPanel, playersTeamVS, playersAIVS, teamAPlayersContainer, teamAOffPlayersContainer, teamAPlayers,
           teamAOffPlayers, teamBPlayers, teamBOffPlayers)
public:
    using Icons = std::vector<Ref<Sprite>>;

    Ref<SceneObject> playersTeamVS, playersAIVS;
    Ref<SceneObject> teamAPlayersContainer, teamAOffPlayersContainer;
    Icons teamAPlayers, teamAOffPlayers, teamBPlayers, teamBOffPlayers;

    void HideAllUI() override;

    virtual void ShowAIVS();    // against the computer, with a counter of enemies
    virtual void ShowTeamVS();  // team against team

    void SetPlayerRemaining(int p_remaining, int p_total);
    void SetPlayerRemaining(TEAM_TYPE p_team, int p_remaining, int p_total);

    void SetVSAIResults(bool p_isWon) { SetResults(p_isWon ? "TEAM WINS!" : "TEAM LOSE!"); }
    void SetVSTeamResults(TEAM_TYPE p_winner);

protected:
    virtual void ShowMatchUI();  // what all layouts have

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

protected:
    void ShowMatchUI() override;
};

// Its sticks drive and aim the tank.
class BattleTankPlayPanel : public BattleTeamPlayPanel {
    EXPOSE(BattleTankPlayPanel, BattleTeamPlayPanel, joystickMovement, joystickAiming)
public:
    Ref<InputComponentVirtualJoystick> joystickMovement, joystickAiming;

    void SetWeapon(int p_index) override;
};

// That of the egg hunts, which counts eggs.
class EggHuntBasePlayPanel : public BattlePlayPanel {
    EXPOSE(EggHuntBasePlayPanel, BattlePlayPanel)
public:
    void Show() override;
    void ShowUI() override;
};

class DesertBattlePlayPanel : public EggHuntBasePlayPanel {
    EXPOSE(DesertBattlePlayPanel, EggHuntBasePlayPanel)
};

class ArcticBattlePlayPanel : public EggHuntBasePlayPanel {
    EXPOSE(ArcticBattlePlayPanel, EggHuntBasePlayPanel)
};

class EggHuntPlayPanel : public EggHuntBasePlayPanel {
    EXPOSE(EggHuntPlayPanel, EggHuntBasePlayPanel)
};

// It counts nothing: the guide says what to do.
class IntroBattlePlayPanel : public EggHuntBasePlayPanel {
    EXPOSE(IntroBattlePlayPanel, EggHuntBasePlayPanel)
public:
    void ShowUI() override;
};

}  // namespace game::battle

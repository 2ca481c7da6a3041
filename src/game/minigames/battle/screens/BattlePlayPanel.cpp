/*
 * Switches the parts of the battle HUD on and off and fills in their values. A team layout starts
 * from ShowMatchUI, which hides everything and then shows the common parts; ShowAIVS, ShowTeamVS
 * and ShowBattleRoyale add their own parts on top. The egg hunts have one layout instead, applied
 * by ShowUI each time the panel is shown. Overrides call their base version first, and then add to
 * it or take something away.
 */
#include "game/minigames/battle/screens/BattlePlayPanel.h"

#include <algorithm>

#include "engine/object/Register.h"
#include "game/character/input/InputComponentVirtualJoystick.h"
#include "game/combat/Fighter.h"
#include "game/minigames/battle/screens/DirectionMark.h"
#include "game/ui/tweens/LTweens.h"

namespace game::battle {

REGISTER(BattlePlayPanel)
REGISTER(BattleTeamPlayPanel)
REGISTER(BattleArenaPlayPanel)
REGISTER(BattleTankPlayPanel)
REGISTER(EggHuntBasePlayPanel)
REGISTER(DesertBattlePlayPanel)
REGISTER(ArcticBattlePlayPanel)
REGISTER(EggHuntPlayPanel)
REGISTER(IntroBattlePlayPanel)

void BattlePlayPanel::Show() {
    MinigameShooterPlayPanel::Show();
    // Resets the values of an earlier match, so that the panel opens with no score and a full
    // health bar.
    SetScore(0);
    SetHealth(100);
}

void BattlePlayPanel::HideAllUI() {
    MinigameShooterPlayPanel::HideAllUI();
    for (const Ref<SceneObject>& display : {healthBar, score, time, target}) SetActive(display, false);
    // The marks are components, and reaching their object needs a mark that exists, hence the
    // check.
    for (const Ref<DirectionMark>& mark : {hitMark, targetMark})
        if (mark) mark->object().SetActive(false);
    ShowCountdown(false);
    ShowResults(false);
}

void BattlePlayPanel::SetHealth(float p_health) {
    // Turns 0 to 100 into a fill of 0 to 1: a health of 75 gives 0.75.
    if (playerHealthBar) playerHealthBar->fill = p_health / 100;
}

// ---- Teams

void BattleTeamPlayPanel::HideAllUI() {
    BattlePlayPanel::HideAllUI();
    for (const Ref<SceneObject>& row : {playersTeamVS, playersAIVS, teamAPlayersContainer, teamAOffPlayersContainer}) SetActive(row, false);
}

void BattleTeamPlayPanel::ShowMatchUI() {
    // Hiding everything first lets one layout follow another without leaving parts of the old one
    // on screen.
    HideAllUI();
    ShowHealthBar(true);
    ShowScore(true);
    ShowAmmo(true);
    ShowKillNotice(true);
    ShowControllers(true);
}

void BattleTeamPlayPanel::ShowAIVS() {
    constexpr float ALONE_IN_ROW = -135;
    ShowMatchUI();
    ShowTarget(true);
    SetActive(playersAIVS, true);
    // Team A's row is shared by both layouts, so each call places it anew: at x -135 here, and at
    // -270 when team B is shown too.
    ShowTeamA(ALONE_IN_ROW);
}

void BattleTeamPlayPanel::ShowTeamVS() {
    constexpr float LEFT_OF_TEAM_B = -270;
    ShowMatchUI();
    SetActive(playersTeamVS, true);
    ShowTeamA(LEFT_OF_TEAM_B);
}

void BattleTeamPlayPanel::ShowTeamA(float p_x) {
    for (const Ref<SceneObject>& row : {teamAPlayersContainer, teamAOffPlayersContainer}) {
        if (!row) continue;
        // Only x changes; y and z stay as the template has them.
        const Vector3 place = row->localPosition();
        row->SetLocalPosition({p_x, place.y, place.z});
        row->SetActive(true);
    }
}

// Shows the icons of one team. If there are more players than icons, the others are not shown.
static void ShowIcons(const BattleTeamPlayPanel::Icons& p_in, const BattleTeamPlayPanel::Icons& p_out, int p_remaining, int p_total) {
    // Stops at the shorter list, so that both lists can be indexed with i.
    for (int i = 0; i < std::min<int>(std::ssize(p_in), std::ssize(p_out)); ++i) {
        // With 5 icons, 2 remaining and a total of 4, icons 0 and 1 show as in, 2 and 3 as out,
        // and 4 not at all. The inner min keeps a remaining count above the total from showing
        // extra icons.
        p_in[i]->object().SetActive(i < std::min(p_remaining, p_total));
        p_out[i]->object().SetActive(i >= p_remaining && i < p_total);
    }
}

// Without a team the count goes to team A's row, the one that ShowAIVS displays.
void BattleTeamPlayPanel::SetPlayerRemaining(int p_remaining, int p_total) { SetPlayerRemaining(TEAM_TYPE::TEAM_A, p_remaining, p_total); }

void BattleTeamPlayPanel::SetPlayerRemaining(TEAM_TYPE p_team, int p_remaining, int p_total) {
    if (p_team == TEAM_TYPE::TEAM_A) ShowIcons(teamAPlayers, teamAOffPlayers, p_remaining, p_total);
    else ShowIcons(teamBPlayers, teamBOffPlayers, p_remaining, p_total);
}

void BattleTeamPlayPanel::SetVSTeamResults(TEAM_TYPE p_winner) {
    if (p_winner == TEAM_TYPE::NONE) SetResults("IT'S A DRAW!");
    else SetResults(p_winner == TEAM_TYPE::TEAM_A ? "WINNER!\nYELLOW TEAM" : "WINNER!\nGREEN TEAM");
}

// ---- The arena and the tanks

void BattleArenaPlayPanel::ShowAIVS() {
    BattleTeamPlayPanel::ShowAIVS();
    SetTargetAI();
}

void BattleArenaPlayPanel::ShowBattleRoyale() {
    // The rows of team icons stay hidden in this layout, as ShowMatchUI has just hidden them.
    ShowMatchUI();
    ShowTarget(true);
    SetTargetBattleRoyal();
}

void BattleTankPlayPanel::SetWeapon(int p_index) {
    // Without a weapon display the base call is skipped too, and front() below would be undefined
    // on an empty list.
    if (weaponDisplay.empty()) return;
    BattleTeamPlayPanel::SetWeapon(p_index);
    LTweenScale::Play(weaponDisplay.front()->object().parent(), {.from = Vector3::ONE * 0.65f, .to = Vector3::ONE, .time = 0.3f});
}

// ---- The egg hunts

void EggHuntBasePlayPanel::Show() {
    BattlePlayPanel::Show();
    // ShowUI is virtual, so a game's override decides here which displays are visible.
    ShowUI();
}

void EggHuntBasePlayPanel::ShowUI() {
    BattlePlayPanel::ShowUI();
    ShowHealthBar(true);
    ShowScore(true);
    ShowTarget(true);
}

void ArcticBattlePlayPanel::ShowUI() {
    EggHuntBasePlayPanel::ShowUI();
    // Has to follow the base call, which shows the target counter.
    ShowTarget(false);
}

void IntroBattlePlayPanel::ShowUI() {
    EggHuntBasePlayPanel::ShowUI();
    ShowTarget(false);
}

}  // namespace game::battle

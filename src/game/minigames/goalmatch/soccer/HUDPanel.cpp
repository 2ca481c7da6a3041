/*
 * Writes the match state into labels and switches containers and covers on and off; it decides
 * nothing about the match itself. Each cooldown is a routine that rewrites the seconds once a
 * second, hides the skill's container at the end and then calls back, while Reset stops the
 * routines and uncovers all controls.
 */
#include "game/minigames/goalmatch/soccer/HUDPanel.h"

#include "engine/object/Register.h"
#include "game/ui/TimeLeft.h"

namespace game::goalmatch {

REGISTER(HUDPanel)

void HUDPanel::Show() {
    BasePanel::Show();
    Reset();
}

void HUDPanel::Reset() {
    // Stopped first, or a cooldown that still runs would show its container again and call its
    // callback later.
    StopRoutines();
    OnCooldownFinish(1);
    OnCooldownFinish(2);
    EnableAllControls(false);
    ShowOverlay(false);
}

void HUDPanel::EnableAllControls(bool p_isCovered) {
    EnableKick(p_isCovered);
    EnableTackle(p_isCovered);
    EnableSkill1(p_isCovered);
    EnableSkill2(p_isCovered);
}

void HUDPanel::UpdateScore(int p_red, int p_blue) {
    redTeamScoreLbl->text = ToText(p_red);
    blueTeamSCoreLbl->text = ToText(p_blue);
}

void HUDPanel::UpdateMatchTimer(int p_seconds) { matchTimer->text = FormatDuration(p_seconds, "m:ss"); }

std::string HUDPanel::ResultText(TEAM_TYPE p_winner) {
    if (p_winner == TEAM_TYPE::NONE) return "DRAW!";
    return p_winner == TEAM_TYPE::RED_TEAM ? "WINNER\nRED TEAM" : "WINNER\nBLUE TEAM";
}

void HUDPanel::ShowMatchResult(bool p_show, TEAM_TYPE p_winner) {
    matchResultContainer->SetActive(p_show);
    matchResultLbl->text = ResultText(p_winner);
}

void HUDPanel::DisplayPlayerGoal(bool p_show, const std::string& p_scorer) {
    playerGoalLbl->object().SetActive(p_show);
    playerGoalLbl->text = p_scorer.empty() ? "GOAL!" : p_scorer + " Scored!";
}

// ---- Skills

void HUDPanel::SkillCooldown(int p_slot, float p_seconds, const Callback<void()>& p_onFinished) {
    StartRoutine(_SkillCooldown(p_slot, p_seconds, p_onFinished));
}

// The callback is taken by value, since the routine outlives the call that started it and a
// reference could dangle.
Routine HUDPanel::_SkillCooldown(int p_slot, float p_seconds, Callback<void()> p_onFinished) {
    // 3 shows 3, 2, 1 and ends after three seconds; 2.5 also takes three steps, and 0 or less ends
    // at once.
    for (float left = p_seconds; left > 0; --left) {
        UpdateSkill(p_slot, left);
        co_await Seconds(1);
    }
    OnCooldownFinish(p_slot);
    p_onFinished();
}

void HUDPanel::UpdateSkill(int p_slot, float p_seconds) {
    (p_slot == 1 ? skill_1_container : skill_2_container)->SetActive(true);
    (p_slot == 1 ? skill1_cd : skill2_cd)->text = ToText(p_seconds);
}

}  // namespace game::goalmatch

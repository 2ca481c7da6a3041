#pragma once

#include <array>
#include <string>

#include "engine/ui/Label.h"
#include "game/minigames/goalmatch/common/MatchTeams.h"
#include "game/ui/BasePanel.h"

namespace game::goalmatch {

// What a soccer match shows: scores, clock, countdown, scorers, the outcome, and which controls are of no use just now.
class HUDPanel : public BasePanel {
    EXPOSE(HUDPanel, BasePanel, redTeamScoreLbl, blueTeamSCoreLbl, matchTimer, skill_1_container, skill_2_container, skill1_cd, skill2_cd,
           countdownLbl, playerGoalLbl, overlay, matchResultLbl, matchResultContainer, kickOverlay, tackleOverlay, skill1Overlay, skill2Overlay)
public:
    Ref<Label> redTeamScoreLbl, blueTeamSCoreLbl, matchTimer;
    Ref<SceneObject> skill_1_container, skill_2_container;  // shown while the skill cools down
    Ref<Label> skill1_cd, skill2_cd;                        // the seconds until the skill is ready
    Ref<Label> countdownLbl, playerGoalLbl;
    Ref<SceneObject> overlay;  // covers the picture while nobody plays
    Ref<Label> matchResultLbl;
    Ref<SceneObject> matchResultContainer;
    Ref<SceneObject> kickOverlay, tackleOverlay, skill1Overlay, skill2Overlay;  // covers over the controls

    void Show() override;
    void Reset();

    // Despite their names, true disables a control: it is covered and cannot be used. A skill that cools down has its own cover.
    void EnableKick(bool p_isCovered) { kickOverlay->SetActive(p_isCovered); }
    void EnableTackle(bool p_isCovered) { tackleOverlay->SetActive(p_isCovered); }
    void EnableSkill1(bool p_isCovered) { skill1Overlay->SetActive(p_isCovered && !skill_1_container->isActiveSelf()); }
    void EnableSkill2(bool p_isCovered) { skill2Overlay->SetActive(p_isCovered && !skill_2_container->isActiveSelf()); }

    void EnableAllControls(bool p_isCovered);

    void UpdateScore(int p_red, int p_blue);
    void UpdateMatchTimer(int p_seconds);
    void ShowOverlay(bool p_show) { overlay->SetActive(p_show); }
    void ShowMatchResult(bool p_show, TEAM_TYPE p_winner);
    void DisplayPlayerGoal(bool p_show, const std::string& p_scorer);  // an empty name means that no player has scored
    void SetCountdown(const std::string& p_text) { countdownLbl->text = p_text; }
    void DisplayCountdown(bool p_show) { countdownLbl->object().SetActive(p_show); }

    void SkillCooldown(int p_slot, float p_seconds, const Callback<void()>& p_onFinished);
    void UpdateSkill(int p_slot, float p_seconds);  // the seconds that are left
    void OnCooldownFinish(int p_slot) { (p_slot == 1 ? skill_1_container : skill_2_container)->SetActive(false); }

    static std::string ResultText(TEAM_TYPE p_winner);

private:
    Routine _SkillCooldown(int p_slot, float p_seconds, Callback<void()> p_onFinished);
};

}  // namespace game::goalmatch

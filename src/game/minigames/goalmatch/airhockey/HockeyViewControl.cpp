/*
 * Puts an air hockey match on screen: the running score, the effects of a goal and the result. The
 * play panel shows what it is handed and keeps no score of its own, while the complete panel ranks
 * the sides and derives the outcome. Goal and winner messages share one label, so the later call
 * replaces the earlier.
 */
#include "game/minigames/goalmatch/airhockey/HockeyViewControl.h"

#include "engine/maths/Random.h"
#include "engine/object/Register.h"
#include "game/ui/tweens/LTweens.h"

namespace game::goalmatch {

REGISTER(HockeyGameRoomPanel)
REGISTER(HockeyLobbyPanel)
REGISTER(HockeyRulesPanel)
REGISTER(HockeyStartGamePanel)
REGISTER(HockeyPlayerPreviewPanel)
REGISTER(HockeyQuitPanel)
REGISTER(HockeyGamePlayPanel)
REGISTER(HockeyCompletePanel)
REGISTER(HockeyViewControl)

void HockeyGamePlayPanel::UpdateScore(int p_red, int p_blue) {
    redScoreLbl->text = ToText(p_red);
    blueScoreLbl->text = ToText(p_blue);
}

void HockeyGamePlayPanel::PlayEffects(TEAM_TYPE p_team) {
    SceneObject& score = (p_team == TEAM_TYPE::RED_TEAM ? redScoreLbl : blueScoreLbl)->object();
    // Replacing a running tween lets a second goal within the half second start again from double
    // size.
    LTweenScale::Play(&score, {.from = Vector3::ONE * 2, .to = Vector3::ONE, .time = 0.5f, .replaceCurrentTween = true});
    SceneObject& burst = scoreEffects->object();
    // Only x and y follow the score; the burst keeps its own depth.
    burst.SetPosition({score.position().x, score.position().y, burst.position().z});
    scoreEffects->Play();
    Random::Of(goalEffect)->Play();
}

void HockeyGamePlayPanel::DisplayPlayerGoal(bool p_show, const std::string& p_name) {
    goalLbl->object().SetActive(p_show);
    goalLbl->text = WithoutMarks(p_name) + " Scored!";
}

void HockeyGamePlayPanel::DisplayWinner(const std::string& p_name) {
    goalLbl->object().SetActive(true);
    goalLbl->text = WithoutMarks(p_name) + " Wins!";
}

void HockeyCompletePanel::DisplayMatchResult(const std::vector<MinigameResult>& p_sides, bool p_hasOpponentLeft) {
    std::vector<MinigameResult> sides = p_sides;
    RankByScore(sides);
    // Once the opponent has left, the scores no longer count: a player who was behind 2 to 5 still
    // wins.
    SetOutcome(p_hasOpponentLeft ? MatchOutcome::WIN : OutcomeOf(sides), p_hasOpponentLeft ? "Your opponent has left the table." : "");
    for (MinigameResult& side : sides) side.rank = 0;  // the banners say it all
    SetResults(sides, false, 1);
}

}  // namespace game::goalmatch

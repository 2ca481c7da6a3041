/*
 * Shows the running score and combo, keeps touch areas over their lanes, and fills the result
 * screens. During a song the player object pushes new numbers into the play panel. Afterwards
 * players are sorted by ranking and written row by row, and the local player's row also decides
 * the praise and the winning look. Rankings must therefore be set before results are shown.
 */
#include "game/minigames/rhythm/common/RhythmPanels.h"

#include <algorithm>
#include <cmath>
#include <map>

#include "engine/object/Register.h"
#include "engine/ui/Layout.h"
#include "game/ui/tweens/LTweens.h"

namespace game::rhythm {

REGISTER(RhythmPlayPanel)
REGISTER(RhythmPlayerResultPanel)
REGISTER(RhythmCompletePanel)
REGISTER(RhythmResultsPanel)
REGISTER(RhythmViewControl)
REGISTER(LaneButton)
REGISTER(RhythmMobileControl)

// ---- During the song

void RhythmPlayPanel::Reset() {
    UpdateScore(0);
    UpdateCombo(0);
    ShowWaiting(false);
    EnableScoreDisplay(true);
    EnableComboDisplay(true);
}

void RhythmPlayPanel::UpdateScore(int p_score) {
    if (p_score >= 0) scoreText->text = ToText(p_score);
}

// The old text is compared before it is overwritten, so the effect plays only when the number
// changes. A combo of 0 is shown without it.
void RhythmPlayPanel::UpdateCombo(int p_combo) {
    const std::string text = ToText(p_combo);
    if (p_combo >= 1 && comboDisplay->text != text) {
        comboVfx->Play();
        LTweenScale::Play(&comboDisplay->object(), {.from = Vector3::ONE * 1.3f, .to = Vector3::ONE, .time = 0.15f, .replaceCurrentTween = true});
    }
    comboDisplay->text = text;
}

void RhythmMobileControl::OnLateFrame() {
    for (const Ref<LaneButton>& button : laneButtons) button->FitToLane();
}

// The object serves as its own probe: it is placed over both lane edges, and its local x is read
// each time. Edges at -300 and -100 give a width of 200 and a centre of -200.
void LaneButton::FitToLane() {
    const Vector3 target = lane->TargetPosition(), half = Vector3::RIGHT * (laneWidth / 2);
    PlaceOver(object(), target - half);
    const float left = object().localPosition().x;
    PlaceOver(object(), target + half);
    const float right = object().localPosition().x;
    Widget& widget = *object().Get<Widget>();
    // Differences of up to one unit are ignored, so tiny shifts don't resize the widget.
    if (std::abs(widget.size.x - (right - left)) > 1) widget.size.x = right - left;
    // Puts the lower edge at the bottom of the screen, measured from its centre: a height of 400
    // on a screen of 1000 gives y = -300.
    object().SetLocalPosition({(left + right) / 2, (widget.size.y - screenSize().y) / 2, object().localPosition().z});
}

// ---- After the song

void RhythmPlayerResultPanel::DisplayResults(const PlayerStats& p_stats, float p_maxScore) {
    lblScore->text = ToText(p_stats.score);
    maxCombo->text = ToText(p_stats.highestCombo);
    perfect_hit->text = ToText(p_stats.total_perfect);
    great_hit->text = ToText(p_stats.total_great);
    good_hit->text = ToText(p_stats.total_good);
    miss_hit->text = ToText(p_stats.total_miss);
    letter->text = EvaluateOverallRating(p_stats.score, p_maxScore);
    // Reads the letter set just above, so the order matters; an S gives "Ratings_S".
    rating->spriteName = RATINGS + letter->text;
}

// Sorts a copy, so the caller's list keeps its order. Players with equal rankings stay in the
// order given.
void RhythmCompletePanel::ShowMultiplayeResult(const Players& p_players, float p_maxScore) {
    Players players = p_players;
    std::ranges::stable_sort(players, {}, [](const Ref<RhythmPlayer>& p_player) { return p_player->playerRanking; });
    ShowRows(players, p_maxScore);
}

// Row i belongs to player i, so there must be a slot for each player passed in.
void RhythmCompletePanel::ShowRows(const Players& p_players, float p_maxScore) {
    std::vector<MinigameResult> results;
    for (const Ref<RhythmPlayer>& player : p_players)
        results.push_back({player->user(), double(player->playerStats.score), "", player->playerRanking});
    SetResults(results);
    for (std::size_t i = 0; i < p_players.size(); ++i) {
        RhythmPlayerResultPanel& row = *rankingSlots[i].As<RhythmPlayerResultPanel>();
        row.DisplayResults(p_players[i]->playerStats, p_maxScore);
        row.DisplayPlayer(*p_players[i]);
        if (p_players[i]->player().isMe()) ShowPraise(row.letter->text, p_players[i]->playerRanking == 1);
    }
}

// The winning look needs first place and a letter above D, so a lone player ranked 1 with a D
// doesn't get it. A letter outside the table makes at() throw.
void RhythmCompletePanel::ShowPraise(const std::string& p_letter, bool p_isBest) {
    static const std::map<std::string_view, const char*> PRAISE = {
        {"SS", "The crowd goes wild!"}, {"S", "The crowd goes wild!"},    {"A", "What a show!"}, {"B", "What a show!"}, {"C", "They liked it!"},
        {"D", "You're getting there!"}, {"E", "Every star begins small."}};
    ShowOutcome(p_isBest && p_letter != "D" && p_letter != "E", PRAISE.at(p_letter));
}

void RhythmCompletePanel::ShowOutcome(bool p_hasWon, const std::string& p_message) {
    hasDoneWell = p_hasWon;
    lblMessage->text = p_message;
    winLook->SetActive(p_hasWon);
    otherLook->SetActive(!p_hasWon);
}

void RhythmResultsPanel::Reset() {
    for (const Ref<Label>& label : {maxCombo, perfect_hit, great_hit, good_hit, miss_hit}) label->text = "0";
    DisplayTotalScore(0);
}

void RhythmResultsPanel::ReturnToSelectionScreen() {
    resultScreen->SetActive(false);
    musicSelect->SetActive(true);
    Reset();
}

}  // namespace game::rhythm

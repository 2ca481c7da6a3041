#pragma once

#include <string>
#include <vector>

#include "engine/render/ParticleSystem.h"
#include "engine/ui/Sprite.h"
#include "game/minigames/framework/match/MatchViewControl.h"
#include "game/minigames/framework/panels/MinigameQuitGamePanel.h"
#include "game/minigames/rhythm/common/RhythmPlayer.h"

// The screens of both rhythm games during a song and after it.

namespace game::rhythm {

class RhythmPlayPanel : public BasePanel {
    EXPOSE(RhythmPlayPanel, BasePanel, scoreContainer, comboContainer, waitingNote, scoreText, comboDisplay, comboVfx)
public:
    Ref<SceneObject> scoreContainer, comboContainer;
    Ref<SceneObject> waitingNote;  // shown to a player who has finished before the others
    Ref<Label> scoreText, comboDisplay;
    Ref<ParticleSystem> comboVfx;  // played at each hit of a combo

    void Reset();
    void UpdateScore(int p_score);  // ignores a negative score
    void UpdateCombo(int p_combo);
    void EnableScoreDisplay(bool p_on) { scoreContainer->SetActive(p_on); }
    void EnableComboDisplay(bool p_on) { comboContainer->SetActive(p_on); }
    void ShowWaiting(bool p_show) { waitingNote->SetActive(p_show); }
};

// The row of one player: how well they have hit, and the letter of their rating.
class RhythmPlayerResultPanel : public MinigamePlayerResultItem {
    EXPOSE(RhythmPlayerResultPanel, MinigamePlayerResultItem, rating, letter, maxCombo, perfect_hit, great_hit, good_hit, miss_hit)
public:
    static constexpr const char* RATINGS = "Ratings_";  // followed by the letter, it names a sprite

    Ref<Sprite> rating;
    Ref<Label> letter;  // the text on the sprite
    Ref<Label> maxCombo, perfect_hit, great_hit, good_hit, miss_hit;

    void DisplayResults(const PlayerStats& p_stats, float p_maxScore);
    virtual void DisplayPlayer(RhythmPlayer&) {}
};

// The results of a song, the best player first.
class RhythmCompletePanel : public MinigameCompletePanel {
    EXPOSE(RhythmCompletePanel, MinigameCompletePanel)
public:
    using Players = std::vector<Ref<RhythmPlayer>>;

    void SetTitle(const std::string& p_title) { lblTitle->text = p_title; }
    void ShowMultiplayeResult(const Players& p_players, float p_maxScore);
    void ShowSinglePlayerResult(RhythmPlayer& p_player, float p_maxScore) { ShowMultiplayeResult({&p_player}, p_maxScore); }

protected:
    void ShowRows(const Players& p_players, float p_maxScore);  // in the given order
    void ShowOutcome(bool p_hasWon, const std::string& p_message);

private:
    void ShowPraise(const std::string& p_letter, bool p_isBest);
};

// The results of a player who is alone, beside a list of songs to go back to.
class RhythmResultsPanel : public Component {
    EXPOSE(RhythmResultsPanel, Component, resultScreen, musicSelect, gameArea, titleText, totalScore, maxCombo, rating, perfect_hit, great_hit,
           good_hit, miss_hit, ReturnToSelectionScreen)
public:
    Ref<SceneObject> resultScreen, musicSelect, gameArea;
    Ref<Label> titleText, totalScore, maxCombo, rating, perfect_hit, great_hit, good_hit, miss_hit;

    void Reset();
    void DisplayHighestCombo(int p_value) { maxCombo->text = ToText(p_value); }
    void DisplayTotalPerfect(int p_value) { perfect_hit->text = ToText(p_value); }
    void DisplayTotalGreat(int p_value) { great_hit->text = ToText(p_value); }
    void DisplayTotalGood(int p_value) { good_hit->text = ToText(p_value); }
    void DisplayTotalMiss(int p_value) { miss_hit->text = ToText(p_value); }
    void DisplayTotalScore(int p_value) { totalScore->text = Text("Score: ", p_value); }
    void DisplayOverallRating(const std::string& p_text) { rating->text = p_text; }
    void SetTitle(const std::string& p_title) { titleText->text = p_title; }
    void DisplayResultScreen() { resultScreen->SetActive(true); }
    void ReturnToSelectionScreen();
    void HideSelectionScreen() { musicSelect->SetActive(false); }
    void DisplayGameArea() { gameArea->SetActive(true); }
};

class RhythmViewControl : public MatchViewControl {
    EXPOSE(RhythmViewControl, MatchViewControl)
public:
    RhythmPlayPanel& play() const { return dynamic_cast<RhythmPlayPanel&>(*playPanel); }
    RhythmCompletePanel& results() const { return dynamic_cast<RhythmCompletePanel&>(*completePanel); }
};

// A touch area over a lane, from the bottom of the screen upwards. It is as wide as the lane where notes are hit, and passes touches on to the lane.
class LaneButton : public Component {
    EXPOSE(LaneButton, Component, lane, laneWidth, LanePress, LaneRelease, SwipeLeft, SwipeRight, SwipeUp, SwipeDown)
public:
    Ref<RhythmLaneController> lane;
    float laneWidth = 1.2f;  // metres

    void LanePress() { lane->LanePress(); }
    void LaneRelease() { lane->LaneRelease(); }
    void SwipeLeft() { lane->SwipeLeft(); }
    void SwipeRight() { lane->SwipeRight(); }
    void SwipeUp() { lane->SwipeUp(); }
    void SwipeDown() { lane->SwipeDown(); }

    void FitToLane();
};

// The touch areas of a note board. They follow the lanes on every screen.
class RhythmMobileControl : public Component {
    EXPOSE(RhythmMobileControl, Component, laneButtons)
public:
    std::vector<Ref<LaneButton>> laneButtons;

    void OnLateFrame() override;
};

}  // namespace game::rhythm

#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/audio/Audio.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "game/minigames/framework/MinigameResult.h"
#include "game/minigames/framework/panels/MinigameSounds.h"
#include "game/ui/BasePanel.h"
#include "game/ui/StatusBanner.h"

namespace game {

// One row of the results.
class MinigamePlayerResultItem : public Component {
    EXPOSE(MinigamePlayerResultItem, Component, lblRank, lblName, lblScore, medal, medalColors, arrow, OnUIClickPlayer)
public:
    Ref<Label> lblRank, lblName, lblScore;
    Ref<Sprite> medal;               // behind the rank
    std::vector<Color> medalColors;  // by rank; the last one is for all further ranks
    Ref<SceneObject> arrow;          // marks the local player's row

    virtual void SetPlayerInfo(const MinigameResult& p_result);
    void OnUIClickPlayer();  // shows their card

private:
    Shared<UserData> user;
};

enum class MatchOutcome { WIN, DRAW, LOSS };

// The end of a match (template "UI/Minigame/Results"): the outcome, a row for each player, and the buttons to leave or play again.
class MinigameCompletePanel : public BasePanel {
    EXPOSE(MinigameCompletePanel, BasePanel, lblTitle, lblMessage, lossTitle, winLook, otherLook, trophy, trophyColors, rowContainer, rowTemplate,
           rowHeight, winnersBanner, losersBanner, guard, sounds, OnUIClickComplete, OnUIClickRestart)
public:
    Callback<void()> OnEventComplete, OnEventRestart;

    Ref<Label> lblTitle, lblMessage;
    std::string lossTitle = "GOOD GAME!";
    Ref<SceneObject> winLook, otherLook;
    Ref<Sprite> trophy;
    std::vector<Color> trophyColors;  // gold, silver, bronze
    Ref<SceneObject> rowContainer, rowTemplate;
    float rowHeight = 88;                          // the height by which `container` grows for each row
    Ref<SceneObject> winnersBanner, losersBanner;  // copied above the rows of each side
    Ref<SceneObject> guard;                        // covers everything for a moment, since players may still be tapping
    MinigameSounds sounds;

    std::vector<Ref<MinigamePlayerResultItem>> rankingSlots;

    // For the local player: first alone is a win, first among others a draw.
    static MatchOutcome OutcomeOf(const std::vector<MinigameResult>& p_results);

    void SetOutcome(MatchOutcome p_outcome, const std::string& p_message);
    // With p_animate the rows slide in. With p_winners, that many of the first players have won, and a banner stands above either side.
    void SetResults(const std::vector<MinigameResult>& p_results, bool p_animate = false, std::optional<std::size_t> p_winners = {});

    void OnUIClickComplete();
    void OnUIClickRestart();

    void OnEnable() override;
    void OnDisable() override { StatusBanner::isAtBottom = false; }

protected:
    void ShowTrophy(int p_rank);  // of the local player, for each rank that has a colour; 0 is none

    bool hasDoneWell = false;  // decides which jingle the local player hears

private:
    void HideGuard() { guard->SetActive(false); }
    void PlayJingle() { Audio::Play(hasDoneWell ? sounds.won : sounds.lost); }

    float listHeight = 0;  // of all rows
};

}  // namespace game

/*
 * Shows the state of a race in the HUD and its result in a table. ShowProgress has to come before
 * UpdatePlayerProgress, which relies on the number of racers and the index of the main player
 * stored there. The complete panel turns the ordered racers into rows and derives the local
 * player's outcome from their own row.
 */
#include "game/minigames/goalmatch/waterslide/WaterParkPlayPanel.h"

#include <algorithm>

#include "engine/object/Register.h"
#include "game/minigames/framework/PlacementText.h"

namespace game::waterslide {

REGISTER(WaterParkPlayerProgressUI)
REGISTER(WaterParkPlayPanel)
REGISTER(WaterParkCompletePanel)

void WaterParkPlayerProgressUI::SetProgressValue(float p_value) {
    progressBar->value = p_value;
    const float width = progressBar->bar->size.x;
    // The bar's middle is the origin: at a width of 400, progress 0 puts the icon at -200 and 0.75
    // at 100.
    playerIcon->object().SetLocalPosition({width * (p_value - 0.5f), 0, 0});
}

void WaterParkPlayerProgressUI::SetPlayerIcon(bool p_isLeading, bool p_isMainPlayer) {
    // The crown comes first, so a main player in the lead does not see their own icon.
    playerIcon->spriteName = p_isLeading ? leadingSprite : p_isMainPlayer ? mainPlayerSprite : remotePlayerSprite;
}

void WaterParkPlayPanel::ShowProgress(int p_count, int p_mainPlayerID) {
    maxPlayers = p_count;
    mainPlayerID = p_mainPlayerID;
    for (int i = 0; i < std::ssize(players); ++i) {
        WaterParkPlayerProgressUI& bar = *players[static_cast<std::size_t>(i)];
        if (i < maxPlayers) bar.Show();
        else bar.Hide();
        bar.SetPlayerIcon(false, i == mainPlayerID);
        bar.SetProgressValue(0);
    }
}

void WaterParkPlayPanel::UpdatePlayerProgress(int p_leader) {
    // An index that matches no racer, such as -1, leaves everybody without the crown.
    for (int i = 0; i < maxPlayers; ++i) players[static_cast<std::size_t>(i)]->SetPlayerIcon(i == p_leader, i == mainPlayerID);
}

void WaterParkPlayPanel::UpdateRacePlacement(int p_rank) { playerRanking->text = RankText(p_rank); }

void WaterParkPlayPanel::ShowOutcome(bool p_isFinished) {
    StatusBanner::isAtBottom = true;  // it would lie over the outcome
    gameFinishScreen->SetActive(p_isFinished);
    gameOverScreen->SetActive(!p_isFinished);
}

void WaterParkPlayPanel::ShowGameOverScreen(bool p_isCrash) {
    gameOverTitle->text = p_isCrash ? "CRASH!" : "SPLASH!";
    ShowOutcome(false);
}

void WaterParkCompletePanel::DisplayRanking(const std::vector<Shared<UserData>>& p_racers, int p_atGoal, float p_seconds) {
    const auto left = std::make_shared<UserData>();
    left->name = "...";
    std::vector<MinigameResult> results;
    int mine = 0;
    for (const Shared<UserData>& racer : p_racers) {
        const int rank = static_cast<int>(results.size()) + 1;
        if (racer && racer->isMe) mine = rank;
        results.push_back({racer ? racer : left, 0, rank <= p_atGoal ? goalText : failText, rank});
    }
    SetResults(results);
    // With two at the goal, a local player in row 3 has failed. With nobody at the goal, row 1
    // still wins among several racers, but shows the fail message and not a time; alone, it loses.
    const bool isAtGoal = mine > 0 && mine <= p_atGoal;
    const bool hasWon = mine == 1 && (isAtGoal || results.size() > 1);  // to stay on longer than the others is enough
    SetOutcome(hasWon ? MatchOutcome::WIN : MatchOutcome::LOSS, isAtGoal ? PlacementText(mine, p_seconds) : failMessage);
    ShowTrophy(mine);
    if (mine == 0) sounds.lost = "";  // the jingle is for those who have a row
}

}  // namespace game::waterslide

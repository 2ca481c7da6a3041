/*
 * Turns the fighters of a finished match into the rows and the outcome text of the result panel.
 * Each way of ending a match has its own entry point, which settles the outcome, the order of the
 * players and the test for a row's team, and then hands over to ShowRows. Row i must belong to
 * player i there, so sorting has to be done before.
 */
#include "game/minigames/battle/screens/BattleCompletePanel.h"

#include <algorithm>
#include <utility>

#include "engine/object/Register.h"
#include "game/core/DbLog.h"

namespace game::battle {

REGISTER(BattlePlayerResultItem)
REGISTER(BattleCompletePanel)
REGISTER(BattleArenaPlayerResultItem)
REGISTER(BattleTankPlayerResultItem)
REGISTER(BattleArenaCompletePanel)
REGISTER(BattleTankCompletePanel)
REGISTER(DesertBattleCompletePanel)
REGISTER(ArcticBattleCompletePanel)
REGISTER(EggHuntCompletePanel)
REGISTER(IntroBattleCompletePanel)

void SortBySurvival(std::vector<Ref<Fighter>>& p_players) {
    // Equal places are ordered by playId, so the result doesn't depend on the order of the input.
    std::ranges::sort(p_players, {}, [](const Ref<Fighter>& p_player) { return std::pair(p_player->finalPlace, p_player->user()->playId); });
}

void BattlePlayerResultItem::SetPlayerInfo(const MinigameResult& p_result) {
    MinigamePlayerResultItem::SetPlayerInfo(p_result);
    lblLevel->text = ToText(p_result.user->level);
}

void BattlePlayerResultItem::SetPlayer(const Fighter& p_player) {
    lblKills->text = ToText(p_player.currentKillCount);
    lblDeaths->text = ToText(p_player.currentDeathCount);
}

void BattlePlayerResultItem::SetIcon(const std::string& p_spriteName) {
    // A row may come without an icon.
    if (iconPlayer) iconPlayer->spriteName = p_spriteName;
}

void BattleCompletePanel::ShowRows(const Players& p_players, bool p_isRanked, bool p_animate, const Callback<bool(Fighter&)>& p_isTeamA,
                                   std::optional<std::size_t> p_winners) {
    std::vector<MinigameResult> results;
    for (const Ref<Fighter>& player : p_players) {
        // A fighter without a final place gets the number of their row: places 0, 2, 3 are shown
        // as 1, 2, 3.
        const int place = player->finalPlace > 0 ? player->finalPlace : static_cast<int>(results.size()) + 1;
        results.push_back({player->user(), static_cast<double>(player->currentScore), ToText(player->currentScore), p_isRanked ? place : 0});
    }
    // Comes before the loop, which adds the details of the fighters to the rows in rankingSlots.
    MinigameCompletePanel::SetResults(results, p_animate, p_winners);
    for (std::size_t i = 0; i < p_players.size(); ++i) {
        const auto row = rankingSlots[i].As<BattlePlayerResultItem>();
        row->SetPlayer(*p_players[i]);
        // Without a test, the row's team is left as it is.
        if (p_isTeamA) row->SetTeam(p_isTeamA(*p_players[i]));
        if (p_players[i]->player().isMe()) SetScore(p_players[i]->currentScore);
    }
}

void BattleCompletePanel::SetResults(const Players& p_players, bool p_animate) { ShowRows(p_players, false, p_animate, nullptr); }

void BattleCompletePanel::SetResults(bool p_isWon, const Players& p_players, bool p_animate) {
    SetOutcome(p_isWon ? MatchOutcome::WIN : MatchOutcome::LOSS, p_isWon ? "All robots are scrap." : "The robots got all of you.");
    // All players fought on the same side, so every row gets the same team.
    ShowRows(p_players, false, p_animate, [p_isWon](Fighter&) { return p_isWon; });
}

void BattleCompletePanel::SetResults(TEAM_TYPE p_winner, const Players& p_players, bool p_animate) {
    Players players = p_players;
    // Moves the winners to the front and returns the range of the others; within both groups the
    // order stays.
    const auto losers = std::ranges::stable_partition(players, [p_winner](const Ref<Fighter>& p_player) { return p_player->playerTeam == p_winner; });
    const bool isMine = std::any_of(players.begin(), losers.begin(), [](const Ref<Fighter>& p_player) { return p_player->player().isMe(); });
    if (p_winner == TEAM_TYPE::NONE) SetOutcome(MatchOutcome::DRAW, "Neither team wins.");
    else
        SetOutcome(isMine ? MatchOutcome::WIN : MatchOutcome::LOSS, p_winner == TEAM_TYPE::TEAM_A ? "The yellow team wins." : "The green team wins.");
    // Seven players with three losers make the first four rows winners. A draw passes no number
    // instead.
    const std::optional<std::size_t> winners = players.size() - losers.size();
    ShowRows(
        players, false, p_animate, [](Fighter& p_player) { return p_player.playerTeam == TEAM_TYPE::TEAM_A; },
        p_winner == TEAM_TYPE::NONE ? std::nullopt : winners);
}

void BattleCompletePanel::SetBattleRoyalResults(bool p_isWon, const Players& p_players, bool p_animate) {
    Players players = p_players;
    SortBySurvival(players);
    SetOutcome(p_isWon ? MatchOutcome::WIN : MatchOutcome::LOSS, p_isWon ? "You're the last one standing." : "Only the last one standing wins.");
    for (const Ref<Fighter>& player : players) DbLog::Log(Text("Name: ", player->user()->name, "            Time of death: ", player->timeOfDeath));
    // There are no teams here, so the test sets the local player's row apart from the rest.
    ShowRows(players, true, p_animate, [](Fighter& p_player) { return p_player.player().isMe(); });
}

}  // namespace game::battle

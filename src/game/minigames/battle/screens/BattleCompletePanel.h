#pragma once

#include "game/combat/Fighter.h"
#include "game/minigames/framework/panels/MinigameCompletePanel.h"

namespace game::battle {

// Sorts survivors first, and then those who lasted longest. Equal players stay in their order, so that all clients show the same list.
void SortBySurvival(std::vector<Ref<Fighter>>& p_players);

// The row of one player: their score, and how often they have knocked out others and been knocked out.
class BattlePlayerResultItem : public MinigamePlayerResultItem {
    EXPOSE(BattlePlayerResultItem, MinigamePlayerResultItem, lblLevel, lblKills, lblDeaths, iconPlayer, teamBackground, teamAColor, teamBColor)
public:
    Ref<Label> lblLevel, lblKills, lblDeaths;
    Ref<Sprite> iconPlayer;  // optional
    Ref<Sprite> teamBackground;
    Color teamAColor, teamBColor;

    void SetPlayerInfo(const MinigameResult& p_result) override;
    void SetPlayer(const Fighter& p_player);
    void SetIcon(const std::string& p_spriteName);
    void SetTeam(TEAM_TYPE p_team) { SetTeam(p_team == TEAM_TYPE::TEAM_A); }
    void SetTeam(bool p_isTeamA) { teamBackground->color = p_isTeamA ? teamAColor : teamBColor; }
};

// The end of a battle, with a row for each player.
class BattleCompletePanel : public MinigameCompletePanel {
    EXPOSE(BattleCompletePanel, MinigameCompletePanel, lblScore)
public:
    using Players = std::vector<Ref<Fighter>>;

    Ref<Label> lblScore;  // the local player's score

    // With p_animate the rows slide in.
    void SetResults(const Players& p_players, bool p_animate = false);                           // only lists the players, in the given order
    void SetResults(bool p_isWon, const Players& p_players, bool p_animate = false);             // for a match of all players against the computer
    void SetResults(TEAM_TYPE p_winner, const Players& p_players, bool p_animate = false);       // lists the winners first
    void SetBattleRoyalResults(bool p_isWon, const Players& p_players, bool p_animate = false);  // sorted by how long the players lasted
    void SetScore(int p_score) { lblScore->text = ToText(p_score); }

private:
    void ShowRows(const Players& p_players, bool p_isRanked, bool p_animate, const Callback<bool(Fighter&)>& p_isTeamA,
                  std::optional<std::size_t> p_winners = {});
};

class BattleArenaPlayerResultItem : public BattlePlayerResultItem {
    EXPOSE(BattleArenaPlayerResultItem, BattlePlayerResultItem)
};
class BattleTankPlayerResultItem : public BattlePlayerResultItem {
    EXPOSE(BattleTankPlayerResultItem, BattlePlayerResultItem)
};

class BattleArenaCompletePanel : public BattleCompletePanel {
    EXPOSE(BattleArenaCompletePanel, BattleCompletePanel)
};
class BattleTankCompletePanel : public BattleCompletePanel {
    EXPOSE(BattleTankCompletePanel, BattleCompletePanel)
};
class DesertBattleCompletePanel : public BattleCompletePanel {
    EXPOSE(DesertBattleCompletePanel, BattleCompletePanel)
};
class ArcticBattleCompletePanel : public BattleCompletePanel {
    EXPOSE(ArcticBattleCompletePanel, BattleCompletePanel)
};
class EggHuntCompletePanel : public BattleCompletePanel {
    EXPOSE(EggHuntCompletePanel, BattleCompletePanel)
};
class IntroBattleCompletePanel : public BattleCompletePanel {
    EXPOSE(IntroBattleCompletePanel, BattleCompletePanel)
};

}  // namespace game::battle

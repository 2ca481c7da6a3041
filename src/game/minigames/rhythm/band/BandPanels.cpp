/*
 * Fills in the band's icons and the results of a match between two teams. The score rows are built
 * first, then each player's score is added to their team while their row is coloured, and the two
 * totals finally decide the outcome and its texts.
 */
#include "game/minigames/rhythm/band/BandPanels.h"

#include <algorithm>

#include "engine/object/Register.h"
#include "game/core/DbLog.h"
#include "game/minigames/rhythm/band/BandRecords.h"

namespace game::rhythm {

REGISTER(BandGameViewControl)
REGISTER(BandGameRoomPanel)
REGISTER(BandGameRulesPanel)
REGISTER(BandGameStartGamePanel)
REGISTER(BandGamePlayerPreviewPanel)
REGISTER(BandGameQuitPanel)
REGISTER(BandGameResultsPanel)
REGISTER(BandGameCameraAdjust)
REGISTER(BandGameMobileControl)
REGISTER(BandGamePlayPanel)
REGISTER(BandGamePlayerResultPanel)
REGISTER(BandGameCompletePanel)

void BandGamePlayPanel::SetInstrumentDisplay(INSTRUMENT_TYPE p_instrument) {
    // NONE leaves the icon as it was.
    if (p_instrument != INSTRUMENT_TYPE::NONE) instrumentDisplay->spriteName = NamesOf(p_instrument).sprite;
}

void BandGamePlayerResultPanel::DisplayPlayer(RhythmPlayer& p_player) {
    playerInstrument->spriteName = NamesOf(static_cast<BandGamePlayerController&>(p_player).instrumentType).sprite;
}

void BandGameCompletePanel::ShowVSModeResult(const Players& p_players, float p_maxScore) {
    // The rows have to be filled before the loop below changes their colour and hides their rank.
    ShowRows(p_players, p_maxScore);  // team by team, since the players are in the order of their slots
    teamUI->SetActive(true);
    double points[2] = {};
    int members[2] = {}, ownTeam = 0;
    for (std::size_t i = 0; i < p_players.size(); ++i) {  // the rows below theirs are of players who have left, and belong to no team
        BandGamePlayerController& player = *p_players[i].As<BandGamePlayerController>();
        const int team = player.teamNumber;
        // A player with team 0 adds to neither total, but still gets a coloured row.
        if (team == 1 || team == 2) {
            points[team - 1] += player.playerStats.score;
            ++members[team - 1];
        }
        BandGamePlayerResultPanel& row = *rankingSlots[i].As<BandGamePlayerResultPanel>();
        row.DisplayTeamColor(team);
        row.HideRank();
        if (player.isMe()) ownTeam = team;
    }
    for (std::size_t team = 0; team < 2; ++team) {
        // Unequal teams compare averages: 9000 alone beats 6000 and 8000, which make 7000. The
        // lower bound of 1 avoids a division by zero for a team without members.
        if (members[0] != members[1]) points[team] /= std::max(1, members[team]);
        totalTeamScore[team]->text = ToText(static_cast<int>(points[team]));
        DbLog::Log(Text("Team ", team + 1, " total score : ", totalTeamScore[team]->text));
    }
    // The full values are compared, not the shown ones: 5000 and 5000.5 both read 5000, yet the
    // second wins.
    if (points[0] == points[1]) {
        resultLbl_1->text = resultLbl_2->text = "DRAW";
        return ShowOutcome(false, "Neither team was louder.");
    }
    const int winner = points[0] > points[1] ? 1 : 2;
    ShowOutcome(ownTeam == winner, ownTeam == winner ? "Your team was louder!" : "The other team was louder.");
    resultLbl_1->text = winner == 1 ? "VICTORY" : "DEFEAT";
    resultLbl_2->text = winner == 2 ? "VICTORY" : "DEFEAT";
}

}  // namespace game::rhythm

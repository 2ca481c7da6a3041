/*
 * Fills the result panel of a soccer match and switches between its screens. DisplayTotalScores
 * sets the scores and outcomes; DisplayMatchResult passes each team to ShowTeam, which has the
 * rows filled by SetData. Init ties the equip events of two panels to the view control, so that
 * the player gets from the room to the skills and back to the room.
 */
#include "game/minigames/goalmatch/soccer/SoccerViewControl.h"

#include <algorithm>

#include "engine/data/EnumTable.h"
#include "engine/object/Register.h"
#include "game/core/WorldUIEventId.h"
#include "game/minigames/goalmatch/soccer/HUDPanel.h"
#include "game/minigames/goalmatch/soccer/SoccerSkillsPanel.h"
#include "game/minigames/goalmatch/soccer/SoccerTouchControls.h"

namespace game::goalmatch {

REGISTER(SoccerRoomPanel)
REGISTER(SoccerLobbyPanel)
REGISTER(SoccerRulesPanel)
REGISTER(SoccerStartGamePanel)
REGISTER(SoccerPlayerPreviewPanel)
REGISTER(SoccerQuitPanel)
REGISTER(SoccerPlayerEndStats)
REGISTER(SoccerResultPanel)
REGISTER(SoccerViewControl)

// ---- Results

void SoccerPlayerEndStats::SetData(const SoccerPlayerBaseController& p_player) {
    // Kept so that a click on the row can pass the user on to the preview.
    user = p_player.user;
    playerName->text = p_player.playerName;
    playerLevel->text = ToText(user->level);
    playerScores->text = ToText(p_player.goals);
    playerSteals->text = ToText(p_player.steals);
    playerSaves->text = ToText(p_player.saves);
    playerPointer->SetActive(p_player.isMe());
}

void SoccerPlayerEndStats::OnUIClickPlayer() { EventManager::DispatchEvent(WorldUIEventId::SHOW_PLAYER_PREVIEW, PanelState::SHOW, user); }

void SoccerResultPanel::DisplayTotalScores(int p_red, int p_blue, TEAM_TYPE p_own) {
    redScore->text = ToText(p_red);
    blueScore->text = ToText(p_blue);
    static constexpr EnumTable<MatchOutcome, const char*> RESULTS({"VICTORY", "DRAW", "DEFEAT"});
    const TEAM_TYPE winner = LeaderOf(p_red, p_blue);
    // The outcome is seen from the given team: if the winner is RED_TEAM, red gets WIN and blue
    // gets LOSS, and with NONE both get DRAW.
    const auto outcomeOf = [winner](TEAM_TYPE p_team) {
        return winner == TEAM_TYPE::NONE ? MatchOutcome::DRAW : winner == p_team ? MatchOutcome::WIN : MatchOutcome::LOSS;
    };
    redResult->text = RESULTS[outcomeOf(TEAM_TYPE::RED_TEAM)];
    blueResult->text = RESULTS[outcomeOf(TEAM_TYPE::BLUE_TEAM)];
    SetOutcome(outcomeOf(p_own), "");
}

void SoccerResultPanel::DisplayMatchResult(const Team& p_red, const Team& p_blue) {
    const std::size_t lines = std::max({p_red.size(), p_blue.size(), std::size_t{1}});
    // Takes off one rowHeight for each row that neither team needs: with 5 rows and teams of 3 and
    // 2, lines is 3 and two heights go. The sizes are unsigned, so without the min a team larger
    // than the rows would make the difference wrap to a huge number.
    container->Get<Widget>()->size.y -= rowHeight * static_cast<float>(redTeam.size() - std::min(lines, redTeam.size()));
    ShowTeam(redTeam, p_red, "Red team   Name: ");
    ShowTeam(blueTeam, p_blue, "BLue team   Name: ");
}

void SoccerResultPanel::ShowTeam(const Rows& p_rows, const Team& p_team, std::string_view p_title) {
    for (const auto& player : p_team) DbLog::Log(Text(p_title, player->playerName, "  Score: ", player->goals, " Steals: ", player->steals));
    // Rows beyond the team's size are hidden. Players beyond the number of rows are logged above
    // but get no row.
    for (std::size_t i = 0; i < p_rows.size(); ++i) {
        p_rows[i]->object().SetActive(i < p_team.size());
        if (i < p_team.size()) p_rows[i]->SetData(*p_team[i]);
    }
}

// ---- What is shown

void SoccerViewControl::Init(MinigameController& p_controller) {
    MatchViewControl::Init(p_controller);
    roomPanel->OnEventEquip = Call<&SoccerViewControl::OnEventShowSkills>(this);
    skillsPanel->OnEventEquip = Call<&SoccerViewControl::OnEventEquip>(this);
}

void SoccerViewControl::HideAllPanels() {
    MatchViewControl::HideAllPanels();
    skillsPanel->Hide();
    touchControl->Hide();
}

void SoccerViewControl::OnEventShowSkills() {
    // Has to come first, since it hides the skills panel too.
    HideAllPanels();
    skillsPanel->Show();
    playerPreviewPanel->Show();
    ShowCoins();
}

void SoccerViewControl::ShowPlayPanel() {
    MatchViewControl::ShowPlayPanel();
    touchControl->Show();
}

}  // namespace game::goalmatch

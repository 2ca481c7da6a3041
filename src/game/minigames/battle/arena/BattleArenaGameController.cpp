/*
 * Runs the arena battle in its three modes: against robots, team against team, and all against
 * all. In the lobby, the mode and the stage decide which level is shown. Players then get a team
 * and a start point from their place in the room. During the match, each fallen player or robot
 * updates the counters and may end the game, and the results are shown in the form that suits the
 * mode. In all against all, the two teams only separate the local player from the others, so code
 * for that mode must add both teams together.
 */
#include "game/minigames/battle/arena/BattleArenaGameController.h"

#include <algorithm>

#include "engine/audio/Audio.h"
#include "engine/object/LiveList.h"
#include "engine/object/Register.h"
#include "game/data/PlayerManager.h"
#include "game/minigames/battle/screens/BattleCompletePanel.h"
#include "game/minigames/battle/screens/BattleMenuPanels.h"
#include "game/minigames/battle/screens/BattlePlayPanel.h"
#include "game/minigames/battle/screens/BattleViewControl.h"
#include "game/minigames/battle/screens/DirectionMark.h"
#include "game/minigames/framework/panels/MinigameEquipmentPanel.h"
#include "game/progression/guide/NarrativeManager.h"

namespace game::battle {

REGISTER(BattleArenaGameController)

void BattleArenaGameController::Init(GameGatewayHandler& p_handler, const Shared<MinigameVO>& p_game) {
    Parent::Init(p_handler, p_game);
    viewController->EventSelectStage.Add(Call<&BattleArenaGameController::SetModeStage>(this));
    equipmentPanel->AddTo(*viewController);
}

void BattleArenaGameController::ScreenReady() {
    ShowWeapon();
    Parent::ScreenReady();
}

// The preview shows the weapon that the player has chosen, or the one that the arena lends them.
void BattleArenaGameController::ShowWeapon() {
    Shared<AccessoriesVO> weapon = equipmentPanel->GetPick(WeaponInventory::PRIMARY);
    if (!weapon) weapon = Templates::Find(mainPlayerTemplate)->Get<WeaponInventory>()->slots.at(WeaponInventory::PRIMARY)->weapon;
    viewController->playerPreviewPanel.As<BattlePlayerPreviewPanel>()->SetWeapon(weapon);
}

// ---- The lobby

void BattleArenaGameController::StartLobby(const Shared<MinigameModeVO>& p_mode) {
    currentGameMode = p_mode;
    // No stage is picked yet, but the lobby still needs a level to show.
    SetModeStage(nullptr);
    Parent::StartLobby(p_mode);
    CallLater(2, Call<&BattleArenaGameController::ShowModeNarrative>(this));
}

void BattleArenaGameController::ShowModeNarrative() {
    // This runs two seconds after the lobby opens, so the state has to be checked again.
    if (!gatewayHandler || gatewayHandler->isRoomStateReady) return;  // the player has left, or the match begins
    const Ref<SceneObject> parent = viewController->object().parent();
    if (IsMode(MODE_TYPE::VS_AI)) NarrativeManager::Instance().CheckAndShowSquadPVAIIntro(parent);
    else NarrativeManager::Instance().CheckAndShowSquadPVPIntro(parent);
}

// Chooses the level. Matches against robots have one of their own, whatever the stage.
void BattleArenaGameController::SetModeStage(const Shared<MinigameStageVO>& p_stage) {
    if (syncGameAction) return;  // the players already stand in the level
    Ref<BattleArenaLevelController> chosen = aiVSLevel;
    if (!IsMode(MODE_TYPE::VS_AI)) {
        const auto found = std::ranges::find_if(teamVSLevel, [&](const auto& p_level) { return p_level->stageVO == p_stage; });
        // A stage that belongs to no level falls back to the first one, so teamVSLevel must not be
        // empty.
        chosen = found == teamVSLevel.end() ? teamVSLevel.front() : *found;
    }
    // All levels are hidden before the chosen one is shown, since it is among them and would
    // otherwise be hidden again.
    for (const Ref<BattleArenaLevelVSTeam>& level : teamVSLevel) level->HideLevel();
    aiVSLevel->HideLevel();
    chosen->ShowLevel();
    SetLevel(*chosen);
}

// ---- Players

void BattleArenaGameController::SetUpPlayer(BattlePlayerController& p_player) {
    // The cast throws if the player is of another type, so this game must be set up with arena
    // players.
    auto& player = dynamic_cast<BattleArenaPlayerController&>(p_player);
    player.currentMode = currentGameMode;
    // The equipment panel holds the choices of the local player, so the other players must not
    // receive its weapons.
    if (!player.isMe()) return;
    player.OnActionAreaHitTarget = Call<&BattleArenaGameController::OnActionHitTarget>(this);
    // A slot for which no weapon was picked keeps the weapon it already has.
    for (int slot = 0; slot < std::ssize(player.weaponInventory->slots); ++slot)
        if (const auto chosen = equipmentPanel->GetPick(static_cast<std::size_t>(slot)).As<WeaponVO>())
            player.weaponInventory->SetWeapon(slot, chosen);
}

// If there are more players than start points, some of them share one.
static Ref<SceneObject> StartPoint(const std::vector<Ref<SceneObject>>& p_points, int p_index) {
    // With 4 points, the player with index 4 starts at point 0 again. The list must not be empty,
    // or the remainder would divide by zero.
    return p_points.at(static_cast<std::size_t>(p_index) % p_points.size());
}

void BattleArenaGameController::SetTeamByID(Fighter& p_player) {
    auto& player = dynamic_cast<BattleArenaPlayerController&>(p_player);
    const int number = gatewayHandler->GetPlace(*player.userData);
    bool isInTeamA = true;
    // Even places form team A and odd ones team B. Dividing the place by 2 then numbers the
    // players within each team: places 0, 2 and 4 take the points 0, 1 and 2 of team A.
    if (IsMode(MODE_TYPE::VS_TEAM)) isInTeamA = number % 2 == 0;
    // The team therefore differs from device to device for the same player, and has a meaning only
    // locally.
    if (IsMode(MODE_TYPE::FREE_FOR_ALL)) isInTeamA = !player.isMe();  // each player sees themselves alone against all
    player.SetTeam(isInTeamA ? TEAM_TYPE::TEAM_A : TEAM_TYPE::TEAM_B);

    const auto level = currentLevel.As<BattleArenaLevelVSTeam>();
    // A level without team points hands out its positions directly by the place in the room.
    if (!level) player.playerInitialPosition = StartPoint(currentLevel->GetTeamPositions(), number);
    else if (IsMode(MODE_TYPE::FREE_FOR_ALL)) player.playerInitialPosition = StartPoint(level->GetBattleRoyalPositions(), number);
    else player.playerInitialPosition = StartPoint(isInTeamA ? level->GetTeamAPositions() : level->GetTeamBPositions(), number / 2);
    player.SetInitialPosition();
}

bool BattleArenaGameController::AreMates(const Fighter& p_one, const Fighter& p_other) const {
    // The mode is tested first because all opponents share team A here, and comparing teams would
    // make them mates of each other.
    return !IsMode(MODE_TYPE::FREE_FOR_ALL) && Parent::AreMates(p_one, p_other);
}

// ---- The match

void BattleArenaGameController::GameReadyToInit() {
    aiVSLevel->OnActionHitTarget = Call<&BattleArenaGameController::OnActionHitTarget>(this);
    aiVSLevel->OnActionRemoveEnemy = Call<&BattleArenaGameController::OnActionDestroyTarget>(this);
    Parent::GameReadyToInit();
}

void BattleArenaGameController::GameReadyToStart() {
    FormTeams();
    Parent::GameReadyToStart();
}

void BattleArenaGameController::OnBecomeHost() {
    Parent::OnBecomeHost();
    // The host can change during a match, so the level with the robots has to be told as well.
    aiVSLevel->SetHost(gatewayHandler->isHost());
}

BattleArenaPlayPanel& BattleArenaGameController::arenaPanel() const { return dynamic_cast<BattleArenaPlayPanel&>(playPanel()); }

void BattleArenaGameController::ShowPlayPanel() {
    Audio::Play("dari_lasertag_enterarena_option");
    Parent::ShowPlayPanel();
    const int players = static_cast<int>(allPlayers().size());
    if (IsMode(MODE_TYPE::VS_AI)) {
        arenaPanel().ShowAIVS();
        // Against robots the counter rises with each one destroyed, from 0 to the total. In all
        // against all it falls, as it shows the players still standing.
        arenaPanel().SetTarget(0, aiVSLevel->totalTarget);
    } else if (IsMode(MODE_TYPE::FREE_FOR_ALL)) {
        arenaPanel().ShowBattleRoyale();
        arenaPanel().SetTarget(players, players);
    } else {
        arenaPanel().ShowTeamVS();
    }
    ShowRemaining(TEAM_TYPE::TEAM_A);
    ShowRemaining(TEAM_TYPE::TEAM_B);
}

void BattleArenaGameController::ShowRemaining(TEAM_TYPE p_team) {
    arenaPanel().SetPlayerRemaining(p_team, GetRemainingPlayers(p_team), static_cast<int>(GetTeamList(p_team).size()));
}

void BattleArenaGameController::OnActionDestroyTarget(AIController&, int p_remaining) {
    // With 10 robots in total and 3 remaining, the panel shows 7 of 10.
    arenaPanel().SetTarget(aiVSLevel->totalTarget - p_remaining, aiVSLevel->totalTarget);
    if (p_remaining < 1) {
        GameComplete();
        DecideWinner();
    } else if (p_remaining == 1 && mainPlayer && !isGameOver) {
        // The first entry is the last robot standing, provided that the destroyed one has already
        // left the list.
        arenaPanel().targetMark->Point(mainPlayer->player().object(), aiVSLevel->enemies.front()->object(), mainCam);
    }
}

void BattleArenaGameController::OnPlayerOut(Fighter& p_player) {
    // The fallen player must no longer be counted here, since the place below is the number of
    // remaining players plus one: with 3 left, the player comes fourth.
    const int teamA = GetRemainingPlayers(TEAM_TYPE::TEAM_A), teamB = GetRemainingPlayers(TEAM_TYPE::TEAM_B);
    if (IsMode(MODE_TYPE::FREE_FOR_ALL)) {
        // The last two may have knocked each other out. Nobody's place changes when they fall after they have won, or go home after they were out.
        if (winner == TEAM_TYPE::NONE && p_player.finalPlace == 0) p_player.finalPlace = std::max(teamA + teamB + 1, 2);
        arenaPanel().SetTarget(teamA + teamB, static_cast<int>(teamAPlayers().size() + teamBPlayers().size()));
        if (teamA + teamB <= 1) GameComplete();
        return;
    }
    ShowRemaining(p_player.playerTeam);
    // An empty team B ends only a team match. Against robots all players are in team A, so team B
    // is empty from the start and would end the game at the first fall.
    if (teamA == 0 || (IsMode(MODE_TYPE::VS_TEAM) && teamB == 0)) GameComplete();
}

// ---- The end

bool BattleArenaGameController::isWon() const { return mainPlayer && winner == mainPlayer->playerTeam; }

// A team match is announced by the winning team, the other modes by whether the local player has
// won. Without a main player, isWon is false.
void BattleArenaGameController::ShowOutcome() {
    if (IsMode(MODE_TYPE::VS_AI)) arenaPanel().SetVSAIResults(isWon());
    else if (IsMode(MODE_TYPE::FREE_FOR_ALL)) arenaPanel().SetBattleRoyalResults(isWon());
    else arenaPanel().SetVSTeamResults(winner);
}

void BattleArenaGameController::ShowResults() {
    Parent::ShowResults();
    PlayerManager::playerData()->trackData.SendTrackGameComplete(gameVO->id);
    // The panel gets the players of both teams in one list, team A first.
    PlayerList players = teamAPlayers();
    std::ranges::copy(teamBPlayers(), std::back_inserter(players));
    auto& panel = dynamic_cast<BattleCompletePanel&>(*viewController->completePanel);
    if (IsMode(MODE_TYPE::VS_AI)) panel.SetResults(isWon(), players);
    else if (IsMode(MODE_TYPE::FREE_FOR_ALL)) panel.SetBattleRoyalResults(isWon(), players);
    else panel.SetResults(winner, players);
    // Wins are reported for team matches alone; the other two modes end with the panel.
    if (IsMode(MODE_TYPE::VS_TEAM)) ReportWins();
}

}  // namespace game::battle

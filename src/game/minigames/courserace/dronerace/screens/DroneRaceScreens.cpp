/*
 * Connects the shared match screens with the drone race. Init brings the equipment panel into the
 * view and dresses the previewed drone in the chosen parts, play() gives access to the race HUD,
 * and SetResults turns the racers into sorted standings at the end.
 */
#include "game/minigames/courserace/dronerace/screens/DroneRaceScreens.h"

#include <algorithm>

#include "engine/object/Register.h"
#include "game/minigames/courserace/dronerace/drone/DroneRacePlayerController.h"
#include "game/minigames/courserace/dronerace/screens/DroneRacePlayPanel.h"
#include "game/minigames/framework/PlacementText.h"

namespace game::dronerace {

REGISTER(DroneRaceGameModeVO)
REGISTER(DroneRacePlayerPreviewPanel)
REGISTER(DroneRaceEquipmentItem)
REGISTER(DroneRaceEquipmentPanel)
REGISTER(DroneRaceRoomPanel)
REGISTER(DroneRaceRulesPanel)
REGISTER(DroneRaceStartGamePanel)
REGISTER(DroneRaceStageUI)
REGISTER(DroneRaceStageSelectPanel)
REGISTER(DroneRaceLobbyPanel)
REGISTER(DroneRacePlayerResultItem)
REGISTER(DroneRaceResultsPanel)
REGISTER(DroneRaceGameViewController)

void DroneRaceGameViewController::Init(MinigameController& p_controller) {
    // The base class goes first, and the pages are read after the panel has been added. Equipping
    // each page's pick makes the preview match the selection before the player changes anything.
    MatchViewControl::Init(p_controller);
    equipmentPanel->AddTo(*this);
    for (const MinigameEquipmentPage& page : equipmentPanel->pages) playerPreviewPanel->EquipItem(page.pick);
}

// The base class holds the panel under a more general type. A panel of another class makes this
// cast throw std::bad_cast.
DroneRacePlayPanel& DroneRaceGameViewController::play() const { return dynamic_cast<DroneRacePlayPanel&>(*playPanel); }

void DroneRaceResultsPanel::SetResults(const std::vector<Ref<DroneRacePlayerController>>& p_racers, float p_seconds) {
    std::vector<MinigameResult> results;
    for (const Ref<DroneRacePlayerController>& racer : p_racers)
        results.push_back({racer->userData, 0, racer->isFinished() ? "<sprite=flag-checkered>" : "", racer->playerRank});
    // Sorts by rank, lowest first. Racers with equal ranks keep their order from p_racers.
    std::ranges::stable_sort(results, {}, &MinigameResult::rank);
    // The list has to contain the local player, whose rank goes into the headline together with
    // the time.
    const DroneRacePlayerController& me = **std::ranges::find_if(p_racers, [](const auto& p_racer) { return p_racer->isMe(); });
    ShowRanking(results, PlacementText(me.playerRank, p_seconds));
}

}  // namespace game::dronerace

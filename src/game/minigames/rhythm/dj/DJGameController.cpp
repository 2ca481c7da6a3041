/*
 * Runs the DJ variant of the rhythm game: it sets up players at their booths, mixes the stems and
 * exchanges final results. The local statistics go out when the song is finished, and received
 * "finish" actions are passed to DoFinish.
 */
#include "game/minigames/rhythm/dj/DJGameController.h"

#include "engine/object/Register.h"
#include "game/minigames/framework/match/InstantiatePlayer.h"
#include "game/minigames/rhythm/common/RhythmPanels.h"

namespace game::rhythm {

REGISTER(DJGameSyncGameAction)
REGISTER(DJGameSongConfigurationVO)
REGISTER(DJGameController)

static constexpr int BASE_LAYER = 0, SCRATCH_LAYER = 4;

void DJGameController::OpenChannels() {
    syncGameAction = DJGameSyncGameAction::Sync<DJGameSyncGameAction>(*this);
    syncGameAction->MapActionProcess(DJGameSyncGameAction::ACTION_FINISH, {this, [this](DJGameActionDAO& p_action) { DoFinish(p_action); }});
}

DJGameController::Player DJGameController::GeneratePlayer(const Shared<UserData>& p_user) {
    const auto player = InstantiatePlayer<DJGamePlayerController>(*this, p_user, *gameArea);
    player->GenerateObjectPlayer();
    // The slot number counts from 1 and the booths from 0; at() throws if there is no such booth.
    SceneObject& booth = boothOf(*player);
    booth.SetActive(true);
    player->AddUIHandler()->object().SetPosition(booth.position());
    player->ShowName(true);
    return player;
}

// Starts with layer 1 silent, 2 and 3 at full volume and 4 at 0.9.
void DJGameController::PrepareStems() {
    for (int layer = BASE_LAYER + 1; layer <= SCRATCH_LAYER; ++layer) SwitchStems(layer, layer > 1);
}

void DJGameController::SwitchStems(int p_layer, bool p_on) {
    // The base layer is skipped, so a missed note can't silence the song itself.
    if (p_layer != BASE_LAYER) multiMusicPlayer->SetVolume(p_layer, !p_on ? 0 : p_layer == SCRATCH_LAYER ? 0.9f : 1);
}

void DJGameController::OnPlayerLeft(RhythmPlayer& p_player) {
    Parent::OnPlayerLeft(p_player);
    boothOf(p_player).SetActive(false);
}

// Sends under the local user's own name, because receivers reject a record whose name differs from
// its sender's.
void DJGameController::OnFinish() { syncGameAction->SendFinish(mainPlayer->user()->username, mainPlayer->playerStats); }

void DJGameController::ShowResults() {
    RhythmCompletePanel& results = viewControl().results();
    if (rankedPlayers().size() == 1) results.ShowSinglePlayerResult(*mainPlayer, currentPlayingTrack->maxScore);
    else results.ShowMultiplayeResult(rankedPlayers(), currentPlayingTrack->maxScore);
}

}  // namespace game::rhythm

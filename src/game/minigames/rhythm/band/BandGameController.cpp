/*
 * Runs a song for several players and turns the stem of each instrument up or down as its player
 * hits or misses notes. The lobby supplies each player's team and instrument when GeneratePlayer
 * builds them. PrepareStems then connects the local player's notes to syncGameAction, and
 * DoSwitchStem applies the messages of team mates to multiMusicPlayer. The mode decides the stage,
 * the places on it and the form of the results.
 */
#include "game/minigames/rhythm/band/BandGameController.h"

#include "engine/object/Register.h"
#include "game/core/DbLog.h"
#include "game/minigames/framework/match/InstantiatePlayer.h"
#include "game/minigames/rhythm/band/BandGameLobbyPanel.h"
#include "game/minigames/rhythm/band/BandPanels.h"

namespace game::rhythm {

REGISTER(BandGameController)

BandGameLobbyPanel& BandGameController::bandLobby() const { return *lobbyController.As<BandGameLobbyPanel>(); }

MODE BandGameController::mode() const {
    const auto chosen = std::dynamic_pointer_cast<BandGameMultiplayerGameModeVO>(currentGameMode);
    // A mode of another type, or none at all, counts as BAND_MODE.
    return chosen ? chosen->gameMode : MODE::BAND_MODE;
}

void BandGameController::StartLobby(const Shared<MinigameModeVO>& p_mode) {
    // The base class receives the mode first, because mode() below reads currentGameMode and not
    // p_mode.
    RhythmGameController::StartLobby(p_mode);
    currentLevel = mode() == MODE::TWO_VS_TWO ? two_vs_two : twoPlayers;
}

// ---- Players

void BandGameController::OpenChannels() {
    syncGameAction = BandGameSyncGameAction::Sync<BandGameSyncGameAction>(*this);
    syncGameAction->MapActionProcess(BandGameSyncGameAction::ACTION_FINISH, {this, [this](GameActionDAO& p_action) { DoFinish(p_action); }});
    // Hits and misses share one handler, which tells them apart by the action's name.
    syncGameAction->MapActionProcess(BandGameSyncGameAction::ACTION_NOTE_HIT, Call<&BandGameController::DoSwitchStem>(this));
    syncGameAction->MapActionProcess(BandGameSyncGameAction::ACTION_NOTE_MISS, Call<&BandGameController::DoSwitchStem>(this));
    syncGameAction->MapActionProcess(BandGameSyncGameAction::ACTION_SET_INSTRUMENT, Call<&BandGameController::DoSetInstrument>(this));
}

BandGameController::Player BandGameController::GeneratePlayer(const Shared<UserData>& p_user) {
    const auto player = InstantiatePlayer<BandGamePlayerController>(*this, p_user, *gameArea);
    player->LoadCharacter(p_user->avatarData);
    player->ShowCharacter();
    player->GenerateObjectPlayer();
    player->teamNumber = bandLobby().GetTeamNumber(p_user);
    player->instrumentType = p_user->isMe ? bandLobby().GetInstrumentType() : bandLobby().GetPlayerInstrumentID(p_user);
    // Comes after the instrument is set, since outside TWO_VS_TWO the place depends on it.
    SetInstrumentPosition(*player);
    return player;
}

void BandGameController::SetInstrumentPosition(BandGamePlayerController& p_player) {
    if (!currentLevel) currentLevel = twoPlayers;
    // The two teams may hold the same instrument, so here the place follows playId; by instrument,
    // both players would stand on one spot.
    const Ref<SceneObject> place = mode() == MODE::TWO_VS_TWO ? currentLevel->GetInstrumentPosition(p_player.userData->playId)
                                                              : currentLevel->GetInstrumentPosition(p_player.instrumentType);
    if (place) p_player.SetCharacterPosition(*place);
}

void BandGameController::DoSetInstrument(const GameActionDAO& p_action) {
    const Player player = GetPlayer(p_action.playerUser);
    const auto instrument = static_cast<INSTRUMENT_TYPE>(p_action.instrumentID);
    // The local player's instrument comes from the lobby and is not changed by a message. NONE is
    // ignored, so the others keep the instrument they have.
    if (player && player != mainPlayer && instrument != INSTRUMENT_TYPE::NONE) player.As<BandGamePlayerController>()->instrumentType = instrument;
}

// ---- Music. A stem that nobody plays is always heard.

std::string BandGameController::trackId() const { return Text(currentPlayingTrack->songID, "_", NamesOf(me().instrumentType).track); }

void BandGameController::PrepareStems() {
    multiMusicPlayer->Load(std::static_pointer_cast<BandGameSongConfigurationVO>(currentPlayingTrack)->eventSet);
    viewControl().playPanel.As<BandGamePlayPanel>()->SetInstrumentDisplay(me().instrumentType);
    // The player's own stem starts silent and has to be switched on by playing.
    SwitchStems(static_cast<int>(me().instrumentType), false);
    // Builds a callback that sends the player's name and instrument number through the given
    // member function. p_send is captured by value because the callback outlives this call.
    const auto tell = [this](auto p_send) {
        return Callback<void(BandGamePlayerController&, INSTRUMENT_TYPE)>(
            this, [this, p_send](BandGamePlayerController& p_player, INSTRUMENT_TYPE p_instrument) {
                ((*syncGameAction).*p_send)(p_player.userData->username, static_cast<int>(p_instrument));
            });
    };
    me().OnNoteHit = tell(&BandGameSyncGameAction::SendNoteHit);
    me().OnNoteMiss = tell(&BandGameSyncGameAction::SendNoteMiss);
}

void BandGameController::SwitchStems(int p_layer, bool p_on) {
    // The layer numbered NONE is switched on at 0.9, an instrument's layer at 1. Off is 0 for
    // both.
    const float full = p_layer == static_cast<int>(INSTRUMENT_TYPE::NONE) ? 0.9f : 1;
    multiMusicPlayer->SetVolume(p_layer, p_on ? full : 0);
}

// Applies a change of a team mate's instrument, and of no other one. Two who play the same instrument share its stem.
void BandGameController::DoSwitchStem(const GameActionDAO& p_action) {
    const auto player = GetPlayer(p_action.playerUser).As<BandGamePlayerController>();
    if (!player || player->isMe() || player->teamNumber != me().teamNumber) return;
    // Drops a message whose instrument is not the one recorded for the sender, which would
    // otherwise switch a stem that the sender does not play.
    if (p_action.instrumentID != static_cast<int>(player->instrumentType)) return;
    SwitchStems(p_action.instrumentID, p_action.action == BandGameSyncGameAction::ACTION_NOTE_HIT);
}

void BandGameController::OnPlayerLeft(RhythmPlayer& p_player) {
    if (isGameOver) return;  // the song has ended
    Parent::OnPlayerLeft(p_player);
    constexpr float DELAY = 2;
    // The number is read now and captured by value, as the player object may be gone when the
    // delayed call runs. Afterwards the stem stays audible with nobody to play it.
    const int stem = static_cast<int>(static_cast<BandGamePlayerController&>(p_player).instrumentType);
    DbLog::Log(Text("LEAVE : ", stem));
    CallLater(DELAY, {this, [this, stem] { SwitchStems(stem, true); }});
}

// ---- The end

void BandGameController::OnFinish() { syncGameAction->SendFinish(me().userData->username, me().playerStats); }

void BandGameController::ShowResults() {
    BandGameCompletePanel& results = *viewControl().completePanel.As<BandGameCompletePanel>();
    // Both forms get the same ranking and maximum score; only the layout for teams differs.
    if (mode() == MODE::TWO_VS_TWO) results.ShowVSModeResult(rankedPlayers(), currentPlayingTrack->maxScore);
    else results.ShowMultiplayeResult(rankedPlayers(), currentPlayingTrack->maxScore);
}

}  // namespace game::rhythm

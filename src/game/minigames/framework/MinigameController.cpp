/*
 * Takes a minigame through its stages and passes each one on to the parts that are present. Init
 * connects the menus, lobby, player handler and dialogs; StartLobby applies the chosen mode and
 * connects the lobby. When the room is ready SetUpMatch runs, then StartMatch, each guarded by a
 * flag. Every frame the back key may open the quit panel, whose confirmation goes to the gateway
 * handler. CallDestroy ends the session and lets go of everything.
 */
#include "game/minigames/framework/MinigameController.h"

#include <utility>
#include <vector>

#include "engine/audio/Audio.h"
#include "engine/object/Register.h"
#include "game/core/DbLog.h"
#include "game/core/ScreenBase.h"
#include "game/data/PlayerManager.h"
#include "game/minigames/framework/MinigamePlayerHandler.h"
#include "game/minigames/framework/invite/Invitations.h"
#include "game/minigames/framework/invite/InviteFriendPanel.h"
#include "game/minigames/framework/lobby/MinigameLobbyPanel.h"
#include "game/minigames/framework/panels/MinigameMenus.h"
#include "game/minigames/framework/panels/MinigameQuitGamePanel.h"
#include "game/minigames/framework/panels/MinigameStartGamePanel.h"
#include "game/net/GameSessionManager.h"
#include "game/progression/guide/DialoguePanel.h"
#include "game/progression/guide/videos/VideoPlayerManager.h"
#include "game/ui/BackKey.h"

namespace game {

REGISTER(MinigameController)

void MinigameController::Init(GameGatewayHandler& p_handler, const Shared<MinigameVO>& p_game) {
    // Both are stored before the parts are initialised, because those receive this controller and
    // may ask it for them. The game must not be null, as its id is read at the end.
    gatewayHandler = &p_handler;
    gameVO = p_game;
    if (menus) {
        // The panels of the menus replace those set on the controller. This has to happen before
        // the tests below, which connect whichever panels are in place by then.
        lobbyController = menus->lobbyPanel;
        startGamePanel = menus->startGamePanel;
        menus->Init(*this);
    }
    if (lobbyController) {
        lobbyController->EventLobbyRoomReady = Call<&MinigameController::EventLobbyRoomReady>(this);
        lobbyController->Init(*this, p_handler);
    }
    if (playerHandler) playerHandler->Init(*this, p_handler);
    if (quitGamePanel) quitGamePanel->Init();
    if (startGamePanel) {
        startGamePanel->Init();
        startGamePanel->EventInviteFriend = Call<&MinigameController::EventInviteFriend>(this);
    }
    // CallDestroy completes this session.
    GameSessionManager::TrackMinigameSession(p_game->id);
}

Shared<MinigameModeVO> MinigameController::GetGameModeVO(const std::string& p_id) const {
    for (const Shared<MinigameModeVO>& mode : gameModeList)
        if (mode && mode->id == p_id) return mode;
    return nullptr;
}

// ---- Choosing a mode, and inviting buddies

void MinigameController::ShowStartGamePanel(const Shared<MinigameModeVO>& p_mode, bool p_isFromInvite) {
    // The mode is remembered even without a start panel, because ShowInviteFriend sends its id
    // along with the invitations.
    currentGameMode = p_mode;
    if (!startGamePanel) return;
    startGamePanel->Show(p_mode);
    startGamePanel->SetInvitedMode(p_isFromInvite);
}

void MinigameController::CloseStartGamePanel() {
    if (startGamePanel) startGamePanel->Close(false);
}

void MinigameController::ShowInviteFriend(bool p_isFromInvite) {
    // The panel is made on first use and then reused until DestroyInviteFriend.
    if (!inviteFriendPanel) inviteFriendPanel = &InviteFriendPanel::GeneratePanel(FindPanelParent(), {700, 0, -1500});
    inviteFriendPanel->SetGame(gameVO);
    inviteFriendPanel->Show();
    const bool isInLobby = lobbyController && lobbyController->object().isActive();
    inviteFriendPanel->ShowButtonClose(isInLobby);  // beside the start panel it belongs to that
    inviteFriendPanel->StandBeside(isInLobby ? lobbyController.As<MinigameLobbyPanel>() : nullptr);
    if (p_isFromInvite) {
        // Needs invitedData, so a caller may pass true only once an invitation has been accepted.
        inviteFriendPanel->SetInviter(invitedData()->inviter);
    } else if (currentGameMode) {
        inviteFriendPanel->SetGameData(GameInviteData::GAME_MODE, currentGameMode->id);
        // Once invitedData exists without an invitation, inviting has begun, and opening the panel
        // again does not start it anew.
        if (!isInviting()) gatewayHandler->InitInviteFriend();
    }
}

bool MinigameController::isInviting() const { return invitedData() && !invitedData()->invitation; }

SceneObject& MinigameController::FindPanelParent() const {
    // The first of these that has a parent decides, so that the invite panel becomes its sibling.
    // If none has one, the current screen takes it.
    for (const Ref<Component>& panel : std::initializer_list<Ref<Component>>{startGamePanel, lobbyController, quitGamePanel})
        if (panel && panel->object().parent()) return *panel->object().parent();
    return ScreenBase::current->object();
}

void MinigameController::HideInviteFriend() {
    if (inviteFriendPanel) inviteFriendPanel->Hide();
}

void MinigameController::DestroyInviteFriend() {
    // The member is emptied before the panel closes, so a call that comes back from Close finds
    // nothing to close twice.
    if (const auto panel = std::exchange(inviteFriendPanel, nullptr)) panel->Close(true);
}

// ---- The lobby

void MinigameController::StartLobby(const Shared<MinigameModeVO>& p_mode) {
    currentGameMode = p_mode;
    if (gameVO && p_mode) {
        // The limits belong to the mode, and are written before the squad room is set up and the
        // lobby connects, so that both find the numbers of the chosen mode in gameVO.
        gameVO->minPlayer = p_mode->minPlayers;
        gameVO->maxPlayer = p_mode->maxPlayers;
    }
    gatewayHandler->SetupSquadRoom();
    if (menus) menus->ShowLobbyPanel();
    if (lobbyController) lobbyController->Connect();
    DestroyInviteFriend();
}

Table MinigameController::GetInitPlayerLobbyData() { return PlayerManager::playerData()->DefaultInfoToUserVariables(); }

void MinigameController::RoomReady() {
    if (lobbyController) lobbyController->RoomReady();
}

// ---- The match

void MinigameController::SetUpMatch() {
    // Both the lobby's callback and the player handler's room event can lead here. The flag is set
    // before the work begins, so even a call from inside one of these steps returns at once.
    if (std::exchange(isMatchSetUp, true)) return;
    DestroyInviteFriend();  // the invite panel may be open beside the lobby
    Invitations::Clear();
    VideoPlayerManager::CloseVideo();  // the other players do not wait for its end
    GameReadyToInit();
    // With nobody else to wait for, the start follows directly. A multiplayer game needs a
    // separate call to StartMatch.
    if (gameVO && !gameVO->isMultiplayerGame()) StartMatch();
}

void MinigameController::StartMatch() {
    if (!std::exchange(isMatchStarted, true)) GameReadyToStart();
}

void MinigameController::GameReadyToInit() {
    // An override that leaves out the base version also leaves out this message and the player
    // handler's step.
    gatewayHandler->SendGameInit();
    if (playerHandler) playerHandler->GameReadyToInit();
}

void MinigameController::GameReadyToStart() {
    if (lobbyController) DialoguePanel::CloseLastPanel();  // the guide may still be speaking of the lobby
    // The gateway is told first; the player handler then reports the local player as ready and
    // asks for the events of those already present.
    gatewayHandler->SendGameStart();
    if (playerHandler) playerHandler->GameReadyToStart();
}

// ---- Leaving

void MinigameController::OnFrame() {
    CheckAndTriggerQuit();
    if (isGameOver && quitGamePanel && quitGamePanel->isShow()) quitGamePanel->OnUIClickClose();  // there is nothing left to ask
}

// A press that something else has used does not count, so closing another dialog with the back key
// does not also open the quit panel.
bool MinigameController::ConditionTriggerQuit() const { return !isGameOver && BackKey::isUnused(); }

void MinigameController::CheckAndTriggerQuit() {
    if (ConditionTriggerQuit()) ShowQuitPanel();
}

void MinigameController::ShowQuitPanel() {
    if (isGameOver || !quitGamePanel || quitGamePanel->isShow()) return;
    quitGamePanel->Show();
    quitGamePanel->EventConfirmQuit = Call<&MinigameController::EventConfirmQuit>(this);
}

void MinigameController::RequestQuitGame() {
    // The handler is null before Init and after CallDestroy, and a request is then dropped.
    if (gatewayHandler) gatewayHandler->RequestQuitGame();
}

void MinigameController::RequestReplayGame() {
    if (gatewayHandler) gatewayHandler->RequestReplayGame();
}

void MinigameController::QuitGame() { DbLog::Log("MinigameController.QuitGame"); }

void MinigameController::CallDestroy() {
    GameSessionManager::CompleteMinigameSession();
    DbLog::Log("MinigameController.CallDestroy");
    Audio::StopMusic();
    Audio::StopAmbience();
    Audio::StopAll("dari_games_startgame");  // the player may leave during the countdown
    if (lobbyController) lobbyController->CallDestroy();
    // The player handler drops its listeners and avatars before the references below are emptied.
    // From then on isHost answers false and invitedData answers null.
    if (playerHandler) playerHandler->CallDestroy();
    gameVO = nullptr;
    gatewayHandler = nullptr;
    lobbyController = nullptr;
    object().Destroy();
}

}  // namespace game

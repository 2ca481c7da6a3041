/*
 * Takes a running minigame through start-up, its reports to the server and its end. Init publishes
 * the handler in GameGateway, sets up the controller and closes the loader; LoadReady opens it
 * again, takes up a replayed mode or an invitation, and reports a solo game as begun. OnFrame then
 * polls what depends on time, such as idle players and the squad room. The reports stamp the
 * timers from which the play time is derived. CallDestroy, reached by quitting or by the object's
 * destruction, cleans up once, guarded by hasEnded.
 */
#include "game/minigames/framework/gateway/GameGatewayHandler.h"

#include <utility>

#include "engine/maths/Random.h"
#include "engine/object/Register.h"
#include "game/core/DbLog.h"
#include "game/core/ServerConfig.h"
#include "game/data/PlayerManager.h"
#include "game/minigames/framework/GameGateway.h"
#include "game/minigames/framework/MinigameController.h"
#include "game/minigames/framework/invite/Invitations.h"
#include "game/net/SFSManager.h"
#include "game/net/handlers/SFSHandlerExtension.h"
#include "game/net/handlers/SFSHandlerRoom.h"
#include "game/net/handlers/SFSHandlerUser.h"
#include "game/ui/CloudCoverLoader.h"
#include "game/ui/StatusBanner.h"

namespace game {

REGISTER(GameGatewayHandler)

// ---- Start-up

void GameGatewayHandler::Init(const Shared<MinigameVO>& p_game) {
    // Set before the controller's Init, so that code running there already finds this handler and
    // its game.
    GameGateway::gameHandler = this;
    GameGateway::gameVO = gameVO = p_game;
    mainPlayer = PlayerManager::playerData();
    invitedData = GameGateway::invitedData;
    Invitations::RefuseQueued(false);
    if (!gameController) gameController = object().Get<MinigameController>();
    // The list is emptied as it is read, so another Init would move nothing.
    for (const Ref<SceneObject>& moved : std::exchange(moveRootObjects, {}))
        if (moved) moved->SetParent(nullptr);
    gameController->Init(*this, gameVO);
    StartLoadGame();
    // Until the game calls LoadReady, isHandlerLoading stays true, and OnFrame does not give up
    // waiting for a leader.
    if (!isHasExtraLoading) LoadReady();
}

void GameGatewayHandler::StartLoadGame() {
    ShowLoader();
    isHandlerLoading = true;
}

void GameGatewayHandler::ShowLoader() { loader = &CloudCoverLoader::ShowClosed(); }

// Needs the loader that ShowLoader sets. That field is private, so a game whose ShowLoader does
// not call this class's must override this method as well.
void GameGatewayHandler::CompleteLoader() {
    loader->DestroyWhenDoneAnimation();
    loader->OpenCloudAnimation();
}

void GameGatewayHandler::LoadReady() {
    isHandlerLoading = false;
    CompleteLoader();
    gameController->ScreenReady();
    LoadHostConfig();
    // Cleared on reading, so that the next game does not return to this mode again.
    ReturnToLobby(std::exchange(GameGateway::replayedMode, ""));
    if (GameGateway::invitedData && !GameGateway::invitedData->isLeader()) LoadInvitedData(GameGateway::invitedData);
    if (!isMultiplayer) SendGameInit();
    // Waits a frame, since the game's objects have yet to run their start step.
    if (std::exchange(GameGateway::isReplayedAlone, false)) CallLater(0, Call<&MinigameController::StartAgain>(gameController.Get()));
}

void GameGatewayHandler::OnFrame() {
    StatusBanner::isBelowHUD = isRoomStatePlaying;
    if (isMultiplayer && isJoinedRoom) CheckIdlePlayers();
    if (isMultiplayer) ReportInvited();
    if (isJoinedRoom) SearchForOthers();
    if (timerSquadRoom > 0 && Clock::realTime() >= timerSquadRoom) UnlockSquadRoom();
    if (!isHandlerLoading && isWaitingForLeader() && invitedData->isLeaderLost()) StopWaitingForLeader();
}

// ---- Host applications

GameGatewayHandler::Names GameGatewayHandler::GetTestHostArguments(const Names&) {
    const std::string account = Text("_host_test", Random::Int(100, 1000));
    const std::string room = Text(gameVO ? gameVO->gameCode : "TestMPRoom", "_", Random::Int(100, 1000));
    return {"-n", account, "-p", ServerConfig::TEST_HOST_PASSWORD, "-rn", room, "-rp", "", "-z", ServerConfig::ZONE, "-dt", ""};
}

void GameGatewayHandler::OnGetHostData(const std::string&, const std::string& p_value) {
    // A value that names no known mode is ignored.
    if (const Shared<MinigameModeVO> mode = gameController->GetGameModeVO(p_value)) gameController->StartLobby(mode);
}

void GameGatewayHandler::AutoUpdateHostData() {
    if (hostData.empty()) hostData = modeId();
}

std::string GameGatewayHandler::modeId() const { return gameController->currentGameMode ? gameController->currentGameMode->id : ""; }

// ---- Reports to the server

void GameGatewayHandler::UpdateUserVariables(const Table& p_variables) { SFSManager::handlerUser().UpdateUserVariables(p_variables); }
void GameGatewayHandler::UpdateRoomVariables(const Table& p_variables) { SFSManager::handlerRoom().UpdateRoomVariablesServer(p_variables); }

void GameGatewayHandler::SendGameInit() {
    // Stamps the start as well, so that a game which never calls SendGameStart still has a time to
    // count from.
    timerGameInit = timerGameStart = Clock::realTime();
    SFSManager::handlerExtension().SendGameInit(gameVO->id, mainPlayer->username);
}

void GameGatewayHandler::SendGameStart() {
    timerGameStart = Clock::realTime();
    SFSManager::handlerExtension().SendGameStart(gameVO->id, mainPlayer->username);
}

void GameGatewayHandler::SendGameComplete() {
    if (std::exchange(isSendGameComplete, true)) return;
    timerGameComplete = Clock::realTime();
    // A time set by the game wins. Otherwise, with init at 100 s, start at 130 s and completion at
    // 190 s, this gives 60, or 90 without SendGameStart.
    if (timePlay <= 0) timePlay = timerGameComplete - timerGameStart;
    SFSManager::handlerExtension().SendGameComplete(gameVO->id, mainPlayer->username, timePlay, mainPlayer->mgSkill, true);
}

// ---- Leaving

void GameGatewayHandler::RequestQuitGame() { GameGateway::QuitGame(); }
void GameGatewayHandler::RequestReplayGame() { GameGateway::ReplayGame(); }

// The host has removed this player, whose connection was lost for too long. The others are still playing, so the new lobby does not wait for them.
// Whoever already sees the results goes on reading them.
void GameGatewayHandler::EventForceExitRoom(const Shared<ServerRoom>& p_room) {
    const bool hasMoved = p_room != currentRoom;  // with the whole lobby
    if (hasMoved || gameController->isGameOver) return;
    RequestReplayGame();
    GameGateway::LeaveCompanions();
    StatusBanner::ShowNewsInNextScene("You were offline for too long and lost your place.");
}

void GameGatewayHandler::QuitGame() {
    if (hasEnded) return;
    // The report and the controller's QuitGame use gameVO, mainPlayer and gameController, which
    // CallDestroy clears, so it has to come last.
    SendGameComplete();
    gameController->QuitGame();
    CallDestroy();
}

void GameGatewayHandler::CallDestroy() {
    // Destroying the object at the end leads back here through OnDestroy; the flag stops that
    // second pass.
    if (std::exchange(hasEnded, true)) return;
    DbLog::Log("Destroy GatewayHandler");
    // Pending calls, routines and listeners go first, so that none of them meets the fields
    // cleared below.
    CancelCalls();
    StopRoutines();
    RemoveMultiplayerEvents();
    // These flags are static and outlive the handler, so they would carry over into the next
    // screen.
    StatusBanner::isBelowHUD = StatusBanner::isAtBottom = false;
    // The banner is hidden only if it reports a missing player; other news stays up.
    if (!missingPlayer.empty()) StatusBanner::Hide();
    Guard(*this, [this] { LeaveAllRooms(); });
    if (gameController) Guard(*this, [this] { gameController->CallDestroy(); });
    // With gameVO null, isHost() is false from here on.
    gameVO = nullptr;
    gameController = nullptr;
    mainPlayer = nullptr;
    currentRoom = nullptr;
    allPlayerSlots.clear();
    object().Destroy();
}

}  // namespace game

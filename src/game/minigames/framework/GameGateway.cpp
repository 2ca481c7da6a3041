#include "game/minigames/framework/GameGateway.h"

#include <limits>
#include <utility>

#include "engine/maths/Random.h"
#include "engine/resources/Assets.h"
#include "game/core/DbLog.h"
#include "game/core/EventManager.h"
#include "game/core/GameConfig.h"
#include "game/data/WorldRoomManager.h"
#include "game/minigames/framework/MinigameController.h"
#include "game/minigames/framework/gateway/GameGatewayHandler.h"
#include "game/net/SFSEventId.h"
#include "game/net/SFSExtensions.h"
#include "game/net/SFSManager.h"
#include "game/net/SFSVariable.h"
#include "game/net/handlers/SFSHandlerGame.h"
#include "game/net/handlers/SFSHandlerRoom.h"
#include "game/net/handlers/SFSHandlerUser.h"
#include "game/ui/CloudCoverLoader.h"

namespace game {

void GameGateway::Initialise() {
    if (std::exchange(isInited, true)) return;
    DbLog::Log("===== INITIALISE GameGateway =====");
    DrawSeed();
    LoadGameData();
    EventManager::AddListener(SFSEventId::ROOM_JOIN_OK, Call<&GameGateway::EventRoomJoin>());
}

void GameGateway::DrawSeed() { randomSeed = Random::Int(1, std::numeric_limits<int>::max()); }

// ---- The catalogue

void GameGateway::LoadGameData() {
    for (const auto& game : Assets::FindAll<MinigameVO>("Data/MinigameVO")) AddGame(game);
    for (const auto& game : Assets::FindAll<SocialGameVO>("Data/SocialGameVO")) AddSocialGame(game);
}

void GameGateway::AddGame(const Shared<MinigameVO>& p_game) {
    if (p_game) games[p_game->id] = p_game;
}

void GameGateway::AddSocialGame(const Shared<SocialGameVO>& p_game) {
    if (p_game) socialGames[p_game->id] = p_game;
}

// ---- Entering a game

Shared<MinigameVO> GameGateway::SetPlayGame(const Shared<MinigameVO>& p_game) {
    if (!p_game) return nullptr;
    DbLog::Log("Set play game: " + p_game->id);
    return gameVO = p_game;
}

void GameGateway::LoadGame() {
    if (!gameVO) return;
    DbLog::Log("Load game: " + gameVO->id);
    EventManager::DispatchEvent(GatewayEventId::PREPARE_LOAD_GAME, gameVO);
    SFSManager::handlerUser().CleanVariables();
    DrawSeed();
    DbLog::Log("Start load game scene");
    CloudCoverLoader::LoadScene(gameVO->isScene ? gameVO->templatePath : "ScreenGame", true);
    EventManager::DispatchEvent(GatewayEventId::LOAD_GAME, gameVO);
    isJustQuitGame = false;
}

void GameGateway::InitGame(const Shared<MinigameVO>& p_game) {
    SetPlayGame(p_game);
    LeaveOldRoom();
}

void GameGateway::LeaveOldRoom(const Callback<void()>& p_onLeave) {
    if (!SFSManager::handlerRoom().isLeavingRoom) SFSManager::handlerRoom().LeaveRoom(nullptr, p_onLeave);
}

// ---- Leaving a game. A player who is already on the way to another scene always gets there, whatever key they have pressed last: the scene that
// loads would otherwise find a wrong room.

void GameGateway::QuitGame() {
    if (SceneLoader::isLoadingScene()) return;
    EndGame("Quit game: ", gameHandler && gameHandler->gameController->OffersAnotherMatch());
    const Shared<WorldRoomVO> realm = WorldRoomManager::currentRoom;
    WorldRoomManager::SetNextRoom(realm ? realm : WorldRoomManager::GetRoom(GameConfig::DEFAULT_ROOM));
    WorldRoomManager::LoadNextRoom();
}

void GameGateway::ReplayGame() {
    if (SceneLoader::isLoadingScene()) return;
    const bool hasPlayed = gameHandler && (gameHandler->isRoomStatePlaying || !gameHandler->isMultiplayer);
    replayedMode = hasPlayed && gameHandler->isMultiplayer ? gameHandler->modeId() : "";
    isReplayedAlone = hasPlayed && !gameHandler->hasMetOthers;
    const bool isSameGame = gameHandler && gameHandler->gameVO == gameVO;  // some games lead into another one, for all players at once
    if (isSameGame && gameHandler->isRoomStatePlaying) gameHandler->UpdateUserVariable(SFSVariable::IS_READY, GameGatewayHandler::READY_IN_LOBBY);
    EndGame("Replay game: ", true);
    LoadGame();
}

void GameGateway::ChangeGame(const std::string& p_id) {
    if (!HasGame(p_id) || SceneLoader::isLoadingScene()) return;
    EndGame("Change game: ");
    SetPlayGame(p_id);
    LoadGame();
}

// The server pays the round when the player enters the realm.
void GameGateway::TeleportTo(const std::string& p_id) {
    const Shared<WorldRoomVO> realm = WorldRoomManager::currentRoom;
    if (realm) SFSManager::handlerUser().SendExtPlayerOutGame("", realm->sfsRoomName);  // it may be another one than the next
    LeaveCompany();
    WorldRoomManager::SetNextRoom(p_id);
    WorldRoomManager::LoadNextRoom();
}

void GameGateway::EndGame(const char* p_logLine, bool p_mayPlayAgain) {
    DbLog::Log(Text(p_logLine, gameVO ? gameVO->id : ""));
    if (p_mayPlayAgain) ClearInvitedData();
    else LeaveCompany();
    if (gameHandler) {
        gameHandler->QuitGame();
        CloudCoverLoader::ShowClosed();  // the game's objects disappear at once, and would leave an empty screen
    }
    gameHandler = nullptr;
    isJustQuitGame = true;
    Clock::scale = 1;  // the scene change is animated in game time, which a paused game has stopped
}

// Called before the player leaves the room, since a squad sees who leaves it there.
void GameGateway::LeaveCompany() {
    ClearInvitedData();
    LeaveCompanions();
}

void GameGateway::LeaveCompanions() {
    if (SFSManager::isLoggedIn()) SFSManager::handlerGame().SendLeaveCompanions();
}

// Leaves the room if the player quit while the join was still under way, or while the server moved the lobby into this room.
void GameGateway::EventRoomJoin(const ServerEvent& p_event) {
    const Shared<ServerRoom> room = SFSExtensions::GetRoom(p_event);
    if (!room->isGame) return;
    if (isJustQuitGame) SFSManager::handlerRoom().LeaveRoom(room);
    else if (SFSManager::handlerRoom().isLeavingRoom) SFSManager::sfs().LeaveRoom(room);  // what waits for the exit from the old room goes on
}

}  // namespace game

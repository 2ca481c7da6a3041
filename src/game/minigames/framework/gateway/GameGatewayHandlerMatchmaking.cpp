/*
 * Brings the gateway from a single client into a multiplayer room. ConnectServer prepares the
 * search conditions and room variables, waits until an earlier room is left, registers the
 * listeners and hands over to CreateOrJoinRoom, which creates a room, joins one by name or
 * searches. The outcome comes back as events: a search ends in a join or a new room, a failed join
 * is retried or replaced, and a successful one sets currentRoom, on which the players' half of the
 * handler relies. targetRoomName steers these paths and is empty when no particular room is
 * wanted. SetUpMultiplayers has to run before a search or creation, since both read what it
 * prepares.
 */
#include <algorithm>
#include <utility>

#include "game/core/DbLog.h"
#include "game/minigames/framework/GameGateway.h"
#include "game/minigames/framework/MinigameController.h"
#include "game/minigames/framework/gateway/GameGatewayHandler.h"
#include "game/minigames/framework/lobby/MinigameLobbyPanel.h"
#include "game/minigames/framework/panels/MinigameMenus.h"
#include "game/net/SFSEventId.h"
#include "game/net/SFSExtensions.h"
#include "game/net/SFSManager.h"
#include "game/net/SFSVariable.h"
#include "game/net/handlers/SFSHandlerGame.h"
#include "game/net/handlers/SFSHandlerRoom.h"

namespace game {

// ---- Connecting

void GameGatewayHandler::ConnectServer() {
    // The flag is tested and set in one step, so a second call ends here and cannot register the
    // listeners twice.
    if (std::exchange(isCalledConnect, true)) return DbLog::LogError("Call ConnectServer more than once! need to check and fix!");
    SetUpMultiplayers();
    StartRoutine(_ConnectServer());
}

void GameGatewayHandler::SetUpMultiplayers() {
    // This guard is separate from the one in ConnectServer, so the setup may run earlier on its
    // own, and the later call then leaves the slots as they are.
    if (std::exchange(isSetupMultiplayer, true)) return;
    isMultiplayer = true;
    // Slot i holds the player with id i + 1, so a maxPlayer of 4 gives slots for the ids 1 to 4.
    // At least one slot exists even if maxPlayer is 0.
    allPlayerSlots.assign(static_cast<std::size_t>(std::max(gameVO->maxPlayer, 1)), nullptr);
    mainPlayer->isReady = false;
    mainPlayer->playId = 0;  // still the id from the last game
    // When the first player is the host, there is no separate host to wait for. Otherwise this
    // stays false until AddSpectator meets the host application.
    isHostConnected = isFirstPlayerHostMode();
    InitFindRoomExpression();
    InitCreateRoomVariables();
}

MatchExpression& GameGatewayHandler::InitFindRoomExpression() {
    // Assigning a new expression drops the conditions of an earlier call; each And below narrows
    // the search further.
    roomMatchExpression = MatchExpression(MatchExpression::HAS_FREE_PLACES, "=", true);
    if (isFirstPlayerHostMode()) {
        roomMatchExpression.And(MatchExpression::IS_GAME, "=", true).And(MatchExpression::IS_PRIVATE, "=", false);
        roomMatchExpression.And(SFSVariable::ROOM_CLOSED, "!=", true);
        // A continuous game can be entered while it is running, so there a room that is already
        // ready still matches.
        if (!isContinousGame) roomMatchExpression.And(SFSVariable::ROOM_READY, "!=", true);
    }
    // InitCreateRoomVariables writes the same variable into new rooms, and the two must agree or
    // players of one mode would not find each other. Without a mode, rooms of all modes match.
    if (!modeId().empty()) roomMatchExpression.And(SFSVariable::ROOM_GAME_MODE, "=", modeId());
    return roomMatchExpression;
}

Table& GameGatewayHandler::InitCreateRoomVariables() {
    roomCreateVariables = {};
    if (!modeId().empty()) roomCreateVariables[SFSVariable::ROOM_GAME_MODE] = modeId();
    return roomCreateVariables;
}

// Opens the lobby for another match in the same mode. p_modeId is empty if no match is played again.
void GameGatewayHandler::ReturnToLobby(const std::string& p_modeId) {
    const Shared<MinigameModeVO> mode = gameController->GetGameModeVO(p_modeId);
    // An unknown mode gives null and changes nothing, and neither does a handler that is already
    // set up for multiplayer.
    if (!mode || isMultiplayer) return;
    gameController->StartLobby(mode);  // may create the room at once
    if (GameGateway::isReplayedAlone && gameController->menus) gameController->menus->lobbyPanel->StartSoon();
}

Routine GameGatewayHandler::_ConnectServer() {
    co_await Until([] { return !SFSManager::handlerRoom().isLeavingRoom; });  // the player may still be leaving the realm's room
    // The listeners come after the wait, so that events from the room being left are not taken for
    // events of the new one.
    AddMultiplayerEvents();
    ReportInvited();
    // Without a login nothing is requested yet; EventLoginOk then makes the same call once the
    // login is complete.
    if (SFSManager::isLoggedIn()) CreateOrJoinRoom();
}

void GameGatewayHandler::AddMultiplayerEvents() {
    listeners.Add(SFSEventId::ROOM_ADD, Call<&GameGatewayHandler::EventRoomAdd>(this));
    listeners.Add(SFSEventId::ROOM_CREATE_ERROR, Call<&GameGatewayHandler::EventRoomCreateError>(this));
    listeners.Add(SFSEventId::ROOM_GROUP_SUBSCRIBE, Call<&GameGatewayHandler::EventRoomGroupSubscribe>(this));
    listeners.Add(SFSEventId::ROOM_JOIN_OK, Call<&GameGatewayHandler::EventRoomJoin>(this));
    listeners.Add(SFSEventId::ROOM_FIND, Call<&GameGatewayHandler::EventRoomFind>(this));
    listeners.Add(SFSEventId::ROOM_JOIN_ERROR, Call<&GameGatewayHandler::EventRoomJoinError>(this));
    listeners.Add(SFSEventId::ROOM_VARIABLES_UPDATE, Call<&GameGatewayHandler::EventRoomVariablesUpdate>(this));
    listeners.Add(SFSEventId::USER_ENTER_ROOM, Call<&GameGatewayHandler::EventUserEnterRoom>(this));
    listeners.Add(SFSEventId::USER_EXIT_ROOM, Call<&GameGatewayHandler::EventUserExitRoom>(this));
    listeners.Add(SFSEventId::USER_VARIABLES_UPDATE, Call<&GameGatewayHandler::EventUserVariablesUpdate>(this));
    listeners.Add(SFSEventId::CONNECTION_RETRY, Call<&GameGatewayHandler::EventConnectionBroken>(this));
    listeners.Add(SFSEventId::CONNECTION_LOST, Call<&GameGatewayHandler::EventConnectionBroken>(this));
}

void GameGatewayHandler::EventLoginOk(const ServerEvent& p_event) {
    // Events for earlier steps of the login are ignored, because a room can be requested only
    // after the last one.
    if (!SFSExtensions::GetLoginStepComplete(p_event)) return;
    DbLog::Log("Login ok!");
    CallLater(0.5f, Call<&GameGatewayHandler::CreateOrJoinRoom>(this));
}

void GameGatewayHandler::EventLoginError() { DbLog::LogError("Connect/Login error!"); }

// ---- Finding or creating a room

void GameGatewayHandler::SetTargetRoom(const std::string& p_name, const std::string& p_password) {
    targetRoomName = p_name;
    targetRoomPass = p_password;
}

void GameGatewayHandler::CreateOrJoinRoom() {
    // The leader is tested first because a target name means something else for them: it names the
    // room to create, while for others it names the room to join.
    if (isSquadLeader()) CreateGameRoom(targetRoomName, targetRoomPass);
    else if (!targetRoomName.empty()) JoinRoom(targetRoomName, targetRoomPass, false);
    else FindRoom();
}

void GameGatewayHandler::FindRoom() {
    constexpr int MAX_ROOMS = 10;
    DbLog::Log("Find and join room!");
    SFSHandlerRoom& rooms = SFSManager::handlerRoom();
    if (isFirstPlayerHostMode()) rooms.GameFindRoom(roomMatchExpression, gameVO->id, gameVO->gameCode, gameVO->version, MAX_ROOMS);
    else rooms.SendExtGameFindRoom(roomMatchExpression, gameVO->id, gameVO->gameCode, gameVO->version, MAX_ROOMS);
}

void GameGatewayHandler::EventRoomFind(const ServerEvent& p_event) {
    const auto rooms = SFSExtensions::GetRooms(p_event);
    DbLog::Log(Text("Found room: ", rooms.size()));
    // Picks the first room without a password. An empty list and a list of locked rooms both give
    // end(), and then this player opens a room of their own.
    const auto open = std::ranges::find(rooms, false, &ServerRoom::hasPassword);
    if (open == rooms.end()) return CreateGameRoom();
    SFSManager::sfs().AddRoom(*open);
    JoinRoom(*open, "");
}

void GameGatewayHandler::CreateGameRoom(const std::string& p_name, const std::string& p_password, Table p_variables) {
    DbLog::Log("Create room!");
    isRoomCreator = true;
    // Variables prepared by the gateway replace those of the same name from the caller, so the
    // mode in the room matches the one that is searched for.
    for (const auto& [name, value] : roomCreateVariables) p_variables[name] = value;
    // This must come before the room description is built, which takes hostData as it is at that
    // moment.
    AutoUpdateHostData();
    // With isAutoJoin set, no JoinRoom call follows a creation; the flow goes on in EventRoomJoin.
    const SFSHandlerRoom::GameRoom room{.gameId = gameVO->id,
                                        .groupId = gameVO->gameCode,
                                        .version = gameVO->version,
                                        .maxUsers = gameVO->maxPlayer,
                                        .roomName = p_name,
                                        .password = p_password,
                                        .variables = std::move(p_variables),
                                        .hostData = hostData,
                                        .isAutoJoin = true};
    SFSHandlerRoom& rooms = SFSManager::handlerRoom();
    createdRoomName = isFirstPlayerHostMode() ? rooms.GameCreateRoom(room) : rooms.SendExtGameCreateRoom(room);
}

void GameGatewayHandler::EventRoomCreateError() {
    // Creating a room is already the fallback for a failed search or join, so there is nothing
    // left to try and the game is quit.
    DbLog::LogError("Tried to create room but got error!");
    RequestQuitGame();
}

// ---- Joining and leaving a room

void GameGatewayHandler::JoinRoom(const Shared<ServerRoom>& p_room, const std::string& p_password) { JoinRoom(p_room->name, p_password, true); }

void GameGatewayHandler::JoinRoom(const std::string& p_name, const std::string& p_password, bool p_checkHasRoom) {
    DbLog::Log("Gateway join room!");
    SFSManager::handlerRoom().JoinRoom(p_name, p_password, false, p_checkHasRoom);
}

void GameGatewayHandler::EventRoomJoinError() {
    constexpr float RETRY_SECONDS = 3;
    // Without a target, the room came from a search and may have filled up since, so a new room is
    // created instead of trying again.
    if (targetRoomName.empty()) return CreateGameRoom();
    if (isWaitingForLeader()) SFSManager::handlerGame().SendRequestSquadRoom(true);  // the room may be full, or its match may have begun
    // With a maxJoinRoomRetry of 3, the first three failures each plan another attempt and the
    // fourth gives up. The delayed call reads the target again, so a target changed in the
    // meantime is the one used.
    if (++numJoinRoomRetry <= maxJoinRoomRetry) return CallLater(RETRY_SECONDS, Call<&GameGatewayHandler::CreateOrJoinRoom>(this));
    numJoinRoomRetry = 0;
    if (isWaitingForLeader()) StopWaitingForLeader();
    // The target is cleared so that a later failure, now of a room from the search, leads to
    // CreateGameRoom and not to new retries.
    ClearTargetRoom();
    FindRoom();
}

// Called in each frame. While the players are too few for a match, or one is alone, others may be waiting in another lobby.
void GameGatewayHandler::SearchForOthers() {
    constexpr float SECONDS = 5;
    // With minPlayer 1 and maxPlayer 4 this is 2, so somebody alone keeps searching; with
    // minPlayer 3 it is 3. In a game for one player it is 1, and no search starts.
    const int enough = std::max(gameVO->minPlayer, std::min(2, gameVO->maxPlayer));
    const bool isShortOfPlayers = isGathering() && !isContinousGame && totalPlayers < enough;
    // The timer restarts in each frame that does not qualify, so the shortage must last five
    // seconds without a break before a request goes out.
    if (!isHost() || !isShortOfPlayers || isOffline()) lastSearch = Clock::realTime();
    if (Clock::realTime() - lastSearch < SECONDS) return;
    lastSearch = Clock::realTime();
    SFSManager::handlerRoom().SendJoinOthers();
}

// Called when the server has moved everybody into another lobby.
void GameGatewayHandler::ForgetLobby() {
    // Cleared before the users are removed: ReportHostChange then finds no room and does not call
    // SetRoomFreePass for the old one.
    currentRoom = nullptr;
    mainPlayer->isReady = isRoomReadyRequested = false;
    ClearTargetRoom();
    timerSquadRoom = 0;
    // players() returns a copy, so RemoveUser can empty the slots while the loop runs.
    for (const Shared<UserData>& user : players()) RemoveUser(user->sfsUser);
}

void GameGatewayHandler::EventRoomJoin(const ServerEvent& p_event) {
    // A second join without a new handler means a move to another lobby. The old players must go
    // before the new room is stored, or they would keep their slots.
    if (isJoinedRoom) ForgetLobby();
    currentRoom = SFSExtensions::GetRoom(p_event);
    joinedRooms.push_back(currentRoom);
    // The flag stays true through ForgetLobby, so this listener is added on the first join and not
    // again after a move.
    if (!std::exchange(isJoinedRoom, true)) listeners.Add(SFSEventId::RECEIVE_FORCE_EXIT_ROOM, Call<&GameGatewayHandler::EventForceExitRoom>(this));
    DbLog::Log("Join Room: " + currentRoom->name);
    EventManager::DispatchEvent(GatewayEventId::ROOM_JOIN_OK, currentRoom);
    NotifySquadRoom();
    SendGameInit();
}

// The server does not answer a request to leave a room from which it has already removed the player, and the next game would wait for that answer.
void GameGatewayHandler::LeaveRoom(const Shared<ServerRoom>& p_room) {
    DbLog::Log("Leave room!");
    const Shared<ServerRoom> room = p_room ? p_room : currentRoom;
    // The room is dropped from the list even if no request is sent below, so it is not left a
    // second time by LeaveAllRooms.
    std::erase(joinedRooms, room);
    if (room && room->isJoined && SFSManager::sfserver) SFSManager::handlerRoom().LeaveRoom(room);
}

void GameGatewayHandler::LeaveAllRooms() {
    // The list is moved out first because LeaveRoom erases from joinedRooms, which would
    // invalidate a loop running over it.
    for (const Shared<ServerRoom>& room : std::exchange(joinedRooms, {})) LeaveRoom(room);
}

}  // namespace game

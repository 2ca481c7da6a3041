/*
 * Runs a lobby between the game's controller and the gateway. Init stores both and has to come
 * before Connect, which uses the gateway without a check. Gateway events then fill the player list
 * and drive readiness, while OnFrame decides anew whether the host gets a start button. A room is
 * made ready either automatically in EventUserIsReady or by that button, and both ways end in
 * RequestRoomReady. ROOM_STATE_READY is handed on through EventLobbyRoomReady, and CallDestroy
 * cuts the ties again.
 */
#include "game/minigames/framework/lobby/MinigameLobbyController.h"

#include <utility>

#include "engine/object/Register.h"
#include "engine/ui/Controls.h"
#include "game/core/DbLog.h"
#include "game/minigames/framework/MinigameController.h"

namespace game {

REGISTER(MinigameLobbyController)

const Shared<MinigameVO>& MinigameLobbyController::gameVO() const { return gatewayHandler->gameVO; }

void MinigameLobbyController::Init(MinigameController& p_controller, GameGatewayHandler& p_handler) {
    gameController = &p_controller;
    gatewayHandler = &p_handler;
    ShowButtonStart(false);
    EnableButtonStart(false);
    if (listPlayers) listPlayers->Init();
    SetLobbyMessage("");
}

void MinigameLobbyController::Connect() {
    Show(true);
    // The listeners have to be in place before ConnectServer, or events of the join could be
    // missed.
    AddEvents();
    SetLobbyMessage("Joining Room...");
    gatewayHandler->ConnectServer();
}

void MinigameLobbyController::AddEvents() {
    listeners.Add(GatewayEventId::ROOM_JOIN_OK, Call<&MinigameLobbyController::EventRoomJoin>(this));
    listeners.Add(GatewayEventId::ROOM_STATE_READY, Call<&MinigameLobbyController::EventRoomStateReady>(this));
    listeners.Add(GatewayEventId::ROOM_VARIABLES_UPDATE, Call<&MinigameLobbyController::EventRoomVariablesUpdate>(this));
    listeners.Add(GatewayEventId::USER_ENTER_ROOM, Call<&MinigameLobbyController::EventUserEnterRoom>(this));
    listeners.Add(GatewayEventId::USER_EXIT_ROOM, Call<&MinigameLobbyController::EventUserExitRoom>(this));
    listeners.Add(GatewayEventId::USER_IS_READY, Call<&MinigameLobbyController::EventUserIsReady>(this));
    listeners.Add(GatewayEventId::USER_IS_HOST, Call<&MinigameLobbyController::EventUserIsHost>(this));
    listeners.Add(GatewayEventId::USER_VARIABLES_UPDATE, Call<&MinigameLobbyController::EventUserVariablesUpdate>(this));
}

void MinigameLobbyController::CallDestroy() {
    // Events stop first, so that none reaches a lobby that is half taken down. Once gatewayHandler
    // is null, mayStartRoom answers false, and a late frame merely hides the button.
    RemoveEvents();
    if (const auto list = std::exchange(listPlayers, nullptr)) list->CallDestroy();
    gatewayHandler = nullptr;
    EventLobbyRoomReady = nullptr;
    object().Destroy();
}

// ---- What it shows

void MinigameLobbyController::OnFrame() {
    // mayStartRoom has to stand before isGathering, because it is what checks gatewayHandler for
    // null. For the same reason isReadyToStart is asked only when there is a button.
    const bool hasButton = !isAutoRoomStart && mayStartRoom() && gatewayHandler->isGathering();
    ShowButtonStart(hasButton);
    if (hasButton) EnableButtonStart(isReadyToStart());
}

bool MinigameLobbyController::mayStartRoom() const {
    return gatewayHandler && gatewayHandler->isHostConnected && gatewayHandler->isHostOrFirstPlayer();
}

bool MinigameLobbyController::isReadyToStart() const { return gatewayHandler->IsAllPlayersReady(); }

void MinigameLobbyController::SetLobbyMessage(const std::string& p_text) {
    if (lblLobbyMessage) lblLobbyMessage->text = p_text;
}

void MinigameLobbyController::ShowButtonStart(bool p_show) {
    if (btnStartGame) btnStartGame->SetActive(p_show);
}

void MinigameLobbyController::EnableButtonStart(bool p_enable) {
    if (btnStartGame) btnStartGame->Get<Button>()->enabled = p_enable;
}

void MinigameLobbyController::RoomReady() {
    for (const Ref<SceneObject>& button : {btnLeaveGame, btnStartGame})
        if (button) button->Destroy();
    SetLobbyMessage("Starting game...");
}

// ---- The room

void MinigameLobbyController::EventRoomJoin() {
    SetLobbyMessage("");
    gatewayHandler->UpdateUserVariables(gameController->GetInitPlayerLobbyData());
}

void MinigameLobbyController::EventUserEnterRoom(const Shared<UserData>& p_user) {
    if (listPlayers) listPlayers->UserEnterRoom(p_user);
    // Entries are reported again when the match starts, and "rd" must not fall back then.
    if (p_user->isMe && isAutoPlayerReady && !p_user->isReady) gatewayHandler->SetThisPlayerReady(GameGatewayHandler::READY_IN_LOBBY);
}

void MinigameLobbyController::EventUserExitRoom(const Shared<UserData>& p_user) {
    if (listPlayers) listPlayers->UserExitRoom(p_user);
}

// Shows the button at once. OnFrame applies the further conditions in the next frame, such as a
// room that is still gathering.
void MinigameLobbyController::EventUserIsHost(bool p_isHost) { ShowButtonStart(p_isHost && !isAutoRoomStart); }

void MinigameLobbyController::EventUserIsReady(const Shared<UserData>& p_user) {
    if (listPlayers) listPlayers->UserIsReady(p_user);
    if (!isAutoRoomStart || !gatewayHandler || gatewayHandler->isRoomStateReady) return;
    // A continuous game needs only the local player to be ready, any other game needs them all.
    // With two of three players ready, the latter goes on waiting.
    if (gatewayHandler->isContinousGame ? p_user->isMe : gatewayHandler->IsAllPlayersReady()) gatewayHandler->RequestRoomReady();
}

// The callback leaves its field before it runs, so it may call CallDestroy, which clears that
// field, without destroying the function being executed.
void MinigameLobbyController::EventRoomStateReady() { std::exchange(EventLobbyRoomReady, nullptr)(); }

// ---- Buttons

void MinigameLobbyController::OnUIClickLeave() {
    DbLog::Log("Player leave minigame lobby!");
    gatewayHandler->RequestQuitGame();
}

void MinigameLobbyController::OnUIClickStartGame() {
    // The conditions are tested again because the button shows the state of the last frame, and
    // because the countdown of MinigameLobbyPanel gets here without a press.
    if (mayStartRoom() && gatewayHandler->isJoinedRoom && isReadyToStart()) gatewayHandler->RequestRoomReady();
}

}  // namespace game

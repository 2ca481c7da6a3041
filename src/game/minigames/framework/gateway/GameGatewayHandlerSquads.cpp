#include <iterator>
#include <utility>

#include "engine/gameserver/Secrets.h"
#include "game/core/DbLog.h"
#include "game/data/PlayerManager.h"
#include "game/minigames/framework/GameGateway.h"
#include "game/minigames/framework/MinigameController.h"
#include "game/minigames/framework/gateway/GameGatewayHandler.h"
#include "game/minigames/framework/invite/Invitations.h"
#include "game/minigames/framework/panels/MinigameMenus.h"
#include "game/net/SFSManager.h"
#include "game/net/handlers/SFSHandlerGame.h"
#include "game/net/handlers/SFSHandlerRoom.h"

namespace game {

void GameGatewayHandler::ClearInvitedData() {
    invitedData = nullptr;
    GameGateway::ClearInvitedData();
}

// ---- The leader creates a room with a password, and removes that once the squad is in.

void GameGatewayHandler::InitInviteFriend() {
    ClearInvitedData();
    GameGateway::invitedData = invitedData = std::make_shared<GameInviteData>();
}

static std::string MakePassword() {
    constexpr int BYTES = 8;
    return ToHex(MakeKey(BYTES));
}

void GameGatewayHandler::SetupSquadRoom() {
    constexpr int NAME_LETTERS = 5;
    if (!isSquadLeader()) return;
    SetTargetRoom(Text("GA_", gameVO->gameCode, "_S_", StartOf(mainPlayer->username, NAME_LETTERS), "_", GameGateway::randomSeed), MakePassword());
}

std::vector<Shared<UserData>> GameGatewayHandler::membersOnTheWay() const {
    if (!invitedData || !invitedData->isLeader()) return {};
    auto members = invitedData->squad->members;
    std::erase_if(members, [this](const Shared<UserData>& p_member) { return p_member->isMe || FindPlayer(p_member->username); });
    return members;
}

// Sends the squad the name of its room. If the leader was already searching when the first member accepted, this is an ordinary room.
void GameGatewayHandler::NotifySquadRoom() {
    constexpr float SECONDS_FOR_FIRST_MEMBER = 10;
    if (!isSquadLeader()) return;
    SFSManager::handlerGame().SendSquadRoom(true, currentRoom->name, targetRoomPass);
    if (!targetRoomName.empty()) timerSquadRoom = Clock::realTime() + SECONDS_FOR_FIRST_MEMBER;
}

// Answers a member who asks for the room. SFSHandlerGame passes on only the requests of players who have accepted an invitation. Before there is a
// room, nothing is sent here, and NotifySquadRoom answers later.
void GameGatewayHandler::ReceiveRequestSquadRoom(const Shared<ServerUser>& p_member) {
    if (!p_member || !isJoinedRoom) return;
    const Shared<UserData> member = PlayerManager::AddUser(p_member);
    SFSHandlerGame& network = SFSManager::handlerGame();
    const bool isFull = totalPlayers >= gameVO->maxPlayer;
    if (!isRoomStateReady && !isRoomStatePlaying && !isFull) return network.SendSquadRoom(member, true, currentRoom->name, targetRoomPass);
    network.SendSquadRoom(member, true, GameInviteData::ROOM_NOT_AVAILABLE, "");
    Invitations::RemoveMember(member, InvitationStatus::NO_PLACE);
}

void GameGatewayHandler::OnSquadRoomEntered() {
    constexpr float SECONDS_FOR_NEXT_MEMBER = 3;
    if (timerSquadRoom <= 0) return;
    if (!invitedData || totalPlayers >= invitedData->squadCount()) UnlockSquadRoom();
    else timerSquadRoom = Clock::realTime() + SECONDS_FOR_NEXT_MEMBER;
}

void GameGatewayHandler::UnlockSquadRoom() {
    timerSquadRoom = -1;
    SetRoomFreePass();
}

void GameGatewayHandler::SetRoomFreePass() { SFSManager::handlerRoom().SetRoomPassword(""); }

// Called in each frame. While the players who may come back from the last match need all free places, nobody else gets in.
void GameGatewayHandler::KeepPlaces() {
    const auto coming = std::ssize(GameGateway::expectedPlayers);
    const bool isNeeded = coming > 0 && isHost() && isGathering() && totalPlayers + coming >= gameVO->maxPlayer;
    if (std::exchange(arePlacesKept, isNeeded) == isNeeded) return;
    if (!isNeeded) return SetRoomFreePass();
    targetRoomPass = MakePassword();  // for those who are invited now
    SFSManager::handlerRoom().SetRoomPassword(targetRoomPass);
}

// ---- A member waits at the start panel until the leader names the room, and asks again if they are refused there.

bool GameGatewayHandler::isWaitingForLeader() const {
    const bool isSearching = isSetupMultiplayer && targetRoomName.empty();  // for a room of their own
    return !isJoinedRoom && !isSearching && invitedData && invitedData->isFollower();
}

void GameGatewayHandler::LoadInvitedData(const Shared<GameInviteData>& p_data) {
    if (!p_data) return;
    invitedData = p_data;
    DbLog::Log(Text("Load invited data from inviter: ", p_data->inviter ? p_data->inviter->name : ""));
    CallLater(0.1f, Call<&GameGatewayHandler::ProcessInvitedData>(this));
}

void GameGatewayHandler::ProcessInvitedData() {
    const Shared<MinigameModeVO> mode =
        invitedData ? gameController->GetGameModeVO(invitedData->GetGameDataString(GameInviteData::GAME_MODE)) : nullptr;
    if (!mode || isSetupMultiplayer) return;
    gameController->ShowStartGamePanel(mode, true);
    gameController->ShowInviteFriend(true);
    SFSManager::handlerGame().SendRequestSquadRoom(true);
}

// Any name except that of a room of this game counts as ROOM_NOT_AVAILABLE, so a leader cannot send the player into a realm or another game.
void GameGatewayHandler::ReceiveSquadRoom(const std::string& p_roomName, const std::string& p_roomPass) {
    if (!isWaitingForLeader() || isRoomStateReady) return;
    if (!p_roomName.starts_with(Text("GA_", gameVO->gameCode, "_"))) return StopWaitingForLeader();
    SetTargetRoom(p_roomName, p_roomPass);
    const bool isModeKnown = gameController->currentGameMode || gameController->gameModeList.empty();
    if (!isSetupMultiplayer && !isHandlerLoading && isModeKnown)
        gameController->StartLobby(gameController->currentGameMode);  // else ProcessInvitedData asks again
}

// A member who has been refused searches for another room at the next attempt.
void GameGatewayHandler::StopWaitingForLeader() {
    if (isSetupMultiplayer) Invitations::ShowEnd(invitedData->inviter->name);
    else if (gameController->menus) gameController->menus->ShowSquadMissed();
    ClearTargetRoom();
    invitedData->isTooLate = true;
    ClearInvitedData();
    gameController->DestroyInviteFriend();
    gameController->CloseStartGamePanel();
}

}  // namespace game

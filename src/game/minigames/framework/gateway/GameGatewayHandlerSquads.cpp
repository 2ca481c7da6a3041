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
#include "game/net/SFSExtensions.h"
#include "game/net/SFSManager.h"
#include "game/net/SFSVariable.h"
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

void GameGatewayHandler::SetupSquadRoom() {
    constexpr int NAME_LETTERS = 5, PASSWORD_BYTES = 8;
    if (!isSquadLeader()) return;
    const std::string name = Text("GA_", gameVO->gameCode, "_S_", StartOf(mainPlayer->username, NAME_LETTERS), "_", GameGateway::randomSeed);
    SetTargetRoom(name, ToHex(MakeKey(PASSWORD_BYTES)));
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
    if (!isRoomStateReady && !isRoomStatePlaying && HasPlaceFor(member))
        return network.SendSquadRoom(member, true, currentRoom->name, targetRoomPass);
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

// ---- Places in the lobby. The server keeps them for whoever has been invited, and for those of the last match who may play again.

Table GameGatewayHandler::awaited() const { return currentRoom ? SFSExtensions::GetAwaited(*currentRoom) : Table(); }

std::vector<Shared<UserData>> GameGatewayHandler::ledSquad() const {
    return invitedData && invitedData->isLeader() ? invitedData->squad->members : std::vector<Shared<UserData>>();
}

// Called in each frame. Those who have yet to answer an invitation have a place, too.
void GameGatewayHandler::ReportInvited() {
    std::set<std::string> names;
    for (const auto& users : {ledSquad(), Invitations::unanswered()})
        for (const Shared<UserData>& user : users)
            if (!user->isMe && !FindPlayer(user->username)) names.insert(user->username);
    if (std::exchange(invited, names) == names) return;
    UpdateUserVariable(SFSVariable::INVITED, Value::List(names.begin(), names.end()));
}

// Whom others expect has a place, too, unless there already is one for the invitee. The player's own invitations take none until they are accepted.
bool GameGatewayHandler::HasPlaceFor(const Shared<UserData>& p_invitee) const {
    const Shared<MinigameModeVO>& mode = gameController->currentGameMode;
    if (!mode) return true;
    const bool isInvited = p_invitee && invited.contains(p_invitee->username);
    std::set<std::string> taken{mainPlayer->username};
    for (const auto& users : {ledSquad(), players()})
        for (const Shared<UserData>& user : users) taken.insert(user->username);
    for (const auto& [userName, name] : awaited())
        if (!isInvited && !invited.contains(userName)) taken.insert(userName);
    if (p_invitee) taken.erase(p_invitee->username);
    return std::ssize(taken) < mode->maxPlayers;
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

// A member who has been refused searches for another room at the next attempt. A leader who may still keep their place hears of it.
void GameGatewayHandler::StopWaitingForLeader() {
    if (isSetupMultiplayer) Invitations::ShowEnd(invitedData->inviter->name);
    else if (gameController->menus) gameController->menus->ShowSquadMissed();
    ClearTargetRoom();
    ClearInvitedData();
    gameController->DestroyInviteFriend();
    gameController->CloseStartGamePanel();
}

}  // namespace game

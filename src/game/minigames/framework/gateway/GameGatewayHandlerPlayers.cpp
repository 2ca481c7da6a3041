/*
 * Keeps the record of who is in the room, who is the host and how far the match has come. Enter
 * and exit events change allPlayerSlots and totalPlayers together, and each change is followed by
 * a check whether the host is now somebody else. Variables of users show that they are alive and
 * ready; lastPing, renewed by each of them, decides who is reported missing or proposed for
 * removal. In an ordinary match the room's state goes through the server: a request writes a room
 * variable, and the update that comes back sets the state on each client. A continuous game skips
 * that trip and sets the state at once.
 */
#include <algorithm>
#include <iterator>
#include <utility>

#include "engine/data/Contains.h"
#include "game/core/DbLog.h"
#include "game/data/PlayerManager.h"
#include "game/minigames/framework/MinigameController.h"
#include "game/minigames/framework/gateway/GameGatewayHandler.h"
#include "game/net/SFSExtensions.h"
#include "game/net/SFSManager.h"
#include "game/net/SFSVariable.h"
#include "game/net/handlers/SFSHandlerConnection.h"
#include "game/net/handlers/SFSHandlerGame.h"
#include "game/net/handlers/SFSHandlerRoom.h"
#include "game/ui/StatusBanner.h"

namespace game {

// Ids from this value up to 0 belong to spectators, and ids from 1 up are places in
// allPlayerSlots. So -99998 is still a spectator, while -99999 is ignored.
static constexpr int LOWEST_PLAYER_ID = -99998;  // users below it are not in the game at all

// ---- Slots and the host

std::vector<Shared<UserData>> GameGatewayHandler::players() const {
    // The copy keeps the slot order, so front() is the player with the lowest id, and callers may
    // loop over it while slots are being emptied.
    std::vector<Shared<UserData>> present = allPlayerSlots;
    std::erase(present, nullptr);
    return present;
}

Shared<UserData> GameGatewayHandler::FindPlayer(std::string_view p_userName) const {
    for (const Shared<UserData>& user : allPlayerSlots)
        if (user && user->username == p_userName) return user;
    return nullptr;
}

int GameGatewayHandler::GetPlace(const UserData& p_user) const {
    // The place counts from 0 and skips gaps: with the ids 2, 5 and 6 present, the player with id
    // 5 has place 1.
    return static_cast<int>(std::ranges::count_if(players(), [&](const auto& p_other) { return p_other->playId < p_user.playId; }));
}

bool GameGatewayHandler::IsFirstPlayer() const {
    const auto isBeforeMe = [this](const Shared<UserData>& p_user) { return p_user && p_user->playId < mainPlayer->playId; };
    // Empty slots are passed over, so the answer moves to the next player when the one before
    // leaves. If there are no slots at all, it is false.
    return !allPlayerSlots.empty() && std::ranges::none_of(allPlayerSlots, isBeforeMe);
}

bool GameGatewayHandler::IsHost(const ServerUser& p_user) const {
    // Either the host is a player, found by slot, or it is a separate host application that takes
    // no slot.
    return isFirstPlayerHostMode() ? IsHost(p_user.name) : SFSExtensions::IsHostApplication(p_user);
}

bool GameGatewayHandler::IsHost(std::string_view p_userName) const {
    const auto present = players();
    // The host is whoever sits in the lowest occupied slot. If the player in slot 1 leaves while 2
    // and 3 stay, the one in slot 2 becomes host without any message from the server. In the other
    // mode no name is a host.
    return isFirstPlayerHostMode() && !present.empty() && present.front()->username == p_userName;
}

void GameGatewayHandler::ReportHostChange(bool p_wasHost) {
    // Callers read isHost() before they touch the slots and pass it in, so the comparison shows
    // whether their change moved the role to or from this player.
    if (hasEnded || isHost() == p_wasHost) return;
    DbLog::Log(Text("Change to host player: ", isHost()));
    isRoomReadyRequested = false;  // the server refuses the start of a player who is no longer the host
    // If the last host was the leader of a squad, the room is still locked, and only the host can open it.
    if (isHost() && currentRoom && currentRoom->isJoined) SetRoomFreePass();
    EventManager::DispatchEvent(GatewayEventId::USER_IS_HOST, isHost());
}

bool GameGatewayHandler::IsOtherRoom(const Shared<ServerRoom>& p_room, std::string_view p_warning) const {
    // If either room is unknown, the event is not rejected, since there is nothing to compare;
    // rooms are matched by name.
    if (!p_room || !currentRoom || p_room->name == currentRoom->name) return false;
    DbLog::LogWarning(Text(p_warning, p_room->name, " / game room: ", currentRoom->name));
    return true;
}

// ---- Entering

void GameGatewayHandler::EventUserEnterRoom(const Shared<ServerUser>& p_user, const Shared<ServerRoom>& p_room, bool) {
    if (!IsOtherRoom(p_room, Text("User enter from different room: ", p_user->name, " in room "))) AddUser(p_user);
}

void GameGatewayHandler::AddUser(const Shared<ServerUser>& p_user) {
    if (!p_user || p_user->playerId < LOWEST_PLAYER_ID) return;
    const int playerId = p_user->playerId;
    if (playerId < 1) return AddSpectator(p_user, playerId);
    // With four slots an id of 5 is refused here, before any record or count has changed, because
    // the index below would lie outside the vector.
    if (playerId > std::ssize(allPlayerSlots)) return DbLog::LogError("Add user but failed, couldn't get PlayerId: " + p_user->name);

    // This must be read before the slot is filled, as the new player may have a lower id than the
    // present host.
    const bool wasHost = isHost();
    const Shared<UserData> user = PlayerManager::AddUser(p_user);
    hasMetOthers |= !user->isMe;
    user->playId = playerId;
    user->isSpectator = false;
    // A newcomer starts with a fresh time, or the next idle check could take them for missing
    // before their first variable arrives.
    user->lastPing = Clock::realTime();
    // totalPlayers grows only if the slot was empty. A replaced player leaves the number of
    // occupied slots unchanged, so the count must stay too.
    if (const Shared<UserData> replaced = std::exchange(allPlayerSlots[static_cast<std::size_t>(playerId - 1)], user))
        DbLog::LogError(Text("Overlap player in slot ", playerId, ": old user ", replaced->username, " / new user ", user->username));
    else ++totalPlayers;
    DbLog::Log(Text("Add user with playId: ", p_user->name, " / ", playerId));
    EventManager::DispatchEvent(GatewayEventId::USER_ENTER_ROOM, user);
    ReportHostChange(wasHost);
    if (!user->isMe) OnSquadRoomEntered();
}

void GameGatewayHandler::AddSpectator(const Shared<ServerUser>& p_user, int p_playerId) {
    if (p_playerId > 0) return;
    DbLog::Log(Text("Add spectator with playId: ", p_user->name, " / ", p_playerId));
    // The host application enters with an id below 1, so this is where it is noticed. In that mode
    // RequestRoomReady does nothing until this flag is set.
    if (SFSExtensions::IsHostApplication(*p_user)) isHostConnected = true;
    const Shared<UserData> user = PlayerManager::AddUser(p_user);
    user->playId = p_playerId;
    user->isSpectator = true;
    EventManager::DispatchEvent(GatewayEventId::SPECTATOR_ENTER_ROOM, user);
}

// Repeats the enter events for players who are already present, for listeners that were not there
// when they came in.
void GameGatewayHandler::ThrowAllPlayersEvent(bool p_withVariables) {
    for (const Shared<UserData>& user : players()) {
        if (!user->sfsUser) continue;
        EventManager::DispatchEvent(GatewayEventId::USER_ENTER_ROOM, user);
        // Passing the names of all variables makes each count as changed, so the ready state of a
        // player is announced again as well.
        if (p_withVariables) OnUserVariablesUpdate(user->sfsUser, SFSExtensions::GetVariableNames(user->sfsUser->variables));
    }
}

// ---- Leaving

// The player who has left may have been the last one that the others were waiting for.
void GameGatewayHandler::EventUserExitRoom(const Shared<ServerUser>& p_user, const Shared<ServerRoom>& p_room) {
    if (IsOtherRoom(p_room, Text("User leave different room: ", p_user->name, " leave room "))) return;
    RemoveUser(p_user);
    const auto present = players();
    // The event is sent again for a player who may have been ready long before, so that its
    // listeners check anew whether everyone is. Once the match is being played, this is not
    // needed.
    if (!isRoomStatePlaying && !present.empty() && IsAllPlayersReady()) EventManager::DispatchEvent(GatewayEventId::USER_IS_READY, present.front());
}

void GameGatewayHandler::RemoveUser(const Shared<ServerUser>& p_user) {
    if (!p_user || p_user->playerId < LOWEST_PLAYER_ID) return;
    if (p_user->playerId < 1) return RemoveSpectator(p_user, p_user->playerId);
    // The search goes by name and not by id, so the right slot is emptied even if the server's id
    // no longer equals the stored one; the log below shows both.
    const Shared<UserData> user = FindPlayer(p_user->name);
    // A repeated exit, or one after ForgetLobby, ends here, so totalPlayers is not lowered twice
    // for one player. Past this point the user is known to be in a slot.
    if (!user) return;

    const bool wasHost = isHost();
    // The local player's record is kept, since mainPlayer is needed beyond this room.
    if (!user->isMe) PlayerManager::RemoveUser(user);
    *std::ranges::find(allPlayerSlots, user) = nullptr;
    --totalPlayers;
    DbLog::Log(Text("Remove user with playId: ", p_user->name, " / ", user->playId, " / ", p_user->playerId));
    // Once the room is ready the participants are settled, so those who go from then on are
    // remembered as leavers; in the lobby an exit has no such meaning.
    if (isRoomStateReady && !user->isMe) leavers.push_back(user);
    AnnounceExit(*user);
    EventManager::DispatchEvent(GatewayEventId::USER_EXIT_ROOM, user);
    ReportHostChange(wasHost);
}

void GameGatewayHandler::AnnounceExit(const UserData& p_user) {
    // An exit is news only if it affects a running match: not in the lobby, not after the end, and
    // not in a continuous game.
    const bool isNews = !p_user.isMe && isRoomStatePlaying && !isContinousGame && !gameController->isGameOver;
    if (isNews || missingPlayer == p_user.name) {  // the banner waits for this player no more, and must not clear its next message
        missingPlayer.clear();
        StatusBanner::Hide();
    }
    // Shown after Hide, which would otherwise take this message away again.
    if (isNews) StatusBanner::ShowNews(WithoutMarks(p_user.name) + " has left the game.");
}

void GameGatewayHandler::RemoveSpectator(const Shared<ServerUser>& p_user, int p_playerId) {
    const Shared<UserData> user = PlayerManager::GetUser(p_user);
    if (p_playerId > 0 || !user) return;
    DbLog::Log(Text("Remove spectator with playId: ", p_user->name, " / ", p_playerId));
    if (!user->isMe) PlayerManager::RemoveUser(user);
    EventManager::DispatchEvent(GatewayEventId::SPECTATOR_EXIT_ROOM, user);
}

// ---- Players who have lost the connection. Every client changes its variable "pg" every few seconds, and those who have stopped doing so
// time out.

bool GameGatewayHandler::isOffline() const { return SFSManager::handlerConnection().isLineDown(); }

void GameGatewayHandler::CheckIdlePlayers() {
    constexpr float CHECK_SECONDS = 2;
    // Measures the time since the last call. After a sleep of 40 seconds all the others would look
    // 40 seconds silent, though it was this device that did not listen; a gap of more than two
    // seconds therefore renews every lastPing.
    const double now = Clock::realTime(), lasted = now - std::exchange(lastFrame, now);
    // While this device slept or was offline it received nothing, so all timeouts begin again.
    if (isOffline() || lasted > CHECK_SECONDS)
        for (const Shared<UserData>& user : players()) user->lastPing = now;
    // The checks below run at most once in two seconds, and not while offline, when silence says
    // nothing about the other players.
    if (isOffline() || now - lastCheckIdle < CHECK_SECONDS) return;
    lastCheckIdle = now;
    KickIdlePlayers();
    ShowMissingPlayer();
}

// While the client reconnects, and after it has given up, another message says so, and no player is reported as missing.
void GameGatewayHandler::EventConnectionBroken() { missingPlayer.clear(); }

// Asks the server to remove the players who have not answered for long. Only the host does this, or the next player when it is the host who does not
// answer. The player stays until the server reports their exit: they may just be coming back, and then it refuses.
void GameGatewayHandler::KickIdlePlayers() {
    constexpr float GRACE_SECONDS = 10;
    const auto isIdle = [](const Shared<UserData>& p_user) { return !p_user->isMe && SFSManager::CheckLongIdle(p_user->lastPing); };
    const auto present = players();
    // The local player is never idle here, so each client looks for the first player who still
    // answers and acts only if that is itself. With players 1, 2 and 3 and a silent 1, client 2
    // sends the request, while client 3 finds 2 and returns.
    const auto first = std::ranges::find_if_not(present, isIdle);
    if (first == present.end() || !(*first)->isMe) return;
    for (const Shared<UserData>& user : present) {
        if (!isIdle(user)) continue;
        // Moving the time ten seconds ahead keeps the same request from going out at every check,
        // and gives the server time to report the exit.
        user->lastPing = Clock::realTime() + GRACE_SECONDS;
        SFSManager::handlerGame().SendRequesstKickPlayer(user->username);
        DbLog::Log(Text("Force kick user: ", user->username, " / ", user->playId));
    }
}

void GameGatewayHandler::ShowMissingPlayer() {
    constexpr float PATIENCE = 6;  // seconds: two pings
    const auto isMissing = [](const Shared<UserData>& p_user) { return !p_user->isMe && Clock::realTime() - p_user->lastPing > PATIENCE; };
    const auto present = players();
    const auto missing = std::ranges::find_if(present, isMissing);
    // After the end of the match nobody is waited for, so the name is empty and a banner still
    // showing is taken down.
    const std::string name = missing == present.end() || gameController->isGameOver ? "" : (*missing)->name;
    // The banner is touched only when the name changes. If nobody was missing before and nobody is
    // now, another message on it stays.
    if (std::exchange(missingPlayer, name) == name) return;
    if (name.empty()) StatusBanner::Hide();
    else StatusBanner::ShowBusy(Text("Waiting for ", WithoutMarks(name), " to reconnect..."));
}

// ---- Players getting ready

void GameGatewayHandler::SetThisPlayerReady(int p_state) {
    NotifyPlayerStatusReady(p_state);
    // Called directly because EventUserVariablesUpdate skips the local player's own variables, so
    // the server's echo would not mark them as ready.
    SetPlayerReady(mainPlayer);
}

void GameGatewayHandler::NotifyPlayerStatusReady(int p_state) { UpdateUserVariable(SFSVariable::IS_READY, p_state); }

void GameGatewayHandler::SetPlayerReady(const Shared<UserData>& p_user) {
    if (!p_user) return;
    if (!p_user->isMe) {  // the local player's record is newer than their variables
        p_user->LoadNameFromSFS();
        p_user->LoadLevelFromSFS();
    }
    // Set before the event, so that a listener asking IsAllPlayersReady already counts this
    // player.
    p_user->isReady = true;
    DbLog::Log(Text("Player ready: ", p_user->name, " / isMe: ", p_user->isMe));
    EventManager::DispatchEvent(GatewayEventId::USER_IS_READY, p_user);
}

bool GameGatewayHandler::IsAllPlayersReady() const {
    // The minimum applies only until the room is ready. With minPlayer 2, one ready player alone
    // is not enough in the lobby, but is enough if the other leaves after the room became ready.
    if (!gameVO || (!isRoomStateReady && totalPlayers < gameVO->minPlayer)) return false;
    // Empty slots do not hold up the start. With no players at all this would be true, which is
    // why EventUserExitRoom also checks that somebody is present.
    return std::ranges::all_of(allPlayerSlots, [](const auto& p_user) { return !p_user || p_user->isReady; });
}

void GameGatewayHandler::EventUserVariablesUpdate(const Shared<ServerUser>& p_user, const Names& p_changed) {
    if (!p_user->isItMe) OnUserVariablesUpdate(p_user, p_changed);
}

void GameGatewayHandler::OnUserVariablesUpdate(const Shared<ServerUser>& p_user, const Names& p_changed) {
    if (p_changed.empty()) return;
    // Players are looked up in their slots and spectators in PlayerManager, since spectators have
    // no slot. Only an unknown player is worth a warning.
    const Shared<UserData> user = p_user->playerId > 0 ? FindPlayer(p_user->name) : PlayerManager::GetUser(p_user);
    if (!user) {
        if (p_user->playerId > 0) DbLog::LogWarning("Got changed variables of null user! user: " + p_user->name);
        return;
    }
    const auto isChanged = [&](std::string_view p_name) { return Contains(p_changed, p_name); };
    // Any changed variable counts as a sign of life, not just the regular "pg".
    user->lastPing = Clock::realTime();
    if (isChanged(SFSVariable::AVATAR) && !user->isMe) user->LoadAvatarFromSFS();
    EventManager::DispatchEvent(GatewayEventId::USER_VARIABLES_UPDATE, user, p_changed);
    if (!isChanged(SFSVariable::IS_READY) || !SFSExtensions::GetIsReady(*p_user)) return;
    // Somebody who is ready for the next lobby must not be marked ready in this match, so they
    // only cause a message, and that only once the match is over.
    if (!IsInNextLobby(*p_user)) SetPlayerReady(user);
    else if (gameController->isGameOver) StatusBanner::ShowNews(WithoutMarks(user->name) + " wants to play again.");
}

bool GameGatewayHandler::IsInNextLobby(const ServerUser& p_user) const {
    const bool hasMatchBegun = gameController->isGameOver || (isRoomStatePlaying && !isContinousGame);
    // The same value means two things. Before the match READY_IN_LOBBY is ordinary readiness and
    // the result is false; once the match has begun it means the player waits for another one.
    return hasMatchBegun && p_user.variables.Find(SFSVariable::IS_READY).As<int>() == READY_IN_LOBBY;
}

// ---- The room getting ready. In a continuous game each client keeps these states for itself.

void GameGatewayHandler::RequestRoomReady() {
    const bool mayRequest = isContinousGame || (isHostConnected && isHostOrFirstPlayer());
    if (!isGathering() || !mayRequest) return;
    DbLog::Log(isContinousGame ? "Request Room Ready: Continous mode" : "Request Room Ready");
    // Must be set before the calls below: in a continuous game SetRoomStatusReady consumes it at
    // once to see whether this client made the request.
    isRoomReadyRequested = true;
    if (isContinousGame) SetRoomStatusReady(true);
    else NotifyRoomStatusReady(true);
}

void GameGatewayHandler::NotifyRoomStatusReady(bool p_isReady) {
    if (isContinousGame || !isHostConnected || !isHostOrFirstPlayer()) return;
    DbLog::Log("Notify Room Ready");
    // Only the variable is sent; isRoomStateReady changes when EventRoomVariablesUpdate brings the
    // value back.
    UpdateRoomVariable(SFSVariable::ROOM_READY, p_isReady);
}

// All clients hear of the players and of the start in the same order, so they agree on who takes part. If too few are left, the lobby goes on.
void GameGatewayHandler::SetRoomStatusReady(bool p_isReady) {
    // Cleared on every path, also when nothing changes below, so an old request cannot be credited
    // to a later start.
    const bool isRequested = std::exchange(isRoomReadyRequested, false);
    // With minPlayer 2, the other player may leave between the request and its answer. One is then
    // left, the variable is set back to false and this state stays as it was.
    if (p_isReady && !isContinousGame && (!gameVO || totalPlayers < gameVO->minPlayer)) return NotifyRoomStatusReady(false);
    if (std::exchange(isRoomStateReady, p_isReady) == p_isReady) return;
    DbLog::Log(Text("Set Room Status Ready: ", p_isReady));
    if (!p_isReady) return;
    // The client that made the request also calls RoomReady, before the event; the others get the
    // event alone.
    if (isRequested) gameController->RoomReady();
    EventManager::DispatchEvent(GatewayEventId::ROOM_STATE_READY, true);
}

void GameGatewayHandler::RequestStartGame() {
    DbLog::Log("Request Start Game");
    if (isContinousGame) SetRoomStatusPlaying(true);
    else NotifyRoomStatusPlaying(true);
}

void GameGatewayHandler::NotifyRoomStatusPlaying(bool p_isPlaying) {
    // Stricter than the ready request: here being the first player is not enough, the client must
    // be the host.
    if (isContinousGame || !isHost()) return;
    DbLog::Log(Text("Notify Room Playing: ", p_isPlaying));
    UpdateRoomVariable(SFSVariable::ROOM_PLAYING, p_isPlaying);
}

void GameGatewayHandler::SetRoomStatusPlaying(bool p_isPlaying) {
    // A repeated value ends here, so listeners hear of the start once and not with every update.
    if (std::exchange(isRoomStatePlaying, p_isPlaying) == p_isPlaying) return;
    DbLog::Log(Text("Set Room Status Playing: ", p_isPlaying));
    if (p_isPlaying) EventManager::DispatchEvent(GatewayEventId::ROOM_STATE_PLAYED, true);
}

float GameGatewayHandler::WaitAfterServer(float p_seconds) const {
    // The ping is in milliseconds: of 3 seconds with a ping of 200, 2.8 remain. A ping longer than
    // the wait gives 0 and not a negative time.
    return std::max(p_seconds - static_cast<float>(SFSManager::pingTime()) / 1000, 0.f);
}

float GameGatewayHandler::WaitAfterHost(float p_seconds) const {
    const auto present = players();
    // The host waits the full time and the others deduct how long the first player's message took,
    // so all finish at about the same moment: 3 seconds with a latency of 0.25 become 2.75.
    return isHost() || present.empty() ? p_seconds : std::max(p_seconds - SFSManager::LatencyFrom(present.front()->sfsUser), 0.f);
}

void GameGatewayHandler::RequestCloseRoom() {
    if (!isHost()) return;
    DbLog::Log("Request Close Room");
    SFSManager::handlerRoom().GameCloseRoom(targetRoomName);
}

void GameGatewayHandler::EventRoomVariablesUpdate(const Shared<ServerRoom>&, const Names& p_changed) {
    const Shared<ServerRoom> room = currentRoom;  // a listener may quit the game
    if (!room || p_changed.empty()) return;
    if (!isContinousGame)
        for (const std::string& name : p_changed) {
            const Value& value = room->variables.Find(name);
            // A value that is not a bool counts as false, so a variable of the wrong type cannot
            // start a match.
            const bool isSet = value.Is<bool>() && value.As<bool>();
            if (name == SFSVariable::ROOM_READY) SetRoomStatusReady(isSet);
            else if (name == SFSVariable::ROOM_PLAYING) SetRoomStatusPlaying(isSet);
        }
    // Sent after the states above are set, so listeners already see the new ones; in a continuous
    // game this event is all that happens here.
    EventManager::DispatchEvent(GatewayEventId::ROOM_VARIABLES_UPDATE, room, p_changed);
}

}  // namespace game

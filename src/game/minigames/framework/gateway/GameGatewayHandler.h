#pragma once

#include <set>
#include <string>
#include <vector>

#include "engine/object/SceneObject.h"
#include "game/core/EventManager.h"
#include "game/data/PlayerData.h"
#include "game/minigames/framework/GameInviteData.h"
#include "game/minigames/framework/GatewayEventId.h"
#include "game/minigames/framework/MinigameVO.h"

namespace game {

class CloudCoverLoader;
class MinigameController;

// Connects one running minigame to the game server. It does the matchmaking, keeps the player slots and the host role, takes the room
// from gathering through ready to playing, and reports all of it as the events of GatewayEventId. Each game derives a class of its own.
class GameGatewayHandler : public Component {
    EXPOSE(GameGatewayHandler, Component, gameController, moveRootObjects, isHasExtraLoading, isContinousGame, maxJoinRoomRetry)
public:
    using Names = std::vector<std::string>;
    static constexpr int READY_IN_LOBBY = 1, READY_IN_GAME = 2;  // values of the user variable "rd"

    Ref<MinigameController> gameController;         // by default the one on the same object
    std::vector<Ref<SceneObject>> moveRootObjects;  // moved to the top of the scene by Init
    bool isHasExtraLoading = false;                 // the game calls LoadReady itself
    bool isContinousGame = false;                   // its rooms keep running while players come and go
    int maxJoinRoomRetry = 5;

    Shared<MinigameVO> gameVO;
    Shared<PlayerData> mainPlayer;
    Shared<GameInviteData> invitedData;
    Shared<ServerRoom> currentRoom;
    std::vector<Shared<UserData>> allPlayerSlots;  // player id n sits in slot n - 1; empty slots are null
    int totalPlayers = 0;
    float timePlay = 0;  // seconds; a game may set it before it completes

    bool isHandlerLoading = false, isMultiplayer = false, isRoomCreator = false, isJoinedRoom = false;
    bool isHostConnected = false;  // always in player-hosted games; otherwise once the host application has joined
    bool isRoomStateReady = false, isRoomStatePlaying = false;
    bool hasMetOthers = false;                   // whether there have been other players in this room
    std::vector<Shared<UserData>> leavers;       // the other players who have left since the lobby closed
    std::string hostData;                        // for the host application; by default the mode's id
    std::string targetRoomName, targetRoomPass;  // the squad's room
    std::string createdRoomName;

    std::string modeId() const;  // empty while none is chosen

    // ---- The host is the player in the lowest occupied slot, so the role passes on when they leave. Games ask isHost().
    bool isHost() const { return isFirstPlayerHostMode() && IsFirstPlayer(); }
    bool IsHost(const ServerUser& p_user) const;  // true for the host application, too
    bool IsHost(std::string_view p_userName) const;

    // In a server-hosted game no player is the host, but a host application. The first player still starts the match.
    bool isFirstPlayerHostMode() const { return gameVO && gameVO->hostMode != HostMode::SERVER_HOST; }
    bool isServerHost() const { return false; }  // this client never is the host application
    bool isHostOrFirstPlayer() const { return IsFirstPlayer(); }
    virtual bool IsFirstPlayer() const;

    std::vector<Shared<UserData>> players() const;  // in the order of their slots
    Shared<UserData> FindPlayer(std::string_view p_userName) const;
    int GetPlace(const UserData& p_user) const;  // among those who are present, from 0; for teams and starts, since slots have gaps

    // Whether the connection is down. The others stand still on this screen then, so the player neither hits them nor scores.
    bool isOffline() const;

    // ---- Start-up
    virtual void Init(const Shared<MinigameVO>& p_game);
    virtual void StartLoadGame();
    virtual void ShowLoader();
    virtual void CompleteLoader();
    virtual void LoadReady();

    // ---- Host applications
    virtual void LoadHostConfig() {}
    virtual Names GetTestHostArguments(const Names& p_arguments);
    virtual void OnGetHostData(const std::string& p_command, const std::string& p_value);
    virtual void OnGetHostConfigParam(const std::string& /*p_command*/, const std::string& /*p_value*/) {}
    virtual void SetHostData(const std::string& p_data) { hostData = p_data; }

    // ---- Matchmaking
    virtual void ConnectServer();  // once for each handler
    virtual void SetTargetRoom(const std::string& p_name, const std::string& p_password);
    virtual void ClearTargetRoom() { SetTargetRoom("", ""); }
    virtual void CreateOrJoinRoom();
    virtual void FindRoom();
    virtual void CreateGameRoom(const std::string& p_name = "", const std::string& p_password = "", Table p_variables = {});
    virtual void JoinRoom(const Shared<ServerRoom>& p_room, const std::string& p_password);
    virtual void JoinRoom(const std::string& p_name, const std::string& p_password, bool p_checkHasRoom);
    virtual void LeaveRoom(const Shared<ServerRoom>& p_room = nullptr);
    virtual void LeaveAllRooms();

    // ---- Ready and start
    bool isGathering() const { return !isRoomStateReady && !isRoomReadyRequested; }  // nobody has started the match
    virtual void SetThisPlayerReady(int p_state);
    virtual bool IsAllPlayersReady() const;
    virtual void RequestRoomReady();
    virtual void RequestStartGame();
    virtual void RequestCloseRoom();
    virtual void ThrowAllPlayersEvent(bool p_withVariables);  // reports every player again, for listeners that came late

    // ---- A common start. A message of the server or the host reaches each player after a different time. These functions shorten a wait that begins
    // with it by the latency of this player, so that the wait ends for everybody at the same moment.
    float WaitAfterServer(float p_seconds) const;
    float WaitAfterHost(float p_seconds) const;

    // ---- Variables. An absent value removes one.
    virtual void UpdateUserVariable(std::string_view p_name, const Value& p_value) { UpdateUserVariables({{std::string(p_name), p_value}}); }
    virtual void UpdateUserVariables(const Table& p_variables);
    virtual void UpdateRoomVariable(std::string_view p_name, const Value& p_value) { UpdateRoomVariables({{std::string(p_name), p_value}}); }
    virtual void UpdateRoomVariables(const Table& p_variables);

    // ---- Invitations and squads
    virtual void InitInviteFriend();
    virtual void LoadInvitedData(const Shared<GameInviteData>& p_data);
    virtual void ProcessInvitedData();
    virtual void ClearInvitedData();
    virtual void SetupSquadRoom();
    virtual void NotifySquadRoom();
    virtual void SetRoomFreePass();
    Table awaited() const;                                      // for whom the server keeps places in the lobby: their names, by login name
    bool HasPlaceFor(const Shared<UserData>& p_invitee) const;  // null stands for anybody; places that are kept for others count as taken
    bool isWaitingForLeader() const;                            // whether an invitee has yet to get into the leader's room
    void ReceiveSquadRoom(const std::string& p_roomName, const std::string& p_roomPass);
    void ReceiveRequestSquadRoom(const Shared<ServerUser>& p_member);
    void UnlockSquadRoom();

    // ---- Reports to the server, which pays for the time between start and completion
    virtual void SendGameInit();
    virtual void SendGameStart();
    virtual void SendGameComplete();  // once; quitting does it too
    virtual void SendGameLeave(const Shared<UserData>&) {}

    // ---- Leaving
    virtual void RequestQuitGame();
    virtual void RequestReplayGame();
    virtual void QuitGame();
    virtual void CallDestroy();

    void OnFrame() override;
    void OnDestroy() override { CallDestroy(); }

protected:
    virtual void SetUpMultiplayers();
    virtual MatchExpression& InitFindRoomExpression();
    virtual Table& InitCreateRoomVariables();
    virtual void AutoUpdateHostData();
    virtual Routine _ConnectServer();
    virtual void AddMultiplayerEvents();
    virtual void RemoveMultiplayerEvents() { listeners.Clear(); }

    virtual void AddUser(const Shared<ServerUser>& p_user);
    virtual void RemoveUser(const Shared<ServerUser>& p_user);
    virtual void AddSpectator(const Shared<ServerUser>& p_user, int p_playerId);
    virtual void RemoveSpectator(const Shared<ServerUser>& p_user, int p_playerId);

    virtual void NotifyPlayerStatusReady(int p_state);
    virtual void SetPlayerReady(const Shared<UserData>& p_user);
    virtual void NotifyRoomStatusReady(bool p_isReady);
    virtual void SetRoomStatusReady(bool p_isReady);
    virtual void NotifyRoomStatusPlaying(bool p_isPlaying);
    virtual void SetRoomStatusPlaying(bool p_isPlaying);

    virtual void EventLoginOk(const ServerEvent& p_event);  // this and the next are for handlers that log in by themselves
    virtual void EventLoginError();
    virtual void EventRoomAdd(const ServerEvent&) {}
    virtual void EventRoomCreateError();
    virtual void EventRoomGroupSubscribe() { CreateGameRoom(); }
    virtual void EventRoomFind(const ServerEvent& p_event);
    virtual void EventRoomJoinError();
    virtual void EventRoomJoin(const ServerEvent& p_event);
    virtual void EventRoomVariablesUpdate(const Shared<ServerRoom>&, const Names& p_changed);
    virtual void EventUserEnterRoom(const Shared<ServerUser>& p_user, const Shared<ServerRoom>& p_room, bool);
    virtual void EventUserExitRoom(const Shared<ServerUser>& p_user, const Shared<ServerRoom>& p_room);
    virtual void EventUserVariablesUpdate(const Shared<ServerUser>& p_user, const Names& p_changed);
    virtual void OnUserVariablesUpdate(const Shared<ServerUser>& p_user, const Names& p_changed);
    virtual void EventForceExitRoom(const Shared<ServerRoom>& p_room);

    MatchExpression roomMatchExpression;
    Table roomCreateVariables;

private:
    void ReturnToLobby(const std::string& p_modeId);
    bool isSquadLeader() const { return invitedData && invitedData->isValidLeader(); }
    bool IsOtherRoom(const Shared<ServerRoom>& p_room, std::string_view p_warning) const;
    void AnnounceExit(const UserData& p_user);
    void ReportHostChange(bool p_wasHost);
    bool IsInNextLobby(const ServerUser& p_user) const;  // whether a player who is ready means the next match
    void CheckIdlePlayers();
    void EventConnectionBroken();
    void KickIdlePlayers();
    void ShowMissingPlayer();
    void ReportInvited();
    std::vector<Shared<UserData>> ledSquad() const;  // with the player; empty if they lead none
    void SearchForOthers();
    void ForgetLobby();
    void OnSquadRoomEntered();
    void StopWaitingForLeader();

    Ref<CloudCoverLoader> loader;
    EventListeners listeners;
    std::vector<Shared<ServerRoom>> joinedRooms;
    int numJoinRoomRetry = 0;
    std::set<std::string> invited;  // the login names of those whom the player has invited, and who may still come
    std::string missingPlayer;      // the player whom the banner reports as disconnected

    // In seconds of real time.
    double timerGameInit = 0, timerGameStart = 0, timerGameComplete = 0;
    double lastCheckIdle = 0, lastFrame = 0, lastSearch = 0;
    double timerSquadRoom = 0;  // when the squad room opens to everybody; 0 or less while that is not due

    bool isRoomReadyRequested = false;  // the server has not yet agreed to the start
    bool isCalledConnect = false, isSetupMultiplayer = false, isSendGameComplete = false, hasEnded = false;
};

}  // namespace game

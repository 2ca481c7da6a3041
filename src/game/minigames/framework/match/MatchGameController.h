#pragma once

#include <algorithm>
#include <string>
#include <vector>

#include "engine/audio/Audio.h"
#include "game/character/input/InputController.h"
#include "game/core/DbLog.h"
#include "game/data/PlayerLookup.h"
#include "game/minigames/framework/MinigameController.h"
#include "game/minigames/framework/lobby/MinigameLobbyController.h"
#include "game/minigames/framework/match/MatchViewControl.h"

namespace game {

// The controller of a match with rooms. It creates an object for each player of the room, removes it when they leave, and leads from the lobby to the
// start. Player is the game's base class of players, MainPlayer that of the local one.
template <class Player, class MainPlayer = Player> class MatchGameController : public MinigameController {
    EXPOSE(MatchGameController, MinigameController, inputController, mainCam, mainPlayerTemplate, remotePlayerTemplate, leaveSound)
public:
    Ref<InputController> inputController;
    Ref<Camera> mainCam;
    TemplatePath mainPlayerTemplate, remotePlayerTemplate;
    std::string leaveSound;  // played when the player goes home, and when they play again

    Ref<MainPlayer> mainPlayer;
    std::vector<Ref<Player>> remotePlayers;

    void Init(GameGatewayHandler& p_handler, const Shared<MinigameVO>& p_game) override {
        MinigameController::Init(p_handler, p_game);
        listeners.Add(GatewayEventId::USER_EXIT_ROOM, Call<&MatchGameController::EventUserExitRoom>(this));
        AllowInput(false);
        inputController->SetCamera(mainCam);
        inputController->SetRaycastDistance(100);
    }
    void ScreenReady() override { menus->ShowRoomPanel(); }

    void RequestQuitGame() override {
        MinigameController::RequestQuitGame();
        Audio::Play(leaveSound);
    }
    void RequestReplayGame() override {
        MinigameController::RequestReplayGame();
        Audio::Play(leaveSound);
    }

    void CallDestroy() override {
        listeners.Clear();
        for (const Ref<Player>& player : rankedPlayers()) ControllerOf(*player).CallDestroy();
        mainPlayer = nullptr;
        remotePlayers.clear();
        rankedLeavers.clear();
        MinigameController::CallDestroy();
    }

    // ---- Players in the order of their slots, which is the same on all clients
    std::vector<Ref<Player>> allPlayers() const { return AddMainPlayer(remotePlayers); }
    // The players of the results: those who are there, and those who kept their place when they left.
    std::vector<Ref<Player>> rankedPlayers() const {
        std::vector<Ref<Player>> players = remotePlayers;
        players.insert(players.end(), rankedLeavers.begin(), rankedLeavers.end());
        return AddMainPlayer(players);
    }

    // ---- Players by server id or login name
    virtual Ref<Player> GetRemotePlayer(int p_id) const { return FindPlayerOf(remotePlayers, p_id); }
    virtual Ref<Player> GetRemotePlayer(const std::string& p_userName) const { return FindPlayerOf(remotePlayers, p_userName); }
    virtual Ref<Player> GetPlayer(int p_id) const { return FindPlayerOf(allPlayers(), p_id); }
    virtual Ref<Player> GetPlayer(const std::string& p_userName) const { return FindPlayerOf(allPlayers(), p_userName); }

    void RemoveRemotePlayer(const Ref<Player>& p_player) {  // null changes nothing
        if (!p_player) return;
        const bool isRanked = KeepsPlace(*p_player);
        std::erase(remotePlayers, p_player);
        if (isRanked) rankedLeavers.push_back(p_player);
        OnPlayerLeft(*p_player);
        if (isRanked) ControllerOf(*p_player).object().SetActive(false);
        else ControllerOf(*p_player).CallDestroy();
    }

protected:
    // ---- What the games differ in
    virtual void OpenChannels() = 0;
    virtual Ref<Player> GeneratePlayer(const Shared<UserData>& p_user) = 0;           // creates the player in their team, at their start
    virtual void StartGame() = 0;                                                     // called when the players exist on all clients
    virtual bool KeepsPlace(const Player& /*p_player*/) const { return isGameOver; }  // in the results, if the player leaves now
    virtual void OnPlayerLeft(Player& /*p_player*/) {}                                // called before the player's object disappears
    virtual void OnBecomeHost() {}                                                    // when the last host has left, also after the end
    virtual void ShowPlayPanel() {                                                    // in place of the lobby
        matchView().ShowPlayPanel();
        CloseLobby();
    }
    void CloseLobby() {
        if (lobbyController) lobbyController->CallDestroy();
    }

    MatchViewControl& matchView() const { return dynamic_cast<MatchViewControl&>(*menus); }

    void AllowInput(bool p_allow) {
        inputController->SetAllowInput(p_allow);
        inputController->SetAutoRaycast(p_allow);
    }

    void GameReadyToInit() override {
        MinigameController::GameReadyToInit();
        listeners.Add(GatewayEventId::USER_IS_READY, Call<&MatchGameController::EventUserIsReady>(this));
        listeners.Add(GatewayEventId::USER_IS_HOST, Call<&MatchGameController::EventUserIsHost>(this));
        listeners.Add(GatewayEventId::ROOM_STATE_PLAYED, Call<&MatchGameController::StartMatch>(this));
        OpenChannels();
        for (const Shared<UserData>& user : gatewayHandler->players()) {
            user->isReady = false;
            AddPlayer(user);
        }
        gatewayHandler->SetThisPlayerReady(GameGatewayHandler::READY_IN_GAME);
    }
    void AddPlayer(const Shared<UserData>& p_user) {
        if (GetPlayer(p_user->username)) return;  // hunters are there already, from the lobby
        DbLog::Log(Text("player ID ", p_user->playId));
        DbLog::Log(Text("Generate player: ", p_user->name, " / isMe: ", p_user->isMe));
        const Ref<Player> player = GeneratePlayer(p_user);
        if (p_user->isMe) mainPlayer = player.template As<MainPlayer>();
        else remotePlayers.push_back(player);
    }

    void GameReadyToStart() override {
        if (isGameOver) return;  // the other players have left meanwhile
        MinigameController::GameReadyToStart();
        ShowPlayPanel();
        AllowInput(true);
        StartGame();
    }

private:
    // Returns these players and the local one, sorted by slot.
    std::vector<Ref<Player>> AddMainPlayer(std::vector<Ref<Player>> p_others) const {
        if (mainPlayer) p_others.push_back(mainPlayer);
        std::ranges::sort(p_others, {}, [](const Ref<Player>& p_player) { return UserOf(*p_player)->playId; });
        return p_others;
    }

    void EventUserIsReady() {
        if (!gatewayHandler->isRoomStatePlaying && gatewayHandler->IsAllPlayersReady()) gatewayHandler->RequestStartGame();
    }

    void EventUserExitRoom(const Shared<UserData>& p_user) { RemoveRemotePlayer(GetRemotePlayer(p_user->username)); }

    void EventUserIsHost(bool p_isHost) {
        if (p_isHost) OnBecomeHost();
    }

    EventListeners listeners;
    std::vector<Ref<Player>> rankedLeavers;  // their objects are inactive
};

}  // namespace game

#pragma once

#include <string>

#include "game/core/EventManager.h"
#include "game/minigames/framework/MinigameVO.h"
#include "game/minigames/framework/lobby/MinigameLobbyListPlayerUI.h"

namespace game {

class GameGatewayHandler;
class MinigameController;

// The base of every lobby: it connects the game, shows who is in the room, and makes the room ready once all of them are, by itself or
// when the host presses the start button.
class MinigameLobbyController : public Component {
    EXPOSE(MinigameLobbyController, Component, isAutoPlayerReady, isAutoRoomStart, lblLobbyMessage, btnLeaveGame, btnStartGame, listPlayers,
           OnUIClickLeave, OnUIClickStartGame)
public:
    Callback<void()> EventLobbyRoomReady;  // called once

    bool isAutoPlayerReady = true;  // the local player is ready on entering the room
    bool isAutoRoomStart = true;    // otherwise the host has a start button
    Ref<Label> lblLobbyMessage;
    Ref<SceneObject> btnLeaveGame, btnStartGame;
    Ref<MinigameLobbyListPlayerUI> listPlayers;

    Ref<MinigameController> gameController;
    Ref<GameGatewayHandler> gatewayHandler;

    const Shared<MinigameVO>& gameVO() const;

    virtual void Init(MinigameController& p_controller, GameGatewayHandler& p_handler);
    virtual void Show(bool p_show) { object().SetActive(p_show); }
    virtual void Connect();
    virtual void RoomReady();
    virtual void CallDestroy();

    virtual void SetLobbyMessage(const std::string& p_text);
    virtual void ShowButtonStart(bool p_show);
    virtual void EnableButtonStart(bool p_enable);

    virtual void OnUIClickLeave();
    virtual void OnUIClickStartGame();

    void OnFrame() override;

protected:
    virtual void AddEvents();
    virtual void RemoveEvents() { listeners.Clear(); }

    virtual void EventRoomJoin();
    virtual void EventUserEnterRoom(const Shared<UserData>& p_user);
    virtual void EventUserExitRoom(const Shared<UserData>& p_user);
    virtual void EventUserIsHost(bool p_isHost);
    virtual void EventUserIsReady(const Shared<UserData>& p_user);
    virtual void EventRoomStateReady();
    virtual void EventRoomVariablesUpdate(const Shared<ServerRoom>&, const std::vector<std::string>&) {}
    virtual void EventUserVariablesUpdate(const Shared<UserData>&, const std::vector<std::string>&) {}

    bool mayStartRoom() const;
    virtual bool isReadyToStart() const;  // whether all players are ready

    EventListeners listeners;
};

}  // namespace game

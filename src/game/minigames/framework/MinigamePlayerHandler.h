#pragma once

#include <string>
#include <vector>

#include "engine/resources/Templates.h"
#include "game/character/PlayerBaseController.h"
#include "game/core/EventManager.h"

namespace game {

class CharacterActionDAO;
class GameGatewayHandler;
class MinigameController;

// Gives a minigame its avatars: the local one, created hidden when the room is ready and shown when it plays, and one for every other
// player, who may come and go while it plays. Chat and gestures show on them. In a continuous game it also sets up and starts the match.
class MinigamePlayerHandler : public Component {
    EXPOSE(MinigamePlayerHandler, Component, isAutoPlayerReady, mainPlayerTemplate, remotePlayerTemplate)
public:
    using Player = Ref<PlayerBaseController>;

    bool isAutoPlayerReady = false;  // the local player is ready on entering the room
    TemplatePath mainPlayerTemplate, remotePlayerTemplate;

    Ref<GameGatewayHandler> gatewayHandler;
    Ref<MinigameController> gameController;
    Player mainPlayer;
    std::vector<Player> remotePlayers;

    virtual void Init(MinigameController& p_controller, GameGatewayHandler& p_handler);
    virtual void GameReadyToInit() { GenerateMainPlayer(); }
    virtual void GameReadyToStart();
    virtual void CallDestroy();

    virtual Player GetRemotePlayer(int p_userId) const;
    virtual Player GetRemotePlayer(const std::string& p_userName) const;
    virtual Player GetPlayer(int p_userId) const;
    virtual Player GetPlayer(const std::string& p_userName) const;

protected:
    virtual void AddEvents();
    virtual void RemoveEvents() { listeners.Clear(); }

    virtual void MainPlayerEnterRoom(const Shared<UserData>& p_user);
    virtual Player GenerateMainPlayer();
    virtual void InitMainPlayerReady();
    virtual Player GenerateRemotePlayer(const Shared<UserData>& p_user, bool p_addToList);
    virtual void UpdatePlayerAvatar(const Player& p_player, const Shared<UserData>& p_user);
    virtual void UpdatePlayerReady(const Player& p_player, const Shared<UserData>& p_user);
    virtual void RemoveRemotePlayer(Player p_player);

    virtual void EventRoomJoin();
    virtual void EventRoomStateReady();
    virtual void EventRoomStatePlaying();
    virtual void EventUserEnterRoom(const Shared<UserData>& p_user);
    virtual void EventUserExitRoom(const Shared<UserData>& p_user);
    virtual void EventSpectatorEnterRoom(const Shared<UserData>& p_user);
    virtual void EventSpectatorExitRoom(const Shared<UserData>& p_user);
    virtual void EventUserVariablesUpdate(const Shared<UserData>& p_user, const std::vector<std::string>& p_changed);
    virtual void EventUserIsReady(const Shared<UserData>& p_user);
    virtual void EventPlayerSendChat(const Shared<ChatVO>& p_chat);
    virtual void EventPlayerReceiveChat(const Shared<ChatVO>& p_chat);
    virtual void EventCommandCharacterAction(const Shared<CharacterActionDAO>& p_action);

    // The methods that games override: the events above, but only while the room plays.
    virtual void OnUserEnterRoom(const Shared<UserData>& p_user);
    virtual void OnUserExitRoom(const Shared<UserData>& p_user);
    virtual void OnSpectatorEnterRoom(const Shared<UserData>&) {}
    virtual void OnSpectatorExitRoom(const Shared<UserData>&) {}
    virtual void OnUserVariablesUpdate(const Shared<UserData>& p_user, const std::vector<std::string>& p_changed);
    virtual void OnUserIsReady(const Shared<UserData>& p_user);

    EventListeners listeners;

private:
    bool isPlaying() const;
    void RequestContinuousRoom();

    bool isCheckedMainPlayerEnterRoom = false;
};

}  // namespace game

#pragma once

#include <string>
#include <vector>

#include "game/minigames/framework/gateway/GameGatewayHandler.h"

namespace game {

class InviteFriendPanel;
class MinigameLobbyController;
class MinigameMenus;
class MinigamePlayerHandler;
class MinigameQuitGamePanel;
class MinigameStartGamePanel;

// The base of every minigame's controller. It has no rules of its own: it owns the lobby, the player handler and the dialogs, all of
// which are optional, and has a virtual step for each stage of a game. docs/minigames.md shows their order.
class MinigameController : public Component {
    EXPOSE(MinigameController, Component, playerHandler, gameModeList, menus, lobbyController, quitGamePanel, startGamePanel, ShowQuitPanel,
           RequestQuitGame, RequestReplayGame)
public:
    Ref<MinigamePlayerHandler> playerHandler;
    std::vector<Shared<MinigameModeVO>> gameModeList;
    Ref<MinigameMenus> menus;  // brings its own lobby and start panel
    Ref<MinigameLobbyController> lobbyController;
    Ref<MinigameQuitGamePanel> quitGamePanel;
    Ref<MinigameStartGamePanel> startGamePanel;

    Ref<GameGatewayHandler> gatewayHandler;
    Shared<MinigameVO> gameVO;
    Shared<MinigameModeVO> currentGameMode;  // none until one is chosen
    Ref<InviteFriendPanel> inviteFriendPanel;
    bool isGameOver = false;  // set by the game; turns the back key off

    bool isHost() const { return gatewayHandler && gatewayHandler->isHost(); }
    bool isServerHost() const { return gatewayHandler && gatewayHandler->isServerHost(); }
    virtual bool OffersAnotherMatch() const { return false; }  // whether the player is asked at home if they want to play again
    Shared<GameInviteData> invitedData() const { return gatewayHandler ? gatewayHandler->invitedData : nullptr; }
    Shared<MinigameModeVO> GetGameModeVO(const std::string& p_id) const;

    // ---- Before the match
    virtual void Init(GameGatewayHandler& p_handler, const Shared<MinigameVO>& p_game);
    virtual void ScreenReady() {}  // the loading cover opens: time for the first screen
    virtual void StartAgain() {}   // called after ScreenReady when somebody plays again alone: a game without a lobby begins at once
    virtual void ShowStartGamePanel(const Shared<MinigameModeVO>& p_mode, bool p_isFromInvite);
    virtual void CloseStartGamePanel();
    virtual void ShowInviteFriend(bool p_isFromInvite);
    virtual void HideInviteFriend();
    virtual void DestroyInviteFriend();
    virtual void StartLobby(const Shared<MinigameModeVO>& p_mode);
    virtual Table GetInitPlayerLobbyData();  // the user variables that describe the local player to the others
    virtual void RoomReady();                // only on the client that makes the room ready

    // ---- The match. Each of these runs its step only once, however often it is called. A game for one player starts as soon as it is set up.
    void SetUpMatch();  // GameReadyToInit
    void StartMatch();  // GameReadyToStart

    // ---- Leaving
    virtual void ShowQuitPanel();
    virtual void RequestQuitGame();
    virtual void RequestReplayGame();
    virtual void QuitGame();  // before everything is destroyed
    virtual void CallDestroy();

    void OnFrame() override;

protected:
    virtual void GameReadyToInit();   // the room is ready: time to create the players
    virtual void GameReadyToStart();  // the room plays
    virtual bool ConditionTriggerQuit() const;
    virtual void CheckAndTriggerQuit();

    virtual void EventInviteFriend() { ShowInviteFriend(false); }
    virtual void EventLobbyRoomReady() { SetUpMatch(); }
    virtual void EventConfirmQuit() { RequestQuitGame(); }

private:
    SceneObject& FindPanelParent() const;
    bool isInviting() const;  // the player invites buddies, and has not been invited by one

    bool isMatchSetUp = false, isMatchStarted = false;
};

}  // namespace game

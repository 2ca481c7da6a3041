#pragma once

#include <vector>

#include "engine/resources/Templates.h"
#include "game/character/input/InputController.h"
#include "game/minigames/framework/MinigameController.h"
#include "game/minigames/framework/panels/MinigameCountdown.h"
#include "game/minigames/samples/multiplayer/GameViewControl.h"
#include "game/minigames/samples/multiplayer/SampleMinigamePlayerController.h"
#include "game/minigames/samples/multiplayer/SampleSyncGameAction.h"

namespace game::sample_multiplayer {

class SampleMultiplayerGameHandler : public GameGatewayHandler {
    EXPOSE(SampleMultiplayerGameHandler, GameGatewayHandler)
};

// Splash Tag, the smallest complete multiplayer game: players run to where they touch the ground, and throw a water balloon at whoever
// they tap. The last one dry wins. Without modes it looks for a room at once.
class SampleMultiplayerGameController : public MinigameController {
    EXPOSE(SampleMultiplayerGameController, MinigameController, viewControl, inputController, mainCam, countdown, mainPlayerTemplate,
           remotePlayerTemplate)
public:
    using Player = Ref<SampleMinigamePlayerController>;

    Ref<GameViewControl> viewControl;
    Ref<InputController> inputController;
    Ref<Camera> mainCam;
    Ref<MinigameCountdown> countdown;
    TemplatePath mainPlayerTemplate, remotePlayerTemplate;

    Player mainPlayer;
    std::vector<Player> remotePlayers;
    Ref<SampleSyncGameAction> syncGameAction;

    void Init(GameGatewayHandler& p_handler, const Shared<MinigameVO>& p_game) override;
    void ScreenReady() override;
    void CallDestroy() override;

    virtual Player GetRemotePlayer(int p_userId) const;
    virtual Player GetRemotePlayer(const std::string& p_userName) const;
    virtual Player GetPlayer(int p_userId) const;
    virtual Player GetPlayer(const std::string& p_userName) const;

    void OnFrame() override;

protected:
    void GameReadyToInit() override;
    void GameReadyToStart() override;

private:
    void AddEvents();
    void RemoveEvents() { listeners.Clear(); }
    void AllowInput(bool p_allow);
    void CloseLobby();

    void GeneratePlayer(const Shared<UserData>& p_user);
    void RemoveRemotePlayer(Player p_player);
    std::vector<Player> allPlayers() const;

    void EventUserIsReady(const EventObject& p_event);
    void EventUserExitRoom(const EventObject& p_event);
    void EventGo();

    void HandleTouch();
    void DoShoot(const GameActionDAO& p_action);
    void DoDefend(const GameActionDAO& p_action);
    void CompleteGame();
    void ShowResults();
    void OnUICompleteGame() { RequestQuitGame(); }

    EventListeners listeners;
    bool isThrowAllowed = false;  // after the countdown
};

}  // namespace game::sample_multiplayer

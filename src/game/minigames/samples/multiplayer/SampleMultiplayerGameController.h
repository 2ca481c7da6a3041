#pragma once

#include "engine/ui/Touches.h"
#include "game/minigames/framework/match/MatchGameController.h"
#include "game/minigames/samples/multiplayer/GameViewControl.h"
#include "game/minigames/samples/multiplayer/SampleMinigamePlayerController.h"
#include "game/minigames/samples/multiplayer/SampleSyncGameAction.h"

namespace game::sample_multiplayer {

class SampleMultiplayerGameHandler : public GameGatewayHandler {
    EXPOSE(SampleMultiplayerGameHandler, GameGatewayHandler)
};

// Splash Tag, the smallest complete multiplayer game: players run to where they touch the ground, and throw a water balloon at the opponent whom they
// tap. The last dry player wins. Without modes it looks for a room at once.
class SampleMultiplayerGameController : public MatchGameController<SampleMinigamePlayerController> {
    EXPOSE(SampleMultiplayerGameController, MatchGameController)
public:
    using Player = Ref<SampleMinigamePlayerController>;

    Ref<SampleSyncGameAction> syncGameAction;

    GameViewControl& viewControl() const { return dynamic_cast<GameViewControl&>(*menus); }

    void Init(GameGatewayHandler& p_handler, const Shared<MinigameVO>& p_game) override;
    void ScreenReady() override;

    void OnFrame() override;

protected:
    void OpenChannels() override;
    Player GeneratePlayer(const Shared<UserData>& p_user) override;
    void StartGame() override;
    bool KeepsPlace(const SampleMinigamePlayerController& p_player) const override;
    void OnPlayerLeft(SampleMinigamePlayerController& p_player) override;

private:
    void HandleTouch();
    void Run();
    void DoShoot(const GameActionDAO& p_action);
    void DoDefend(const GameActionDAO& p_action);
    void CompleteGame();
    void ShowResults();

    Player opponent;  // the one whose health is shown: whom the player has splashed last
    int runningFinger = Touches::NOBODY;
};

}  // namespace game::sample_multiplayer

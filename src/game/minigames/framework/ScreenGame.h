#pragma once

#include "game/core/ScreenBase.h"
#include "game/minigames/framework/MinigameVO.h"

namespace game {

class GameGatewayHandler;

// The screen of every minigame. It instantiates the game's template, unless the game has this scene to itself, and starts its handler.
class ScreenGame : public ScreenBase {
    EXPOSE(ScreenGame, ScreenBase, targetGameVO, gameHandler)
public:
    Shared<MinigameVO> targetGameVO;      // by default the game that GameGateway has been told to play
    Ref<GameGatewayHandler> gameHandler;  // a game with a scene of its own names it there

    void Init();
    void LoadGame();
    void LoadGame(const Shared<MinigameVO>& p_game);
    void CallDestroy() override;

    void OnStart() override;

private:
    bool isInited = false;
};

}  // namespace game

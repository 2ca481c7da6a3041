/*
 * Chooses the minigame for this screen, makes it known to GameGateway, instantiates its template
 * where it has no scene of its own, and passes control to its handler. On destruction, the handler
 * is taken down before the screen.
 */
#include "game/minigames/framework/ScreenGame.h"

#include <utility>

#include "engine/object/Register.h"
#include "game/core/DbLog.h"
#include "game/core/GameConfig.h"
#include "game/core/SoundConfig.h"
#include "game/minigames/framework/GameGateway.h"
#include "game/minigames/framework/gateway/GameGatewayHandler.h"

namespace game {

REGISTER(ScreenGame)

void ScreenGame::OnStart() {
    SoundConfig::CheckAudioSettings();
    Init();  // some games have switches of their own, which change the volume again
}

void ScreenGame::Init() {
    // Whoever calls Init before OnStart loads the game then; the later call does nothing.
    if (std::exchange(isInited, true)) return;
    DbLog::Log("Init ScreenGame");
    LoadGame();
}

void ScreenGame::LoadGame() {
    Shared<MinigameVO> game = targetGameVO ? targetGameVO : GameGateway::gameVO;
    if (!game) game = GameGateway::SetPlayGame(GameConfig::TEST_GAME);
    DbLog::Log("Load Game: " + (game ? game->id : ""));
    if (game) LoadGame(game);
}

void ScreenGame::LoadGame(const Shared<MinigameVO>& p_game) {
    GameGateway::InitGame(p_game);
    DbLog::Log("Load Game: " + p_game->id);
    if (!p_game->isScene) gameHandler = p_game->LoadGameTemplate()->Instantiate().Get<GameGatewayHandler>();
    gameHandler->Init(p_game);
    // The handler is running by now, so the cached template is no longer needed.
    p_game->UnloadGameTemplate();
}

void ScreenGame::CallDestroy() {
    // A handler that GameGateway no longer names must not end the company.
    if (gameHandler && gameHandler == GameGateway::gameHandler) GameGateway::LeaveCompany();  // the player has not quit: "/goroom" took them away
    if (gameHandler) gameHandler->CallDestroy();
    ScreenBase::CallDestroy();
}

}  // namespace game

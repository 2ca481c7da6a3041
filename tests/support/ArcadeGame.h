#pragma once

#include <gtest/gtest.h>

#include "game/core/GameConfig.h"
#include "game/data/PlayerManager.h"
#include "game/minigames/arcade/common/ArcadeGameController.h"
#include "game/minigames/framework/GameGateway.h"
#include "support/DataFolder.h"
#include "support/Make.h"

namespace game {

// Runs a single-player game without a server, with an empty data folder.
class ArcadeGame : public testing::Test {
protected:
    ArcadeGame() {
        GameConfig::Initialise();
        PlayerManager::InitQuickTestPlayer();
    }
    ~ArcadeGame() override { Leave(); }

    // Starts a game as ScreenGame does, when the last one has been left.
    template <class Controller> static Controller& Launch(const char* p_gameId) {
        Leave();
        const Shared<MinigameVO> record = GameGateway::GetGame(p_gameId);
        const auto gateway = record->LoadGameTemplate()->Instantiate().Get<GameGatewayHandler>();
        gateway->Init(record);
        Frame::Run(0.02f);
        return *gateway->gameController.As<Controller>();
    }

    static void Leave() {
        if (GameGateway::gameHandler) GameGateway::gameHandler->CallDestroy();
        Frame::Run(0);
    }

    DataFolder dataFolder;
};

}  // namespace game

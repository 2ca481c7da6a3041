#pragma once

#include "game/core/GameConfig.h"
#include "game/data/PlayerManager.h"
#include "game/minigames/framework/GameGateway.h"
#include "game/minigames/framework/MinigameController.h"
#include "game/net/handlers/SFSHandlerExtension.h"
#include "support/GameSession.h"
#include "support/Make.h"

namespace game {

// The game is logged in as "ann", and about to play a minigame with others who are plain clients.
class MinigameSession : public GameSession {
protected:
    MinigameSession() {
        GameConfig::Initialise();
        DbLog::LOG = true;  // the configuration has disabled it
        Login();
        PlayerManager::playerData()->SetAvatarData(PlayerManager::GenerateRandomAvatarData());
    }
    ~MinigameSession() override { ClearScene(); }

    static GameGatewayHandler& gateway() { return *GameGateway::gameHandler; }

    // Starts a minigame as ScreenGame does.
    static void Launch(const SceneObject& p_template, const Shared<MinigameVO>& p_game) {
        p_template.Instantiate().Get<GameGatewayHandler>()->Init(p_game);
    }

    static bool RunUntilPlayers(int p_count) {
        return RunUntil([p_count] { return gateway().totalPlayers == p_count; });
    }

    // Lets another player join the local player's room, and get ready in the lobby.
    static void Join(TestPlayer& p_player) {
        ASSERT_TRUE(RunUntil([] { return gateway().totalPlayers > 0; }));
        p_player.client.JoinRoom(gateway().currentRoom->name);
        SetReady(p_player, GameGatewayHandler::READY_IN_LOBBY);
    }
    static void SetReady(TestPlayer& p_player, int p_state) {
        p_player.client.SetUserVariables({{"rd", p_state}, {"a", PlayerManager::avatarData()->ToSFSObject()}});
        Deliver(p_player);
    }

    // Waits until the game has handled everything that this player has sent, and they have received its answers.
    static void Deliver(TestPlayer& p_player) {
        p_player.Settle();
        for (int round = 0; round < 2; ++round) {
            bool isAnswered = false;
            EventListeners listener;
            listener.Add(AnswerTo("event.getEvents"), [&](auto...) { isAnswered = true; });
            SFSManager::handlerExtension().SendExtension("event.getEvents");
            ASSERT_TRUE(RunUntil([&] { return isAnswered; }));
        }
        p_player.Settle();
    }
};

}  // namespace game

#pragma once

#include "game/core/GameConfig.h"
#include "game/data/PlayerManager.h"
#include "game/minigames/framework/GameGateway.h"
#include "game/minigames/framework/MinigameController.h"
#include "game/net/handlers/SFSHandlerExtension.h"
#include "support/GameSession.h"
#include "support/Make.h"

namespace game {

// The game logged in as "ann", about to play a minigame with others who are plain clients.
class MinigameSession : public GameSession {
protected:
    MinigameSession() {
        GameConfig::Initialise();
        DbLog::LOG = true;  // the configuration has turned it off again
        Login();
        PlayerManager::playerData()->SetAvatarData(PlayerManager::GenerateRandomAvatarData());
    }
    ~MinigameSession() override { ClearScene(); }

    static GameGatewayHandler& gateway() { return *GameGateway::gameHandler; }

    // As ScreenGame does it.
    static void Launch(const SceneObject& p_template, const Shared<MinigameVO>& p_game) {
        p_template.Instantiate().Get<GameGatewayHandler>()->Init(p_game);
    }

    static bool RunUntilPlayers(int p_count) {
        return RunUntil([p_count] { return gateway().totalPlayers == p_count; });
    }

    // Another player comes into the local player's room, and is ready in its lobby.
    static void Join(TestPlayer& p_player) {
        ASSERT_TRUE(RunUntil([] { return gateway().totalPlayers > 0; }));
        p_player.client.JoinRoom(gateway().currentRoom->name);
        SetReady(p_player, GameGatewayHandler::READY_IN_LOBBY);
    }
    static void SetReady(TestPlayer& p_player, int p_state) {
        p_player.client.SetUserVariables({{"rd", p_state}, {"a", PlayerManager::avatarData()->ToSFSObject()}});
        Deliver(p_player);
    }

    // Afterwards the game has handled all that this player has sent, and they have received what it sent in answer.
    static void Deliver(TestPlayer& p_player) {
        p_player.Settle();
        for (int round = 0; round < 2; ++round) {
            bool isAnswered = false;
            EventListeners listener;
            listener.Add("event.getEvents", [&](EventObject&) { isAnswered = true; });
            SFSManager::handlerExtension().SendExtension("event.getEvents");
            ASSERT_TRUE(RunUntil([&] { return isAnswered; }));
        }
        p_player.Settle();
    }
};

}  // namespace game

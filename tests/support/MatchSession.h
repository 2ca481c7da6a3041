/*
 * Instantiates a minigame's template, fills its player slots by hand and sets up the match, so
 * that a test can drive the controllers directly. What a rival does comes in through
 * ReceiveFromRival, which hands text to a channel as if another user had sent it.
 */
#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "game/core/GameConfig.h"
#include "game/data/PlayerManager.h"
#include "game/minigames/framework/GameGateway.h"
#include "game/minigames/framework/MinigameController.h"
#include "support/GameSession.h"
#include "support/Make.h"

namespace game {

// A match without a server, ready to start: the local player, and a rival where a test needs one, whose messages the test simulates.
class MatchSession : public GameSession {
protected:
    explicit MatchSession(const std::string& p_game, bool p_hasRival = false) {
        GameConfig::Initialise();
        PlayerManager::InitQuickTestPlayer();
        const Shared<MinigameVO> record = GameGateway::GetGame(p_game);
        GameGatewayHandler& gateway = *record->LoadGameTemplate()->Instantiate().Get<GameGatewayHandler>();
        gateway.Init(record);
        gateway.allPlayerSlots = {PlayerManager::playerData()};
        if (p_hasRival) gateway.allPlayerSlots.push_back(rival = PlayerManager::GenerateRandomBotUser());
        // Ids count from 1 in the order of the slots: the local player gets 1, a rival 2.
        for (int id = 0; const Shared<UserData>& user : gateway.allPlayerSlots) user->playId = ++id;
        gateway.gameController->SetUpMatch();
    }
    ~MatchSession() override { ClearScene(); }

    // Needs p_hasRival, as rival is set only then. The sender is a new ServerUser with just its
    // name filled in.
    template <class Channel> void ReceiveFromRival(Channel& p_channel, std::string_view p_text) const {
        const auto sender = std::make_shared<ServerUser>();
        sender->name = rival->username;
        p_channel.ReceivedSyncText(sender, p_text);
    }

    Shared<UserData> rival;
};

}  // namespace game

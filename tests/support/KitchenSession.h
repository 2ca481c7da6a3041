/*
 * Launches a minigame from its template and joins a second player to it, so that a test can send
 * raw sync records as that player and look at the result in the local kitchen. The static
 * accessors go through the gateway, so they need the game that the constructor launches.
 */
#pragma once

#include <string>

#include "game/minigames/restaurant/RestaurantGameController.h"
#include "game/minigames/restaurant/kitchen/ReceipeController.h"
#include "support/MinigameSession.h"

namespace game::restaurant {

// The player "ann" in a restaurant as its host, with another cook as a plain client who may send anything.
class KitchenSession : public MinigameSession {
protected:
    explicit KitchenSession(const char* p_game) {
        const Shared<MinigameVO> record = GameGateway::GetGame(p_game);
        Launch(*record->LoadGameTemplate(), record);
        // Has to follow Launch, since Join waits until the gateway counts a player and then reads
        // the name of its current room.
        Join(bob);
    }
    ~KitchenSession() override { gateway().QuitGame(); }

    static ReceipeController& kitchen() { return *gateway().gameController.As<RestaurantGameController>()->receipeController; }
    static Ref<KitchenItem> Find(const std::string& p_id) { return kitchen().GetTrackingObject(p_id); }
    static const Table& variables() { return gateway().currentRoom->variables; }

    static void Send(TestPlayer& p_player, const std::string& p_record) {
        p_player.client.SendPublicMessage("sync::~~==" + p_record);
        Deliver(p_player);
    }
    static void Spawn(TestPlayer& p_player, const std::string& p_id) { Send(p_player, Text("itm][spawn|1|1|5|Salmon|", p_id, "|0|0||")); }
    static void Drag(TestPlayer& p_player, const std::string& p_id, bool p_isTaken) {
        Send(p_player, Text("act][drag||", p_id, "|", int(p_isTaken), "||0||0"));
    }

    // carl is logged in, but in no room until a test joins him.
    TestPlayer bob{server, "bob"}, carl{server, "carl"};
};

}  // namespace game::restaurant

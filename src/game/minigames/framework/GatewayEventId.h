#pragma once

#include <string>
#include <vector>

#include "game/core/EventId.h"

namespace engine {
struct ServerRoom;
}

namespace game {

class MinigameVO;
class UserData;

// The events of a minigame and its room. Games listen to these instead of the server's own.
struct GatewayEventId {
    static constexpr EventId<Shared<MinigameVO>> PREPARE_LOAD_GAME{"GGW.PREPARE_LOAD_GAME"};  // before anything else
    static constexpr EventId<Shared<MinigameVO>> LOAD_GAME{"GGW.LOAD_GAME"};                  // the scene change has begun
    static constexpr EventId<Shared<ServerRoom>> ROOM_JOIN_OK{"GGW.ROOM_JOIN_OK"};
    static constexpr EventId<Shared<ServerRoom>, std::vector<std::string>> ROOM_VARIABLES_UPDATE{"GGW.ROOM_VARIABLES_UPDATE"};  // the changed names
    static constexpr EventId<bool> ROOM_STATE_READY{"GGW.ROOM_STATE_READY"};    // true; the lobby is over
    static constexpr EventId<bool> ROOM_STATE_PLAYED{"GGW.ROOM_STATE_PLAYED"};  // true; the match begins
    static constexpr EventId<Shared<UserData>> USER_ENTER_ROOM{"GGW.USER_ENTER_ROOM"};
    static constexpr EventId<Shared<UserData>> USER_EXIT_ROOM{"GGW.USER_EXIT_ROOM"};  // the slot is empty already
    static constexpr EventId<Shared<UserData>> SPECTATOR_ENTER_ROOM{"GGW.SPECTATOR_ENTER_ROOM"};
    static constexpr EventId<Shared<UserData>> SPECTATOR_EXIT_ROOM{"GGW.SPECTATOR_EXIT_ROOM"};
    static constexpr EventId<bool> USER_IS_HOST{"GGW.USER_IS_HOST"};  // whether this client is the host now
    static constexpr EventId<Shared<UserData>> USER_IS_READY{"GGW.USER_IS_READY"};
    // Another player, the changed names.
    static constexpr EventId<Shared<UserData>, std::vector<std::string>> USER_VARIABLES_UPDATE{"GGW.USER_VARIABLES_UPDATE"};
};

}  // namespace game

#pragma once

#include <string_view>

namespace game {

// The events of a minigame and its room. Games listen to these instead of the server's own.
struct GatewayEventId {
    static constexpr std::string_view PREPARE_LOAD_GAME = "GGW.PREPARE_LOAD_GAME";          // MinigameVO; before anything else
    static constexpr std::string_view LOAD_GAME = "GGW.LOAD_GAME";                          // MinigameVO; the scene change has begun
    static constexpr std::string_view ROOM_JOIN_OK = "GGW.ROOM_JOIN_OK";                    // ServerRoom
    static constexpr std::string_view ROOM_VARIABLES_UPDATE = "GGW.ROOM_VARIABLES_UPDATE";  // ServerRoom, the changed names
    static constexpr std::string_view ROOM_STATE_READY = "GGW.ROOM_STATE_READY";            // true; the lobby is over
    static constexpr std::string_view ROOM_STATE_PLAYED = "GGW.ROOM_STATE_PLAYED";          // true; the match begins
    static constexpr std::string_view USER_ENTER_ROOM = "GGW.USER_ENTER_ROOM";              // UserData
    static constexpr std::string_view USER_EXIT_ROOM = "GGW.USER_EXIT_ROOM";                // UserData; the slot is empty already
    static constexpr std::string_view SPECTATOR_ENTER_ROOM = "GGW.SPECTATOR_ENTER_ROOM";    // UserData
    static constexpr std::string_view SPECTATOR_EXIT_ROOM = "GGW.SPECTATOR_EXIT_ROOM";      // UserData
    static constexpr std::string_view USER_IS_HOST = "GGW.USER_IS_HOST";                    // bool: whether this client is the host now
    static constexpr std::string_view USER_IS_READY = "GGW.USER_IS_READY";                  // UserData
    static constexpr std::string_view USER_VARIABLES_UPDATE = "GGW.USER_VARIABLES_UPDATE";  // UserData of another player, the changed names
};

}  // namespace game

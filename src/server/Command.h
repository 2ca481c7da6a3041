#pragma once

#include <optional>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

#include "engine/data/Table.h"
#include "engine/gameserver/ServerRecords.h"
#include "game/net/SFSErrorCode.h"
#include "server/Player.h"
#include "server/Room.h"
#include "server/Storage.h"
#include "server/Zone.h"

namespace server {

using game::SFSErrorCode;

std::int64_t Now();  // in milliseconds since 1970

// What a command has at hand.
struct Call {
    Player& player;       // who asks; whatever the parameters say of others, he speaks only for himself
    Room* room;           // where he is: the room that he names, or the one joined last; none outside of all rooms
    const Table& params;  // reading one that is missing or of another kind refuses the command
    Storage& storage;
    Zone& zone;            // everybody who is here, and all rooms
    bool isQuick = false;  // it came the quick way, and what it tells others may get lost as well

    Room& InRoom() const;  // refuses the command outside of all rooms
};

// Thrown by a command that cannot be done. The client gets the code.
class Refusal : public std::runtime_error {
public:
    explicit Refusal(std::string_view p_code) : std::runtime_error(std::string(p_code)) {}
};

// What a client can ask for by name. A command is a function and a line:
//     static Table GetCoins(Call& p_call) {
//         return {{"cn", p_call.storage.Read("player", p_call.player.name).Get<int>("cn")}};
//     }
//     COMMAND("player.getCoins", GetCoins)
// The table is the answer; a function without one answers nothing. After the line's function stands what is out of the ordinary:
//     COMMAND("mod.modKick", Kick, .right = Right::MODERATOR)
struct Command {
    struct Options {
        Right right = Right::PLAYER;                                    // who may ask
        ServerEventType refusal = ServerEventType::EXTENSION_RESPONSE;  // how a refusal is told
        std::size_t longest = 64 << 10;                                 // bytes that the parameters may have; a megabyte at most
        Table (*prepare)(const Table&) = nullptr;  // what takes long is done before, on another thread; it returns the parameters
    };
    std::optional<Table> (*run)(Call&);
    Options options;

    static const Command* Find(std::string_view p_name);
    static std::vector<std::string_view> Names();
    static bool Add(std::string_view p_name, const Command& p_command);
};

template <auto Function> std::optional<Table> RunCommand(Call& p_call) {
    if constexpr (std::is_void_v<decltype(Function(p_call))>) {
        Function(p_call);
        return std::nullopt;
    } else {
        return Function(p_call);
    }
}

#define COMMAND(name, function, ...) \
    [[maybe_unused]] static const bool is##function##Known = server::Command::Add(name, {&server::RunCommand<&function>, {__VA_ARGS__}});

}  // namespace server

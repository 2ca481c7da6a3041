#pragma once

#include <functional>
#include <optional>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

#include "engine/data/Table.h"
#include "engine/gameserver/ServerRecords.h"
#include "game/net/SFSErrorCode.h"
#include "server/Keys.h"
#include "server/Player.h"
#include "server/Room.h"
#include "server/Storage.h"
#include "server/Zone.h"

namespace server {

using game::SFSErrorCode;

std::int64_t Now();  // in milliseconds since 1970

// Returns whether a wait of that many milliseconds has ended. If it would take much longer, it was started while the clock was ahead, and counts as
// over, too.
bool IsWaitOver(std::int64_t p_end, std::int64_t p_length);

// The context of a running command.
struct Call {
    using SlowAnswer = std::function<Table(const StorageReader&)>;

    Player& player;       // the authenticated sender; do not trust parameters that name one
    Room* room;           // the room that the request names, or else the one joined last; may be null
    const Table& params;  // validated by ValidateParams; reading one that is missing or has another type refuses the command; a missing text is empty
    Storage& storage;
    Zone& zone;
    bool isQuick = false;       // the request came over UDP
    SlowAnswer slowAnswer;      // if the command sets it, it builds the response on a background thread; the player's next request waits
    std::string slowAnswerKey;  // requests with the same key at the same time share one response; empty if it is for this player alone

    Room& InRoom() const;  // refuses the command if the player is in no room
};

// Thrown to refuse a command: its transaction is rolled back, and the client gets the error code.
class Refusal : public std::runtime_error {
public:
    explicit Refusal(std::string_view p_code) : std::runtime_error(std::string(p_code)) {}
};

// A request handler, registered by its name, which the client knows from SFSCommand, too:
//     static Table GetCoins(Call& p_call) {
//         return {{Key::COIN, p_call.storage.Read("player", p_call.player.name).Get<int>(Key::COIN)}};
//     }
//     COMMAND(SFSCommand::PLAYER_GET_COINS, GetCoins)
// The returned table is the response; a void function sends none. Options follow the function:
//     COMMAND(SFSCommand::MOD_KICK, Kick, .right = Right::MODERATOR)
struct Command {
    struct Options {
        Right right = Right::PLAYER;                                    // the least right that is needed
        ServerEventType refusal = ServerEventType::EXTENSION_RESPONSE;  // the event that reports a refusal
        std::size_t longest = 64 << 10;                                 // the greatest size of the parameters in bytes; a megabyte at most
        int perMinute = 0;                                              // the limit of calls for each account; 0: none
        Table (*prepare)(const Table&) = nullptr;                       // slow work, done first on a worker thread; it returns the new parameters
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

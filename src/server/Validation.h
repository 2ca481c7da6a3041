#pragma once

#include <cstddef>
#include <string>
#include <string_view>

#include "engine/data/Table.h"
#include "game/net/SFSErrorCode.h"

namespace server {

using namespace engine;

struct Call;

// Checks the parameters of every request, so that all clients can read whatever a command stores or relays, and in a short time: limited nesting, a
// limited number of values, unique keys, finite numbers and UTF-8 text. Throws a DataError.
void ValidateParams(const Table& p_params);

// Checks the display name of a player, a pet or a realm, and returns it without blanks at the ends. It needs 2 to 15 characters on one line, and no
// bad words; other names refuse the command.
std::string ValidateName(const Call& p_call, std::string_view p_name);

// The same for players, of whom only moderators may be called "Moderator", "Mod" or "Admin", in any disguise.
std::string ValidatePlayerName(const Call& p_call, std::string_view p_name);

// Returns the size of all texts and keys in bytes, plus a few bytes for each value, so that many tiny values count, too.
std::size_t SizeOf(const Value& p_value);

// The limits of a set of variables.
struct VariableQuota {
    std::size_t count, bytes;
    std::string_view refusal = game::SFSErrorCode::INVALID_DATA;

    // Refuses the command if the changes would exceed the quota. Changes that add nothing always pass.
    void Check(const Table& p_variables, const Table& p_changes) const;
};

}  // namespace server

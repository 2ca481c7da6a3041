#pragma once

#include <cstddef>
#include <string>
#include <string_view>

#include "engine/data/Table.h"
#include "game/net/SFSErrorCode.h"

namespace server {

using namespace engine;

// Checked for every request, so that whatever a command stores or relays can be read by every client, and in little time: shallow
// nesting, a bounded number of values, unique keys, finite numbers and UTF-8 text. Throws a DataError.
void ValidateParams(const Table& p_params);

// The name of a player, a pet or a realm as others see it, without the blanks around it. It has 2 to 15 characters on one line; any other is refused.
std::string ValidateName(std::string_view p_name);

// The bytes of its texts and keys, plus a few for each value, so that many tiny values are not free.
std::size_t SizeOf(const Value& p_value);

// How much a set of variables may hold.
struct VariableQuota {
    std::size_t count, bytes;
    std::string_view refusal = game::SFSErrorCode::INVALID_DATA;

    // Refuses the command if the changes would exceed the quota. Changes that add nothing always pass.
    void Check(const Table& p_variables, const Table& p_changes) const;
};

}  // namespace server

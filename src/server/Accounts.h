#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "engine/data/Table.h"
#include "server/Player.h"
#include "server/Storage.h"

namespace server {

// Who may log in. Names are unique whatever the case of their letters.
struct Account {
    std::string name, passwordHash, email;
    Right right = Right::PLAYER;
    std::int64_t logins = 0;

    static std::optional<Account> Find(const Storage& p_storage, std::string_view p_name);
    void Write(Storage& p_storage) const;

    // Letters, digits and single signs between them: names become parts of rooms' names and of texts with separators.
    static bool IsName(std::string_view p_name);
};

}  // namespace server

#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/data/Table.h"
#include "server/Player.h"
#include "server/Storage.h"

namespace server {

// A registered login. Names are unique, ignoring case.
struct Account {
    std::string name, passwordHash, email;
    Right right = Right::PLAYER;
    std::int64_t logins = 0;
    std::string deviceKey;         // given to every device that logs in; see PasswordQueue
    std::string parent, linkCode;  // the linked account, if any, and the code that the player was given for linking

    static std::optional<Account> Find(const Storage& p_storage, std::string_view p_name);
    static std::vector<std::string> FindNamesByEmail(const Storage& p_storage, std::string_view p_email);  // ignoring case
    static void CompleteEmailIndex(Storage& p_storage);  // for databases from before there was an index
    void Write(Storage& p_storage) const;
    void Remove(Storage& p_storage) const;  // only the login; see DeleteAccounts

    // Allows letters, digits and single signs between them, since names become parts of room names and of texts with separators.
    static bool IsName(std::string_view p_name);
};

}  // namespace server

#include "server/Accounts.h"

#include <algorithm>

#include "engine/data/Text.h"

namespace server {

static constexpr const char* KIND = "account";

static bool IsLetterOrDigit(char p_sign) {
    return (p_sign >= 'a' && p_sign <= 'z') || (p_sign >= 'A' && p_sign <= 'Z') || (p_sign >= '0' && p_sign <= '9');
}

bool Account::IsName(std::string_view p_name) {
    constexpr std::string_view SIGNS = "_-.";
    return !p_name.empty() && p_name.size() <= 40 && IsLetterOrDigit(p_name.front()) &&
           std::all_of(p_name.begin(), p_name.end(), [&](char p_sign) { return IsLetterOrDigit(p_sign) || SIGNS.find(p_sign) != SIGNS.npos; });
}

std::optional<Account> Account::Find(const Storage& p_storage, std::string_view p_name) {
    const Table record = p_storage.Read(KIND, ToLower(p_name));
    if (record.size() == 0) return std::nullopt;
    return Account{record.Get<std::string>("name"), record.Get<std::string>("password"), record.Get<std::string>("email"),
                   record.Get<Right>("right"),      record.Get<std::int64_t>("logins"),  record.Get<std::string>("deviceKey")};
}

void Account::Write(Storage& p_storage) const {
    p_storage.Write(KIND, ToLower(name),
                    {{"name", name}, {"password", passwordHash}, {"email", email}, {"right", right}, {"logins", logins}, {"deviceKey", deviceKey}});
}

}  // namespace server

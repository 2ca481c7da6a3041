/*
 * Stores each account as a record under its lower-case name, next to an index that leads from
 * e-mail addresses to account names. Writing an account also adds its index entry if there is
 * none, and removing one deletes both after unlinking the accounts that name it as parent. Lookups
 * by address read only the index, so accounts without an entry stay unfound until
 * CompleteEmailIndex has run.
 */
#include "server/Accounts.h"

#include <algorithm>

#include "engine/data/Text.h"

namespace server {

static constexpr const char *KIND = "account", *EMAIL_INDEX = "accountByEmail";

// Returns the key of an account in the e-mail index. The blank ends the address, since addresses contain none, so no key starts with another address.
static std::string EmailKey(std::string_view p_email, std::string_view p_name = "") { return ToLower(Text(p_email, " ", p_name)); }

// Compares ASCII ranges, so the result does not depend on the locale, and the bytes of accented
// letters fail.
static bool IsLetterOrDigit(char p_character) {
    return (p_character >= 'a' && p_character <= 'z') || (p_character >= 'A' && p_character <= 'Z') || (p_character >= '0' && p_character <= '9');
}

bool Account::IsName(std::string_view p_name) {
    constexpr std::string_view SIGNS = "_-.";
    // The check for an empty name has to come first, since front() needs a character. "ann_2"
    // passes, while "_ann" fails on its first character.
    return !p_name.empty() && p_name.size() <= 40 && IsLetterOrDigit(p_name.front()) &&
           std::ranges::all_of(p_name, [&](char p_character) { return IsLetterOrDigit(p_character) || SIGNS.find(p_character) != SIGNS.npos; });
}

static Account ReadAccount(const Table& p_record) {
    // The values follow the order of Account's fields. Most are strings, so swapping two of them
    // would still compile.
    return {p_record.Get<std::string>("name"),   p_record.Get<std::string>("password"), p_record.Get<std::string>("email"),
            p_record.Get<Right>("right"),        p_record.Get<std::int64_t>("logins"),  p_record.Get<std::string>("deviceKey"),
            p_record.Get<std::string>("parent"), p_record.Get<std::string>("linkCode")};
}

std::optional<Account> Account::Find(const Storage& p_storage, std::string_view p_name) {
    const Table record = p_storage.Read(KIND, ToLower(p_name));
    if (record.size() == 0) return std::nullopt;
    return ReadAccount(record);
}

std::vector<std::string> Account::FindNamesByEmail(const Storage& p_storage, std::string_view p_email) {
    std::vector<std::string> names;
    // The key is in lower case, so the name in its own spelling comes from the entry.
    for (const auto& [key, entry] : p_storage.List(EMAIL_INDEX, EmailKey(p_email))) names.push_back(entry.Get<std::string>("name"));
    return names;
}

static void IndexEmail(Storage& p_storage, const Account& p_account) {
    const std::string key = EmailKey(p_account.email, p_account.name);
    if (!p_storage.Has(EMAIL_INDEX, key)) p_storage.Write(EMAIL_INDEX, key, {{"name", p_account.name}});
}

void Account::CompleteEmailIndex(Storage& p_storage) {
    // With 5 accounts and 3 entries, all 5 go to IndexEmail, which skips those already present.
    if (p_storage.Measure(EMAIL_INDEX, "").count >= p_storage.Measure(KIND, "").count) return;
    for (const auto& [name, record] : p_storage.List(KIND)) IndexEmail(p_storage, ReadAccount(record));
}

void Account::Write(Storage& p_storage) const {
    IndexEmail(p_storage, *this);
    p_storage.Write(KIND, ToLower(name),
                    {{"name", name},
                     {"password", passwordHash},
                     {"email", email},
                     {"right", right},
                     {"logins", logins},
                     {"deviceKey", deviceKey},
                     {"parent", parent},
                     {"linkCode", linkCode}});
}

void Account::Remove(Storage& p_storage) const {
    for (const auto& [key, record] : p_storage.List(KIND))  // whoever is linked to this account may choose another parent
        if (Account child = ReadAccount(record); child.parent == name) {
            child.parent = child.linkCode = "";
            child.Write(p_storage);
        }
    // Address and name together form the key, so other accounts with this address keep their
    // entries.
    p_storage.Remove(EMAIL_INDEX, EmailKey(email, name));
    p_storage.Remove(KIND, ToLower(name));
}

}  // namespace server

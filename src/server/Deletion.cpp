/*
 * Deletes the named accounts and what is stored about them, and remembers the names so that the
 * same list does not delete a later account. DeleteAccounts decides for each name; DeleteAccount
 * then clears realms, buddy relations and other records before it removes the account itself.
 */
#include "server/Deletion.h"

#include <optional>

#include "engine/data/Log.h"
#include "server/Accounts.h"
#include "server/Buddies.h"
#include "server/Keys.h"
#include "server/Realms.h"

namespace server {

static void DeleteRealms(Storage& p_storage, const std::string& p_owner) {
    for (const auto& [id, record] : p_storage.List("realm", Realm::BeginningFor(p_owner))) {
        // The stored owner decides, so a realm whose id merely begins alike stays.
        if (record.Get<std::string>(Key::OWNER) != p_owner) continue;
        Realm{id, record, p_storage.Read("edition", id).Get("generation", 0)}.Clear(p_storage);
        p_storage.Remove("realm", id);
    }
}

// Removes the player from other players' lists of buddies.
static void EndRelations(Storage& p_storage, const std::string& p_name) {
    for (auto& [owner, relations] : p_storage.List("buddies")) {
        if (!relations.Has(p_name)) continue;
        relations.Remove(p_name);
        WriteRelations(p_storage, owner, relations);
    }
}

static void DeleteAccount(Storage& p_storage, const Account& p_account) {
    const std::string& name = p_account.name;
    DeleteRealms(p_storage, name);
    EndRelations(p_storage, name);
    for (const char* kind : {"player", "buddies", "buddyVariables", "giftNotices", "usedCodes", "session", "analytics", "crash"})
        p_storage.Remove(kind, name);
    // The slash ends the name: deleting "Ann" must not touch "Anna/1".
    for (const char* kind : {"machine", "returnedItems", "report"}) p_storage.RemoveAll(kind, name + "/");
    for (const char* kind : {"usedItems", "report"})  // in other players' realms, and about other players
        for (const auto& [key, record] : p_storage.List(kind))
            if (key.ends_with("/" + name)) p_storage.Remove(kind, key);
    // Bans are stored under the lower-case name, unlike the records above.
    p_storage.Remove("ban", ToLower(name));
    p_account.Remove(p_storage);
}

void DeleteAccounts(Storage& p_storage, const std::vector<std::string>& p_names) {
    const Table earlier = p_storage.Read("server", "deletions");
    Table deletions;
    for (const std::string& name : p_names) {
        const std::string key = ToLower(name);
        // Noted even if nothing is deleted. With "Ann" listed at two starts in a row, an Ann
        // registered in between is kept; after a start without the name, listing it deletes her.
        deletions[key] = true;
        const std::optional<Account> account = Account::Find(p_storage, name);
        if (account && !earlier.Has(key)) DeleteAccount(p_storage, *account);
        else if (account) WriteLog(LogLevel::WARNING, Text(name, " has registered again since the last --delete, and is kept"));
        else WriteLog(LogLevel::INFO, Text("There is no account ", name, " to delete"));
    }
    p_storage.Write("server", "deletions", deletions);
}

}  // namespace server

#include "server/Deletion.h"

#include <stdexcept>

#include "server/Accounts.h"
#include "server/Buddies.h"
#include "server/Realms.h"

namespace server {

static void DeleteRealms(Storage& p_storage, const std::string& p_owner) {
    for (const auto& [id, record] : p_storage.List("realm", Realm::BeginningFor(p_owner))) {
        if (record.Get<std::string>("ow") != p_owner) continue;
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

void DeleteAccount(Storage& p_storage, const std::string& p_name) {
    const std::optional<Account> account = Account::Find(p_storage, p_name);
    if (!account) throw std::invalid_argument(Text("there is no account ", p_name));
    const std::string& name = account->name;
    DeleteRealms(p_storage, name);
    EndRelations(p_storage, name);
    for (const char* kind : {"player", "buddies", "buddyVariables", "giftNotices", "usedCodes", "session", "analytics", "crash"})
        p_storage.Remove(kind, name);
    for (const char* kind : {"machine", "returnedItems", "report"}) p_storage.RemoveAll(kind, name + "/");
    for (const char* kind : {"usedItems", "report"})  // in other players' realms, and about other players
        for (const auto& [key, record] : p_storage.List(kind))
            if (key.ends_with("/" + name)) p_storage.Remove(kind, key);
    p_storage.Remove("ban", ToLower(name));
    account->Remove(p_storage);
}

}  // namespace server

// Buddies: whom a player has for one, whether they are here, and what they say of themselves.

#include "server/Buddies.h"
#include "engine/data/Binary.h"
#include "server/Accounts.h"
#include "server/Command.h"

namespace server {

// As the one who asks sees him.
static Table Describe(const Call& p_call, const std::string& p_name, const Relation& p_relation) {
    const Player* player = p_call.zone.FindPlayer(p_name);
    const bool isOnline = player && !player->blocked.contains(p_call.player.name);
    Table buddy = player ? player->DescribeAsBuddy(isOnline) : Table{{"name", p_name}, {"variables", p_call.storage.Read("buddyVariables", p_name)}};
    buddy["isBlocked"] = p_relation.isBlocked;
    buddy["isTemporary"] = !p_relation.isAccepted;
    return buddy;
}

static void InitBuddyList(Call& p_call) {
    Value::List list;
    for (const auto& [name, stored] : ReadRelations(p_call.storage, p_call.player.name)) {
        const Relation relation = Relation::FromTable(stored.As<Table>());
        if (relation.isAsked) continue;
        list.push_back(Describe(p_call, name, relation));
        p_call.player.buddies.insert(name);
    }
    p_call.player.Tell(ServerEventType::BUDDY_LIST_INIT, {{"buddyList", list}});
}
COMMAND("initBuddyList", InitBuddyList)

static void AddBuddy(Call& p_call) {
    constexpr std::size_t MOST = 200;
    const auto account = Account::Find(p_call.storage, p_call.params.Get<std::string>("name"));
    if (!account || account->name == p_call.player.name) throw Refusal(SFSErrorCode::BUDDY_NOT_FOUND);
    Table relations = ReadRelations(p_call.storage, p_call.player.name);
    if (relations.size() >= MOST) throw Refusal(SFSErrorCode::BUDDY_LIST_LIMIT_REACHED);
    Relation relation{.displayName = account->name, .isAccepted = true};
    if (relations.Has(account->name)) relation.displayName = Relation::FromTable(relations.Get<Table>(account->name)).displayName;
    relations[account->name] = relation.ToTable();
    WriteRelations(p_call.storage, p_call.player.name, relations);
    p_call.player.buddies.insert(account->name);
    p_call.player.Tell(ServerEventType::BUDDY_ADD, {{"buddy", Describe(p_call, account->name, relation)}});
}
COMMAND("addBuddy", AddBuddy, .refusal = ServerEventType::BUDDY_ERROR)

static void RemoveBuddy(Call& p_call) {
    const auto& name = p_call.params.Get<std::string>("name");
    Table relations = ReadRelations(p_call.storage, p_call.player.name);
    if (!relations.Has(name)) throw Refusal(SFSErrorCode::BUDDY_NOT_FOUND);
    const Table buddy = Describe(p_call, name, Relation::FromTable(relations.Get<Table>(name)));
    relations.Remove(name);
    WriteRelations(p_call.storage, p_call.player.name, relations);
    p_call.player.buddies.erase(name);
    p_call.player.blocked.erase(name);
    p_call.player.Tell(ServerEventType::BUDDY_REMOVE, {{"buddy", buddy}});
}
COMMAND("removeBuddy", RemoveBuddy, .refusal = ServerEventType::BUDDY_ERROR)

static void BlockBuddy(Call& p_call) {
    const auto& name = p_call.params.Get<std::string>("name");
    Table relations = ReadRelations(p_call.storage, p_call.player.name);
    if (!relations.Has(name)) throw Refusal(SFSErrorCode::BUDDY_NOT_FOUND);
    Relation relation = Relation::FromTable(relations.Get<Table>(name));
    relation.isBlocked = p_call.params.Get<bool>("isBlocked");
    relations[name] = relation.ToTable();
    WriteRelations(p_call.storage, p_call.player.name, relations);
    if (relation.isBlocked) p_call.player.blocked.insert(name);
    else p_call.player.blocked.erase(name);
    p_call.player.Tell(ServerEventType::BUDDY_ONLINE_STATE_UPDATE, {{"buddy", Describe(p_call, name, relation)}, {"isItMe", false}});
    Player* other = p_call.zone.FindPlayer(name);
    if (other && other->buddies.contains(p_call.player.name))
        other->Tell(ServerEventType::BUDDY_ONLINE_STATE_UPDATE, {{"buddy", p_call.player.DescribeAsBuddy(!relation.isBlocked)}, {"isItMe", false}});
}
COMMAND("blockBuddy", BlockBuddy, .refusal = ServerEventType::BUDDY_ERROR)

static void SetBuddyVariables(Call& p_call) {
    constexpr std::size_t MOST_BYTES = 64 << 10;
    Table variables = p_call.player.buddyVariables;
    ChangeVariables(variables, p_call.params);
    if (ToBytes(variables).size() > MOST_BYTES) throw Refusal(SFSErrorCode::INVALID_DATA);
    p_call.player.buddyVariables = variables;
    p_call.storage.Write("buddyVariables", p_call.player.name, LastingVariables(variables));
    p_call.player.Tell(ServerEventType::BUDDY_VARIABLES_UPDATE, {{"isItMe", true}, {"changedVars", p_call.params}});
    p_call.zone.TellBuddiesOf(p_call.player, ServerEventType::BUDDY_VARIABLES_UPDATE, {{"changedVars", p_call.params}});
}
COMMAND("setBuddyVariables", SetBuddyVariables)

// ---- What the game asks for

static Table GetBuddy(Call& p_call) {
    Value::List buddies;
    for (const auto& [name, relation] : ReadRelations(p_call.storage, p_call.player.name)) {
        Table buddy = relation.As<Table>();
        buddy["ur"] = name;
        buddies.push_back(std::move(buddy));
    }
    return {{"bds", buddies}};
}
COMMAND("buddy.getBuddy", GetBuddy)

}  // namespace server

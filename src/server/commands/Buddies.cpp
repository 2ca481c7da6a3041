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

// ---- How two players become buddies, and how it ends. Each side has a record of it; the other one is told with the sign "nt".

static void Change(Call& p_call, const std::string& p_whose, const std::string& p_about, const Relation* p_relation) {
    Table relations = ReadRelations(p_call.storage, p_whose);
    if (p_relation) relations[p_about] = p_relation->ToTable();
    else relations.Remove(p_about);
    WriteRelations(p_call.storage, p_whose, relations);
    Player* player = p_call.zone.FindPlayer(p_whose);
    if (player && (!p_relation || !p_relation->isAccepted)) player->buddies.erase(p_about);
}

static std::optional<Relation> Find(const Call& p_call, const std::string& p_whose, const std::string& p_about) {
    const Table relations = ReadRelations(p_call.storage, p_whose);
    return relations.Has(p_about) ? std::optional(Relation::FromTable(relations.Get<Table>(p_about))) : std::nullopt;
}

static std::string DisplayNameOf(const Call& p_call, const std::string& p_name) {
    return p_call.storage.Read("player", p_name).Get<std::string>("name");
}

static void Notify(const Call& p_call, const std::string& p_whom, const std::string& p_about, std::string_view p_command) {
    const Table notice{{"status", 1}, {"ur", p_about}, {"n", DisplayNameOf(p_call, p_about)}, {"nt", true}};
    if (Player* player = p_call.zone.FindPlayer(p_whom)) player->Answer(p_command, notice);
}

static std::string RequireOther(const Call& p_call) {
    const auto account = Account::Find(p_call.storage, p_call.params.Get<std::string>("ur"));
    return account && account->name != p_call.player.name ? account->name : throw Refusal(SFSErrorCode::BUDDY_NOT_FOUND);
}

static void Befriend(Call& p_call, const std::string& p_other) {
    const std::string& name = p_call.player.name;
    const Relation his{.displayName = DisplayNameOf(p_call, p_other), .isAccepted = true};
    const Relation others{.displayName = DisplayNameOf(p_call, name), .isAccepted = true};
    Change(p_call, name, p_other, &his);
    Change(p_call, p_other, name, &others);
    Notify(p_call, p_other, name, "buddy.acceptBuddy");
}

static Table AskForBuddy(Call& p_call) {
    constexpr std::size_t MOST = 200;
    constexpr int IS_ASKED = 1, IS_MUTUAL = 2;
    const std::string other = RequireOther(p_call);
    const std::string& name = p_call.player.name;
    const auto own = Find(p_call, name, other), his = Find(p_call, other, name);
    const Table answer{{"ur", other}, {"n", DisplayNameOf(p_call, other)}, {"status", IS_ASKED}};
    if (his && his->isBlocked) return answer;  // nobody learns that he is blocked
    if ((own && own->isAccepted) || (his && his->isAsked)) {
        Befriend(p_call, other);
        return {{"ur", other}, {"n", answer.Get<std::string>("n")}, {"status", IS_MUTUAL}};
    }
    if (ReadRelations(p_call.storage, name).size() >= MOST || ReadRelations(p_call.storage, other).size() >= MOST) {
        Notify(p_call, name, other, "buddy.rejectBuddy");
        throw Refusal(SFSErrorCode::BUDDY_LIST_LIMIT_REACHED);
    }
    const Relation asked{.displayName = DisplayNameOf(p_call, other), .isAsked = true}, waiting{.displayName = DisplayNameOf(p_call, name)};
    Change(p_call, name, other, &asked);
    Change(p_call, other, name, &waiting);
    Notify(p_call, other, name, "buddy.addBuddy");
    return answer;
}
COMMAND("buddy.addBuddy", AskForBuddy)

static Table AcceptBuddy(Call& p_call) {
    const std::string other = RequireOther(p_call);
    const auto his = Find(p_call, other, p_call.player.name);
    if (!his || his->isBlocked || (!his->isAsked && !his->isAccepted)) throw Refusal(SFSErrorCode::BUDDY_NOT_FOUND);
    if (!his->isAccepted) Befriend(p_call, other);
    return {{"ur", other}, {"status", 1}};
}
COMMAND("buddy.acceptBuddy", AcceptBuddy)

// From now on the player is told of somebody who has become his buddy. The other one may have thought better of it meanwhile; then the game,
// which counts him among the buddies already, takes that back.
static void AddBuddy(Call& p_call) {
    const auto& name = p_call.params.Get<std::string>("name");
    const auto relation = Find(p_call, p_call.player.name, name);
    if (!relation || !relation->isAccepted) {
        Notify(p_call, p_call.player.name, name, "buddy.removeBuddy");
        throw Refusal(SFSErrorCode::BUDDY_NOT_FOUND);
    }
    p_call.player.buddies.insert(name);
    p_call.player.Tell(ServerEventType::BUDDY_ADD, {{"buddy", Describe(p_call, name, *relation)}});
}
COMMAND("addBuddy", AddBuddy, .refusal = ServerEventType::BUDDY_ERROR)

// Whoever is blocked stays so.
static void Part(Call& p_call, const std::string& p_other) {
    const std::string& name = p_call.player.name;
    const auto own = Find(p_call, name, p_other), his = Find(p_call, p_other, name);
    if (own && !own->isBlocked) Change(p_call, name, p_other, nullptr);
    if (!his || his->isBlocked) return;
    Change(p_call, p_other, name, nullptr);
    Notify(p_call, p_other, name, his->isAccepted ? "buddy.removeBuddy" : "buddy.rejectBuddy");
}

static Table EndBuddy(Call& p_call) {
    const std::string other = RequireOther(p_call);
    Part(p_call, other);
    return {{"ur", other}, {"status", 1}};
}
static Table RejectBuddy(Call& p_call) { return EndBuddy(p_call); }
COMMAND("buddy.removeBuddy", EndBuddy)
COMMAND("buddy.rejectBuddy", RejectBuddy)

static Table Block(Call& p_call) {
    const std::string other = RequireOther(p_call);
    Part(p_call, other);
    const Relation blocked{.displayName = DisplayNameOf(p_call, other), .isBlocked = true};
    Change(p_call, p_call.player.name, other, &blocked);
    p_call.player.blocked.insert(other);
    return {{"ur", other}, {"status", 1}};
}
COMMAND("buddy.blockBuddy", Block)

static Table Unblock(Call& p_call) {
    const std::string other = RequireOther(p_call);
    const auto own = Find(p_call, p_call.player.name, other);
    if (own && own->isBlocked) Change(p_call, p_call.player.name, other, nullptr);
    p_call.player.blocked.erase(other);
    return {{"ur", other}, {"status", 1}};
}
COMMAND("buddy.unblockBuddy", Unblock)

}  // namespace server
